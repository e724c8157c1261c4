/*
 * Registers the component types of the social screens, so that view files can use them. Dialogs,
 * panels, adapters and row items are registered one by one, so a new component of these screens
 * needs its own line here.
 */
#include "screens/social/register.h"

#include "base/read_values.h"
#include "engine/data/views.h"
#include "screens/social/black_list.h"
#include "screens/social/chat_row.h"
#include "screens/social/chat_sender.h"
#include "screens/social/friend_panel.h"
#include "screens/social/mail_dialog.h"
#include "screens/social/mail_panel.h"
#include "screens/social/private_chats.h"

namespace game {

void RegisterSocial(engine::Views& views) {
  views.Register<UiChatItem>();
  views.Register<UiChatAdapter>();
  views.Register<UiPrivateMsgItem>();
  views.Register<FriendPanel>();
  views.Register<UiFriendItem>();
  views.Register<FriendActionDialog>();
  views.Register<BlackListDialog>();
  views.Register<UiBlackItem>();
  views.Register<UnKnowRoleDialog>();
  views.Register<MailPanel>();
  views.Register<UiMailAdapter>();
  views.Register<UiMailListItem>();
  views.Register<MailDialog>();
  // Something that comes with a mail, whereas UiMailListItem is a mail in the list.
  views.Register<UiMailIItem>();
}

}  // namespace game
