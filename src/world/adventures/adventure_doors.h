#pragma once

#include <google/protobuf/repeated_ptr_field.h>

#include <cstddef>
#include <optional>
#include <vector>

#include "base/key_values.h"
#include "base/pause.h"
#include "base/singletons.h"
#include "core/enums.h"
#include "engine/data/fields.h"
#include "engine/draw/light.h"
#include "engine/draw/line_view.h"
#include "engine/draw/sprite_view.h"
#include "engine/scene/component.h"
#include "engine/scene/handle.h"
#include "engine/scene/template.h"
#include "engine/text/colour.h"
#include "engine/text/vectors.h"
#include "proto/game_data.pb.h"

namespace game {

// A door between two rooms of an adventure, in the colour of its rarity. A sign that floats above
// it says what there is more of behind it.
class AdventureDoor : public engine::Component {
 public:
  void SetData(const proto::AdventureDoorData& door, const engine::Colour& colour,
               const engine::Sprite& sign, const engine::Vec3& position);
  const proto::AdventureDoorData& GetAdventureDoorData() const { return door_; }

  void OnStart() override { SetSwitchedOn(false); }

  engine::Handle<engine::SpriteView> spriteRenderer;
  engine::Handle<engine::Light> light2D;
  engine::Handle<engine::SpriteView> icon;
  engine::Handle<engine::LineView> lineRenderer;

  FIELDS(spriteRenderer, light2D, icon, lineRenderer)

 private:
  proto::AdventureDoorData door_;
};

// Puts the doors that the server offers on the map. One opens when the own hero has stopped there
// for a tenth of a second.
class AdventureDoorManager : public SingletonSerializedComponent<AdventureDoorManager> {
 public:
  using Doors = google::protobuf::RepeatedPtrField<proto::AdventureDoorData>;

  // In place of those before; none takes them away.
  void RefreshDoor(const Doors& doors);

  // None for a kind that the data doesn't have.
  engine::Sprite GetDoorIcon(int type) const;
  engine::Colour GetDoorColor(int rarity) const;

  void OnFixedStep() override;

  std::vector<KeyValue<AdventureNodeType, engine::Sprite>> adventureNodeTypeSprites;
  std::vector<KeyValue<ItemRarity, engine::Colour>> rarityColors;
  std::vector<engine::Vec3> randomPositions;
  engine::Template adventureDoorTemplate;

  FIELDS(adventureNodeTypeSprites, rarityColors, randomPositions, adventureDoorTemplate)

 protected:
  void InitSingleton() override;

 private:
  std::vector<engine::Vec3> DrawPlaces(std::size_t count) const;
  void ShowDoor(const proto::AdventureDoorData& door, engine::Vec3 place);
  const AdventureDoor* FindDoor(const engine::Vec3& place) const;
  void OnHeroMoved(const engine::Vec3& place);
  void OnGroundTapped(const engine::Vec3& place);

  std::vector<engine::Handle<AdventureDoor>> doors_;
  engine::Vec3 heroPlace_;
  std::optional<int> touchedDoor_;  // its number at that moment
  float touchTimer_ = 0;            // seconds since then
  Pause enterPause_;
};

}  // namespace game
