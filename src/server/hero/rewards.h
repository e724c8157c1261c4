#pragma once

#include <cstdint>
#include <vector>

#include "core/data/fwd.h"
#include "server/base/world.h"

namespace game::server {

// One of them, the heavier the likelier; none when nothing has a weight.
template <class T>
const T* Draw(const std::vector<T>& candidates, engine::Random& random) {
  int total = 0;
  for (const T& candidate : candidates) total += candidate.weight;
  int place = random.Whole(0, total);
  for (const T& candidate : candidates) {
    if (place < candidate.weight) return &candidate;
    place -= candidate.weight;
  }
  return nullptr;
}

// What a fight has brought so far. It is given in one go, so that the player sees one line for it.
struct Reward {
  struct Item {
    const ItemTemplate* item;
    int count;
    bool isBound;
  };

  std::int64_t exp = 0;
  std::int64_t soulStones = 0;
  std::vector<Item> items;

  void Roll(const DropDetail& drop, engine::Random& random);
  // Every chance is `luck` times as high.
  void Roll(const std::vector<DropInfoValue>& groups, engine::Random& random, float luck = 1);
};

// Below 0 it is spent.
void GainSoulPoints(World& world, Role& role, std::int64_t gain);

// Raises the level too when the experience suffices. What finds no room in the bag comes by mail.
void GiveReward(World& world, Role& role, const Reward& reward);

}  // namespace game::server
