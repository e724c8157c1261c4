/*
 * Shows damage as numbers that pop up, rise and vanish. A batch of hits runs through a routine
 * that puts up one bubble after another. Each bubble is taken from the pool of its template,
 * filled and placed by Init, moved off its neighbours by FindRoom and then shown. Init also enters
 * it with RunningManager, which moves it in every fixed step and calls OnOver when its life has
 * run out; that frees the bubble for its pool and takes it off the list.
 */
#include "combat/effects/damage_numbers.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/device/device.h"
#include "engine/scene/clocks.h"
#include "engine/text/numbers.h"

namespace game {
namespace {

using engine::Vec3;

constexpr float kHitInterval = 0.075f;  // seconds
constexpr float kLineHeight = 0.45f;
constexpr int kLongest = 9999999;  // from here on all places show the last sprite

bool DoOverlap(const engine::Rect& one, const engine::Rect& other) {
  return one.x < other.x + other.width && other.x < one.x + one.width &&
         one.y < other.y + other.height && other.y < one.y + one.height;
}

}  // namespace

void RunningManager::AddAutoMove(IFloatingItem& item) {
  if (std::ranges::find(floatingItems_, &item) == floatingItems_.end()) {
    floatingItems_.push_back(&item);
  }
}

void RunningManager::Recycle(const IFloatingItem& item) {
  std::erase(floatingItems_, &item);
}

void RunningManager::OnFixedStep() {
  constexpr float kStep = engine::Clocks::kFixedStep;
  // Goes from the back because OnOver may take the item off the list: then only items already
  // dealt with move up.
  for (std::size_t i = floatingItems_.size(); i-- > 0;) {
    IFloatingItem& item = *floatingItems_[i];
    const float lived = item.GetLifeTimeCounter();
    if (lived > item.GetLifeTime()) {
      item.SetLifeTimeCounter(0);
      item.OnOver();
      continue;
    }
    item.SetLifeTimeCounter(lived + kStep);
    // Scales both rise and sway. With a raise speed of 0.15 and a life of 1 second, an item climbs
    // at 0.075 units a second at half its life.
    const float left = 1 - item.GetLifeTimeCounter() / item.GetLifeTime();
    engine::Object& object = item.GetTransform();
    const Vec3 place = object.world_position();
    object.MoveTo({place.x + left * 0.03f * std::sin(20 * place.y),
                   place.y + left * kStep * item.GetRaiseSpeed(), place.z});
  }
}

void DamageBubble::OnCreate() {
  for (std::size_t i = 0; i < valuesTransform->child_count(); ++i) {
    digitRenderers_.push_back(valuesTransform->child(i).Find<engine::SpriteView>());
  }
  if (!digitRenderers_.empty()) layer_ = digitRenderers_.front()->draw_order;
  digitsAt_ = valuesTransform->position();
}

// The manager keeps bare pointers, so a bubble has to leave its list before it dies.
void DamageBubble::OnDestroy() {
  if (RunningManager::IsInitialized()) RunningManager::GetInstance().Recycle(*this);
}

void DamageBubble::Init(float value, const Vec3& position) {
  const std::size_t first = value > 0 ? ShowDigits(engine::ToInt(value)) : 0;
  Vec3 place = position;
  if (const std::size_t count = digitRenderers_.size(); count > 0) {
    // Brings the middle of the used places over the position. Of 5 places 0.1 wide, 42 uses places
    // 3 and 4, so the object goes 0.1 * (3 + 4) / 2 = 0.35 to the left and middle_ becomes 0.35.
    place += Vec3{-textWidth * static_cast<float>(first + count - 1) / 2, 0.25f, 0};
  }
  object().SetWorldPosition(place);
  const float width = textWidth * static_cast<float>(digitRenderers_.size() - first);
  area_ = {position.x - width / 2, place.y + digitsAt_.y * object().scale().y - textHeight / 2,
           width, textHeight};
  middle_ = position.x - place.x;
  startHeight_ = place.y;
  // The bubble may have lived before, so its old shift must go before the counter is set, which
  // places the digits. If it was taken over while still floating, AddAutoMove does not enter it
  // twice.
  shift_ = {};
  SetLifeTimeCounter(0);
  RunningManager::GetInstance().AddAutoMove(*this);
}

engine::Rect DamageBubble::GetArea() const {
  const float risen = object().world_position().y - startHeight_;
  return {area_.x, area_.y, area_.width, area_.height + risen};
}

void DamageBubble::Shift(engine::Vec2 way) {
  shift_ = way;
  area_.x += way.x;
  area_.y += way.y;
  PlaceDigits();
}

void DamageBubble::SetLifeTimeCounter(float seconds) {
  lifeTimeCounter_ = seconds;
  PlaceDigits();
}

// What pops grows out of the middle of its digits.
void DamageBubble::PlaceDigits() {
  constexpr float kPopping = 0.16f;  // seconds
  // With a pop of 0.5 the size is 1.5 at first, 1.125 after 0.08 seconds and 1 from 0.16 seconds
  // on.
  const float left = std::max(0.0f, 1 - lifeTimeCounter_ / kPopping);
  const float size = 1 + pop * left * left;
  const engine::Vec2 scale = object().scale();
  valuesTransform->SetScale({size, size});
  // Growth alone would push the middle aside by middle_ * (size - 1), which is taken back here.
  // Dividing by the object's scale turns world units into its own.
  valuesTransform->SetPosition(
      digitsAt_ + Vec3{(middle_ * (1 - size) + shift_.x) / scale.x, shift_.y / scale.y, 0});
}

// Tells the place of the first digit.
std::size_t DamageBubble::ShowDigits(int value) {
  const bool tooLong = value >= kLongest;
  std::size_t first = digitRenderers_.size();
  int left = value;
  // 305 in five places fills places 4, 3 and 2 and gives 2. A number that is too long goes on
  // until every place is filled.
  while (first > 0) {
    const auto digit = static_cast<std::size_t>(left % 10);
    digitRenderers_[--first]->sprite = tooLong ? damageSprites.back() : damageSprites.at(digit);
    left /= 10;
    if (!tooLong && left == 0) break;
  }
  // Larger numbers over smaller ones, each digit over the one before. Even the largest stays below
  // the orders of the world map.
  const int order = layer_ + static_cast<int>(40 * std::log2(1 + std::min(value, kLongest)));
  // By now the order is layer_ plus 40 for a 1, plus 266 for 100 and plus 930 at most.
  for (std::size_t i = 0; i < digitRenderers_.size(); ++i) {
    digitRenderers_[i]->draw_order = order + static_cast<int>(i);
    digitRenderers_[i]->object().SetShown(i >= first);
  }
  return first;
}

void DamageBubble::OnOver() {
  DamageBubbleManager::GetInstance().Recycle(*this);
  RunningManager::GetInstance().Recycle(*this);
}

void DamageBubbleManager::InitSingleton() {
  using engine::Device;
  const bool small = Device::exists() && Device::Get().platform == Device::Platform::kIPhone;
  maxPoolSize_ = small ? 15 : 25;
}

void DamageBubbleManager::CreateDamageBubble(std::vector<int> skillIndexes,
                                             std::vector<DamageColor> typeIndex,
                                             std::vector<DamageType> damageTypes,
                                             std::vector<int> damages,
                                             std::vector<DamageTriggerType> damageTriggerTypes,
                                             const Vec3& position, HitAction action) {
  Run(ShowHits({std::move(skillIndexes), std::move(typeIndex), std::move(damageTypes),
                std::move(damages), std::move(damageTriggerTypes), position, std::move(action)}));
}

// Takes the hits by value, since the routine must own them across its waits. A list shorter than
// damages makes at() throw. The action is called for a negative number too, although no bubble
// appears.
engine::Routine DamageBubbleManager::ShowHits(Hits hits) {
  for (std::size_t i = 0; i < hits.damages.size(); ++i) {
    CreateDamageBubble(hits.typeIndex.at(i), static_cast<float>(hits.damages[i]),
                       hits.position + Vec3{0, kLineHeight * static_cast<float>(i), 0});
    hits.action(hits.skillIndexes.at(i), hits.typeIndex[i], hits.damageTypes.at(i), hits.damages[i],
                hits.damageTriggerTypes.at(i));
    co_yield engine::Wait::GameSeconds(kHitInterval);
  }
}

void DamageBubbleManager::CreateDamageBubble(DamageColor style, float value, const Vec3& position) {
  if (value < 0) return;
  const auto place = static_cast<std::size_t>(style);
  engine::Template source = missBubble;
  if (value > 0) source = place < damageBubbles.size() ? damageBubbles[place] : engine::Template();
  if (!source) return;
  DamageBubble& bubble = bubblePools_[source.number()].Take(source, maxPoolSize_);
  bubble.isCache = false;
  bubble.Init(value, position);
  FindRoom(bubble);
  bubble.object().SetShown(true);
}

// Above those that have come there just before or, where that is too high, beside them.
void DamageBubbleManager::FindRoom(DamageBubble& bubble) const {
  constexpr float kGap = 0.05f;
  constexpr float kBetween = 0.4f;  // else two numbers would read as one
  const engine::Rect start = bubble.GetArea();
  // Tries its own column, then the right, then the left. If all three are too high, the bubble
  // stays where Init put it.
  for (const float side : {0.0f, 1.0f, -1.0f}) {
    engine::Rect area = start;
    area.x += side * (start.width + kBetween);
    while (const DamageBubble* other = FindOver(area, bubble)) {
      const engine::Rect taken = other->GetArea();
      area.y = taken.y + taken.height + kGap;
    }
    // At a height of 0.125 the limit is 0.1875. Clearing a number that has just appeared takes
    // 0.125 + 0.05 = 0.175 and passes; once that one has risen by 0.02, it takes 0.195 and the
    // next side is tried.
    if (area.y - start.y > 1.5f * start.height) continue;
    return bubble.Shift({area.x - start.x, area.y - start.y});
  }
}

const DamageBubble* DamageBubbleManager::FindOver(const engine::Rect& area,
                                                  const DamageBubble& except) const {
  for (const auto& [number, pool] : bubblePools_) {
    for (const auto& bubble : pool.copies()) {
      if (!bubble || bubble->isCache || bubble.get() == &except) continue;
      if (DoOverlap(area, bubble->GetArea())) return bubble.get();
    }
  }
  return nullptr;
}

void DamageBubbleManager::Recycle(DamageBubble& bubble) {
  bubble.object().SetShown(false);
  bubble.isCache = true;
}

}  // namespace game
