/*
 * Shows another player's card with the actions that fit him. Both ways in end in Show, which keeps
 * a copy of the info, fills the texts, chooses the buttons and then draws the card and title. The
 * buttons are wired once and ask for the role id when tapped, so they act on the role shown at
 * that time. Most actions send their request and hide the dialog; the two challenges also clear
 * other windows away.
 */
#include "screens/team/other_player.h"

#include "core/data/content_templates.h"
#include "core/data/data_store.h"
#include "core/data/item_template.h"
#include "core/data/item_texts.h"
#include "core/text/language.h"
#include "engine/text/format.h"
#include "engine/text/markup.h"
#include "engine/text/numbers.h"
#include "engine/ui/box.h"
#include "net/api_client.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "screens/guild/guild_dialog.h"
#include "stores/friends.h"
#include "stores/roles.h"
#include "ui/notice_dialog.h"
#include "world/party/team.h"
#include "world/travel/map_entry.h"

namespace game {

namespace {

// From level, soul power and all that the role wears.
int HuntingValueOf(const proto::TeamMemberValue& member) {
  const proto::RoleStateData& role = member.statedata();
  // Whole-number division drops remainders: level 85 and unlock level 37 give 42 + 3 = 45.
  IntValue value = role.level() / 2 + role.unlock_level() / 10;
  for (const proto::RoleEquipmentValue& worn : member.roleequipmentdata().equipmentvalue()) {
    const EquipmentTemplate* piece =
        ScriptObjectManager::GetInstance().GetEquipmentTemplate(worn.equipmentdata().itemindex());
    // A piece without a template adds nothing, and the rest still count.
    if (!piece) continue;
    // Each piece is made whole before it is added, so fractions do not add up across pieces.
    value = value + engine::ToInt(
                        ItemTexts::GetHuntingValue(*piece, worn.equipmentdata().itemextravalue2()));
  }
  return value.Value();
}

}  // namespace

void OtherPlayerInfoDialog::InitDialog() {
  btClick->on_click.Add({this, &OtherPlayerInfoDialog::Hide});
  btAddFriend->on_click.Add([this] {
    FriendManager::GetInstance().AddFriend(RoleId());
    Hide();
  });
  btDeleteFriend->on_click.Add([this] {
    FriendManager::GetInstance().RemoveFriend(RoleId());
    Hide();
  });
  btTeamInvite->on_click.Add([this] {
    TeamManager::GetInstance().InviteToTeam(RoleId());
    Hide();
  });
  btGuildInvite->on_click.Add([this] {
    SendForPlayer(LongNumber(RoleId()), EGuildInvite);
    Hide();
  });
  btPk->on_click.Add([this] { Challenge(EFriendPk); });
  btTeamPk->on_click.Add([this] { Challenge(EFriendTeamPk); });
}

void OtherPlayerInfoDialog::Challenge(int message) {
  // While the player is busy nothing is sent, and the dialog stays open for another attempt.
  if (MapEntryManager::GetInstance().IsBusy()) return Notify(Word("无法操作!"), 2000);
  SendForPlayer(LongNumber(RoleId()), message);
  Hide();
  // Nothing stands before the fight.
  GuildInfoDialog::GetInstance().Hide();
  // The panel may be absent or already hidden.
  if (friendPanel && friendPanel->object().shown()) friendPanel->Hide();
}

void OtherPlayerInfoDialog::ShowMember(const proto::TeamMemberValue& member) {
  // Only the member is filled in. The flags keep their default of false, so adding a friend is
  // offered and a guild invitation is not.
  proto::OtherPlayerInfo info;
  *info.mutable_teammembervalue() = member;
  Show(info);
}

void OtherPlayerInfoDialog::Show(const proto::OtherPlayerInfo& info) {
  currentInfo_ = info;
  // Refers to the stored copy, not to the argument.
  const proto::TeamMemberValue& member = currentInfo_.teammembervalue();
  const proto::RoleStateData& role = member.statedata();
  txHunter->SetText(engine::Format("{0}:{1}", Word("狩猎值"), HuntingValueOf(member)));
  txGuildName->object().SetShown(!role.guildname().empty());
  txGuildName->SetText(engine::Format("{0}:{1}", Word("公会"), engine::Inert(role.guildname())));
  ShowActions(currentInfo_);
  Show();
  ShowCard(member);
  icon->SetSprite(
      ScriptObjectManager::GetInstance().GetRolePicture(role.jobid(), role.skinindex()));
  ShowTitle(role);
}

void OtherPlayerInfoDialog::ShowActions(const proto::OtherPlayerInfo& info) {
  const proto::RoleStateData& role = info.teammembervalue().statedata();
  const bool isOwn = RoleStateManager::GetInstance().IsPlayed(role.id());
  buttonGroup->SetShown(!isOwn);
  auto& card = *buttonGroup->parent()->Find<engine::Box>();
  // Without the buttons the player's own card gets its own height; the width is kept.
  card.SetSize({card.size().x, isOwn ? ownHeight : height});
  btAddFriend->object().SetShown(!info.isfriend());
  btDeleteFriend->object().SetShown(info.isfriend());
  btGuildInvite->object().SetShown(info.isinviteguild());
  const bool isComrade = TeamManager::GetInstance().IsMember(role.id());
  btTeamInvite->object().SetShown(!isComrade);
  // A team fight needs an opponent who has a team, and not the player's own; team id 0 means none.
  btTeamPk->object().SetShown(!isComrade && role.teamid() != 0);
}

// That of the artifact row that the role has chosen.
void OtherPlayerInfoDialog::ShowTitle(const proto::RoleStateData& role) {
  const ArtifactTemplate* artifact =
      ScriptObjectManager::GetInstance().GetArtifactTemplate(role.artifactindex());
  // Rows count from 1, so row 3 is index 2. Row 0 wraps round to the largest size and fails the
  // range check below, which leaves the role without a title.
  const auto row = static_cast<std::size_t>(role.artifactrowindex()) - 1;
  const bool hasTitle = artifact && row < artifact->artifactInfos.size();
  txTitle->object().parent()->SetShown(hasTitle);
  if (!hasTitle) return;
  const ArtifactStateInfo& title = artifact->artifactInfos[row];
  int rarity = static_cast<int>(title.defaultRarity);
  // Level 1 keeps the default rarity and each further level adds one: default 2 at level 3 gives
  // 4. With sameRarity the level does not matter.
  if (!title.sameRarity) rarity += role.artifactrowlevel() - 1;
  titleIcon->SetSprite(artifact->sprite);
  txTitle->SetColour(ItemTexts::GetInstance().GetRarityColor(static_cast<ItemRarity>(rarity)));
  txTitle->SetText(title.GetName());
  // Comes after the new text, so that the box is rebuilt with it.
  engine::Box::Of(*txTitle).Rebuild();
}

}  // namespace game
