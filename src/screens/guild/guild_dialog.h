#pragma once

#include <string>

#include "core/data/fwd.h"
#include "engine/data/fields.h"
#include "engine/scene/handle.h"
#include "engine/scene/object.h"
#include "engine/scene/template.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "engine/ui/slider.h"
#include "engine/ui/text_input.h"
#include "proto/game_data.pb.h"
#include "ui/base_dialog.h"
#include "ui/list_state.h"

namespace game {

// A member in the list. A tap asks what to do.
class UiGuildMemberItem : public engine::Component {
 public:
  void SetData(const proto::RoleGuildInfo& guild, const proto::GuildMemberValue& member);

  void OnStart() override;

  engine::Handle<engine::Label> txLevel;
  engine::Handle<engine::Label> txRoleName;
  engine::Handle<engine::Label> txRecentOnlineTime;
  engine::Handle<engine::Image> jobIcon;
  engine::Handle<engine::Image> onlineIcon;
  engine::Handle<engine::Button> btClick;
  engine::Handle<engine::Object> iconLeader;
  engine::Handle<engine::Object> iconManager;

  FIELDS(txLevel, txRoleName, txRecentOnlineTime, jobIcon, onlineIcon, btClick, iconLeader,
         iconManager)

 private:
  proto::GuildMemberValue guildMemberValue_;
};

// The player's guild: how it stands, what it says, and the way to all that it does. A second view
// lists the members, page by page.
class GuildInfoDialog : public BaseDialog<GuildInfoDialog> {
 public:
  engine::Handle<engine::Label> txName;
  engine::Handle<engine::Label> txNotice;
  engine::Handle<engine::Label> txMemberInfo;
  engine::Handle<engine::Label> txRankInfo;
  engine::Handle<engine::Label> txLevelInfo;
  engine::Handle<engine::Slider> slExpBar;
  engine::Handle<engine::TextInput> inputGuildNotice;
  engine::Handle<engine::Object> actionPanel;
  engine::Handle<engine::Button> btMemberList;
  engine::Handle<engine::Button> btCloseMemberList;
  engine::Handle<engine::Button> btEditNotice;
  engine::Handle<engine::Object> memberListPanel;
  engine::Handle<engine::Label> txPageText;
  engine::Handle<engine::Button> btLeft;
  engine::Handle<engine::Button> btRight;
  engine::Handle<engine::Object> listParent;
  engine::Handle<ListState> loading;
  engine::Handle<engine::Button> btExitGuild;
  engine::Handle<engine::Button> btGuildShop;
  engine::Handle<engine::Button> btDisbandGuild;
  engine::Handle<engine::Button> btHunter;
  engine::Handle<engine::Button> btShareBoss;
  engine::Handle<engine::Button> btDonate;

  // The answer opens the dialog, or the way to a guild.
  void AskForGuild();
  // Also opens it where that was asked for, or where the guild is a new one. All else is news for
  // who still looks at it.
  using BaseDialog::Show;
  void Show(const proto::RoleGuildInfo& guild);
  void Hide() override;

  void RefreshGuildMember(const proto::GuildMemberListData& page);
  void GainExp(int gain);

  FIELDS(btClose, txName, txNotice, txMemberInfo, txRankInfo, txLevelInfo, slExpBar,
         inputGuildNotice, actionPanel, btMemberList, btCloseMemberList, btEditNotice,
         memberListPanel, txPageText, btLeft, btRight, listParent, uiGuildMemberItemTemplate_,
         loading, btExitGuild, btGuildShop, btDisbandGuild, btHunter, btShareBoss, btDonate,
         guildShopTemplate_)

 protected:
  void SetupDialog() override;

 private:
  void ShowLevel(const proto::RoleGuildInfo& guild);
  void ShowMembers(bool members);
  void AskFor(int page);
  void ToggleNoticeEditor();
  void SubmitNotice(const std::string& notice);
  void AskToLeave(std::string_view question, int delay, int message);

  int memberPage_ = 1;
  bool hasDraft_ = false;  // in the editor, until there is another notice
  bool isAskedFor_ = false;
  engine::Template uiGuildMemberItemTemplate_;
  const ShopTemplate* guildShopTemplate_ = nullptr;
};

}  // namespace game
