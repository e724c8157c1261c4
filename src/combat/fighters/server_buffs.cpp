/*
 * Holds the two buff lists that the server sends and turns them into one sum of attributes. Each
 * list that arrives replaces its predecessor and sets off a full rebuild: the buffs are made anew
 * from both lists, their passives summed, the player's heroes told, and the listeners last.
 * PollVersions sends the versions held, with 0 for a list that has not come yet.
 */
#include "combat/fighters/server_buffs.h"

#include "base/time_helper.h"
#include "combat/fighters/combat_module.h"
#include "combat/fighters/combat_targets.h"
#include "combat/fighters/combat_unit.h"
#include "combat/fighters/local_hero.h"
#include "combat/fighters/unit_buffs.h"
#include "core/data/data_store.h"
#include "net/api_client.h"
#include "proto/game_data.pb.h"
#include "proto/message_ids.h"

namespace game {

namespace {

void Poll(std::int32_t messageId, const std::shared_ptr<const proto::BuffData>& held) {
  proto::Int64Data version;
  version.set_value(held ? held->version() : 0);
  HttpApiClient::GetInstance().SendServerMessage(version, messageId);
}

}  // namespace

void BuffManager::PollVersions() {
  Poll(ERoleGlobalBuffList, buffData32003_);
  Poll(ERoleBuffList, buffData32004_);
}

void BuffManager::OnBuffData32003(const proto::BuffData& data) {
  // A copy of its own, because later rebuilds read it again when the other list arrives.
  buffData32003_ = std::make_shared<const proto::BuffData>(data);
  RebuildBuffs();
}

void BuffManager::OnBuffData32004(const proto::BuffData& data) {
  buffData32004_ = std::make_shared<const proto::BuffData>(data);
  RebuildBuffs();
}

void BuffManager::RebuildBuffs() {
  // Both lists share this vector, so a change in one means filling it again from both.
  buffs_.clear();
  if (buffData32003_) {
    const CombatModule* hero = LocalHeroManager::GetInstance().GetLocalHero();
    // Buffs of the first list count the local hero of this moment as their creator, or nobody if
    // there is none; those of the second never have one.
    Append(*buffData32003_, hero ? hero->GetCombat() : nullptr);
  }
  if (buffData32004_) Append(*buffData32004_, nullptr);
  RecalculateStates();
}

void BuffManager::Append(const proto::BuffData& data, const UnitRef& creator) {
  const std::int64_t now = TimeHelper::GetInstance().UnixNowSeconds();
  for (const proto::BuffValue& value : data.buffvalues()) {
    const BuffTemplate* kind =
        ScriptObjectManager::GetInstance().GetBuffTemplate(value.buffindex());
    // A buff whose template this client does not know is left out, and the rest still count.
    if (!kind) continue;
    const std::int64_t end = value.buffovertime();
    buffs_.push_back(std::make_shared<CombatBuffData>(CombatBuffData{
        .buffCreator = creator,
        .buffTemplate = kind,
        .buffLevel = value.bufflevel(),
        .stack = 1,
        .buffLeftDuring = end > now ? static_cast<float>(end - now) : 0.0f,
        .buffOverTime = end,
    }));
  }
}

void BuffManager::RecalculateStates() {
  states_ = {};
  for (const auto& buff : buffs_) AddPassives(*buff, states_);
  // The server counts these two by itself.
  states_[StateIndex(StateType::ExpAddition)] = 0;
  states_[StateIndex(StateType::SoulStoneAddition)] = 0;
  constexpr CombatTag kHeroes[] = {CombatTag::PlayerHero};
  // The sum must be finished by now, because a hero that recalculates its attributes reads it
  // through states().
  for (const UnitRef& hero : CombatTargetManager::GetInstance().GetUnitsOfTags(kHeroes)) {
    hero->OnStatesChanged(states_);
  }
  onStatesChanged_.Fire(states_);
}

}  // namespace game
