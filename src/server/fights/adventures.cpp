/*
 * Leads a role from the pieces of a treasure map through the rooms of an adventure. As time
 * passes, pieces are laid out on a map with an open adventure; sending them back begins a Run.
 * Reports then lower the numbers of monsters left, a cleared room offers doors, and the chosen
 * door fills the next room, until the last one is cleared or the time is up. The role's Run holds
 * all of this between requests, while GlobalMobs is shared by all roles.
 */
#include "server/fights/adventures.h"

#include <algorithm>

#include "core/data/content_templates.h"
#include "core/data/map_node_template.h"
#include "core/data/monster_template.h"
#include "core/rules.h"
#include "proto/numbers.h"
#include "server/base/notes.h"
#include "server/base/places.h"
#include "server/fights/waves.h"

namespace game::server {

namespace {

constexpr int kRooms = 3;

// One door of each kind between two rooms.
constexpr AdventureNodeType kDoors[] = {AdventureNodeType::Material, AdventureNodeType::Exp,
                                        AdventureNodeType::SoulStone};

constexpr std::int64_t kFirstPiecesAfter = 20 * kSecond;  // on a map where there are any
constexpr std::int64_t kNextPiecesAfter = 120 * kSecond;
constexpr std::int64_t kLongestRun = 1200 * kSecond;

// The pieces are numbers from NextNumber, and the client has to send back exactly these to begin.
// Since shownAfter is not among the FIELDS, it starts at -1 again after a restart and the pieces
// are sent anew.
struct TreasureMap {
  static constexpr char kName[] = "treasure_map";
  std::vector<std::int64_t> pieces;  // none: nothing lies about
  std::int64_t nextAt = 0;           // 0: not on such a map yet
  FIELDS(pieces, nextAt)

  std::int64_t shownAfter = -1;  // the curtain since which the client knows of them
};

// Assigning {} ends a run. Its pieces are kept beside the status, since the treasure map has lost
// them by then and a repeated order must still be recognized.
struct Run {
  static constexpr char kName[] = "adventure";
  proto::AdventureStatus status;     // its id is 0 without a run
  std::vector<std::int64_t> pieces;  // those that led to it
  std::int64_t startedAt = 0;
  int roomSize = 0;  // monsters in each room: who limits their number does it for all of them
  FIELDS(status, pieces, startedAt, roomSize)
};

// Monsters that are the same for everybody, and come back some time after their death.
struct GlobalMobs {
  // A monster without an entry reads as 0, a moment long past, and so counts as alive.
  std::map<int, std::int64_t> rebornAt;  // by monster
};

// --- The pieces.

const AdventureTemplate* AdventureAt(const MapNodeTemplate* node, const Role& role) {
  // Null stands alike for no such map, no adventure on it, a closed one, and one that the role has
  // not unlocked yet.
  const AdventureTemplate* adventure = node ? node->adventureTemplate : nullptr;
  const bool isOpen = adventure && adventure->isOpen &&
                      adventure->unlockLevel.Value() <= role.state().unlock_level();
  return isOpen ? adventure : nullptr;
}

const AdventureTemplate* AdventureOf(const World& world, const Role& role) {
  return AdventureAt(FindTemplate(world.data->mapNodeTemplates, role.state().mapindex()), role);
}

// With an empty list, a most of 0 also takes away what the player holds, while kTreasureMapPieces
// only clears the ground.
void SendPieces(World& world, const Role& role, const std::vector<std::int64_t>& pieces, int most) {
  proto::AdventureMapFragmentData data;
  data.set_mapindex(role.state().mapindex());
  data.set_fragmentnumber(most);
  for (std::size_t i = 0; i < pieces.size(); ++i) {
    proto::AdventureMapFragmentValue& piece = *data.add_adventuremapfragmentvalues();
    piece.set_index(static_cast<int>(i));
    piece.set_version(pieces[i]);
  }
  world.Send(role, EMapFragment, data);
}

void LosePieces(World& world, Role& role) {
  TreasureMap& map = NoteOf<TreasureMap>(role);
  map.pieces.clear();
  // The wait counts from the loss, however long the pieces had been lying there.
  map.nextAt = world.Now() + kNextPiecesAfter;
  SendPieces(world, role, {}, 0);
}

void ShowPieces(World& world, Role& role) {
  const Client* client = world.ClientOf(role);
  if (!client || !client->isInWorld) return;
  TreasureMap& map = NoteOf<TreasureMap>(role);
  const bool isPlace = IsOnOwnMap(role) && AdventureOf(world, role);
  // The first wait begins only once the role stands on a fitting map, and this happens once, as
  // LosePieces sets a later moment and never 0.
  if (isPlace && map.nextAt == 0) map.nextAt = world.Now() + kFirstPiecesAfter;
  // New pieces come only when none are left, so a player never has two sets.
  if (isPlace && map.pieces.empty() && world.IsDue(map.nextAt, kNextPiecesAfter)) {
    for (int i = 0; i < kTreasureMapPieces; ++i) map.pieces.push_back(world.NextNumber());
    // The client may already have been told something since this curtain, so it must count as not
    // knowing the new pieces.
    map.shownAfter = -1;
  }
  // Sent once for each curtain. While one is closing nothing is sent or marked, so a later call
  // does it.
  const bool isShown = map.shownAfter == LastCurtainAt(role);
  if (map.pieces.empty() || isShown || IsCurtainClosing(world, role)) return;
  map.shownAfter = LastCurtainAt(role);
  // Elsewhere nothing lies on the ground, but the player keeps what he has picked up.
  SendPieces(world, role, isPlace ? map.pieces : std::vector<std::int64_t>(), kTreasureMapPieces);
}

// --- The rooms.

std::vector<MobInfoValue> DrawMobs(const std::vector<AdventureRandomMobInfo>& candidates, int count,
                                   engine::Random& random) {
  std::vector<MobInfoValue> mobs;
  for (; count > 0; --count) {
    const AdventureRandomMobInfo* drawn = Draw(candidates, random);
    // A draw without a monster still uses up its turn, so there may be fewer monsters than count.
    if (!drawn || !drawn->monsterTemplate) continue;
    const auto same =
        std::ranges::find(mobs, drawn->monsterTemplate, &MobInfoValue::monsterTemplate);
    // The same monster drawn again raises its number instead of making a second entry: A, B, A
    // gives two of A and one of B.
    if (same != mobs.end()) {
      same->spawnNum = same->spawnNum.Value() + 1;
      continue;
    }
    mobs.push_back({drawn->monsterTemplate, {}, drawn->dropDetail});
    mobs.back().spawnNum = 1;
  }
  return mobs;
}

std::vector<MobInfoValue> FindGlobalMobs(World& world, const AdventureTemplate& adventure) {
  std::vector<MobInfoValue> mobs;
  for (const AdventureGlobalMobInfo& info : adventure.globalMobInfos) {
    // At most one of each kind, and none before its time to come back.
    if (!info.monsterTemplate ||
        world.Now() < NoteOf<GlobalMobs>(world).rebornAt[info.monsterTemplate->index.Value()]) {
      continue;
    }
    mobs.push_back({info.monsterTemplate, {}, info.dropDetail});
    mobs.back().spawnNum = 1;
  }
  return mobs;
}

void EnterRoom(World& world, Run& run, const AdventureTemplate& adventure, int room) {
  const bool isLast = room == kRooms - 1;
  run.roomSize = std::max(run.roomSize, adventure.baseMobNumber + 1);  // older runs have none
  // Specials and bosses take the places of normal monsters. With a roomSize of 6 the first room
  // asks for 6 normal ones, the second for 5 and a special, the last for 4, a special and a boss.
  // Global ones come on top of that, in the last room alone.
  const int specials = room > 0 ? 1 : 0;
  const int bosses = isLast ? 1 : 0;
  const auto draw = [&world](const auto& candidates, int count) {
    return CountMobs(DrawMobs(candidates, count, world.random));
  };
  proto::AdventureStatus& status = run.status;
  status.set_roomindex(room);
  // Gives 0, 33 and 66 for the three rooms, the same as OfferDoors has set just before.
  status.set_progress(100 * room / kRooms);
  // Reports are ignored as long as doors are on offer, so the new room could not be fought without
  // this.
  status.clear_adventuredoordata();
  *status.mutable_normalmobdamages() = draw(adventure.normalMobs, run.roomSize - specials - bosses);
  *status.mutable_specialmobdamages() = draw(adventure.specialMobs, specials);
  *status.mutable_bossmobdamages() = draw(adventure.lastBoss, bosses);
  *status.mutable_globalmobdamages() =
      CountMobs(isLast ? FindGlobalMobs(world, adventure) : std::vector<MobInfoValue>());
}

bool ShowAdventure(World& world, Role& role) {
  const proto::AdventureStatus& status = NoteOf<Run>(role).status;
  // Without a run nothing is sent, and the caller learns it from the result.
  if (status.id() == 0) return false;
  SendState(world, role, EAdventureStatus, status);
  return true;
}

// Leaving wipes the run, so it cannot be taken up again.
constexpr Place kAdventure = {.name = Run::kName,
                              .show = &ShowAdventure,
                              .leave = [](World&, Role& role) { NoteOf<Run>(role) = {}; },
                              .isKept = true};

void OfferDoors(World& world, Run& run, const AdventureTemplate& adventure) {
  run.status.set_progress(100 * (run.status.roomindex() + 1) / kRooms);
  for (const AdventureNodeType kind : kDoors) {
    const AdventureRarityRateInfo* drawn = Draw(adventure.adventureRarityRateInfos, world.random);
    proto::AdventureDoorData& door = *run.status.add_adventuredoordata();
    // The door has been added already, so the numbers begin at 1.
    door.set_doorindex(run.status.adventuredoordata_size());
    door.set_doortype(static_cast<int>(kind));
    // If nothing is drawn the door is still offered, as a Normal one.
    door.set_doorrarity(static_cast<int>(drawn ? drawn->rarity : ItemRarity::Normal));
  }
}

// --- What they bring.

// So many percent more; what is left of a whole one comes by chance.
std::int64_t Raise(std::int64_t count, int percent, engine::Random& random) {
  // In hundredths: 10 with 25 percent more gives 250, so 2 more for certain and a third about
  // every other time. Small counts thus gain something on average, where plain rounding down would
  // give them nothing.
  const std::int64_t more = count * percent;
  return count + more / 100 + (random.Whole(0, 100) < more % 100 ? 1 : 0);
}

// The door that led into a room says of what there is more in it.
void AddBonus(Reward& reward, const proto::AdventureStatus& status, engine::Random& random) {
  // No door leads into the first room, so it brings no bonus.
  if (!status.has_currentadventuredoordata()) return;
  const proto::AdventureDoorData& door = status.currentadventuredoordata();
  // Rarity 0 is one step, or 25 percent; rarity 2 is three steps, or 75 percent. For soul stones
  // each step counts 50.
  const int steps = door.doorrarity() + 1;
  switch (static_cast<AdventureNodeType>(door.doortype())) {
    case AdventureNodeType::Material:
      for (Reward::Item& item : reward.items) {
        item.count = static_cast<int>(Raise(item.count, 25 * steps, random));
      }
      break;
    case AdventureNodeType::Exp:
      reward.exp = Raise(reward.exp, 25 * steps, random);
      break;
    case AdventureNodeType::SoulStone:
      reward.soulStones = Raise(reward.soulStones, 50 * steps, random);
      break;
    // Such a door raises nothing, and kDoors does not offer it.
    case AdventureNodeType::Equipment:
      break;
  }
}

void AddDoorDrops(Reward& reward, const proto::AdventureStatus& status,
                  const AdventureTemplate& adventure, engine::Random& random) {
  if (!status.has_currentadventuredoordata()) return;
  const auto rarity = static_cast<ItemRarity>(status.currentadventuredoordata().doorrarity());
  const auto info = std::ranges::find(adventure.adventureRarityRateInfos, rarity,
                                      &AdventureRarityRateInfo::rarity);
  // A rarity that the adventure does not list adds no drops.
  if (info != adventure.adventureRarityRateInfos.end()) reward.Roll(info->dropInfoValues, random);
}

void Add(Reward& reward, const Reward& other) {
  reward.exp += other.exp;
  reward.soulStones += other.soulStones;
  // Items are appended, not merged, so the same one may stand there twice.
  reward.items.insert(reward.items.end(), other.items.begin(), other.items.end());
}

// Whoever meets a monster that somebody else has killed meets it no more.
void TakeFromOthers(World& world, const Role& killer, const AdventureTemplate& adventure, int mob) {
  for (const AdventureGlobalMobInfo& info : adventure.globalMobInfos) {
    if (!info.monsterTemplate || info.monsterTemplate->index.Value() != mob) continue;
    NoteOf<GlobalMobs>(world).rebornAt[mob] = world.Now() + info.rebornTime.Value() * kSecond;
  }
  for (Role* role : world.AwakeRoles()) {
    // The killer's own number is down to 0 already, by his report.
    if (role == &killer) continue;
    for (proto::MobDamage& left : *NoteOf<Run>(*role).status.mutable_globalmobdamages()) {
      // Those who do not have it in their room, or have it dead, are not told.
      if (left.mobindex() != mob || left.mobleftnum() < 1) continue;
      left.set_mobleftnum(0);
      world.Send(*role, EAdventureGlobalMobDead, Number(mob));
    }
  }
}

// With the drops of the candidates among which a room's monsters were drawn.
template <class Candidates>
Reward CountKillsOf(World& world, const Candidates& candidates, MobsLeft& left,
                    const MobsLeft& reported) {
  // Runs in step with left, entry by entry. A monster that is no longer among the candidates still
  // gets an entry, without drops, or those after it would get the wrong ones.
  std::vector<MobInfoValue> mobs;
  for (const proto::MobDamage& mob : left) {
    const auto drawn = std::ranges::find_if(candidates, [&mob](const auto& candidate) {
      return candidate.monsterTemplate &&
             candidate.monsterTemplate->index.Value() == mob.mobindex();
    });
    mobs.emplace_back();
    if (drawn != candidates.end()) mobs.back().dropDetail = drawn->dropDetail;
  }
  return CountKills(world, left, reported, mobs);
}

Reward CountAllKills(World& world, Role& role, const proto::AdventureStatus& report,
                     const AdventureTemplate& adventure) {
  proto::AdventureStatus& status = NoteOf<Run>(role).status;
  Reward reward = CountKillsOf(world, adventure.normalMobs, *status.mutable_normalmobdamages(),
                               report.normalmobdamages());
  Add(reward, CountKillsOf(world, adventure.specialMobs, *status.mutable_specialmobdamages(),
                           report.specialmobdamages()));
  Add(reward, CountKillsOf(world, adventure.lastBoss, *status.mutable_bossmobdamages(),
                           report.bossmobdamages()));
  // A copy, because the count below lowers the numbers in place. Only monsters alive before and
  // dead after were killed by this report; without the comparison each later report would put off
  // their return.
  const MobsLeft before = status.globalmobdamages();
  Add(reward, CountKillsOf(world, adventure.globalMobInfos, *status.mutable_globalmobdamages(),
                           report.globalmobdamages()));
  for (int i = 0; i < before.size(); ++i) {
    const bool isDead = before[i].mobleftnum() > 0 && status.globalmobdamages(i).mobleftnum() == 0;
    if (isDead) TakeFromOthers(world, role, adventure, before[i].mobindex());
  }
  return reward;
}

void EndLateAdventure(World& world, Role& role) {
  Run& run = NoteOf<Run>(role);
  run.startedAt = std::min(run.startedAt, world.Now());  // the clock may have run ahead
  // Without a run startedAt means nothing, so the id is checked first. At exactly 20 minutes the
  // run is over.
  if (run.status.id() == 0 || world.Now() - run.startedAt < kLongestRun) return;
  run = {};
  world.Tell(role, Notice::kTimeUp);
  world.Send(role, EAdventureOver);
}

// --- Requests.

// What the player holds is worth nothing any more.
void RefusePieces(Player player) {
  SendPieces(player.world, player.role, {}, 0);
  // If there are valid pieces that the client does not know of, ShowPieces will send them again.
  NoteOf<TreasureMap>(player.role).shownAfter = -1;
  player.client.Send(EAdventureOver);
  player.client.Tell(Notice::kGone);
}

void TellPlaceOfPieces(Player player) {
  for (const auto& node : player.world.data->mapNodeTemplates) {
    // The first map in the order of the templates whose adventure is open to this role.
    if (AdventureAt(node.get(), player.role)) return player.client.TellPlace(*node);
  }
  player.client.Tell(Notice::kNotHere);
}

void Begin(World& world, Role& role, const AdventureTemplate& adventure,
           const std::vector<std::int64_t>& pieces) {
  // This empties the treasure map's list, so pieces must not refer to it; OnUsePieces passes a
  // copy.
  LosePieces(world, role);
  Run& run = NoteOf<Run>(role);
  run.pieces = pieces;
  run.startedAt = world.Now();
  run.status.set_id(world.NextNumber());
  run.status.set_index(adventure.index.Value());
  // Drawn once and kept, so all rooms of a run are of one size. A negative extraMobNumber counts
  // as 0.
  run.roomSize = adventure.baseMobNumber + 1 +
                 world.random.Whole(0, std::max(adventure.extraMobNumber, 0) + 1);
  EnterRoom(world, run, adventure, 0);
}

void OnUsePieces(Player player, const proto::Int64Array2Data& order) {
  World& world = player.world;
  Role& role = player.role;
  Run& run = NoteOf<Run>(role);
  // The client may repeat its order when the answer was lost. This has to come before the check of
  // the pieces, which are gone by now, so that the repeated order is not refused.
  const bool isCopy = run.status.id() != 0 && std::ranges::equal(order.values(), run.pieces);
  if (isCopy) {
    if (HasMissedState(world, role)) Lead(world, role, kAdventure);
    return;
  }
  const std::vector<std::int64_t> pieces = NoteOf<TreasureMap>(role).pieces;
  const AdventureTemplate* adventure = AdventureOf(world, role);
  // All pieces must be there, in their order. An empty order would equal an empty list, hence the
  // first check.
  if (pieces.empty() || !std::ranges::equal(order.values(), pieces)) return RefusePieces(player);
  // The pieces are good but there is no adventure here, so they are kept and the player is told
  // where to go.
  if (!adventure) {  // they lead on from another map
    player.client.Send(EAdventureOver);
    return TellPlaceOfPieces(player);
  }
  // Nothing is spent until Lead calls Begin.
  Lead(world, role, kAdventure,
       [&world, &role, adventure, pieces] { Begin(world, role, *adventure, pieces); });
}

// The client may have missed new pieces, or still hold some that led to an adventure.
void ShowPiecesAgain(Player player) {
  TreasureMap& map = NoteOf<TreasureMap>(player.role);
  map.shownAfter = -1;
  // If there are pieces, resetting shownAfter is enough, as ShowPieces sends them. If there are
  // none, it would send nothing, so the client is told here to drop what it holds.
  if (map.pieces.empty()) SendPieces(player.world, player.role, {}, 0);
}

void OnDestroyPieces(Player player) {
  // Without pieces the wait must not start anew, or repeated requests would keep putting off the
  // next ones.
  if (!NoteOf<TreasureMap>(player.role).pieces.empty()) LosePieces(player.world, player.role);
}

void OnAdventureReport(Player player, const proto::AdventureStatus& report) {
  World& world = player.world;
  Role& role = player.role;
  Run& run = NoteOf<Run>(role);
  proto::AdventureStatus& status = run.status;
  const AdventureTemplate* adventure = FindTemplate(world.data->adventureTemplates, status.index());
  // A report from a run that has ended, or from an earlier one, must not count for the present
  // one.
  if (!adventure || status.id() != report.id()) return player.client.Send(EAdventureOver);
  Hear(world, role, kAdventure);
  // Doors on offer mean that the room is cleared. Such a report, or one about another room, is
  // late and brings nothing; the state is sent again only if the client has missed it.
  if (status.roomindex() != report.roomindex() || status.adventuredoordata_size() > 0) {
    if (HasMissedState(world, role)) ShowAdventure(world, role);
    return;
  }
  Reward reward = CountAllKills(world, role, report, *adventure);
  // Global monsters need not die for the room to be cleared.
  const bool isCleared = AreAllDead(status.normalmobdamages()) &&
                         AreAllDead(status.specialmobdamages()) &&
                         AreAllDead(status.bossmobdamages());
  // Comes before AddBonus, so that a Material door raises these drops, too. A room is cleared only
  // once, as the next report finds the run over or doors on offer.
  if (isCleared) AddDoorDrops(reward, status, *adventure, world.random);
  AddBonus(reward, status, world.random);
  GiveReward(world, role, reward);
  if (!isCleared) return;
  // After the last room no doors are offered: with three rooms this is room 2.
  if (status.roomindex() + 1 == kRooms) {
    run = {};
    return player.client.Send(EAdventureOver);
  }
  OfferDoors(world, run, *adventure);
  ShowAdventure(world, role);
}

void OnChooseDoor(Player player, const proto::Int32Data& index) {
  World& world = player.world;
  Run& run = NoteOf<Run>(player.role);
  proto::AdventureStatus& status = run.status;
  const AdventureTemplate* adventure = FindTemplate(world.data->adventureTemplates, status.index());
  if (!adventure || status.id() == 0) return player.client.Send(EAdventureOver);
  Hear(world, player.role, kAdventure);
  // Doors exist only between a cleared room and the next. A choice that is sent twice finds none
  // the second time, and so cannot skip a room.
  const auto door = std::ranges::find(status.adventuredoordata(), index.value(),
                                      [](const auto& offered) { return offered.doorindex(); });
  if (door == status.adventuredoordata().end()) {
    if (HasMissedState(world, player.role)) Lead(world, player.role, kAdventure);
    return;
  }
  // A copy, since EnterRoom clears the list that door points into.
  const proto::AdventureDoorData chosen = *door;
  // Stays within kRooms, because the last room never offers doors.
  EnterRoom(world, run, *adventure, status.roomindex() + 1);
  *status.mutable_currentadventuredoordata() = chosen;
  Lead(world, player.role, kAdventure);
}

}  // namespace

Topic AdventureTopic() {
  // Only using the pieces is bound to kInPeace, as reports and choices of doors come in the middle
  // of a run. Entering the world resets shownAfter, so that a client that has just come in is sent
  // the pieces.
  return {.routes = {{EAdventureMobKilled, &OnAdventureReport},
                     {EAdventureChooseDoor, &OnChooseDoor},
                     {EUseMapFragment, &OnUsePieces, When::kInPeace},
                     {EDestroyMapFragment, &OnDestroyPieces}},
          .places = {&kAdventure},
          .passTimeFor =
              [](World& world, Role& role) {
                EndLateAdventure(world, role);
                ShowPieces(world, role);
              },
          .welcomeBack = &ShowPiecesAgain,
          .enter = [](World&, Role& role) { NoteOf<TreasureMap>(role).shownAfter = -1; }};
}

}  // namespace game::server
