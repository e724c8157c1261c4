/*
 * Connects the buttons around the map with the panels and dialogs they open, and brings the menu
 * back when one of four map dialogs is closed. SetUpMenu does all the wiring, and both forms of
 * Wire end in a click listener. The arena button can be clicked at any level: IsArenaOpen decides
 * the colour of its icon as well as whether OpenArena shows the dialog or a notice.
 */
#include <utility>

#include "core/game_manager.h"
#include "core/rules.h"
#include "core/text/language.h"
#include "engine/scene/action.h"
#include "engine/text/format.h"
#include "engine/ui/image.h"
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
  // The listener keeps its own copy of the handle and uses it only at the click.
  Wire(button, [panel] { panel->Show(); });
}

// Closed as well while no role is current, which the listeners below may meet before a role is
// chosen.
bool IsArenaOpen() {
  const RoleProfile& role = RoleStateManager::GetInstance().CurrentRole();
  return role && GetDuelTier(role->unlockLevel.Value()) > 0;
}

void OpenArena() {
  if (IsArenaOpen()) return PkDialog::GetInstance().Show();
  // The second line takes its number from the first entry of kDuelTiers, so the notice follows
  // that table.
  Notify(engine::Format("{0}\n{1}:{2}", Word("魂力不足"), Word("魂力"), kDuelTiers[0].from), 2000);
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
  // Ignores the role it is given and asks IsArenaOpen, so that the colour and the click follow one
  // rule.
  const auto showArena = [this](const RoleProfile&) {
    constexpr engine::Colour kLocked = {0.4f, 0.4f, 0.5f, 1};
    // Relies on the button having a child named "icon" that carries an Image.
    btPk->object().FindChild("icon")->Find<engine::Image>()->SetColour(
        IsArenaOpen() ? engine::Colour() : kLocked);
  };
  // Both are needed: another role may become the current one, or the level of the same role may
  // change.
  RoleStateManager::GetInstance().AddCurrentRoleListener({this, showArena});
  RoleStateManager::GetInstance().AddRoleChangedListener({this, showArena});
  Wire(btOpenMap, {&GameManager::GetInstance(), &GameManager::OpenMap});
  Wire(btOpenArtifact, [] { ArtifactDialog::GetInstance().Show(); });
  Wire(btOpenExchange, exchangePanel);
  Wire(btOpenMail, mailPanel);
  SettingsDialog::GetInstance().Refresh();  // the notch that was stored
  Wire(btSettings, [] { SettingsDialog::GetInstance().Show(); });
  Wire(btGemStore, [] { GemStoreDialog::GetInstance().Show(); });
}

}  // namespace game
