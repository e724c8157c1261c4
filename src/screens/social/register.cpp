#include "screens/social/register.h"

#include "engine/data/views.h"
#include "screens/social/chat_row.h"
#include "screens/social/private_chats.h"

namespace game {

void RegisterSocial(engine::Views& views) {
  views.Register<UiChatItem>();
  views.Register<UiChatAdapter>();
  views.Register<UiPrivateMsgItem>();
}

}  // namespace game
