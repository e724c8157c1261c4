/*
 * Sends requests that the server must refuse and shows that its records stay as they were. A row
 * names a request and the one fault in it; Check runs the row from the same saved state twice,
 * first without the fault, to prove that nothing else stands in the way, then with it. The first
 * test works from what SetUp leaves behind. The next three begin an adventure, a hunt or a battle,
 * keep what the server said about it and send reports that don't fit. The last reads a book that
 * works, but must not teach everything in it.
 */
#include "refusals.h"

#include <algorithm>

namespace game {
namespace {

// The acts are made first and run later. They hold their ids by value from the moment they are
// made, so mail, boss and twigs must have been set by SetUp before this point. Some serve as a
// request in one row and as the fault in another, or as both in the same row: getGems, buyTries
// and callBoss are granted once and must be refused right afterwards.
TEST_F(RefusalsTest, GiveAndTakeNothing) {
  using enum ItemType;
  // Receive puts the same ending behind the goods each time, so running this act twice posts one
  // receipt twice. The rows that name Ben or nobody still send Ann's account, which leaves the
  // hero as the only thing that is wrong.
  const Act getGems = Receive("gems_320", kAnn);
  const Act claimMail = Ask(kAnn, ERoleObtainMail, mail);
  // An offer holds 5 twigs at 2 soul stones each, 10 together, so a buyer with 9 is one short.
  // Were the price meant for the whole offer, 9 would do and the row would fail.
  const auto buyTwigs = [this](Hero buyer, std::int64_t offer) {
    return Ask(buyer, EExBuyGoods, IdsAndNumbers({offer}, {1}));
  };
  // UseTries has spent three of Ben's tries in the cellar, and the control run relies on that.
  // Once he has bought new ones, a second purchase must fail, as he would pay for what he still
  // has.
  const Act buyTries = Ask(kBen, EDungeonTimesReset, Number(kCellar));
  // FillBag gives Ann a single horn. The first call uses it up, so the same act is its own fault
  // when it is asked again.
  const Act callBoss = Ask(kAnn, ERoleSummonWorldBoss, Numbers({kKingStump, 0}));
  // The boss was called by Ben for his team. Ann may prolong its stay as a member of that team,
  // and loses this right when she leaves, though the boss and its id are still the same.
  const Act keepBoss = Ask(kAnn, ESummonWorldBossExtendTime, boss);
  const auto hunt = [this](int prey) { return Ask(kAnn, EGuildBossChallenge, Number(prey)); };
  const auto huntTogether = [this](Hero hero) {
    return Ask(hero, EGuildHunterBossChallenge, Number(2));
  };
  // A worn bag gives room, so taking it off needs a free place for the bag itself and must not
  // leave things without one. HaveNoRoom sets a pocket's slots to 0 but keeps what is in it, and
  // the four rows do this to one pocket at a time.
  const Act takeOffBag = Ask(kAnn, EUnWearBag, kBag);
  // Ann has soul power 60 and level 69. Power may run ahead of the level by kSoulPowerLead at
  // most: at level 60 - kSoulPowerLead the limit is 60, so a step to 61 must fail.
  const Act raisePower = Ask(kAnn, ERoleUnlockLevel);
  // The control for four rows: Ann leads and Ben is in her team. Each row changes either who asks
  // or who is to go, never both.
  const Act sendBenAway = Ask(kAnn, ETeamKickMember, kBen);
  const Act joinTeam = Ask(kCleo, EAcceptTeamInvite);
  // Ann's search asks for a soul power of 50 or more and for job 1. Cleo has 60, so the row with
  // 49 puts her just below the limit, and job 2 leaves her power as it was.
  const Act answerAnn = Ask(kCleo, EJoinRecruitTeam, kAnn);
  const Act joinGuild = Ask(kCleo, EGuildInviteAccept);
  const Act foundGuild = Found(kCleo, "Day Owls");
  // Ann has already given three times in FindCompany, so the control runs need the guild to accept
  // yet another gift from her.
  const auto give = [this](Hero hero, GiftType gift) {
    return Ask(hero, EGuildDonate, Number(gift));
  };
  const Act makeDoraLeader = Ask(kAnn, ETransferGuildLeader, kDora);
  // For somebody who is a manager already, the same request takes the rank away. The row in which
  // Ben is no manager any more depends on this, as FindCompany has made him one.
  const Act makeDoraManager = Ask(kAnn, ESetGuildManager, kDora);
  // Asked by Ben and not by Ann, because a manager may expel members but neither the leader nor
  // another manager. The rows about his and Dora's rank need this difference.
  const Act expelDora = Ask(kBen, EGuildKick, kDora);
  const Act leaveGuild = Ask(kBen, EExitGuild);
  const Act endGuild = Ask(kAnn, EDisbandGuild);
  // Must differ from the notice that Ann writes in FindCompany. With the same words the control
  // run could leave the records unchanged, and the row would fail for no good reason.
  const Act writeNotice = Write(kBen, "Hoo!");

  // After is for a request that was right until something happened; Unlike is for one that is
  // wrong in itself, and holds its nearest granted neighbour. The lambdas in the rows refer to
  // local variables, which is fine because Check runs them before it returns. It restores
  // accounts, roles and notes but not the clock, so a row that moves the clock moves it for the
  // rows below, too.
  Check({
      // Money.
      {"Ann gets gems for a receipt, but has got them already", getGems, After(getGems)},
      {"Ann gets gems for a receipt, but it names Ben", Receive("gems_320", kBen), Unlike(getGems)},
      {"Ann gets gems for a receipt, but it names nobody", Receive("gems_320", kNobody),
       Unlike(getGems)},
      {"Ann gets -320 gems for a receipt, but would lose them", Receive("gems_-320", kAnn),
       Unlike(getGems)},
      {"Moss gets a card for a receipt, but nobody plays him", Receive("auto_use_30", kMoss),
       Unlike(Receive("auto_use_30", kAnn))},
      {"Ann gets gems from a mail, but only a sword is left there", claimMail, After([&] {
         // The order matters. Without room for the sword, the first claim takes the 50 gems and
         // leaves the sword in the mail. The second claim finds the mail still there and must not
         // pay the gems again.
         HaveNoRoom(kAnn, Equipment)();
         claimMail();
       })},
      {"Ann buys a potion, but has too few soul stones", Buy(1, 1), After(HaveStones(kAnn, 9))},
      {"Ann buys potions, but has too few gems", Buy(5, 1), After(HaveGems(kAnn, 4))},
      {"Ann buys a book, but has too few tokens", Buy(2, 34), After(Have(kTokens, 19))},
      {"Ann buys a book, but has no room for it", Buy(2, 34), After(HaveNoRoom(kAnn, Supplies))},
      {"Ann buys a potion, but has room only among those that are bound", Buy(1, 1), After([&] {
         // Taking away the slots isn't enough, since a bought potion could still join the stack
         // that Ann carries. That stack is therefore bound as well, and free potions must not be
         // mixed with bound ones.
         HaveNoRoom(kAnn, Supplies)();
         Change(kPotions, [](auto& potions) { potions.set_isbinding(true); })();
       })},
      {"Ann buys her guild's necklace, but has no guild", Buy(7, 11, Equipment), After(endGuild)},
      {"Ann offers 101 twigs, but has 100", Offer(kTwigs, 101, 20), Unlike(Offer(kTwigs, 100, 20))},
      {"Ann offers -5 twigs, but would get them", Offer(kTwigs, -5, 20),
       Unlike(Offer(kTwigs, 5, 20))},
      {"Ann offers a twig for 19 gems, but 20 are the least", Offer(kTwigs, 1, 19),
       Unlike(Offer(kTwigs, 1, 20))},
      {"Ann offers a twig for a billion gems, but that is too much",
       Offer(kTwigs, 1, kHighestPrice + 1), Unlike(Offer(kTwigs, 1, kHighestPrice))},
      {"Ann offers a twig, but has locked it", Offer(kTwigs, 1, 20),
       After(Change(kTwigs, [](auto& twigs) { twigs.set_islocked(true); }))},
      {"Ann offers 101 twigs, but one of them is bound",
       Offer(kTwigs, 101, 20),
       {Let([](server::World& world) {
          // Of Ann's 110 twigs, two offers have taken 5 each, so 100 free ones are left. With this
          // bound one she has 101, and a count that ignored binding would let the offer pass. The
          // row fills both parts of its fault: without the bound twig she couldn't offer 101 at
          // all, so the control offers 100.
          server::GiveItem(world, world.roles.at(kAnn), *world.data->itemTemplates[22], 1, true);
        }),
        Offer(kTwigs, 100, 20)}},
      {"Ann offers a token, but nobody deals in them", Offer(kTokens, 1, 20),
       Unlike(Offer(kTwigs, 1, 20))},
      {"Ann offers a twig, but can't pay the fee", Offer(kTwigs, 1, 20),
       After(HaveStones(kAnn, kGemOfferFee - 1))},
      {"Cleo buys Ann's twigs, but they are sold", buyTwigs(kCleo, twigs),
       After(buyTwigs(kDora, twigs))},
      {"Cleo buys Ann's twigs, but she has taken them back", buyTwigs(kCleo, twigs),
       After(Ask(kAnn, EExOffOwnGoods, IdsAndNumbers({twigs}, {1})))},
      {"Cleo buys Ann's twigs, but they are kept for Dora", buyTwigs(kCleo, dorasTwigs),
       Unlike(buyTwigs(kCleo, twigs))},
      {"Cleo buys Ann's twigs, but has too few soul stones", buyTwigs(kCleo, twigs),
       After(HaveStones(kCleo, 9))},
      {"Cleo buys Ann's twigs, but has no room for them", buyTwigs(kCleo, twigs),
       After(HaveNoRoom(kCleo, Item))},
      {"Ann buys her own twigs, but may only take them back", buyTwigs(kAnn, twigs),
       Unlike(buyTwigs(kCleo, twigs))},

      // Fights.
      {"Ann enters the culvert, but has no soul stones",
       Ask(kAnn, EDungeonRefreshState, Number(kCulvert)), After(HaveStones(kAnn, 0))},
      {"Ben buys new tries for the cellar, but has too few gems", buyTries,
       After(HaveGems(kBen, 19))},
      {"Ben buys new tries for the cellar, but has some left", buyTries, After(buyTries)},
      {"Ann calls King Stump, but has used up her horn", callBoss, After(callBoss)},
      {"Ann calls King Stump, but is too weak", callBoss, After(HavePower(kAnn, 4))},
      {"Ann makes Ben's boss stay, but has too few soul stones", keepBoss,
       After(HaveStones(kAnn, 9))},
      {"Ann makes Ben's boss stay, but has left his team", keepBoss, After(Ask(kAnn, ELeaveTeam))},
      {"Ann makes a boss stay, but it has gone", Ask(kAnn, ESummonWorldBossExtendTime, kNobody),
       Unlike(keepBoss)},
      {"Ann hunts a boss, but has hunted three today", hunt(1), After([&] {
         // Three hunts fill the day, and the request itself is the fourth. The clock moves on
         // after the last one, too, which keeps the refused hunt apart from it in time. Later rows
         // start 12,000 later.
         for (const int prey : {1, 2, 3}) {
           hunt(prey)();
           now += 4000;
         }
       })},
      {"Cleo hunts with her guild, but has none", huntTogether(kCleo), Unlike(huntTogether(kAnn))},
      {"Ann attacks Cleo, but the village is peaceful", Attack(kCleo), After(GoTo(kVillage))},
      {"Ann attacks Ben, but he is in her team", Attack(kBen), Unlike(Attack(kCleo))},
      {"Ann fights in the arena, but is too weak", Ask(kAnn, EPk, Number(kSingleDuel)),
       After(HavePower(kAnn, 19))},

      // Skins.
      {"Ann buys a skin, but has too few gems", Ask(kAnn, EUnlockSkin, Numbers({1, 2})),
       After(HaveGems(kAnn, 1279))},
      {"Ann puts a skin on Ben, but he isn't hers", PutSkinOn(kBen, 1), Unlike(PutSkinOn(kAnn, 1))},
      {"Ann puts a skin on a hero, but there is none", PutSkinOn(kNobody, 1),
       Unlike(PutSkinOn(kAnn, 1))},
      {"Ann wears a skin, but it is for another job", PutSkinOn(kAnn, 1), After(HaveJob(kAnn, 2))},
      {"Ann wears a skin, but hasn't bought it", PutSkinOn(kAnn, 2), Unlike(PutSkinOn(kAnn, 1))},

      // Things.
      {"Ann drinks a horn, but it is no potion", Use(kHorn), Unlike(Use(kPotions))},
      {"Ann drinks potions by themselves, but her card is over",
       Ask(kAnn, ERoleAddAutoBuffPotion, Number(1)), After(Let([](server::World& world) {
         // A negative amount is how the row brings the card to its end. Ann must have had a
         // running card until then, or the control run would fail.
         server::GiveCard(world, world.roles.at(kAnn), Card::kAutoUse, -7);
       }))},
      {"Ann reads a book, but it is for mages", Use(kMagesBook), Unlike(Use(kBook))},
      {"Ann opens a box, but is too young", Use(kBox), After(HaveLevel(kAnn, 1))},
      {"Ann opens a box, but has no room for equipment", Use(kBox),
       After(HaveNoRoom(kAnn, Equipment))},
      {"Ann opens a box, but has no room for items", Use(kBox), After(HaveNoRoom(kAnn, Item))},
      {"Ann opens a box, but has no room for supplies", Use(kBox),
       After(HaveNoRoom(kAnn, Supplies))},
      {"Ann takes off her bag, but it is full of equipment", takeOffBag,
       After(HaveNoRoom(kAnn, Equipment))},
      {"Ann takes off her bag, but it is full of items", takeOffBag, After(HaveNoRoom(kAnn, Item))},
      {"Ann takes off her bag, but it is full of supplies", takeOffBag,
       After(HaveNoRoom(kAnn, Supplies))},
      {"Ann takes off her bag, but has no room for it", takeOffBag,
       After(HaveNoRoom(kAnn, Special))},
      {"Ann hands in copper for a lamp, but it wants none yet", HandIn(kCopper),
       Unlike(HandIn(kTwigs))},
      {"Ann makes copper, but nobody knows how any more", Make(6), Unlike(Make(0))},
      {"Ann makes a shield, but has no room for it", Make(0), After(HaveNoRoom(kAnn, Equipment))},
      {"Ann wears a necklace, but is too young", Wear(kNecklace), After(HaveLevel(kAnn, 11))},
      {"Ann takes off her hat, but has no room for it", Ask(kAnn, EUnInstallEquipment, kHat),
       After(HaveNoRoom(kAnn, Equipment))},
      {"Ann forges a necklace, but it is broken", Forge(kBrokenNecklace), Unlike(Forge(kNecklace))},
      {"Ann forges a necklace, but it can't get better", Forge(kNecklace),
       After(Change(kNecklace, [](auto& piece) { piece.set_itemextravalue(kHighestForgeLevel); }))},
      {"Ann forges a necklace, but has no copper", Forge(kNecklace), After(Have(kCopper, 0))},
      {"Ann forges a necklace with a scroll, but has none", Forge(kNecklace, kScrollForge),
       After(Have(kScroll, 0))},
      {"Ann forges a cloak with a scroll, but there is none for it", Forge(kOldCloak, kScrollForge),
       Unlike(Forge(kOldCloak))},
      {"Ann forges a belt, but no material is good enough", Forge(kOldBelt),
       Unlike(Forge(kNecklace))},
      {"Ann repairs a necklace, but it is whole", Repair(kNecklace),
       Unlike(Repair(kBrokenNecklace))},
      {"Ann repairs boots, but nobody can", Repair(kOldBoots), Unlike(Repair(kBrokenNecklace))},
      {"Ann repairs a necklace, but has no gems", Repair(kBrokenNecklace),
       After(HaveGems(kAnn, 0))},
      {"Ann repairs a necklace with another, but it is a cloak", Repair(kBrokenNecklace, kOldCloak),
       Unlike(Repair(kBrokenNecklace, kNecklace))},
      {"Ann repairs a necklace with another, but has none", Repair(kBrokenNecklace, kNobody),
       Unlike(Repair(kBrokenNecklace, kNecklace))},

      // Skills.
      {"Ann learns to strike, but is too weak", Learn(kStrike), After(HavePower(kAnn, 4))},
      {"Ann learns to strike, but has no points left", Learn(kStrike), After(HaveLevel(kAnn, 0))},
      {"Ann learns to strike roots, but hasn't read about it", Learn(kDeepRoots),
       Unlike(Learn(kStrike))},
      {"Ann learns to dash, but there is no more to it", Learn(kDash), After(Learn(kDash))},
      {"Ann learns what nobody teaches any more", Learn(kForgotten), Unlike(Learn(kStrike))},
      {"Ann raises her soul power, but it is at its highest", raisePower,
       After(HavePower(kAnn, kHighestSoulPower))},
      {"Ann raises her soul power, but is too young", raisePower,
       After(HaveLevel(kAnn, 60 - kSoulPowerLead))},
      {"Ann raises her soul power, but has no soul stones", raisePower, After(HaveStones(kAnn, 0))},

      // Teams.
      {"Ben sends Ann out of the team, but she leads it", Ask(kBen, ETeamKickMember, kAnn),
       Unlike(sendBenAway)},
      {"Ann sends Dora out of the team, but she is in Eve's", Ask(kAnn, ETeamKickMember, kDora),
       Unlike(sendBenAway)},
      {"Ann sends herself out of the team, but may only leave", Ask(kAnn, ETeamKickMember, kAnn),
       Unlike(sendBenAway)},
      {"Ann sends somebody out of the team, but there is nobody",
       Ask(kAnn, ETeamKickMember, kNobody), Unlike(sendBenAway)},
      {"Ben makes himself the team's leader, but Ann is", Ask(kBen, ETransferTeamLeader, kBen),
       Unlike(Ask(kAnn, ETransferTeamLeader, kBen))},
      {"Cleo joins Ann's team, but it is full by now", joinTeam,
       After(Let([](server::World& world) {
         // Ann and Ben are two, Dora and Eve make four, and Cleo would be the fifth. Her
         // invitation dates from FindCompany, when there was still room, so the size has to be
         // checked again when she accepts. The two join directly on the server and need no
         // invitations.
         for (const Hero hero : {kDora, kEve}) {
           server::JoinTeam(world, world.roles.at(kAnn), world.roles.at(hero));
         }
       }))},
      {"Cleo answers Ann, who looks for others, but is too weak", answerAnn,
       After(HavePower(kCleo, 49))},
      {"Cleo answers Ann, who looks for others, but for no mages", answerAnn,
       After(HaveJob(kCleo, 2))},

      // Guilds.
      {"Cleo founds a guild, but its name is taken", Found(kCleo, "Night Owls"),
       Unlike(foundGuild)},
      {"Cleo founds a guild, but its name is too short", Found(kCleo, "D"), Unlike(foundGuild)},
      {"Cleo founds a guild, but its name is too long", Found(kCleo, "Owls of Day and Night"),
       Unlike(foundGuild)},
      {"Cleo founds a guild, but can't pay for it", foundGuild,
       After(HaveStones(kCleo, kGuildFee - 1))},
      {"Ann founds a guild, but has one", Found(kAnn, "Day Owls"), Unlike(foundGuild)},
      {"Cleo joins Ann's guild, but it has ended", joinGuild, After(endGuild)},
      {"Cleo joins Ann's guild, but has founded one", joinGuild, After(foundGuild)},
      {"Cleo gives soul stones to her guild, but has none", give(kCleo, kStoneGift),
       Unlike(give(kAnn, kStoneGift))},
      {"Ann gives soul stones to her guild, but has too few", give(kAnn, kStoneGift),
       After(HaveStones(kAnn, 9999))},
      {"Ann gives gems to her guild, but has too few", give(kAnn, kGemGift),
       After(HaveGems(kAnn, 9))},
      {"Ann hands her guild to Cleo, but she isn't in it", Ask(kAnn, ETransferGuildLeader, kCleo),
       Unlike(makeDoraLeader)},
      {"Ben hands the guild to Dora, but doesn't lead it", Ask(kBen, ETransferGuildLeader, kDora),
       Unlike(makeDoraLeader)},
      {"Cleo hands her guild to Dora, but has none", Ask(kCleo, ETransferGuildLeader, kDora),
       Unlike(makeDoraLeader)},
      {"Ann makes herself a manager, but leads the guild", Ask(kAnn, ESetGuildManager, kAnn),
       Unlike(makeDoraManager)},
      {"Ann leaves her guild, but leads it", Ask(kAnn, EExitGuild), Unlike(leaveGuild)},
      {"Cleo leaves her guild, but has none", Ask(kCleo, EExitGuild), Unlike(leaveGuild)},
      {"Ben ends the guild, but doesn't lead it", Ask(kBen, EDisbandGuild), Unlike(endGuild)},
      {"Cleo ends her guild, but has none", Ask(kCleo, EDisbandGuild), Unlike(endGuild)},
      {"Ben expels Ann, but she leads the guild", Ask(kBen, EGuildKick, kAnn), Unlike(expelDora)},
      {"Ben expels Dora, but she is a manager, too", expelDora, After(makeDoraManager)},
      {"Ben expels Dora, but is no manager any more", expelDora,
       After(Ask(kAnn, ESetGuildManager, kBen))},
      {"Ann expels herself, but leads the guild", Ask(kAnn, EGuildKick, kAnn), Unlike(expelDora)},
      {"Ann expels Moss, but he is in another guild", Ask(kAnn, EGuildKick, kMoss),
       Unlike(expelDora)},
      {"Cleo expels Dora, but has no guild", Ask(kCleo, EGuildKick, kDora), Unlike(expelDora)},
      {"Dora writes the guild's notice, but is no manager", Write(kDora, "Hoo!"),
       Unlike(writeNotice)},
      {"Cleo writes her guild's notice, but has none", Write(kCleo, "Hoo!"), Unlike(writeNotice)},
      {"Ben writes the guild's notice, but goes on and on",
       Write(kBen, std::string(kLongestGuildNotice + 1, 'o')), Unlike(writeNotice)},
      {"Ben writes the guild's notice, but says nothing", Ask(kBen, EEditGuildNotice),
       Unlike(writeNotice)},
  });
}

// A report about killed monsters brings a reward, so it must fit the adventure, the room and the
// moment. Everything up to the call of Check happens before the state is saved, so each row begins
// with Ann in the first room.
TEST_F(RefusalsTest, PayForNoOtherRoomOfAnAdventure) {
  Device& ann = *players[kAnn];
  GoTo(kAdventureMap)();
  // Heard once before the clock moves and once after it, so that the time passes while Ann is
  // already on the map. The pieces that she finds in it are read from the last message about them.
  ann.Hear();
  now += 20'000;
  ann.Hear();
  proto::Int64Array2Data map;
  const auto found = ann.Last<proto::AdventureMapFragmentData>(EMapFragment);
  // The request names pieces by their versions, and takes all of those in the message.
  for (const auto& piece : found.adventuremapfragmentvalues()) map.add_values(piece.version());
  ann.Ask(EUseMapFragment, map);
  // Serves as the pattern for all reports below. It is sent back unchanged once before Check, so
  // that her arrival is already in the saved state; the row with living monsters sends it again
  // and must then change nothing.
  const auto here = ann.Last<proto::AdventureStatus>(EAdventureStatus);
  ann.Ask(EAdventureMobKilled, here);  // she has arrived
  // Works on a copy, so that the monsters in the pattern stay alive. All reports made here claim
  // that none are left, and differ only in the adventure and the room.
  const auto clear = [&](std::int64_t adventure, int room) {
    proto::AdventureStatus report = here;
    report.set_id(adventure);
    report.set_roomindex(room);
    for (proto::MobDamage& mob : *report.mutable_normalmobdamages()) mob.set_mobleftnum(0);
    return Ask(kAnn, EAdventureMobKilled, report);
  };
  // Room 0 is where Ann is. The act is the control for the wrong reports, and its own fault when
  // she reports the same room twice.
  const Act clearRoom = clear(here.id(), 0);
  Check({
      {"Ann clears a room, but of another adventure", clear(here.id() + 1, 0), Unlike(clearRoom)},
      {"Ann clears a room, but isn't there yet", clear(here.id(), 1), Unlike(clearRoom)},
      {"Ann clears a room, but has done it before", clearRoom, After(clearRoom)},
      {"Ann clears a room, but all its monsters live", Ask(kAnn, EAdventureMobKilled, here),
       Unlike(clearRoom)},
  });
}

// A blow names its target by a version that the server gave out earlier. When the target has
// changed since, the old version must not count for the new one.
TEST_F(RefusalsTest, PayForNoOtherBoss) {
  Device& ann = *players[kAnn];
  const auto hunt = [this](int prey) { return Ask(kAnn, EGuildBossChallenge, Number(prey)); };
  hunt(1)();
  // Read before Check begins, so that the blow keeps the version of this first hunt even after a
  // row has started another.
  const auto prey = ann.Last<proto::GuildBossValue>(EGuildBossDamage);
  const auto blow = LongNumbers({prey.version(), 10});
  const Act hitPrey = Ask(kAnn, EGuildBossDamage, blow);
  ann.Ask(EWorldBossList);
  const auto boss = ann.Last<proto::WorldBossData>(EWorldBossList).worldbossvalues(0);
  // Takes index and version from the list as it was at the start. A boss that comes back has the
  // same index, so the version alone tells the two apart.
  const auto hitBoss = [&](Hero hero, std::int64_t damage) {
    return Ask(hero, EMapWorldBossDamage, IdsAndNumbers({damage}, {boss.index(), boss.version()}));
  };
  Check({
      {"Ann hits her prey, but hunts another by now", hitPrey, After([&] {
         // The second hunt replaces the first, while hitPrey still carries the old version. If the
         // server looked only at whether Ann is hunting, the blow would land on the new prey.
         now += 4000;
         hunt(2)();
       })},
      {"Ann hits her prey, but says that her guild is there",
       Ask(kAnn, EGuildHunterBossDamage, blow), Unlike(hitPrey)},
      {"Ann hits a boss, but it has died and come back", hitBoss(kAnn, 10), After([&] {
         // One blow with all of the boss's health kills it, and the clock then runs until it is
         // back. Check doesn't turn the clock back, so a row added below this one would start that
         // much later.
         hitBoss(kBen, boss.maxhp())();
         now += 7'200'000;
       })},
  });
}

// The same report of a victory is right for the first battle and wrong for the second, though both
// are between Ann and Cleo. Comparing the fighters is therefore not enough.
TEST_F(RefusalsTest, PayForNoOtherBattle) {
  Device& ann = *players[kAnn];
  // Only challenges, unlike Attack, which gives up at once: the battle must still be open when
  // Check saves the state and the control run reports its end.
  const Act attackCleo = Ask(kAnn, EMapBattleChallenge, kCleo);
  attackCleo();
  // The server's own status with Cleo's health set to 0, so that it differs from a true report in
  // nothing but its age.
  auto won = ann.Last<proto::MapBattleStatus>(EMapBattleStatus);
  won.mutable_enemiesteammembers(0)->set_currenthp(0);
  Check({{"Ann beats Cleo, but they fight again by now", Ask(kAnn, EMapBattleStatusUpdate, won),
          After([&] {
            // Both heroes ask for the map on which they already are, and then Ann attacks anew.
            // The clock moves before each step, and the report from the first battle arrives only
            // after the second has begun.
            now += 4000;
            for (const Hero hero : {kAnn, kCleo}) Ask(hero, EChangeMap, Number(kStoneRing))();
            now += 4000;
            attackCleo();
          })}});
}

// Not a row for Check, because reading the book is granted and does change the records. MakeData
// has added a lesson for mages to it, and that part alone must have no effect on Ann.
TEST_F(RefusalsTest, ABookTeachesNobodyWhatIsForOthers) {
  Use(kBook)();
  Change(kAnn, [](server::Role& ann) {
    const auto& skills = ann.data.skilldata().roleskillvalues();
    // Expects no entry at all. An entry with an unlock level of 0, such as Ann has for kDeepRoots,
    // would already be too much here.
    EXPECT_EQ(std::ranges::count(skills, kBurningGround, &proto::RoleSkillValue::skillindex), 0);
  })();
}

}  // namespace
}  // namespace game
