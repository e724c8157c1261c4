#include <utility>

#include "core/game_manager.h"
#include "core/text/language.h"
#include "engine/scene/action.h"
#include "engine/ui/input.h"
#include "screens/arena/arena_dialog.h"
#include "screens/craft/artifact_list.h"
#include "screens/dungeon/dungeon_dialog.h"
#include "screens/hud/in_game_panel.h"
#include "screens/hud/relation_menu.h"
#include "screens/settings/settings_dialog.h"
#include "screens/store/gem_store.h"
#include "screens/trade/gem_shop.h"
#include "screens/worldmap/map_node_dialog.h"
#include "screens/worldmap/summoned_boss_dialog.h"
#include "screens/worldmap/world_boss_dialog.h"
#include "stores/roles.h"
#include "ui/notice_dialog.h"

namespace game {

namespace {

void Wire(const engine::Handle<engine::Button>& button, engine::Action<> open) {
  button->on_click.Add(std::move(open));
}

void Wire(const engine::Handle<engine::Button>& button, const engine::Handle<BasePanel>& panel) {
  Wire(button, [panel] { panel->Show(); });
}

void OpenArena() {
  constexpr int kLowestSoulPower = 20;
  const RoleProfile& role = RoleStateManager::GetInstance().CurrentRole();
  if (role->unlockLevel < kLowestSoulPower) return Notify(Word("魂力不足"), 2000);
  PkDialog::GetInstance().Show();
}

}  // namespace

void InGamePanel::SetUpMenu() {
  GameManager::GetInstance().menuPanel = menuPanel;
  const auto show = [this] {
    menuPanel->SetShown(true);
    engine::Input::Get().HoldBack(*menuPanel);
  };
  MapNodeInfoDialog::GetInstance().AddOnCloseClickListener({this, show});
  WorldBossDialog::GetInstance().AddOnCloseClickListener({this, show});
  SummonWorldBossDialog::GetInstance().AddOnCloseClickListener({this, show});
  DungeonDialog::GetInstance().AddOnCloseClickListener({this, show});

  Wire(btOpenInventory, inventoryPanel);
  Wire(btOpenRoleSkill, roleSkillPanel);
  Wire(btOpenRoleState, roleStatePanel);
  Wire(btOpenCraft, craftPanel);
  Wire(btGemShop, [] { GemShopDialog::GetInstance().Show(); });
  Wire(btRelation, [] { ChooseRelationDialog::GetInstance().Show(); });
  Wire(btPk, &OpenArena);
  Wire(btOpenMap, {&GameManager::GetInstance(), &GameManager::OpenMap});
  Wire(btOpenArtifact, [] { ArtifactDialog::GetInstance().Show(); });
  Wire(btOpenExchange, exchangePanel);
  Wire(btOpenMail, mailPanel);
  SettingsDialog::GetInstance().Refresh();  // the notch that was stored
  Wire(btSettings, [] { SettingsDialog::GetInstance().Show(); });
  Wire(btGemStore, [] { GemStoreDialog::GetInstance().Show(); });
}

}  // namespace game
