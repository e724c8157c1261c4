#pragma once

#include <functional>
#include <vector>

#include "base/key_values.h"
#include "core/data/fwd.h"
#include "engine/data/fields.h"
#include "engine/draw/sprite.h"
#include "engine/scene/event.h"
#include "engine/scene/handle.h"
#include "engine/scene/template.h"
#include "engine/ui/box.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "ui/base_dialog.h"
#include "ui/reward_row.h"
#include "world/maps/map_module.h"

namespace game {

// A journey for sale: where it leads, and its price or the soul power that it needs.
class UiTransItem : public engine::Component {
 public:
  void SetData(const TransInfo& offer, const TransInfo* chosen);
  // One action; a new one takes its place.
  void AddOnClick(std::function<void(const TransInfo&)> action) {
    clickAction_ = std::move(action);
  }

  void OnCreate() override;

  engine::Handle<engine::Image> sprite;
  engine::Sprite noMobSprite;
  engine::Sprite mobSprite;
  engine::Handle<engine::Button> btClick;
  engine::Handle<engine::Label> txName;
  engine::Handle<engine::Object> chosenMark;

  FIELDS(sprite, noMobSprite, mobSprite, btClick, txName, chosenMark)

 private:
  void OnClick();

  const TransInfo* transInfo_ = nullptr;
  std::function<void(const TransInfo&)> clickAction_;
};

// Beside the world map: who lives at a place, what it takes to enter, what drops there, and the two
// ways to get there, on foot or for soul stones. It never closes itself: whoever listens to the
// close event does.
class MapNodeInfoDialog : public BaseDialog<MapNodeInfoDialog> {
 public:
  // With the place where the role stands.
  void Show() override;
  // The role stands on another map now, or anew on the same: what the player has picked stays.
  void FollowRole();
  // The player has tapped it on the map, which drops the journey that he has chosen.
  void PickPlace(const MapNodeTemplate& node);
  // Whether it shows a place that he has picked since it opened.
  bool IsPicked() const { return isPicked_; }
  // None leaves what is shown.
  void SetShowMapNodeTemplate(const MapNodeTemplate* node);
  // The first time chooses the offer, the second pays and leaves.
  void OnTransSpotClick(const TransInfo& offer);

  // The whole world map, as its button does.
  void CloseMap() { onCloseClick_.Fire(); }
  void AddOnCloseClickListener(engine::Action<> listener) {
    onCloseClick_.Add(std::move(listener));
  }
  void RemoveOnCloseClickListener(const engine::Action<>& listener) {
    onCloseClick_.Remove(listener);
  }

  engine::Handle<engine::Label> txMapName;
  engine::Handle<engine::Label> txDesc;
  engine::Handle<engine::Image> imgCover;
  engine::Handle<engine::Image> imgMob;
  engine::Handle<engine::Button> btTrans;
  engine::Handle<engine::Label> txTrans;
  engine::Handle<engine::Button> btEnter;
  engine::Handle<engine::Button> btCloseMap;
  engine::Handle<engine::Object> dropPanel;
  engine::Handle<engine::Label> txUnlockCover;  // stands in the cover that shows and hides with it
  engine::Handle<engine::Box> content;
  engine::Handle<engine::Box> rewardsTransform;   // what the place's monsters leave
  engine::Handle<engine::Box> rewardsTransform2;  // and those of its adventure
  engine::Template uiBossRewardsItemPrefab;
  engine::Template uiTransItemPrefab;
  engine::Handle<engine::Box> transTransform;
  // How places look; for all others there is a picture behind monsters, and one without.
  std::vector<KeyValue<const MapNodeTemplate*, engine::Sprite>> covers;
  engine::Sprite defaultSprite;
  engine::Sprite villSprite;
  engine::Handle<engine::Button> btShowHide;
  engine::Handle<engine::Object> openArrow;
  engine::Handle<engine::Object> foldArrow;
  std::vector<engine::Handle<engine::Object>> specialDrop;  // shown only with an adventure's drops

  FIELDS(txMapName, txDesc, imgCover, imgMob, btTrans, txTrans, btEnter, btCloseMap, dropPanel,
         txUnlockCover, content, rewardsTransform, rewardsTransform2, uiBossRewardsItemPrefab,
         uiTransItemPrefab, transTransform, covers, defaultSprite, villSprite, btShowHide,
         openArrow, foldArrow, specialDrop)

 protected:
  void InitDialog() override;

 private:
  void ShowHere();
  void Describe(const MapNodeTemplate& node);
  void ShowDrops(const MapNodeTemplate& node);
  void ShowItems(const std::vector<const ItemTemplate*>& items, engine::Box& list);
  void ShowRoute(const MapNodeTemplate& node);
  // Whether the role may walk there; else the cover says why not.
  void ShowConditions(const MapNodeTemplate& node);
  void ShowOffers();
  void ShowWayOut();
  void RebuildLayouts();

  void OnEnterClick();
  void OnTransClick();
  void OnShowHideClick();
  void Pay(const TransInfo& offer);

  const MapNodeTemplate* mapNodeTemplate_ = nullptr;
  bool isPicked_ = false;
  const TransInfo* selectedTransInfo_ = nullptr;
  bool dropsHidden_ = false;  // by the player; kept from one opening to the next
  engine::Event<> onCloseClick_;
};

}  // namespace game
