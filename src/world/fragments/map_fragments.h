#pragma once

#include <map>
#include <vector>

#include "base/key_values.h"
#include "base/singletons.h"
#include "core/enums.h"
#include "engine/data/fields.h"
#include "engine/draw/sprite_view.h"
#include "engine/scene/component.h"
#include "engine/scene/event.h"
#include "engine/scene/handle.h"
#include "engine/scene/template.h"
#include "engine/text/vectors.h"
#include "proto/game_data.pb.h"

namespace game {

// A piece of a torn map that lies on the ground, turned as it fell.
class MapFragment : public engine::Component {
 public:
  void SetData(const engine::Sprite& picture, const proto::AdventureMapFragmentValue& fragment);
  const proto::AdventureMapFragmentValue& GetAdventureMapFragmentValue() const { return fragment_; }

  engine::Handle<engine::SpriteView> icon;

  FIELDS(icon)

 private:
  proto::AdventureMapFragmentValue fragment_;
};

// The pieces of the torn map that leads into an adventure. The server says which there are; heroes
// pick up those that they walk over.
class AdventureMapFragmentManager
    : public SingletonSerializedComponent<AdventureMapFragmentManager> {
 public:
  using Fragments = std::vector<proto::AdventureMapFragmentValue>;

  void RefreshMapFragment(const proto::AdventureMapFragmentData& data);
  // For a fight on another map. The server tells of them again when the role is back.
  void ClearGround();

  // In the order in which they were picked up.
  const Fragments& GetPickedList() const { return picked_; }
  void AddOnPickListener(engine::Action<const Fragments&> listener) {
    pickedChanged_.Add(std::move(listener));
  }

  // As the maps of the area look where the role is. None for a place that no piece has.
  engine::Sprite GetPicture(int index) const;

  std::vector<KeyValue<MapAreaType, std::vector<engine::Sprite>>> areaMapSprites;
  std::vector<engine::Sprite> sprites;  // everywhere else
  engine::Template mapFragmentTemplate;

  FIELDS(areaMapSprites, sprites, mapFragmentTemplate)

 protected:
  void InitSingleton() override;

 private:
  const std::vector<engine::Sprite>& PicturesHere() const;
  engine::Vec3 PlaceOf(int index);
  bool IsPicked(const proto::AdventureMapFragmentValue& fragment) const;
  void OnMapOpened(int index);
  void OnGroundTapped(const engine::Vec3& place);
  void PickTick();
  void Pick(MapFragment& view);

  proto::AdventureMapFragmentData data_;
  Fragments picked_;
  std::vector<engine::Handle<MapFragment>> shown_;
  std::map<int, engine::Vec3> places_;  // by the fragment's index, until it is picked up
  float pickTimer_ = 0;                 // seconds since the last look
  engine::Event<const Fragments&> pickedChanged_;
};

}  // namespace game
