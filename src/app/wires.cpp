/*
 * Ties events of the engine and the lower layers to the managers and dialogs that act on them, so
 * that the senders needn't know the receivers. ConnectWires runs when managers and scene stand;
 * after that, the small functions above it run whenever their event fires. Receivers are bound in
 * two ways: by an object's address, taken at once, or in a function that asks for the instance at
 * each event.
 */
#include "app/wires.h"

#include "combat/battle_modes.h"
#include "combat/fighters/combat_module.h"
#include "combat/fighters/local_hero.h"
#include "combat/fighters/server_buffs.h"
#include "core/data/item_template.h"
#include "core/game_manager.h"
#include "core/sound/sound_effects.h"
#include "core/text/language.h"
#include "engine/ui/button.h"
#include "engine/ui/input.h"
#include "engine/ui/toggle.h"
#include "net/api_client.h"
#include "net/connection.h"
#include "net/orders.h"
#include "proto/message_ids.h"
#include "screens/arena/map_battle_list.h"
#include "screens/dungeon/dungeon_dialog.h"
#include "screens/dungeon/match_dialog.h"
#include "screens/worldmap/map_node_dialog.h"
#include "screens/worldmap/summoned_boss_dialog.h"
#include "screens/worldmap/world_boss_dialog.h"
#include "screens/worldmap/world_map.h"
#include "stores/forge_status.h"
#include "stores/skills.h"
#include "world/adventures/adventure_run.h"
#include "world/dungeons/team_match.h"
#include "world/maps/other_players.h"
#include "world/mobs/mob_counter.h"
#include "world/party/team.h"
#include "world/travel/map_entry.h"

namespace game {

namespace {

void SendHeartBeat() {
  proto::Int32Array2Data language;
  language.add_values(LanguageManager::GetInstance().envelopeLanguage);
  HttpApiClient::GetInstance().SendServerMessage(language, EHeartBeat);
}

void ReportPosition() {
  const CombatModule* hero = LocalHeroManager::GetInstance().GetLocalHero();
  // Without a hero there is no place to report, and this turn is skipped.
  if (!hero) return;
  const engine::Vec3 place = hero->object().world_position();
  proto::OtherPlayerStatus status;
  status.set_positionx(place.x);
  status.set_positiony(place.y);
  // Tells the server which version of the other players' data this client holds. Messages that
  // come in under the same id reach OnOtherPlayers.
  status.set_otherplayerdataversion(OtherPlayerManager::GetInstance().GetOtherPlayerDataVersion());
  HttpApiClient::GetInstance().SendServerMessage(status, EMapOtherRole);
}

// With what has been opened from it.
void CloseWorldMap() {
  WorldBossDialog::GetInstance().Hide();
  SummonWorldBossDialog::GetInstance().Hide();
  DungeonDialog::GetInstance().Hide();
  MapNodeInfoDialog& map = MapNodeInfoDialog::GetInstance();
  // The three dialogs are hidden whether open or not; the map is closed only while shown, and
  // last, after what was opened from it.
  if (map.object().shown()) map.CloseMap();
}

}  // namespace

// Each Add brings in one more receiver, so this is meant to be called once: a second call would
// make events act twice.
void ConnectWires() {
  engine::Input::Get().on_click.Add([](const engine::Control& control) {
    // Controls of other kinds can be clicked too; the casts let only buttons and toggles make the
    // sound.
    const bool answers = dynamic_cast<const engine::Button*>(&control) ||
                         dynamic_cast<const engine::Toggle*>(&control);
    if (answers) AudioManager::GetInstance().PlayOnce(kTapSound);
  });

  engine::Input::Get().on_wait.Add(&TellToWait);

  // A hook with a single answer, hence assigned and not added: item data can ask for the learning
  // status without depending on the skill store.
  ItemTemplate::skillLearnStatus = [](int skill, int level) {
    return SkillManager::GetInstance().GetSkillLearnStatus(skill, level);
  };

  GameManager& game = GameManager::GetInstance();
  game.onHeartBeat.Add(&SendHeartBeat);
  game.onPositionReport.Add(&ReportPosition);
  game.onSlowPoll.Add({&TeamManager::GetInstance(), &TeamManager::PollVersion});
  game.onSlowPoll.Add({&ForgeStatusManager::GetInstance(), &ForgeStatusManager::Poll});
  game.onFastPoll.Add({&BuffManager::GetInstance(), &BuffManager::PollVersions});
  BattleModes::GetInstance().onFightComes.Add(&CloseWorldMap);
  UiSpawnMobNumController& mobs = UiSpawnMobNumController::GetInstance();
  mobs.onShowLocalPlayers.Add([] { MapBattleDialog::GetInstance().Show(); });
  mobs.onCountChosen.Add(
      {&AdventureRunManager::GetInstance(), &AdventureRunManager::SetSpawnLimit});
  MatchManager::GetInstance().onMatchShown.Add(
      [](const proto::MatchData* match) { MatchDialog::GetInstance().Refresh(match); });

  game.onOpenMap.Add([] { WorldMap::GetInstance().Open(); });
  game.onChooseTargetMap.Add(
      [](const MapNodeTemplate& node) { WorldMap::GetInstance().MoveTo(node); });
  // The new index itself doesn't matter here; the world map is asked whether it was left behind.
  MapEntryManager::GetInstance().AddMapIndexListener([](int) {
    if (WorldMap::GetInstance().IsLeftBehind()) CloseWorldMap();
  });
  game.onQuit.Add({&TcpSocketClient::GetInstance(), &TcpSocketClient::SocketQuit});
}

}  // namespace game
