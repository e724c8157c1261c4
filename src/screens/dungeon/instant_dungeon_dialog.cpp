/*
 * Remembers the dungeon it is opened for, requests the instant dungeon state and starts matching
 * with that dungeon's index on a click.
 */
#include "screens/dungeon/instant_dungeon_dialog.h"

#include "core/data/content_templates.h"
#include "world/dungeons/instant_dungeon.h"

namespace game {

void InstantDungeonDialog::InitDialog() {
  btStartMatching->on_click.Add({this, &InstantDungeonDialog::OnStartMatchingClick});
  InstantDungeonManager::GetInstance().dungeonStateListener = [](const proto::DungeonState&) {};
}

void InstantDungeonDialog::Show(const DungeonTemplate& dungeon) {
  dungeonTemplate_ = &dungeon;
  InstantDungeonManager::GetInstance().RequestInstantDungeonState();
  Show();
}

void InstantDungeonDialog::OnStartMatchingClick() {
  // The inherited Show can open the dialog without a dungeon; a click then does nothing.
  if (!dungeonTemplate_) return;
  InstantDungeonManager::GetInstance().StartInstantMatching(dungeonTemplate_->index.Value());
}

}  // namespace game
