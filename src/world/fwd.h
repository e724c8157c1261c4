#pragma once

// Everything of the world that others name in their headers.

namespace game {

// Maps and the way between them.
class BaseMapModule;
class CombatLightManager;
class CombatLightModule;
class MapChangingDialog;
class MapEntryManager;
class MapManager;
class OtherHeroModule;
class OtherPlayerManager;
class UiMoveLine;

// The party on the map.
class CombatStatsManager;
class PartyCombatMembers;
class TeamManager;

// Monsters.
class MobSpawnManager;
class UiSpawnMobNumController;

// Fights against bosses.
class CommonBossStateDialog;
class GuildBossStateDialog;
class GuildHunterBossBattleManager;
class GuildShareBossBattleManager;
class LeftTimeDialog;
class SummonWorldBossManager;
class WorldBossManager;
class WorldBossStateDialog;

// Dungeons.
class DungeonProgressDialog;
class DungeonRunManager;
class InstantDungeonManager;
class MatchManager;

// Fights between players.
class FriendPkDialog;
class PkProgressDialog;

// First steps.
class NewbieGuideManager;
class NewbieGuideModule;

}  // namespace game
