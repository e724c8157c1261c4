/*
 * Drives a box for a team search whose state lives in MatchManager. Start and cancel only call the
 * manager; the view catches up when Refresh is called, and RefreshView then reads the manager
 * again. The box itself remembers no more than the dungeon last shown and whether it is folded.
 */
#include "screens/dungeon/match_dialog.h"

#include <string>

#include "combat/battle_modes.h"
#include "core/data/content_templates.h"
#include "core/data/data_store.h"
#include "core/rules.h"
#include "core/text/language.h"
#include "engine/text/format.h"
#include "proto/meanings.h"
#include "screens/dungeon/dungeon_dialog.h"
#include "world/dungeons/team_match.h"

namespace game {

void MatchDialog::InitDialog() {
  btStartMatch->on_click.Add({this, &MatchDialog::OnStartMatchClick});
  btCancel->on_click.Add([] { MatchManager::GetInstance().CancelMatch(); });
  btExpand->on_click.Add({this, &MatchDialog::OnExpandClick});
  btUnfold->on_click.Add({this, &MatchDialog::OnExpandClick});
}

void MatchDialog::Show(const DungeonTemplate& dungeon) {
  collapsed_ = false;
  dungeonTemplate_ = &dungeon;
  RefreshView();
  Show();
}

// Draws from the manager's match, not from an argument, so the manager must hold the new state
// before Refresh runs.
void MatchDialog::RefreshView() {
  const proto::MatchData* match = MatchManager::GetInstance().GetMatchData();
  teamContent->SetShown(match && !collapsed_);
  btStartMatch->SetInteractable(!match);
  btCancel->SetInteractable(match != nullptr);

  const DungeonTemplate* target = dungeonTemplate_;
  // A running dungeon search names its own target, even where the box was last opened for another
  // dungeon.
  if (match && match->matchtype() == kDungeonMatch) {
    target = ScriptObjectManager::GetInstance().GetDungeonTemplate(match->matchindex());
  }
  if (target) txStatus->SetText(std::string(Word("目标:")) + target->GetName());
  if (!match) {
    txStartMatch->SetText(Word("开始匹配"));
  } else {
    txStartMatch->SetText(Word(match->teammembervalues_size() < kTeamSize ? "匹配中" : "匹配完毕"));
  }
  for (const auto& part : expandObjects) part->SetShown(!collapsed_);
  btUnfold->object().SetShown(collapsed_);
  found->SetCount(match ? match->teammembervalues_size() : 0);
}

void MatchDialog::Refresh(const proto::MatchData* match) {
  RefreshView();
  if (match) ShowMembers(*match);
  // Without the dungeon's page nothing else would close it.
  if (!DungeonDialog::GetInstance().object().shown() && !MayStay()) return Hide();
  if (match && !object().shown()) Show();
}

void MatchDialog::ShowMembers(const proto::MatchData& match) {
  const auto count = static_cast<std::size_t>(match.teammembervalues_size());
  // Places past the count are hidden and keep their old picture. With four places and two members,
  // 0 and 1 are filled, 2 and 3 hidden. The icon and level lists need an entry for each filled
  // place, or at() throws.
  for (std::size_t i = 0; i < teamMembers.size(); ++i) {
    teamMembers[i]->SetShown(i < count);
    if (i >= count) continue;
    const proto::RoleStateData& role = match.teammembervalues(static_cast<int>(i)).statedata();
    teamMemberIcons.at(i)->SetSprite(
        ScriptObjectManager::GetInstance().GetRolePicture(role.jobid(), 0));
    teamMemberLevels.at(i)->SetText(engine::Format("L{0}", role.unlock_level()));
  }
}

bool MatchDialog::MayStay() {
  return MatchManager::GetInstance().GetMatchData() &&
         !BattleModes::GetInstance().IsBusyWith(BattleMode::kDungeon);
}

void MatchDialog::CheckClose() {
  // Folded before the test, so that a box which stays for a running search is already down to its
  // button.
  collapsed_ = true;
  RefreshView();
  if (!MayStay()) Hide();
}

void MatchDialog::OnStartMatchClick() {
  // Null until Show(dungeon) has run once.
  if (!dungeonTemplate_) return;
  MatchManager::GetInstance().RequestMatch(kDungeonMatch, dungeonTemplate_->index.Value());
}

void MatchDialog::OnExpandClick() {
  collapsed_ = !collapsed_;
  RefreshView();
}

}  // namespace game
