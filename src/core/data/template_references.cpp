/*
 * Reads a pointer to a template from a source by handing it to ReadReference together with the
 * global data store, which therefore has to be reachable at that moment.
 */
#include "core/data/data_lists.h"
#include "core/data/data_store.h"

namespace game {

template <class T>
void Read(const engine::Source& source, const T*& reference) {
  ReadReference(source, ScriptObjectManager::GetInstance().dataTemplate(), reference);
}

// The body of Read is defined in this source file, so other files can link only against the kinds
// instantiated here. A pointer to a further kind of template needs its own line.
template void Read(const engine::Source&, const AdventureTemplate*&);
template void Read(const engine::Source&, const ArtifactTemplate*&);
template void Read(const engine::Source&, const BuffTemplate*&);
template void Read(const engine::Source&, const DungeonTemplate*&);
template void Read(const engine::Source&, const EquipmentTemplate*&);
template void Read(const engine::Source&, const GuildHunterBossTemplate*&);
template void Read(const engine::Source&, const ItemTemplate*&);
template void Read(const engine::Source&, const JobTemplate*&);
template void Read(const engine::Source&, const MapNodeTemplate*&);
template void Read(const engine::Source&, const MonsterTemplate*&);
template void Read(const engine::Source&, const ShopTemplate*&);
template void Read(const engine::Source&, const SkillTemplate*&);
template void Read(const engine::Source&, const WorldBossTemplate*&);

}  // namespace game
