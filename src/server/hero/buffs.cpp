/*
 * Keeps a role's running buffs, together with the potions it has chosen to have drunk for it, in
 * one note of the role. As time passes, buffs that are over go first, and missing ones are then
 * renewed from the bag. A changed list is sent through SendBuffs, which gives it a new version
 * first; that version decides whether a client that asks for the list gets it.
 */
#include "server/hero/buffs.h"

#include <algorithm>

#include "core/data/buff_template.h"
#include "core/data/item_template.h"
#include "engine/text/format.h"
#include "server/base/members.h"
#include "server/base/notes.h"
#include "server/hero/cards.h"
#include "server/hero/inventory.h"
#include "server/hero/items.h"

namespace game::server {

namespace {

struct Buffs {
  static constexpr char kName[] = "buffs";
  proto::BuffData current;
  std::map<int, int> potions;  // drunk by themselves: the item for each buff
  FIELDS(current, potions)
};

bool Has(const proto::BuffData& buffs, int index) {
  return std::ranges::any_of(buffs.buffvalues(),
                             [index](const auto& buff) { return buff.buffindex() == index; });
}

void SendBuffs(World& world, Role& role) {
  RenewBuffs(world, role);
  world.Send(role, ERoleBuffList, NoteOf<Buffs>(role).current);
  SendMember(world, role);
}

// Sends nothing when no buff is over. The end is stored in seconds and scaled by kSecond to
// compare with DeviceTime, so a buff is over at the very moment it reaches its end.
void EndBuffs(World& world, Role& role) {
  auto& buffs = *NoteOf<Buffs>(role).current.mutable_buffvalues();
  const auto over = std::remove_if(buffs.begin(), buffs.end(), [&](const proto::BuffValue& buff) {
    return world.DeviceTime() >= buff.buffovertime() * kSecond;
  });
  if (over == buffs.end()) return;
  buffs.erase(over, buffs.end());
  SendBuffs(world, role);
}

// Needs a client in the world and at least one day left on the kAutoUse card; otherwise the
// choices stay as they are and nothing is drunk.
void DrinkPotions(World& world, Role& role) {
  const Client* client = world.ClientOf(role);
  const Buffs& buffs = NoteOf<Buffs>(role);
  if (buffs.potions.empty() || !client || !client->isInWorld || world.IsSilent(role) ||
      CountCardDays(world, role, Card::kAutoUse) < 1) {
    return;
  }
  const auto& supplies = role.data.inventorysuppliesdata().itemdata();
  for (const auto& [buff, item] : buffs.potions) {
    // Looks at the live list, which AddBuff below extends. If item 7 gives buffs 3 and 4, both
    // point to it, but after it is drunk for 3 the role has 4 as well, so one potion is used, not
    // two.
    if (Has(buffs.current, buff)) continue;
    const auto potion = std::ranges::find_if(supplies, [item](const proto::ItemData& entry) {
      return entry.itemindex() == item && !entry.islocked();
    });
    const ItemTemplate* kind = potion != supplies.end() ? TemplateOf(world, *potion) : nullptr;
    if (!kind) continue;
    TakeFrom(world, role, *potion, 1);
    for (const BuffAttackDetail& detail : kind->suppliesDetail.buffAttackDetails) {
      AddBuff(world, role, detail);
    }
  }
}

void OnBuffList(Player player, const proto::Int64Data& version) {
  const proto::BuffData& buffs = NoteOf<Buffs>(player.role).current;
  if (buffs.version() > version.value()) player.client.Send(ERoleBuffList, buffs);
}

// Asked for a second time, it ends.
void OnDrinkAlways(Player player, const proto::Int32Data& index) {
  auto& potions = NoteOf<Buffs>(player.role).potions;
  const auto isThis = [&](const auto& choice) { return choice.second == index.value(); };
  // A potion stands under each buff it gives, so it is erased by item and not by key.
  if (std::erase_if(potions, isThis) > 0) return player.client.Tell(Notice::kAutoUseEnded);

  const ItemTemplate* potion = FindTemplate(player.world.data->itemTemplates, index.value());
  if (!potion || potion->suppliesDetail.buffAttackDetails.empty()) {
    return player.client.Tell(Notice::kGone);
  }
  if (CountCardDays(player.world, player.role, Card::kAutoUse) < 1 ||
      !MayUse(player.role, *potion)) {
    return player.client.Tell(Notice::kConditionUnmet);
  }
  for (const BuffAttackDetail& detail : potion->suppliesDetail.buffAttackDetails) {
    // A buff has one potion: if item 9 also gives buff 3, it takes that place from item 7, which
    // keeps its other buffs.
    if (detail.buffTemplate) potions[detail.buffTemplate->index.Value()] = index.value();
  }
  player.client.Tell(
      engine::Format("{0}: {1}", player.client.Word("自动使用"), player.client.NameOf(*potion)));
  DrinkPotions(player.world, player.role);
}

}  // namespace

void AddBuff(World& world, Role& role, const BuffAttackDetail& buff) {
  if (!buff.buffTemplate) return;
  const int index = buff.buffTemplate->index.Value();
  auto& buffs = *NoteOf<Buffs>(role).current.mutable_buffvalues();
  const auto known = std::ranges::find(
      buffs, index, [](const proto::BuffValue& value) { return value.buffindex(); });
  proto::BuffValue& value = known != buffs.end() ? *known : *buffs.Add();
  value.set_buffindex(index);
  value.set_bufflevel(buff.buffLevel.Value());
  // Time left over is kept: with an end at 1000, now 900 and a duration of 300, the new end is
  // 1300. With an end already past, or a new entry at 0, it counts from now.
  value.set_buffovertime(std::max(value.buffovertime(), world.DeviceTime() / kSecond) +
                         buff.buffDuring.Value());
  value.set_buffduring(buff.buffDuring.Value());
  SendBuffs(world, role);
}

void RenewBuffs(World& world, Role& role) {
  NoteOf<Buffs>(role).current.set_version(world.NextNumber());
}

// EndBuffs must come before DrinkPotions, so that a buff that has just ended is found missing and
// renewed in the same pass.
Topic BuffTopic() {
  return {.routes = {{ERoleBuffList, &OnBuffList, When::kAnyTime},
                     {ERoleAddAutoBuffPotion, &OnDrinkAlways}},
          .passTimeFor = [](World& world, Role& role) {
            EndBuffs(world, role);
            DrinkPotions(world, role);
          }};
}

}  // namespace game::server
