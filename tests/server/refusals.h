#pragma once

#include <concepts>
#include <functional>
#include <map>
#include <nlohmann/json.hpp>
#include <string>
#include <tuple>
#include <utility>
#include <vector>

#include "core/data/content_templates.h"
#include "core/data/item_template.h"
#include "core/data/skill_template.h"
#include "core/rules.h"
#include "proto/meanings.h"
#include "server/base/world_file.h"
#include "server/fights/maps.h"
#include "server/hero/cards.h"
#include "server/hero/inventory.h"
#include "server/hero/mail.h"
#include "server/people/team.h"
#include "server_test.h"

namespace game {

// The ids of heroes, in the order in which they are made. Nobody plays Moss.
enum Hero : std::int64_t { kNobody = 99, kMoss = 1001, kAnn = 10001, kBen, kCleo, kDora, kEve };

// What Ann carries. The numbers are the ids of the entries.
enum Thing : std::int64_t {
  kPotions = 1,
  kBox,
  kHorn,
  kBook,
  kMagesBook,
  kTwigs,
  kTokens,
  kCopper,
  kMoonCores,
  kScroll,
  kBag,  // worn
  kHat,  // worn
  kNecklace,
  kBrokenNecklace,
  kOldCloak,  // there is no scroll for it
  kOldBelt,   // no material is good enough
  kOldBoots   // nobody mends them
};

constexpr int kStrike = 1;
constexpr int kBurningGround = 4;  // for mages
constexpr int kDash = 7;           // has a single level here
constexpr int kDeepRoots = 8;      // Ann has read nothing about it
constexpr int kForgotten = 98;     // nobody teaches it any more

constexpr int kCellar = 1;   // some tries a day
constexpr int kCulvert = 2;  // a price for each
constexpr int kKingStump = 2;

using Act = std::function<void()>;

// The one thing that is wrong with a request: what has happened before, or what it asks for.
struct Fault {
  Act before;
  Act granted;  // asks for the right thing
};
inline Fault After(Act before) {
  return {std::move(before), {}};
}
inline Fault Unlike(Act granted) {
  return {{}, std::move(granted)};
}

struct Refusal {
  const char* story;  // who asks for what, but why he is refused
  Act request;
  Fault fault;
};

// All players are strong and richer than any price: they lack nothing but what a row takes away.
// Ann leads a team with Ben, and a guild in which he is a manager and Dora a member.
class RefusalsTest : public ServerTest {
 protected:
  // With what the things and skills above are said to be.
  std::unique_ptr<DataTemplate> MakeData() override {
    auto data = LoadData();
    data->equipmentTemplates[12]->level = 60;
    data->itemTemplates[18].reset();
    data->equipmentTemplates[13]->level = 70;
    data->equipmentTemplates[10]->rarity = ItemRarity::Special;
    data->skillTemplates[kDash]->learnLevels.resize(1);
    data->combineTargetDetails[6].craftHide = true;
    // The book teaches mages something, too.
    auto& lessons = data->itemTemplates[39]->suppliesDetail.skillUnlockDetails;
    lessons.push_back(data->itemTemplates[38]->suppliesDetail.skillUnlockDetails.front());
    return data;
  }

  void SetUp() override {
    ServerTest::SetUp();
    for (const auto& [hero, name] :
         {std::pair(kAnn, "Ann"), {kBen, "Ben"}, {kCleo, "Cleo"}, {kDora, "Dora"}, {kEve, "Eve"}}) {
      players[hero] = Join(name);
      for (const Act& grow : {HaveLevel(hero, 69), HavePower(hero, 60),
                              HaveStones(hero, 10'000'000'000), HaveGems(hero, 10'000'000'000)}) {
        grow();
      }
    }
    GoTo(kStoneRing)();
    FillBag();
    FindCompany();
    UseTries();
    OfferTwigs();
    LookAround();
  }

  void FillBag() {
    using enum ItemType;
    const struct {
      Thing id;
      ItemType type;
      int index;
      int count;
      bool isBroken = false;
    } things[] = {{kPotions, Supplies, 1, 20},
                  {kBox, Supplies, 24, 1},
                  {kHorn, Supplies, 25, 1},
                  {kBook, Supplies, 39, 1},
                  {kMagesBook, Supplies, 38, 1},
                  {kTwigs, Item, 22, 110},
                  {kTokens, Item, kShopToken, 100},
                  {kCopper, Item, 6, 10},
                  {kMoonCores, Item, 11, 10},
                  {kScroll, Item, 13, 1},
                  {kBag, Special, 26, 1},
                  {kHat, Equipment, 8, 0},
                  {kNecklace, Equipment, 11, 0},
                  {kBrokenNecklace, Equipment, 11, 0, true},
                  {kOldCloak, Equipment, 12, 0},
                  {kOldBelt, Equipment, 13, 0},
                  {kOldBoots, Equipment, 10, 0, true}};
    server->With([&](server::World& world) {
      server::Role& ann = world.roles.at(kAnn);
      for (const auto& [id, type, index, count, isBroken] : things) {
        proto::ItemData entry;
        entry.set_id(id);
        entry.set_itemtype(static_cast<int>(type));
        entry.set_itemindex(index);
        entry.set_itemparam(count);
        entry.set_isbroken(isBroken);
        server::GiveEntry(world, ann, entry);
      }
      world.accounts.at(ann.accountId).skins = {{1, {1}}};
      ann.data.mutable_skilldata()->add_roleskillvalues()->set_skillindex(kForgotten);
      for (auto& skill : *ann.data.mutable_skilldata()->mutable_roleskillvalues()) {
        skill.set_skillunlocklevel(skill.skillindex() == kDeepRoots ? 0 : 2);
      }
      proto::RoleMailValue present;
      present.set_gem(50);
      present.add_rolemailitemvalue()->set_itemindex(1);  // a sword
      present.mutable_rolemailitemvalue(0)->set_itemnum(1);
      server::SendMail(world, ann, present);
      mail = world.lastNumber;
    });
    Ask(kAnn, EWearBag, kBag)();
    Wear(kHat)();
  }

  void FindCompany() {
    server->With([](server::World& world) {
      server::FormTeam(world, {kAnn, kBen});
      server::FormTeam(world, {kEve, kDora});
      server::GiveItem(world, world.roles.at(kBen), *world.data->itemTemplates[25], 1, false);
    });
    Ask(kBen, ERoleSummonWorldBoss, Numbers({kKingStump, kTeamGuests}))();
    const auto summoned = players[kBen]->Last<proto::SummonWorldBossData>(ESummonWorldBossList);
    boss = summoned.summonworldbossvalues(0).id();

    Found(kAnn, "Night Owls")();
    for (const Hero member : {kBen, kDora}) {
      Ask(kAnn, EGuildInvite, member)();
      Ask(member, EGuildInviteAccept)();
    }
    Ask(kAnn, ESetGuildManager, kBen)();
    Write(kAnn, "Whoo?")();
    for (int i = 0; i < 3; ++i) Ask(kAnn, EGuildDonate, Number(kStoneGift))();  // to its level 2

    for (const int question : {EGuildInvite, ETeamInviteMember}) Ask(kAnn, question, kCleo)();
    proto::TeamRecruitValue wanted;
    wanted.set_minsoulpower(50);
    wanted.set_maxsoulpower(kHighestWantedPower);
    wanted.add_jobindexes(1);
    Ask(kAnn, ETeamStartRecruit, wanted)();
  }

  // Of the cellar, by Ben.
  void UseTries() {
    for (int i = 0; i < 3; ++i) {
      Ask(kBen, EDungeonRefreshState, Number(kCellar))();
      Ask(kBen, EDungeonGiveUp)();
      now += 4000;
    }
  }

  // By Ann, for soul stones.
  void OfferTwigs() {
    for (const Hero buyer : {Hero(), kDora}) {
      proto::ExPutOnTheShelfData offer;
      offer.mutable_itemdata()->set_id(kTwigs);
      offer.mutable_itemdata()->set_itemtype(static_cast<int>(ItemType::Item));
      offer.mutable_itemdata()->set_itemparam(5);
      offer.set_price(2);
      offer.set_targetroleid(buyer);
      Ask(kAnn, EExPutOnTheShelf, offer)();
    }
    Ask(kAnn, EExGetGoodsList, Numbers({1, 0, 1, 0}))();  // the newest first
    const auto page = players[kAnn]->Last<proto::ExGoodsData>(EExGetGoodsList);
    dorasTwigs = page.exputontheshelfdata(0).id();
    twigs = page.exputontheshelfdata(1).id();
  }

  // Some records begin when a player first asks for them.
  void LookAround() {
    Receive("gems_1", kAnn)();
    Ask(kAnn, ECheckRoleTradeSlot)();
    Ask(kAnn, EGetItemLeftBuyTimes, Numbers({5, 1, 2}))();
    for (const int dungeon : {kCellar, kCulvert}) Ask(kAnn, EDungeonTimesCheck, Number(dungeon))();
    for (const int list : {EAccountCompleteArtifactInfo, EAccountInProgressArtifactInfo}) {
      Ask(kAnn, list, Number(1))();
    }
  }

  // --- What players ask for; Ann, if nobody else is named.

  template <std::derived_from<Device::Body> Body = Device::Nothing>
  Act Ask(Hero hero, std::int32_t id, const Body& body = {}) {
    return [this, hero, id, body] { players.at(hero)->Ask(id, body); };
  }
  Act Ask(Hero hero, std::int32_t id, std::int64_t what) { return Ask(hero, id, LongNumber(what)); }

  // For a receipt.
  Act Receive(const std::string& goods, Hero hero) {
    const std::int64_t account = hero == kMoss ? 0 : players.at(kAnn)->login.accountId;
    return [this, payment = ApplePayData{account, hero, goods + " 7"}] {
      players.at(kAnn)->PostRecord<ResponseData>("/ApiGemCheckOder", payment);
    };
  }
  Act Buy(int shop, int item, ItemType type = ItemType::Supplies) {
    return Ask(kAnn, EShopBuyItem, Numbers({shop, item, static_cast<int>(type)}));
  }
  Act Offer(Thing thing, int count, std::int64_t gems) {
    proto::ExGemPutOnTheShelfData offer;
    offer.mutable_itemdata()->set_id(thing);
    offer.mutable_itemdata()->set_itemtype(static_cast<int>(ItemType::Item));
    offer.mutable_itemdata()->set_itemparam(count);
    offer.set_gem(gems);
    return Ask(kAnn, EExGemPutOnTheShelf, offer);
  }
  Act PutSkinOn(Hero hero, int skin) {
    return Ask(kAnn, EChangeSkin, IdsAndNumbers({hero}, {1, skin}));
  }
  Act Make(int recipe) { return Ask(kAnn, ECombineItem, Number(recipe)); }
  Act Use(Thing thing) { return Ask(kAnn, EUseItem, thing); }
  Act Wear(Thing thing) {
    proto::ItemData wanted;
    wanted.set_id(thing);
    return Ask(kAnn, EInstallEquipment, wanted);
  }
  Act Forge(Thing thing, ForgeType way = kPlainForge) {
    proto::ForgeV2 wanted;
    wanted.mutable_itemdata()->set_id(thing);
    wanted.set_forgetype(way);
    return Ask(kAnn, EForgeEquipmentV2, wanted);
  }
  Act Repair(Thing thing, std::int64_t spare = 0) {
    return Ask(kAnn, ERepairEquipment, LongNumbers({thing, spare}));
  }
  // For the first row of the first artifact.
  Act HandIn(Thing thing) {
    proto::ArtifactSubmitMaterial wanted;
    wanted.set_artifactindex(1);
    wanted.set_artifactrowindex(1);
    wanted.set_itemid(thing);
    wanted.set_itemtype(static_cast<int>(ItemType::Item));
    return Ask(kAnn, EAccountArtifactSubmitMaterial, wanted);
  }
  Act Learn(int skill) { return Ask(kAnn, ERoleAddSkill, Number(skill)); }
  // And gives up, which costs one of the day's challenges.
  Act Attack(Hero hero) {
    return [this, hero] {
      Ask(kAnn, EMapBattleChallenge, hero)();
      Ask(kAnn, EMapBattleGiveUp)();
    };
  }
  Act Found(Hero hero, const std::string& guild) { return Ask(hero, ECreateGuild, Text(guild)); }
  Act Write(Hero hero, const std::string& notice) {
    return Ask(hero, EEditGuildNotice, Text(notice));
  }
  static proto::StringArrayData Text(const std::string& text) {
    proto::StringArrayData body;
    body.add_values(text);
    return body;
  }

  // --- What happens to them.

  Act Let(std::function<void(server::World&)> happen) {
    return [this, happen] { server->With(happen); };
  }
  Act Change(Hero hero, std::function<void(server::Role&)> change) {
    return Let([hero, change](server::World& world) { change(world.roles.at(hero)); });
  }
  Act HaveLevel(Hero hero, int level) {
    return Change(hero, [level](server::Role& role) { role.state().set_level(level); });
  }
  Act HavePower(Hero hero, int power) {
    return Change(hero, [power](server::Role& role) { role.state().set_unlock_level(power); });
  }
  Act HaveJob(Hero hero, int job) {
    return Change(hero, [job](server::Role& role) { role.state().set_jobid(job); });
  }
  Act HaveStones(Hero hero, std::int64_t count) {
    return Change(hero, [count](server::Role& role) {
      role.data.mutable_roleinventorydata()->set_spritestones(count);
    });
  }
  Act HaveGems(Hero hero, std::int64_t count) {
    return Let([hero, count](server::World& world) {
      world.accounts.at(world.roles.at(hero).accountId).gems = count;
    });
  }
  Act HaveNoRoom(Hero hero, ItemType pocket) {
    return Change(hero, [pocket](server::Role& role) {
      proto::RoleInventoryData& slots = *role.data.mutable_roleinventorydata();
      if (pocket == ItemType::Equipment) slots.set_equipmentslot(0);
      if (pocket == ItemType::Item) slots.set_itemslot(0);
      if (pocket == ItemType::Supplies) slots.set_supplyslot(0);
      if (pocket == ItemType::Special) slots.set_specialslot(0);
    });
  }
  Act Change(Thing thing, std::function<void(proto::ItemData&)> change) {
    return Change(kAnn, [thing, change](server::Role& ann) {
      for (const int type : {0, 1, 2}) {
        if (proto::ItemData* entry = server::FindItem(ann, type, thing)) change(*entry);
      }
    });
  }
  Act Have(Thing thing, int count) {
    return Change(thing, [count](proto::ItemData& entry) { entry.set_itemparam(count); });
  }
  // All players.
  Act GoTo(int map) {
    return Let([this, map](server::World& world) {
      for (const auto& [hero, player] : players) {
        server::EnterMap(world, world.roles.at(hero), map);
      }
    });
  }

  // --- The proof.

  // All that the server keeps: purses, bags, teams, guilds.
  std::string Records() {
    for (const auto& [hero, player] : players) player->Hear();
    return server->With(
        [](server::World& world) { return server::WriteWorld(server::SavedWorld(world)); });
  }

  // No request changes anything; without its fault each does.
  void Check(const std::vector<Refusal>& refusals) {
    const auto whole = server->With(
        [](server::World& world) { return std::tuple(world.accounts, world.roles, world.notes); });
    const Act restore = Let([&whole](server::World& world) {
      std::tie(world.accounts, world.roles, world.notes) = whole;
    });
    for (const auto& [story, request, fault] : refusals) {
      SCOPED_TRACE(story);
      restore();
      std::string before = Records();
      (fault.granted ? fault.granted : request)();
      EXPECT_TRUE(Records() != before) << "refused for another reason";
      restore();
      if (fault.before) fault.before();
      before = Records();
      request();
      const std::string after = Records();
      if (after == before) continue;
      using nlohmann::json;
      ADD_FAILURE() << json::diff(json::parse(before), json::parse(after));
    }
  }

  std::map<Hero, std::unique_ptr<Device>> players;
  std::int64_t boss = 0;        // Ben's, for his team
  std::int64_t twigs = 0;       // that Ann offers to everybody
  std::int64_t dorasTwigs = 0;  // to her alone
  std::int64_t mail = 0;        // Ann's, with gems and a sword
};

}  // namespace game
