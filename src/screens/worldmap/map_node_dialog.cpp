/*
 * Runs the panel that describes one place of the world map and sends the role there, on foot or by
 * a bought journey. Opening it, a tap on the map, an offer or a change of map all end in
 * SetShowMapNodeTemplate, which refreshes every part of the panel. Two fields steer that refresh:
 * isPicked_ says whether the player's choice outlasts a change of map, and selectedTransInfo_
 * holds the chosen offer, which swaps the enter button for the paying one. Callers settle both
 * before the refresh, since its steps read the offer. Leaving only fires the close event, after
 * the request has gone out.
 */
#include "screens/worldmap/map_node_dialog.h"

#include <algorithm>
#include <limits>
#include <span>
#include <string>

#include "combat/battle_modes.h"
#include "core/data/content_templates.h"
#include "core/data/item_texts.h"
#include "core/data/map_node_template.h"
#include "core/data/monster_template.h"
#include "core/game_manager.h"
#include "core/text/language.h"
#include "engine/text/format.h"
#include "engine/ui/input.h"
#include "engine/ui/scroll_view.h"
#include "net/api_client.h"
#include "net/orders.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "screens/worldmap/map_marks.h"
#include "stores/inventory.h"
#include "stores/roles.h"
#include "ui/item_pool.h"
#include "ui/notice_dialog.h"
#include "world/bosses/boss_lines.h"
#include "world/guide/newbie_guide.h"
#include "world/travel/map_entry.h"
#include "world/travel/route_line.h"

namespace game {

namespace {

using Items = std::vector<const ItemTemplate*>;

// Each item once, where it comes first.
void Collect(const std::vector<DropInfoValue>& groups, Items& items) {
  for (const DropInfoValue& group : groups) {
    for (const DropInfoWeightValue& candidate : group.dropInfoWeightValues) {
      // The list is carried from call to call, so an item is also dropped when an earlier group,
      // monster or wave has already brought it.
      if (!candidate.itemTemplate || std::ranges::count(items, candidate.itemTemplate) > 0)
        continue;
      items.push_back(candidate.itemTemplate);
    }
  }
}

Items DropsOf(const SpawnDetail& waves) {
  Items items;
  // Wave by wave, the monsters' own drops come before those of the wave itself, and the rows keep
  // this order.
  for (const TurnValue& turn : waves.turnValues) {
    for (const MobInfoValue& mob : turn.mobInfoValues)
      Collect(mob.dropDetail.dropInfoValues, items);
    Collect(turn.dropDetail.dropInfoValues, items);
  }
  return items;
}

Items DropsOf(const AdventureTemplate& adventure) {
  Items items;
  for (const auto& door : adventure.adventureRarityRateInfos) Collect(door.dropInfoValues, items);
  for (const auto* mobs : {&adventure.normalMobs, &adventure.specialMobs, &adventure.lastBoss}) {
    for (const auto& mob : *mobs) Collect(mob.dropDetail.dropInfoValues, items);
  }
  return items;
}

// The strongest of the rarest monsters' names, the last of them, and how far the levels reach.
struct Inhabitants {
  const MonsterTemplate* best = nullptr;
  // Without monsters the two limits stay as they are, so highest is below 1 and Describe leaves
  // the levels out.
  int lowest = std::numeric_limits<int>::max();
  int highest = std::numeric_limits<int>::min();
};

Inhabitants InhabitantsOf(const MapNodeTemplate& node) {
  Inhabitants found;
  ItemRarity rarity = ItemRarity::Normal;
  for (const TurnValue& turn : node.spawnDetail.turnValues) {
    for (const MobInfoValue& entry : turn.mobInfoValues) {
      const MonsterTemplate* mob = entry.monsterTemplate;
      if (!mob) continue;
      // With >= the later of two equally rare monsters wins; their levels have no say in it.
      if (mob->rarity >= rarity) {
        found.best = mob;
        rarity = mob->rarity;
      }
      found.lowest = std::min(found.lowest, mob->level.Value());
      found.highest = std::max(found.highest, mob->level.Value());
    }
  }
  return found;
}

// Those of the first who sells journeys on the map where the role stands.
std::span<const TransInfo> OffersHere() {
  const MapNodeTemplate* here = CurrentNode();
  const BaseMapModule* map = here ? BaseMapModule::Find(here->mapModulePrefab) : nullptr;
  if (!map) return {};
  const auto seller = std::ranges::find(map->GetNpcInfos(), NpcType::TansNpc, &NpcInfo::npcType);
  if (seller == map->GetNpcInfos().end()) return {};
  return seller->transInfos;
}

}  // namespace

// --- A journey for sale.

void UiTransItem::OnCreate() {
  SetSwitchedOn(false);
  btClick->on_click.Add({this, &UiTransItem::OnClick});
}

void UiTransItem::OnClick() {
  if (clickAction_) clickAction_(*transInfo_);
}

void UiTransItem::SetData(const TransInfo& offer, const TransInfo* chosen) {
  transInfo_ = &offer;
  const MapNodeTemplate& target = *offer.target;
  sprite->SetSprite(target.spawnDetail.turnValues.empty() ? noMobSprite : mobSprite);
  // Only the unlock level locks an offer here, and the label then shows that level instead of the
  // price. The other needs are left to ObstacleTo once the offer is chosen.
  const bool isLocked =
      RoleStateManager::GetInstance().CurrentRole()->unlockLevel < target.unlockLevel;
  btClick->SetInteractable(!isLocked);
  txName->SetText(isLocked ? engine::Format("{0}(<color=#f33>{1}</color>)", target.GetName(),
                                            target.unlockLevel)
                           : engine::Format("{0}(<color=#59C134>{1:N0}</color><sprite=20>)",
                                            target.GetName(), offer.cost));
  const bool isChosen = &offer == chosen;
  // From now on a tap on it pays.
  if (isChosen && !chosenMark->shown()) engine::Input::Get().HoldBack(btClick->object());
  // Has to follow the test above, which reads the mark's old state to tell a fresh choice from a
  // mere refresh of the chosen row.
  chosenMark->SetShown(isChosen);
}

// --- The dialog.

void MapNodeInfoDialog::InitDialog() {
  btShowHide->on_click.Add({this, &MapNodeInfoDialog::OnShowHideClick});
  btEnter->on_click.Add({this, &MapNodeInfoDialog::OnEnterClick});
  btCloseMap->on_click.Add({this, &MapNodeInfoDialog::CloseMap});
  btTrans->on_click.Add({this, &MapNodeInfoDialog::OnTransClick});
}

void MapNodeInfoDialog::Show() {
  BaseDialog::Show();
  ShowHere();
  // The answer isn't awaited: what ShowHere has just shown rests on the challenge value held so
  // far.
  HttpApiClient::GetInstance().SendServerCommand(EMapBattleGetChallengeValue);
}

void MapNodeInfoDialog::ShowHere() {
  isPicked_ = false;
  selectedTransInfo_ = nullptr;
  // When the current place is unknown this passes null, and the description shown before stays.
  SetShowMapNodeTemplate(CurrentNode());
}

void MapNodeInfoDialog::FollowRole() {
  if (!isPicked_) return ShowHere();
  const auto isSelected = [this](const TransInfo& offer) { return &offer == selectedTransInfo_; };
  // Only addresses are compared, so an offer from the map that the role has left is never read. It
  // has to go before the refresh, which would otherwise still show the paying button; the picked
  // place itself stays.
  if (std::ranges::none_of(OffersHere(), isSelected)) selectedTransInfo_ = nullptr;  // left behind
  SetShowMapNodeTemplate(mapNodeTemplate_);
}

void MapNodeInfoDialog::PickPlace(const MapNodeTemplate& node) {
  isPicked_ = true;
  selectedTransInfo_ = nullptr;
  // The buttons change first, then the box around them is laid out. This can't be left to
  // SetShowMapNodeTemplate alone, which skips the layouts while the drops are folded.
  ShowWayOut();
  if (auto* around = btEnter->object().parent()->Find<engine::Box>()) around->Rebuild();
  transTransform->Rebuild();
  SetShowMapNodeTemplate(&node);
}

void MapNodeInfoDialog::SetShowMapNodeTemplate(const MapNodeTemplate* node) {
  if (node) {
    // A refresh of the same place leaves the player's scrolling alone. The comparison needs the
    // old pointer, which is why mapNodeTemplate_ is set last.
    if (node != mapNodeTemplate_) dropPanel->FindBelow<engine::ScrollView>()->SetPosition(1);
    Describe(*node);
    ShowDrops(*node);
    ShowRoute(*node);
    ShowConditions(*node);
    ShowOffers();
    mapNodeTemplate_ = node;
  }
  ShowWayOut();
  if (!dropsHidden_) RebuildLayouts();
}

void MapNodeInfoDialog::Describe(const MapNodeTemplate& node) {
  const Inhabitants mobs = InhabitantsOf(node);
  std::string text;
  if (mobs.best) {
    text =
        ItemTexts::GetInstance().ColorizeByRarity(mobs.best->rarity, mobs.best->GetName()) + "\n";
    ShowBossPicture(*imgMob, mobs.best->sprite, 4);
    // Takes back the transparent colour that a place without monsters may have left on the
    // picture.
    imgMob->SetColour({});
    dropPanel->SetShown(!dropsHidden_);
  } else {
    imgMob->SetColour({0, 0, 0, 0});
    dropPanel->SetShown(false);
  }
  const engine::Sprite own = KeyValueLookup(covers, &node);
  imgCover->SetSprite(own ? own : mobs.best ? defaultSprite : villSprite);
  // Levels 12, 15 and 12 give "Lv.12~15", and 12 alone gives "Lv.12". The needs stand inside this
  // test, so a place without monsters lists none.
  if (mobs.highest >= 1) {
    text += mobs.lowest == mobs.highest ? engine::Format("Lv.{0}\n", mobs.highest)
                                        : engine::Format("Lv.{0}~{1}\n", mobs.lowest, mobs.highest);
    const auto need = [&](std::string_view word, IntValue value) {
      if (value > 0) text += engine::Format("<size=36>{0}≥{1}</size>\n", word, value);
    };
    need(Word("挑战点"), node.challengeValue);
    need(Word("狩猎值"), node.attackPower);
  }
  // Without monsters the panel is hidden whatever dropsHidden_ says, so there is nothing to fold.
  btShowHide->SetInteractable(mobs.best != nullptr);
  txMapName->SetText(node.GetName());
  txDesc->SetText(text);
}

void MapNodeInfoDialog::ShowDrops(const MapNodeTemplate& node) {
  ShowItems(DropsOf(node.spawnDetail), *rewardsTransform);
  const Items special = node.adventureTemplate ? DropsOf(*node.adventureTemplate) : Items();
  for (const auto& decoration : specialDrop) decoration->SetShown(!special.empty());
  rewardsTransform2->object().SetShown(!special.empty());
  ShowItems(special, *rewardsTransform2);
}

void MapNodeInfoDialog::ShowItems(const Items& items, engine::Box& list) {
  ShowRows<UiBossRewardsItem>(uiBossRewardsItemPrefab, list.object(), items,
                              [](auto& row, const ItemTemplate* item) { row.SetData(*item); });
}

void MapNodeInfoDialog::ShowRoute(const MapNodeTemplate& node) {
  UiMoveLine& line = UiMoveLine::GetInstance();
  const bool isHere =
      RoleStateManager::GetInstance().CurrentRole()->mapId.Value() == node.index.Value();
  // The line shows a walk, so there is none for a bought journey or for the place where the role
  // already stands.
  if (selectedTransInfo_ || isHere) {
    line.HideMoveLine();
  } else {
    line.ShowMoveLine(&node);
  }
}

void MapNodeInfoDialog::ShowConditions(const MapNodeTemplate& node) {
  const MapNodeTemplate* here = CurrentNode();
  // Places count as near when they share a road root; if the current place is unknown, everything
  // is far.
  const bool isFar = !here || here->GetRoadRoot() != node.GetRoadRoot();
  // Nothing is too far for a cart.
  const std::string reason =
      isFar && !selectedTransInfo_ ? std::string(Word("距离过远")) : ObstacleTo(node);
  // At the role's own place the button is off even without a reason, and the cover then stays
  // hidden.
  btEnter->SetInteractable(reason.empty() && &node != here);
  txUnlockCover->object().parent()->SetShown(!reason.empty());
  if (!reason.empty()) txUnlockCover->SetText(reason);
}

void MapNodeInfoDialog::ShowOffers() {
  RowRefresh rows(uiTransItemPrefab, &transTransform->object());
  for (const TransInfo& offer : OffersHere()) {
    // UiTransItem::SetData reads the target without a test, so offers without one have to be left
    // out here.
    if (!offer.target || offer.target == CurrentNode()) continue;  // nobody pays for staying
    auto& row = rows.Row<UiTransItem>(offer.target->index.Value());
    row.SetData(offer, selectedTransInfo_);
    row.AddOnClick([this](const TransInfo& clicked) { OnTransSpotClick(clicked); });
  }
}

// Exactly one of the two buttons shows, so a chosen offer can't be mistaken for a walk.
void MapNodeInfoDialog::ShowWayOut() {
  btTrans->object().SetShown(selectedTransInfo_ != nullptr);
  btEnter->object().SetShown(selectedTransInfo_ == nullptr);
}

void MapNodeInfoDialog::RebuildLayouts() {
  rewardsTransform->Rebuild();
  rewardsTransform2->Rebuild();
  content->Rebuild();
  if (auto* around = btEnter->object().parent()->Find<engine::Box>()) around->Rebuild();
  transTransform->Rebuild();
  engine::Box::Of(*btTrans).Rebuild();
}

void MapNodeInfoDialog::OnEnterClick() {
  // Null until a first place has been shown, as when the dialog opened while the current place was
  // unknown.
  if (!mapNodeTemplate_) return;
  if (MapEntryManager::GetInstance().IsBusy()) return Notify(Word("无法操作!"), 2000);
  NewbieGuideManager::GetInstance().TriggerEvent(GuideStep::Travel);
  MapEntryManager::GetInstance().RequestMapChange(mapNodeTemplate_->index.Value());
  // Fired only once the request is out; a refusal above leaves the dialog open with its place.
  onCloseClick_.Fire();
}

void MapNodeInfoDialog::OnShowHideClick() {
  engine::Input::Get().HoldBackClicked();
  dropsHidden_ = !dropsHidden_;
  dropPanel->SetShown(!dropsHidden_);
  openArrow->SetShown(dropsHidden_);
  foldArrow->SetShown(!dropsHidden_);
  // Places shown while the panel was folded skipped their layouts, so unfolding catches up on
  // them.
  if (!dropsHidden_) RebuildLayouts();
}

// --- Journeys for sale.

void MapNodeInfoDialog::OnTransClick() {
  if (MapEntryManager::GetInstance().IsBusy()) return Notify(Word("无法切换地图!"), 2000);
  // The offer is the selected one by definition, so this call goes straight on to Pay.
  if (selectedTransInfo_) OnTransSpotClick(*selectedTransInfo_);
}

void MapNodeInfoDialog::OnTransSpotClick(const TransInfo& offer) {
  isPicked_ = true;
  // With offers A and B, a tap on A chooses it, a tap on B moves the choice there, and a second
  // tap on B pays for B.
  if (&offer == selectedTransInfo_) return Pay(offer);

  selectedTransInfo_ = &offer;
  txTrans->SetText(
      engine::Format("{0} <color=#59C134>{1:N0}</color><sprite=20>", Word("传送"), offer.cost));
  const MapNodeTemplate* here = CurrentNode();
  // The target is passed on only when it is of the same map type as the current place; the dialog
  // itself shows it in either case.
  if (here && here->mapType == offer.target->mapType) {
    GameManager::GetInstance().ChooseTargetMap(*offer.target);
  }
  SetShowMapNodeTemplate(offer.target);
}

void MapNodeInfoDialog::Pay(const TransInfo& offer) {
  // Holding exactly the price is enough: 500 stones buy a journey for 500.
  if (InventoryManager::GetInstance().roleInventoryData().spritestones() < offer.cost) {
    return Notify(Word("魂石不足"), 2000);
  }
  if (OrderManager::GetInstance().MustWait(ETrans)) return;
  // Comes after the tests for stones and for a waiting order, so those two refusals leave the
  // running battle mode as it is.
  BattleModes::GetInstance().EndForJourney(true);
  if (MapEntryManager::GetInstance().IsBusy()) return Notify(Word("无法切换地图!"), 2000);
  OrderManager::GetInstance().Send(Number(offer.target->index.Value()), ETrans);
  onCloseClick_.Fire();
  // Without this the next tap on the same offer would count as the second one and pay again.
  selectedTransInfo_ = nullptr;
}

}  // namespace game
