/*
 * Plays the game as a new player would, deciding from the server's world and acting through the
 * client. Look hands a View of that world to a function; the choice is made there, and the
 * requests are sent after it. Do waits until a request has shown its effect, while KeepPace waits
 * for the server to catch up with a batch. Play repeats the chores, fights and journeys until time
 * is up. Wait moves the game on, counts falls and notes what is new; the notes, wins and losses
 * steer later choices.
 */
#include "evening/long/newcomer.h"

#include <algorithm>

#include "combat/fighters/combat_module.h"
#include "combat/fighters/combat_unit.h"
#include "combat/fighters/local_hero.h"
#include "core/data/boss_templates.h"
#include "core/data/content_templates.h"
#include "core/data/item_template.h"
#include "core/data/item_texts.h"
#include "core/data/job_template.h"
#include "core/data/level_table.h"
#include "core/data/map_node_template.h"
#include "core/data/recipes.h"
#include "core/data/skill_template.h"
#include "core/text/language.h"
#include "evening/together/taps.h"
#include "net/api_client.h"
#include "net/listener_registry.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "screens/guild/guild_dialog.h"
#include "screens/items/forge_dialog.h"
#include "server/base/places.h"
#include "server/hero/inventory.h"
#include "server/hero/roles.h"
#include "world/adventures/adventure_run.h"
#include "world/bosses/summoned_boss.h"
#include "world/bosses/world_boss.h"
#include "world/fragments/map_fragments.h"
#include "world/travel/map_entry.h"

namespace game {

namespace {

constexpr int kSecond = 50;  // steps

constexpr int kVillage = 57;
constexpr int kCove = 61;
constexpr int kLanding = 62;  // the rest of its island has higher numbers
constexpr int kGeneralStore = 1;

// What the cart from the village takes; the rest of the world is within a walk, and the way home is
// free.
int FareTo(int map) {
  // The order of the tests matters, as the landing's number is above the cove's: map 63 costs 200,
  // the cove 80 and the village nothing.
  return map >= kLanding ? 200 : map == kCove ? 80 : 0;
}

}  // namespace

// The world as it is now, and what he makes of it.
struct Newcomer::View {
  // Both refer to the server's own data, so a View and its pointers to the role's items are meant
  // for one Look. Templates, in contrast, are used after it as well.
  server::World& world;
  server::Role& role;

  int level() const { return role.state().level(); }
  // This is the soul power. Skills, maps, dungeons and bosses are measured against it, while gear
  // and boxes go by the level.
  int power() const { return role.state().unlock_level(); }
  std::int64_t stones() const { return role.data.roleinventorydata().spritestones(); }
  int map() const { return role.state().mapindex(); }
  const JobTemplate& job() const {
    return *FindTemplate(world.data->jobTemplates, role.state().jobid());
  }

  int Count(const ItemTemplate& item) const { return server::CountItem(role, item); }
  const EquipmentTemplate& KindOf(const proto::ItemData& piece) const {
    return *FindTemplate(world.data->equipmentTemplates, piece.itemindex());
  }
  // Gives null for an empty slot, which callers take as room for whatever suits.
  const proto::ItemData* FindWorn(EquipmentSlotType slot) const {
    for (const auto& worn : role.data.roleequipmentdata().equipmentvalue()) {
      if (worn.equipmenttype() == static_cast<int>(slot)) return &worn.equipmentdata();
    }
    return nullptr;
  }

  bool Suits(const EquipmentTemplate& piece) const {
    const DamageElementType element = job().attackDamageElementType;
    // A weapon must match the element of the job exactly. Other pieces suit everybody, apart from
    // arrows and magic books, which need their own element.
    if (piece.equipmentType == EquipmentSlotType::MainHands) {
      return piece.attackDamageElementType == element;
    }
    return (piece.subHandsType != SubHandsType::Arrow || element == DamageElementType::Range) &&
           (piece.subHandsType != SubHandsType::MagicBook || element == DamageElementType::Magic);
  }
  // Two blows of a weapon, on average.
  float BlowsOf(const proto::ItemData& weapon) const {
    // The forging step is looked up for the main hand, so this holds for weapons alone. Each main
    // value is raised by what the forging adds before it goes into the sum.
    const ForgeStep step =
        ItemTexts::GetForgeStep(EquipmentSlotType::MainHands, weapon.itemextravalue());
    float sum = 0;
    for (const auto& state : KindOf(weapon).mainState) sum += step.Raise(state.fixedValue.Value());
    return sum;
  }
  static std::pair<int, ItemRarity> WorthOf(const EquipmentTemplate& piece) {
    // Pairs compare by level first and by rarity only when the levels are equal: a plain piece of
    // level 10 beats the rarest one of level 9.
    return {piece.level.Value(), piece.rarity};
  }

  // Whether it opens a level that he could learn at once.
  bool Teaches(const SkillUnlockDetail& lesson) const {
    // Stays 0 for a skill that he does not have yet. As learnLevels starts with the first level,
    // the number of open levels is also the index of the next one: with 2 open, learnLevels[2]
    // tells what level 3 needs.
    std::size_t open = 0;
    for (const auto& skill : role.data.skilldata().roleskillvalues()) {
      const bool isThis = skill.skillindex() == lesson.skillTemplate->index.Value();
      if (isThis) open = static_cast<std::size_t>(skill.skillunlocklevel());
    }
    return server::MayUnlock(world, role, *lesson.skillTemplate, lesson.skillLevel) &&
           lesson.skillTemplate->learnLevels[open].Value() <= power();
  }

  // Whether he would be stronger with it from now on.
  bool Helps(const ItemTemplate& item) const {
    // The piece must be better than the worn one, not just as good; otherwise two equal pieces
    // would be swapped for ever in WearTheBest.
    if (const auto* piece = dynamic_cast<const EquipmentTemplate*>(&item)) {
      const proto::ItemData* worn = FindWorn(piece->equipmentType);
      return piece->level.Value() <= level() && Suits(*piece) &&
             (!worn || WorthOf(*piece) > WorthOf(KindOf(*worn)));
    }
    // Anything that is no gear helps if it teaches a skill level or summons a boss that his power
    // is enough for.
    const SuppliesDetail& use = item.suppliesDetail;
    return std::ranges::any_of(use.skillUnlockDetails,
                               [this](const auto& lesson) { return Teaches(lesson); }) ||
           std::ranges::any_of(use.bossSummonDetails, [this](const auto& summon) {
             return summon.worldBossTemplate->level.Value() <= power();
           });
  }

  // What the recipe of a better weapon wants of it; with `others`, any recipe of use to him.
  int CountWanted(const ItemTemplate& material, bool others = false) const {
    int wanted = 0;
    for (const CombineTargetDetail& recipe : world.data->combineTargetDetails) {
      if (!(others || IsWeapon(*recipe.targetItemTemplate)) || !Helps(*recipe.targetItemTemplate)) {
        continue;
      }
      // The largest need counts, not the sum: if one recipe takes 5 and another 8, then 8 are
      // wanted.
      for (const MaterialItem& part : recipe.materialItems) {
        if (part.itemTemplate == &material) wanted = std::max(wanted, part.requireNum.Value());
      }
    }
    return wanted;
  }

  // Those that he can do without: a better weapon comes first.
  std::int64_t SpareStones() const {
    std::int64_t kept = FareTo(map());  // to come back for more
    for (const CombineTargetDetail& recipe : world.data->combineTargetDetails) {
      const bool isWanted =
          IsWeapon(*recipe.targetItemTemplate) && Helps(*recipe.targetItemTemplate);
      // Again the largest and not the sum. With a fare of 200, a weapon recipe for 5000 and 6000
      // stones, 1000 are spare. The result may be negative, and then nothing that costs stones
      // passes as affordable by it.
      if (isWanted) kept = std::max<std::int64_t>(kept, recipe.cost.Value());
    }
    return stones() - kept;
  }

  bool CanPay(const ShopItemDetail& goods) const {
    // Material that a better weapon still lacks may be paid with all the stones, because it serves
    // what the stones are saved for.
    const bool isMaterial = Count(*goods.itemTemplate) < CountWanted(*goods.itemTemplate);
    if (goods.price.Value() > 0) {
      return goods.price.Value() <= (isMaterial ? stones() : SpareStones());
    }
    // Goods without a price in stones are swapped for another item. If there is no such item
    // either, they cannot be had.
    return goods.costItem && Count(*goods.costItem) >= goods.costItemNum.Value();
  }
  static bool IsWeapon(const ItemTemplate& item) {
    const auto* piece = dynamic_cast<const EquipmentTemplate*>(&item);
    return piece && piece->equipmentType == EquipmentSlotType::MainHands;
  }
  // Nothing that a better weapon wants is spent on something else.
  bool CanMake(const CombineTargetDetail& recipe) const {
    const bool isWeapon = IsWeapon(*recipe.targetItemTemplate);
    return recipe.cost.Value() <= (isWeapon ? stones() : SpareStones()) &&
           std::ranges::all_of(recipe.materialItems, [&](const MaterialItem& part) {
             // With 12 of a material, of which a better weapon wants 8, a recipe for something
             // else that takes 5 is refused, as 4 are left. The weapon's own recipe may use all
             // 12.
             const int kept = isWeapon ? 0 : CountWanted(*part.itemTemplate);
             return Count(*part.itemTemplate) - kept >= part.requireNum.Value();
           });
  }
};

template <class F>
auto Newcomer::Look(F look) {
  return player_.server.With([&](server::World& world) {
    // The role is looked up anew on each call, and at() throws if it is not there. What the
    // function returns comes back by value.
    return look(View{world, world.roles.at(world.lastRoleId)});
  });
}

template <class F>
void Newcomer::Do(std::int32_t id, const google::protobuf::MessageLite& body, F happened) {
  Ask(id, body);
  // The condition must not hold before the request has worked, or the wait would end at once. That
  // is why callers compare ids or counts with those from before.
  player_.Await([&] { return Look(happened); });
  Wait(3);  // he reads, and looks for the next button
}

void Newcomer::Ask(std::int32_t id, const google::protobuf::MessageLite& body) {
  HttpApiClient::GetInstance().SendServerMessage(body, id);
}

Newcomer::Newcomer(int job) {
  LanguageManager::GetInstance().SetLanguageType(LanguageType::EN);
  player_.EnterWorld("Ann", job);
  // Taken after he has entered, so the time of logging in does not count as part of the evening.
  start_ = player_.runtime.clocks.UnixMillis();
  // The listener keeps a pointer to this object, which must therefore stay in place while messages
  // arrive.
  MessageListenerRegistry::GetInstance().AddIdListener<proto::Int64Data>(
      ECheckGems, [this](const proto::Int64Data&) { isAnswered_ = true; });
}

void Newcomer::Play(int minutes) {
  // The time is checked between rounds alone, so a fight that has begun is played to its end and
  // may run past the limit.
  while (Second() < minutes * 60) {
    Wait(5);
    if (Second() > 180) JoinGuild();
    SpendPoints();
    UseSupplies();
    WearTheBest();
    // Selling comes after dressing, so that a piece that has just been replaced goes in the same
    // round. Crafting and shopping come before the fights, which he then enters with his new gear.
    SellTheRest();
    Craft();
    Forge();
    Shop();
    TakeOnFights();
    PutMapTogether();
    MoveOn();
  }
}

int Newcomer::GetWeaponLevel() {
  return Look([](const View& view) {
    const proto::ItemData* worn = view.FindWorn(EquipmentSlotType::MainHands);
    return worn ? view.KindOf(*worn).level.Value() : 0;
  });
}

// --- What is new.

int Newcomer::Second() const {
  return static_cast<int>((player_.runtime.clocks.UnixMillis() - start_) / 1000);
}

void Newcomer::Note(const std::string& what, const std::string& detail) {
  // The detail is not part of the key: a second win over the same boss in another time is not new.
  if (known_.insert(what).second) firsts_.push_back({Second(), what + detail});
}

void Newcomer::NoteFirsts() {
  std::vector<std::string> seen;
  Look([&](const View& view) {
    // Just the present level is noted, so a jump from 3 to 5 leaves out 4.
    if (view.level() > 1) seen.push_back("level " + std::to_string(view.level()));
    seen.push_back("map: " +
                   FindTemplate(view.world.data->mapNodeTemplates, view.map())->GetName());
    for (const auto& skill : view.role.data.skilldata().roleskillvalues()) {
      const auto* known = FindTemplate(view.world.data->skillTemplates, skill.skillindex());
      // All levels up to the present one are listed, so two that were gained between two looks are
      // both noted. Note drops those that are known.
      for (int level = 1; level <= skill.skilllearnlevel(); ++level) {
        seen.push_back("skill: " + known->GetName() + " " + std::to_string(level));
      }
    }
    for (const auto& worn : view.role.data.roleequipmentdata().equipmentvalue()) {
      seen.push_back("gear: " + view.KindOf(worn.equipmentdata()).GetName());
      for (int level = 1; level <= worn.equipmentdata().itemextravalue(); ++level) {
        // The piece is not named, so a step of forging is new once for all his gear together.
        seen.push_back("forged: +" + std::to_string(level));
      }
    }
  });
  for (const std::string& what : seen) Note(what);
}

void Newcomer::Wait(int seconds) {
  for (; seconds > 0; --seconds) {
    player_.Steps(kSecond);
    KeepPace();
    const CombatModule* hero = LocalHeroManager::GetInstance().GetLocalHero();
    // A hero who is missing counts as down too, not just a dead one.
    const bool isDown = !hero || !hero->GetCombat() || hero->GetCombat()->IsDeadOrInactive();
    // The change from up to down is what counts: lying for ten seconds is one fall and not ten.
    if (isDown && !isDown_) ++falls_;
    isDown_ = isDown;
  }
  NoteFirsts();
}

// Until all has been done that was asked for. The client's clock runs so fast that it would take a
// busy server for a lost one.
void Newcomer::KeepPace() {
  // Must be cleared before the request goes out, or the answer to an earlier one would end the
  // wait. It relies on requests being answered in order, so that this answer comes after all that
  // was asked before.
  isAnswered_ = false;
  HttpApiClient::GetInstance().SendServerCommand(ECheckGems);
  player_.Await([this] { return isAnswered_; });
}

// --- What he does between two fights.

void Newcomer::JoinGuild() {
  // Play calls this in each round, so it does nothing once he has a guild.
  if (Look([](const View& view) { return !view.role.state().guildname().empty(); })) return;
  HttpApiClient::GetInstance().SendServerCommand(ECheckGuildInfo);
  SayYes(player_);
  player_.Await([&] {
    return Look([](const View& view) { return !view.role.state().guildname().empty(); });
  });
  const GuildInfoDialog& guild = GuildInfoDialog::GetInstance();
  // The guild is known to the server before its window can be closed here, so the button gets a
  // wait of its own.
  player_.Await([&] { return player_.CanTap(*guild.btClose); });
  player_.Tap(*guild.btClose);
}

void Newcomer::SpendPoints() {
  std::vector<int> skills;
  bool isPowerCheap = false;
  proto::Int32Array2Data attributes;
  Look([&](const View& view) {
    const proto::RoleStateData& state = view.role.state();
    auto known = view.role.data.skilldata().roleskillvalues();
    // This sorts a copy, lowest learned level first, so points even out the skills. Equal ones
    // keep their order.
    std::ranges::stable_sort(known, {}, &proto::RoleSkillValue::skilllearnlevel);
    // Two points per level, less the levels already learned: at level 5, with skills at 3 and 4,
    // there are 10 - 7 = 3 left.
    int points = 2 * view.level();
    bool isAwaited = false;  // more soul power, by a skill
    for (const auto& skill : known) points -= skill.skilllearnlevel();
    for (const auto& skill : known) {
      const auto level = static_cast<std::size_t>(skill.skilllearnlevel());
      const auto& needs =
          FindTemplate(view.world.data->skillTemplates, skill.skillindex())->learnLevels;
      // The bound on the unlocked level comes before needs[level] is read, which is what the next
      // level asks for. A skill gets one point at most per call.
      if (points < 1 || skill.skilllearnlevel() >= skill.skillunlocklevel()) continue;
      if (needs[level].Value() > view.power()) {
        isAwaited = true;
        continue;
      }
      skills.push_back(skill.skillindex());
      --points;
    }
    // The price in stones is a tenth of the missing experience, less what he has already. If it is
    // 300, he pays it with 300 to spare when a skill waits for power, and otherwise with 600. At
    // level 5 he stops at a power of 12.
    const std::int64_t price = GetLevelUpExp(view.power()) / 10 - state.soulexp();
    isPowerCheap =
        view.power() < view.level() + 7 && (isAwaited ? price : 2 * price) <= view.SpareStones();

    // One plain point for each level after the first, less those spent: at level 8 there are 7 in
    // all. Special ones start with one and grow by one every ten levels, so level 23 has 3.
    const int plain =
        view.level() - 1 - state.strength() - state.dexterity() - state.intelligence();
    const int special = view.level() / 10 + 1 - state.mana() - state.constitution();
    // Leaves attributes empty, which keeps the request below from being sent.
    if (plain < 1 && special < 1) return;
    const DamageElementType element = view.job().attackDamageElementType;
    // All plain points go to the one attribute that matches the element of the job, and the others
    // get 0.
    const auto own = [&](DamageElementType type) { return element == type ? plain : 0; };
    attributes = Numbers({own(DamageElementType::Melee), own(DamageElementType::Range),
                          own(DamageElementType::Magic), 0, special});
  });
  for (const int skill : skills) Ask(ERoleAddSkill, Number(skill));
  if (isPowerCheap) HttpApiClient::GetInstance().SendServerCommand(ERoleUnlockLevel);
  if (attributes.values_size() > 0) Ask(ERoleAddAbility, attributes);
  KeepPace();
}

// Reads books and opens boxes.
void Newcomer::UseSupplies() {
  std::vector<std::int64_t> used;
  Look([&](const View& view) {
    for (const auto& entry : view.role.data.inventorysuppliesdata().itemdata()) {
      const ItemTemplate& item = *server::TemplateOf(view.world, entry);
      const SuppliesDetail& use = item.suppliesDetail;
      // A box is opened as soon as his level allows, whatever is in it; other supplies must be of
      // use to him now.
      const bool isBox = !use.dropItemValues.empty() && use.requireLevel.Value() <= view.level();
      if (isBox || view.Helps(item)) used.push_back(entry.id());
    }
  });
  // The ids were gathered first because using an item changes the bag that the loop above walks
  // through.
  for (const std::int64_t id : used) Ask(EUseItem, LongNumber(id));
  KeepPace();
}

void Newcomer::WearTheBest() {
  while (true) {
    // One piece is put on per pass, since each change alters what still helps. As a piece has to
    // be better than the worn one, the passes come to an end.
    const proto::ItemData best = Look([](const View& view) {
      const proto::ItemData* best = nullptr;
      for (const auto& piece : view.role.data.inventoryequipmentdata().itemdata()) {
        if (piece.isbroken() || !view.Helps(view.KindOf(piece))) continue;
        const bool isBetter =
            !best || View::WorthOf(view.KindOf(piece)) > View::WorthOf(view.KindOf(*best));
        if (isBetter) best = &piece;
      }
      // A copy leaves Look, not the pointer into the bag. An empty item, with id 0, stands for
      // none.
      return best ? *best : proto::ItemData();
    });
    if (best.id() == 0) return;
    // Must happen before the change, while the old weapon is still worn. If that one sums up to
    // 100, a new one with 85 is a letdown and one with 95 is not.
    Look([&](const View& view) {
      const EquipmentTemplate& kind = view.KindOf(best);
      const proto::ItemData* worn = view.FindWorn(kind.equipmentType);
      if (!worn || !View::IsWeapon(kind)) return;
      // The first step of forging makes up for a tenth.
      if (view.BlowsOf(best) > 0.9f * view.BlowsOf(*worn)) return;
      letdowns_.push_back({Second(), "hits softer: " + kind.GetName()});
    });
    Do(EInstallEquipment, best, [&](const View& view) {
      const proto::ItemData* worn = view.FindWorn(view.KindOf(best).equipmentType);
      return worn && worn->id() == best.id();
    });
    NoteFirsts();
  }
}

// All gear that he has outgrown, or his bag would be full of it.
void Newcomer::SellTheRest() {
  std::vector<std::int64_t> sold;
  Look([&](const View& view) {
    for (const auto& piece : view.role.data.inventoryequipmentdata().itemdata()) {
      const EquipmentTemplate& kind = view.KindOf(piece);
      // Kept are pieces to grow into, pieces that are better than the worn ones, and pieces that
      // some useful recipe takes as material.
      const bool isKept =
          kind.level.Value() > view.level() || view.Helps(kind) || view.CountWanted(kind, true) > 0;
      if (!isKept) sold.push_back(piece.id());
    }
  });
  for (const std::int64_t id : sold) {
    Ask(EDeleteItem, LongNumbers({id, static_cast<int>(ItemType::Equipment)}));
  }
  KeepPace();
}

void Newcomer::Craft() {
  while (true) {
    const CombineTargetDetail* recipe = Look([&](const View& view) -> const CombineTargetDetail* {
      const auto& recipes = view.world.data->combineTargetDetails;
      // Searched from the back, so the last recipe in the list that fits is made first.
      const auto found = std::find_if(recipes.rbegin(), recipes.rend(), [&](const auto& recipe) {
        const ItemTemplate& product = *recipe.targetItemTemplate;
        // Each product is made once in the whole evening, even if it would help again later.
        return view.Helps(product) && view.CanMake(recipe) &&
               !known_.contains("crafted: " + product.GetName());
      });
      return found != recipes.rend() ? &*found : nullptr;
    });
    if (!recipe) return;
    const ItemTemplate& product = *recipe->targetItemTemplate;
    Do(ECombineItem, Number(recipe->index.Value()),
       [&](const View& view) { return view.Count(product) > 0; });
    Note("crafted: " + product.GetName());
    // The product is used or worn before the next pass, which then judges by what he has become.
    UseSupplies();
    WearTheBest();
  }
}

// As far as it is sure to succeed, with what no recipe needs. A piece is forged in the bag.
void Newcomer::Forge() {
  for (const auto& [name, slot] : Members(EquipmentSlotType())) {
    // The same slot is tried until its next step is not sure, the material runs out or the bag is
    // full.
    while (true) {
      const proto::ItemData piece = Look([slot](const View& view) {
        const proto::ItemData* worn = view.FindWorn(slot);
        // The worn piece has to go through the bag, so without a free place it cannot be taken
        // off.
        if (!worn || server::CountFreeSlots(view.role, ItemType::Equipment) < 1) {
          return proto::ItemData();
        }
        const ForgeStep step = ItemTexts::GetForgeStep(slot, worn->itemextravalue());
        const ItemTemplate& material =
            *FindTemplate(view.world.data->itemTemplates,
                          ItemTexts::GetForgeMaterial(view.KindOf(*worn).level.Value()));
        // With 10 of the material and 6 wanted for a better weapon, 4 are spare; a step that takes
        // 5 then has to wait.
        const int spare = view.Count(material) - view.CountWanted(material);
        return step.forgeRate >= 1 && spare >= step.forgeNumber ? *worn : proto::ItemData();
      });
      if (piece.id() == 0) break;
      const auto find = [&](const View& view) {
        return server::FindItem(view.role, piece.itemtype(), piece.id());
      };
      // Off, forged and on again, each awaited before the next. The check after the forging uses
      // what find returns without a test for null, so the piece must be in the bag by then.
      Do(EUnInstallEquipment, LongNumber(piece.id()),
         [&](const View& view) { return find(view) != nullptr; });
      proto::ForgeV2 forge;
      *forge.mutable_itemdata() = piece;
      Do(EForgeEquipmentV2, forge,
         [&](const View& view) { return find(view)->itemextravalue() > piece.itemextravalue(); });
      ForgeConfirmDialog::GetInstance().Hide();  // it offers the next step
      Do(EInstallEquipment, piece, [&](const View& view) { return find(view) == nullptr; });
      NoteFirsts();
    }
  }
}

// In the village, where he goes for it.
void Newcomer::Shop() {
  while (true) {
    struct {
      int shop = 0;  // none
      const ItemTemplate* item = nullptr;
      int count = 0;
    } wanted;
    Look([&](const View& view) {
      // The search does not stop at a match, so the last one wins: the shop of his job, which
      // comes second, goes before the general store.
      for (const int shop : {kGeneralStore, view.job().shopTemplate->index.Value()}) {
        for (const ShopItemDetail& goods :
             FindTemplate(view.world.data->shopTemplates, shop)->shopItemDetails) {
          const ItemTemplate& item = *goods.itemTemplate;
          const int count = view.Count(item);
          // Of something that helps he wants one, and none if he has it; of a material as many as
          // the largest useful recipe takes.
          const bool isWanted =
              view.Helps(item) ? count == 0 : count < view.CountWanted(item, true);
          if (isWanted && view.CanPay(goods)) wanted = {shop, &item, count};
        }
      }
    });
    if (wanted.shop == 0) return;
    Travel(kVillage);
    const int type = static_cast<int>(server::TypeOf(*wanted.item));
    // The count from before the purchase tells when the item has arrived, as he may own some
    // already.
    Do(EShopBuyItem, Numbers({wanted.shop, wanted.item->index.Value(), type}),
       [&](const View& view) { return view.Count(*wanted.item) > wanted.count; });
    Note("bought: " + wanted.item->GetName());
    // Goods are used at once, because the next pass decides anew what still helps and what he can
    // pay.
    UseSupplies();
    WearTheBest();
    Craft();
  }
}

// --- Where he goes.

// A fight that the game offers.
struct Newcomer::Offer {
  std::string name;
  int seconds;  // for which it lasts at the most
  std::function<void()> accept;
  int times = 1;  // that it is worth it
};

void Newcomer::TakeOnFights() {
  std::vector<Offer> offers;
  const int level = Look([&](const View& view) {
    const DataTemplate& data = *view.world.data;
    for (const auto& dungeon : data.dungeonTemplates) {
      // The lists of templates may have empty places, so each entry is checked before its values
      // are read.
      if (!dungeon || dungeon->unlockLevel.Value() > view.power() ||
          dungeon->soulStoneCost.Value() > view.stones()) {
        continue;
      }
      // dungeon refers to an entry of the template list and not to a copy, so accept can still use
      // it after the loop is over.
      offers.push_back(
          {dungeon->GetName(), dungeon->during.Value(),
           [this, &dungeon] { Ask(EDungeonRefreshState, Number(dungeon->index.Value())); },
           std::max(dungeon->defaultTimes.Value(), 1)});
    }
    for (const auto& boss : data.worldBossTemplates) {
      if (!boss || boss->level.Value() > view.power()) continue;
      if (boss->summonItemTemplate) {
        const auto* here = FindTemplate(data.mapNodeTemplates, view.map());
        const bool isItsLand = boss->mapType == here->mapType;  // it comes nowhere else
        // Such a boss is offered on land of its own type, and while he holds the item that calls
        // it.
        if (!isItsLand || view.Count(*boss->summonItemTemplate) == 0) continue;
        offers.push_back({boss->GetName(), boss->summonLifeTime.Value(), [this, &boss] {
                            constexpr int kEverybody = 4;
                            Ask(ERoleSummonWorldBoss, Numbers({boss->index.Value(), kEverybody}));
                            const auto& bosses = SummonWorldBossManager::GetInstance();
                            // The client must have heard of the summoned boss before he can enter,
                            // since the entry needs its data.
                            player_.Await([&] {
                              return bosses.GetSummonBossData() &&
                                     bosses.GetSummonBossData()->summonworldbossvalues_size() > 0;
                            });
                            MapEntryManager::GetInstance().EnterSummonWorldBossBattle(
                                bosses.GetSummonBossData()->summonworldbossvalues(0));
                          }});
        continue;
      }
      offers.push_back({boss->GetName(), 600, [this] {
                          const WorldBossManager& bosses = WorldBossManager::GetInstance();
                          HttpApiClient::GetInstance().SendServerCommand(EWorldBossList);
                          player_.Await([&] { return bosses.GetWorldBossData() != nullptr; });
                          MapEntryManager::GetInstance().EnterWorldBossBattle(
                              bosses.GetWorldBossData()->worldbossvalues(0));
                        }});
    }
    for (const auto& boss : data.guildHunterBossTemplates) {
      constexpr int kGuildLevel = 2;  // of the one that invites everybody
      if (!boss || view.role.state().guildname().empty() || boss->unlockLevel.Value() > kGuildLevel)
        continue;
      offers.push_back({boss->GetName(), boss->challengeTime.Value(),
                        [this, &boss] { Ask(EGuildBossChallenge, Number(boss->index.Value())); }});
    }
    return view.level();
  });
  for (const Offer& offer : offers) {
    // A defeat is tried again at a higher level: lost at level 6, the fight comes back at 7. Names
    // not seen yet start with 0 in both maps and so pass.
    if (won_[offer.name] >= offer.times || lost_[offer.name] >= level) continue;
    // One fight per call; the chores of the next round come before another.
    return Fight(offer);
  }
}

// Its pieces lie about where an adventure begins; heroes pick up what they walk over.
void Newcomer::PutMapTogether() {
  // The entry is made by a win alone, so a lost adventure may be tried again with new pieces.
  if (won_.contains("adventure")) return;
  const AdventureMapFragmentManager& found = AdventureMapFragmentManager::GetInstance();
  while (const auto place = player_.FindOnGround<MapFragment>()) {
    const std::size_t count = found.GetPickedList().size();
    player_.TapGround(*place);
    // Waits up to ten seconds for the number of pieces to grow; after that the ground is searched
    // again.
    for (int i = 0; i < 10 && found.GetPickedList().size() == count; ++i) Wait(1);
  }
  auto pieces = found.GetPickedList();
  if (pieces.size() < 4) return;
  // The request lists the pieces in the order of their index, not in the order in which they were
  // found.
  std::ranges::sort(pieces, {}, &proto::AdventureMapFragmentValue::index);
  proto::Int64Array2Data map;
  for (const auto& piece : pieces) map.add_values(piece.version());
  // The request refers to the local map, which is fine because Fight returns after it has been
  // sent.
  Fight({"adventure", 1200, [&] { Ask(EUseMapFragment, map); }});
}

void Newcomer::Fight(const Offer& offer) {
  const MapEntryManager& entry = MapEntryManager::GetInstance();
  offer.accept();
  // The client turns busy some time after the request, and without this wait the loop below would
  // end at once and count as a win.
  player_.Await([&] { return entry.IsBusy(); });
  const int begun = Second();
  while (entry.IsBusy() && Second() - begun < offer.seconds) {
    Wait(1);
    const proto::AdventureStatus* run = AdventureRunManager::GetInstance().GetAdventureStatus();
    if (run && run->adventuredoordata_size() > 0) {
      // When an adventure offers doors, he takes the first one.
      Ask(EAdventureChooseDoor, Number(run->adventuredoordata(0).doorindex()));
    }
  }
  const int lasted = Second() - begun;
  // Time alone decides: of 600 seconds, a fight that ended after 598 was won, and one that lasted
  // 599 was lost. The margin of a second allows for whole seconds being counted.
  if (lasted < offer.seconds - 1) {
    ++won_[offer.name];
    Note("won: " + offer.name, " in " + std::to_string(lasted) + " s");
  } else {
    // Keeps the level of the defeat, which TakeOnFights compares with his level later.
    lost_[offer.name] = Look([](const View& view) { return view.level(); });
    letdowns_.push_back({Second(), "lost: " + offer.name});
    WorldBossManager::GetInstance().EndFight(true);
  }
  player_.Await([&] { return !entry.IsBusy(); });
  Wait(6);  // the way home
}

// To a place that he has not seen, if he can, and else to where he wins most.
void Newcomer::MoveOn() {
  int next = 0;
  Look([&](const View& view) {
    // At least four falls, and more than one in 120 seconds on average: 4 falls in 400 seconds are
    // too many, as 480 is above 400, but in 600 seconds they are not.
    const bool isTooHard = falls_ >= 4 && falls_ * 120 > Second() - arrived_;
    if (isTooHard) beaten_[view.map()] = view.level();
    for (const auto& node : view.world.data->mapNodeTemplates) {
      if (!node || node->unlockLevel.Value() > view.power() ||
          node->attackPower.Value() > view.role.state().attackpower()) {
        continue;
      }
      const int map = node->index.Value();
      const int fare = FareTo(map);
      // Fine without a fare, on the island where he is already, or with twice the fare to spare: a
      // place for 200 needs 400.
      const bool isPaid = fare == 0 || fare == FareTo(view.map()) || 2 * fare <= view.SpareStones();
      if (isPaid && !known_.contains("map: " + node->GetName())) {
        next = map;
        // The first open map that he has not seen ends the search, ahead of better hunting
        // grounds.
        return;
      }
      const bool isGround =
          !node->spawnDetail.turnValues.empty() && node->mapPvpType == MapPvpType::Normal;
      // Ground where he fell too often is closed to him until he has risen above the level he had
      // there.
      const bool isHard = beaten_.contains(map) && beaten_[map] >= view.level();
      // Later entries replace earlier ones, so the last fitting ground in the list is chosen.
      if (isGround && isPaid && !isHard) next = map;
    }
  });
  Travel(next);
}

void Newcomer::Travel(int map) {
  const int from = Look([](const View& view) { return view.map(); });
  if (from == map) return;
  // Carts go from one village to another.
  const auto village = [](int place) {
    return place == kCove ? kCove : place >= kLanding ? kLanding : kVillage;
  };
  const auto walk = [this](int to) {
    Ride(to, [to] { MapEntryManager::GetInstance().RequestMapChange(to); });
  };
  // From map 65 to 58 he walks to the landing, 62, takes the cart to the village, 57, and walks
  // on. If the goal is the village itself, the last walk ends at once.
  if (village(from) != village(map)) {
    walk(village(from));
    Ride(village(map), [&] { Ask(ETrans, Number(village(map))); });
  }
  walk(map);
}

void Newcomer::Ride(int map, const std::function<void()>& start) {
  const auto isThere = [map](const View& view) {
    // The number of the map is not enough: he must be on his own map, with no change of map still
    // waiting.
    return view.map() == map && server::IsOnOwnMap(view.role) &&
           view.role.data.mapdata().changemapindexes().empty();
  };
  if (Look(isThere)) return;
  start();
  while (!Look(isThere)) Wait(1);
  Wait(2);
  // Reset after the wait, so that falls on the way, or a hero missing during the change, do not
  // count against the new place.
  falls_ = 0;
  arrived_ = Second();
}

}  // namespace game
