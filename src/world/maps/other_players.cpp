/*
 * Shows a figure for each other player in the server's list. A new list is stored with the map on
 * which the role stood, then Refresh either takes everybody away or brings the picture in line:
 * figures no longer listed go first, known ones are updated, and new ones come from the pool with
 * their pets. shownPlayers_ holds who is on view by role id, and an entry, its figure and its pets
 * have to go together.
 */
#include "world/maps/other_players.h"

#include <algorithm>

#include "combat/battle_modes.h"
#include "combat/fighters/pets.h"
#include "core/data/data_store.h"
#include "core/data/item_template.h"
#include "core/game_manager.h"
#include "engine/scene/runtime.h"
#include "engine/text/markup.h"
#include "stores/roles.h"
#include "ui/item_pool.h"

namespace game {

namespace {

// For the pets of a figure. Those of a hero go by the role itself, and party members have both.
std::int64_t PetOwner(std::int64_t roleId) {
  // Role 17 has its figure's pets under -17, so removing them leaves those under 17 alone.
  return -roleId;
}

int MapOfRole() {
  const RoleProfile& role = RoleStateManager::GetInstance().CurrentRole();
  return role ? role->mapId.Value() : 0;
}

}  // namespace

void OtherHeroModule::SetData(const proto::OtherPlayerValue& player) {
  object().SetWorldPosition({player.positionx(), player.positiony(), 0});
  txName->SetText(engine::Inert(player.rolename()));
  animator->SetTrigger("Change");
  animator->SetInt("JobIndex", player.rolejobid());
  animator->SetInt("SkinIndex", player.roleshapeindex());
}

void OtherHeroModule::RefreshData(const proto::OtherPlayerValue& player) {
  SetData(player);
  // Comes after SetData, so the pet hears of the new place.
  if (petModule_) petModule_->OnPlayerMove(object().world_position());
}

void OtherHeroModule::OnBorn() {
  animator->SetTrigger("OnBorn");
}

void OtherHeroModule::SetPetModule(PetModule* pet) {
  petModule_ = pet;
}

void OtherPlayerManager::InitSingleton() {
  heroViewTemplate_ = PrefabManager::GetInstance().GetOtherHeroModule();
}

std::int64_t OtherPlayerManager::GetOtherPlayerDataVersion() const {
  return otherPlayerData_ ? otherPlayerData_->version() : 0;
}

void OtherPlayerManager::Refresh(const proto::OtherPlayerData& data) {
  otherPlayerData_ = data;
  // Ties the list to this map: once the role is elsewhere, the list shows nobody until he is back
  // or a new one comes.
  listedMap_ = MapOfRole();
  Refresh();
}

void OtherPlayerManager::Refresh() {
  if (!otherPlayerData_) return;
  // Only who walks among them sees them.
  const bool isAmongThem = GameManager::GetInstance().syncPosition &&
                           !BattleModes::GetInstance().IsBusy() && listedMap_ == MapOfRole();
  if (!isAmongThem) return RecycleAll();

  const RoleProfile& own = RoleStateManager::GetInstance().CurrentRole();
  std::vector<const proto::OtherPlayerValue*> others;
  for (const proto::OtherPlayerValue& player : otherPlayerData_->otherplayervalues()) {
    // The own role is left out if it is listed; without a current role everybody stays in.
    if (!own || player.roleid() != own->id.Value()) others.push_back(&player);
  }
  HideAllBut(others);
  for (const proto::OtherPlayerValue* player : others) ShowPlayer(*player);
}

void OtherPlayerManager::HideAllBut(const std::vector<const proto::OtherPlayerValue*>& players) {
  // Counts down because Remove takes entries out during the loop; with three entries i is 2, 1, 0.
  for (std::size_t i = shownPlayers_.size(); i-- > 0;) {
    const auto [roleId, view] = shownPlayers_.at(i);
    if (std::ranges::find(players, roleId, &proto::OtherPlayerValue::roleid) != players.end()) {
      continue;
    }
    PetModuleManager::GetInstance().RemovePets(PetOwner(roleId));
    // The figure returns to the pool and may serve another player, who must not take over this
    // pet.
    view->SetPetModule(nullptr);
    UiItemPool::GetInstance().Recycle(heroViewTemplate_, *view);
    shownPlayers_.Remove(roleId);
  }
}

void OtherPlayerManager::ShowPlayer(const proto::OtherPlayerValue& player) {
  if (const auto* known = shownPlayers_.Find(player.roleid())) return (*known)->RefreshData(player);
  auto& view = UiItemPool::GetInstance().Get<OtherHeroModule>(heroViewTemplate_, nullptr);
  view.SetData(player);
  // Only for a figure new to the picture; a known one has returned above.
  view.OnBorn();
  shownPlayers_[player.roleid()] = view;

  const EquipmentTemplate* equipment =
      ScriptObjectManager::GetInstance().GetEquipmentTemplate(player.rolepetindex());
  // The figure is already on view and simply has no pet.
  if (!equipment) return;
  for (const engine::Template& figure : equipment->petModules) {
    PetModule& pet = *PetModuleManager::GetInstance().SpawnPet(PetOwner(player.roleid()), figure);
    // Puts the pet one unit to either side of the player, by chance.
    const float side = engine::Chance().Whole(0, 2) == 0 ? -1.0f : 1.0f;
    pet.SetPosition({player.positionx() + side, player.positiony(), 0});
    view.SetPetModule(&pet);
  }
}

void OtherPlayerManager::RecycleAll() {
  UiItemPool::GetInstance().RecycleAll(heroViewTemplate_);
  for (const auto& [roleId, view] : shownPlayers_) {
    PetModuleManager::GetInstance().RemovePets(PetOwner(roleId));
    view->SetPetModule(nullptr);
  }
  // Comes last, as the loop needs the role ids to find the pets.
  shownPlayers_.Clear();
}

}  // namespace game
