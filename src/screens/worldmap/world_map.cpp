/*
 * Runs the map of one world from opening to closing. WorldMap::Open copies a panel for the role's
 * world; InitPanel gathers the places and dungeons and adds listeners, Show fills the view, and
 * Hide undoes both and destroys the object. Marks exist only around viewCenter_, so whatever moves
 * the camera must also set that point before RefreshMarks. Boss flags follow the managers' lists,
 * while taps are measured against the flags and templates themselves and not against the marks.
 */
#include "screens/worldmap/world_map.h"

#include <algorithm>
#include <functional>
#include <limits>
#include <unordered_map>
#include <utility>

#include "base/debug_log.h"
#include "base/key_values.h"
#include "core/data/boss_templates.h"
#include "core/data/content_templates.h"
#include "core/data/data_store.h"
#include "core/data/map_node_template.h"
#include "core/data/monster_template.h"
#include "core/game_manager.h"
#include "engine/draw/line_view.h"
#include "engine/scene/clocks.h"
#include "engine/ui/input.h"
#include "net/reliable_requests.h"
#include "proto/message_ids.h"
#include "screens/dungeon/dungeon_dialog.h"
#include "screens/worldmap/boss_flag.h"
#include "screens/worldmap/map_input.h"
#include "screens/worldmap/map_node_dialog.h"
#include "screens/worldmap/summoned_boss_dialog.h"
#include "screens/worldmap/world_boss_dialog.h"
#include "stores/roles.h"
#include "ui/item_pool.h"
#include "world/party/team.h"
#include "world/travel/map_entry.h"
#include "world/travel/route_line.h"

namespace game {

namespace {

engine::Vec3 On(engine::Vec2 place) {
  return {place.x, place.y, 0};
}

const MapNodeTemplate* FindNode(int index) {
  return ScriptObjectManager::GetInstance().GetMapNodeTemplate(index);
}

// A target above 0 is a journey under way; 0 or less takes the line away.
void RefreshRouteLine() {
  UiMoveLine& line = UiMoveLine::GetInstance();
  const int target = RoleStateManager::GetInstance().CurrentRole()->targetMapId.Value();
  if (target > 0) {
    line.ShowMoveLine(FindNode(target));
  } else {
    line.HideMoveLine();
  }
}

// That of the first monster of the last wave that has any.
engine::Sprite PictureOf(const MapNodeTemplate& node, const engine::Sprite& without) {
  engine::Sprite picture = without;
  // Later waves overwrite earlier ones: with {wolf, bat}, {} and {bear} the bear's sprite remains.
  // A first monster without a template leaves the picture found so far.
  for (const TurnValue& turn : node.spawnDetail.turnValues) {
    if (turn.mobInfoValues.empty()) continue;
    if (const MonsterTemplate* mob = turn.mobInfoValues.front().monsterTemplate) {
      picture = mob->sprite;
    }
  }
  return picture;
}

// World bosses are told apart by index, summoned ones by their own id. The same number can occur
// in both, so their flags must stay in separate maps.
std::int64_t KeyOf(const proto::WorldBossValue& boss) {
  return boss.index();
}
std::int64_t KeyOf(const proto::SummonWorldBossValue& boss) {
  return boss.id();
}

// A flag without a world boss must hold a summoned one, as that is read without a check. SetData
// has to come before a flag can be tapped.
void OpenBoss(const UiWorldBossMapFlag& flag) {
  if (const proto::WorldBossValue* boss = flag.GetWorldBossValue()) {
    WorldBossDialog::GetInstance().Show(*boss);
  } else {
    SummonWorldBossDialog::GetInstance().Show(*flag.GetSummonWorldBossValue());
  }
}

// The templates of a list that lie in this world.
template <class T>
std::vector<const T*> InWorld(const TemplateList<T>& list, MapType world) {
  // The pointers are borrowed: the list keeps the templates and has to outlive whoever holds the
  // result.
  std::vector<const T*> found;
  for (const auto& entry : list) {
    if (entry && entry->mapType == world) found.push_back(entry.get());
  }
  return found;
}

// Shows marks of what lies near the centre and takes the others away. What lies right on the
// border keeps what it has.
template <class Mark, class T, class Fill>
void RefreshMarksOf(std::vector<engine::Handle<Mark>>& marks, const std::vector<const T*>& all,
                    engine::Vec3 centre, const T* (Mark::*get)() const,
                    const engine::Template& model, engine::Object& parent, Fill&& fill) {
  // The reach itself is about 17.3: an entry at distance 17 (289) gets a mark, while a mark at
  // distance 18 (324) is hidden.
  constexpr float kReach = 300;  // squared
  // Hiding comes first, so that the marks set free here can serve the entries that have just come
  // into reach. The other way round, more copies would be made than needed.
  for (const auto& mark : marks) {
    if (DistanceSquared(centre, mark->object().position()) > kReach) {
      mark->object().SetShown(false);
    }
  }
  for (const T* entry : all) {
    const engine::Vec3 place = On(entry->mapNodePosition);
    // Only a shown mark counts. A hidden one may still hold this entry from earlier, but it has to
    // be placed and filled again.
    const bool has = std::ranges::any_of(marks, [&](const auto& mark) {
      return mark->object().shown() && ((*mark).*get)() == entry;
    });
    if (has || DistanceSquared(centre, place) >= kReach) continue;
    // Any hidden mark will do, whatever it stood for, since its place and data are set anew below.
    // The model is copied only when none is left, so the number of marks grows to the most that
    // were needed at once.
    auto mark = std::ranges::find_if(marks, [](const auto& m) { return !m->object().shown(); });
    if (mark == marks.end()) {
      marks.emplace_back(model.Copy<Mark>(&parent));
      // Growing the vector may invalidate its iterators, so this one is taken afresh.
      mark = marks.end() - 1;
    }
    (*mark)->object().SetShown(true);
    (*mark)->object().SetPosition(place);
    fill(**mark, *entry);
  }
}

}  // namespace

void WorldMapPanel::InitPanel() {
  BasePanel::InitPanel();
  // Without a current node both lists stay empty and world_ keeps its initial value.
  if (const MapNodeTemplate* current = CurrentNode()) {
    const ScriptObjectManager& data = ScriptObjectManager::GetInstance();
    world_ = current->mapType;
    mapNodeTemplates_ = InWorld(data.GetMapNodeTemplates(), world_);
    dungeonTemplates_ = InWorld(data.GetDungeonTemplates(), world_);
    // Dropped once here, hidden dungeons turn up neither among the marks nor among the targets of
    // a tap.
    std::erase_if(dungeonTemplates_, [](const auto* dungeon) { return dungeon->hideInMap; });
  }

  // Hide removes each listener added from here on, by the same pair of object and method. One that
  // is added here needs its counterpart there, because the panel is destroyed at the end of Hide.
  MapEntryManager::GetInstance().AddMapIndexListener({this, &WorldMapPanel::OnMapIndexChanged});
  TeamManager::GetInstance().AddTeamChangedListener({this, &WorldMapPanel::RefreshTeamRole});

  InputModule& input = InputModule::GetInstance();
  input.worldMapCamera = worldMapCamera;
  input.worldMapTouch = true;
  input.AddListener({this, &WorldMapPanel::OnWorldMapTap});
  input.AddDragListener({this, &WorldMapPanel::OnWorldMapDrag});

  // A click on close in one of these four dialogs closes the whole map with it.
  MapNodeInfoDialog::GetInstance().AddOnCloseClickListener({this, &WorldMapPanel::Hide});
  WorldBossDialog::GetInstance().AddOnCloseClickListener({this, &WorldMapPanel::Hide});
  SummonWorldBossDialog::GetInstance().AddOnCloseClickListener({this, &WorldMapPanel::Hide});
  DungeonDialog::GetInstance().AddOnCloseClickListener({this, &WorldMapPanel::Hide});

  WorldBossManager::GetInstance().AddChangeListener({this, &WorldMapPanel::OnWorldBossesChanged});
  SummonWorldBossManager::GetInstance().AddSummonBossListener(
      {this, &WorldMapPanel::OnSummonedBossesChanged});
  // Requested last, when the listeners are in place for the changes that the answers bring.
  for (const std::int32_t bosses : {EWorldBossList, ESummonWorldBossList}) {
    ReliableRequestManager::GetInstance().SendForPage(object(), bosses);
  }
}

void WorldMapPanel::Show() {
  BasePanel::Show();
  // Draws what the manager already holds. Flags of summoned bosses come with the next change of
  // their list.
  RefreshWorldBossFlags();
  if (const MapNodeTemplate* current = CurrentNode()) CentreOn(*current);
  RefreshTeamRole();
  MapNodeInfoDialog::GetInstance().Show();
  RefreshRouteLine();  // the dialog has hidden it
  // Read after CentreOn has moved the camera, and before RefreshMarks, which measures from this
  // point.
  viewCenter_ = worldMapCamera->object().position();
  RefreshMarks();
  ShowRoads();
}

void WorldMapPanel::Hide() {
  BasePanel::Hide();
  // The boss listeners go before the flags do, so that no list change can put new flags on a
  // closing map.
  WorldBossManager::GetInstance().RemoveChangeListener(
      {this, &WorldMapPanel::OnWorldBossesChanged});
  SummonWorldBossManager::GetInstance().RemoveSummonBossListener(
      {this, &WorldMapPanel::OnSummonedBossesChanged});
  // With an empty list each old flag counts as gone, and RefreshFlags destroys them all.
  RefreshFlags<proto::WorldBossValue>(worldBossFlags_, {});
  RefreshFlags<proto::SummonWorldBossValue>(summonWorldBossFlags_, {});
  MapEntryManager::GetInstance().RemoveMapIndexListener({this, &WorldMapPanel::OnMapIndexChanged});
  TeamManager::GetInstance().RemoveTeamChangedListener({this, &WorldMapPanel::RefreshTeamRole});
  RowRefresh(uiRoleHeroModel, nullptr);
  MapNodeInfoDialog::GetInstance().Hide();

  InputModule& input = InputModule::GetInstance();
  input.worldMapTouch = false;
  input.worldMapCamera = nullptr;
  input.RemoveListener({this, &WorldMapPanel::OnWorldMapTap});
  input.RemoveDragListener({this, &WorldMapPanel::OnWorldMapDrag});

  UiMoveLine::GetInstance().HideMoveLine();
  MapNodeInfoDialog::GetInstance().RemoveOnCloseClickListener({this, &WorldMapPanel::Hide});
  WorldBossDialog::GetInstance().RemoveOnCloseClickListener({this, &WorldMapPanel::Hide});
  SummonWorldBossDialog::GetInstance().RemoveOnCloseClickListener({this, &WorldMapPanel::Hide});
  DungeonDialog::GetInstance().RemoveOnCloseClickListener({this, &WorldMapPanel::Hide});
  // Comes last, as the removals above still name this panel.
  object().Destroy();
}

// --- What the player does.

void WorldMapPanel::OnWorldMapTap(engine::Vec3 point) {
  // Squared, from the middle of each.
  constexpr float kBossReach = 0.5f;
  // Unsquared, a boss can be tapped from about 0.71 away and a place or dungeon from 0.5.
  constexpr float kPlaceReach = 0.25f;
  // The press is cleared even when the tap is refused, so the way of one drag doesn't spoil the
  // next tap.
  if (std::exchange(press_, {}).isNoTap || !object().shown()) return;

  // Bosses wander over places and over one another: the nearest is meant.
  float nearest = std::numeric_limits<float>::max();
  std::function<void()> open;
  // Keeps the best candidate so far, which must be within its own reach and nearer than the one
  // before. After a boss at a squared distance of 0.1, a place at 0.2 is refused although it is
  // within 0.25. On a tie the earlier offer stays: bosses before places, places before dungeons.
  const auto offer = [&](engine::Vec2 place, float reach, std::function<void()> opening) {
    const float distance = DistanceSquared(place, {point.x, point.y});
    if (distance >= std::min(reach, nearest)) return;
    nearest = distance;
    open = std::move(opening);
  };
  for (const Flags* flags : {&worldBossFlags_, &summonWorldBossFlags_}) {
    for (const auto& [boss, flag] : *flags) {
      const engine::Vec3 place = flag->object().position();
      if (flag->object().shown()) {
        // The opening refers to the flag and doesn't own it. That holds because it is run before
        // this method returns, or dropped.
        offer({place.x, place.y}, kBossReach, [&flag = *flag] { OpenBoss(flag); });
      }
    }
  }
  for (const MapNodeTemplate* node : mapNodeTemplates_) {
    offer(node->mapNodePosition, kPlaceReach, [this, node] {
      DebugLog::Log("选中地图块儿!");
      Choose(node->mapNodePosition);
      MapNodeInfoDialog::GetInstance().PickPlace(*node);
    });
  }
  for (const DungeonTemplate* dungeon : dungeonTemplates_) {
    offer(dungeon->mapNodePosition, kPlaceReach, [this, dungeon] {
      DebugLog::Log("选中副本!");
      Choose(dungeon->mapNodePosition);
      DungeonDialog::GetInstance().Show(*dungeon);
    });
  }
  // Called only after everything has been offered, so a tap opens one thing at most, and nothing
  // on bare ground.
  if (open) open();
}

void WorldMapPanel::OnWorldMapDrag(engine::Vec3, engine::Vec3 delta) {
  constexpr float kNoTap = 0.3f;
  isDragged_ = true;
  press_.way += delta;
  // Measures how far the map is from where the press began, not the length of the path. Once
  // beyond 0.3 the mark stays: a drag of 0.4 to the right and back again ends at 0 but is still no
  // tap.
  press_.isNoTap |= Length(press_.way) > kNoTap;
  engine::Object& camera = worldMapCamera->object();
  camera.SetPosition(camera.position() + delta);
  // The marks aren't refreshed here but in OnFixedStep, so a stream of small drags doesn't search
  // all templates each time.
  viewCenter_ = camera.position();
  SetSwitchedOn(true);
}

void WorldMapPanel::OnFixedStep() {
  constexpr float kPause = 0.15f;
  if (!engine::Input::Get().held()) press_ = {};  // it may have been broken off
  if (!isDragged_) return;
  // Time runs only while a drag waits for its refresh. As isDragged_ stays set until then, the
  // last stretch of a drag gets its marks too, even after the finger is lifted.
  dragTimer_ += engine::Clocks::kFixedStep;
  if (dragTimer_ <= kPause) return;
  isDragged_ = false;
  // The surplus is carried over: at 0.16 the next wait starts from about 0.01.
  dragTimer_ -= kPause;
  RefreshMarks();
}

// --- Where the role stands and goes.

void WorldMapPanel::Choose(engine::Vec2 place) {
  chooseMark->SetPosition(On(place));
}

// Moves the camera and the choose mark but leaves viewCenter_ alone; callers set that themselves
// before they refresh the marks.
void WorldMapPanel::CentreOn(const MapNodeTemplate& node) {
  const engine::Vec2 place = node.mapNodePosition;
  engine::Object& camera = worldMapCamera->object();
  // Only x and y change; the camera keeps its own depth.
  camera.SetPosition({place.x, place.y, camera.position().z});
  Choose(place);
}

void WorldMapPanel::OnMapIndexChanged(int) {
  const MapNodeTemplate* current = CurrentNode();
  if (!current) return;
  MapNodeInfoDialog& place = MapNodeInfoDialog::GetInstance();
  place.FollowRole();
  // A place that the player has picked keeps both the mark and the route line. An open dungeon
  // dialog keeps only the mark, and the line still follows the journey.
  if (!place.IsPicked()) {
    if (!DungeonDialog::GetInstance().object().shown()) Choose(current->mapNodePosition);
    RefreshRouteLine();
  }
  RefreshTeamRole();
}

void WorldMapPanel::MoveToTargetMap(const MapNodeTemplate& node) {
  CentreOn(node);
  // Set together with the camera and drawn at once, without the pause that a drag has to wait for.
  viewCenter_ = On(node.mapNodePosition);
  RefreshMarks();
}

// --- What lies on the map.

void WorldMapPanel::RefreshMarks() {
  RefreshMarksOf(mapMobMarks_, mapNodeTemplates_, viewCenter_, &UiMapMobMark::GetMapNodeTemplate,
                 mapMobMarkModel, object(), [&](UiMapMobMark& mark, const MapNodeTemplate& node) {
                   mark.SetData(node, PictureOf(node, defaultMapNodeFlag));
                 });
  RefreshMarksOf(mapDungeonMarks_, dungeonTemplates_, viewCenter_,
                 &UiMapDungeonMark::GetDungeonTemplate, mapDungeonMarkModel, object(),
                 [](UiMapDungeonMark& mark, const DungeonTemplate& dungeon) {
                   mark.SetData(dungeon, dungeon.sprite);
                 });
}

void WorldMapPanel::RefreshTeamRole() {
  RowRefresh heroes(uiRoleHeroModel, nullptr);
  std::unordered_map<int, int> counts;  // of members by map
  for (const MemberSnapshot& member : TeamManager::GetInstance().Team().teamMemberValues) {
    if (!member) continue;
    const EncryptionRoleStateData& role = member->encryptionRoleStateData;
    const MapNodeTemplate* node = FindNode(role.mapIndex.Value());
    // A member in another world, or on a map without a template, gets no row and isn't counted.
    if (!node || node->mapType != world_) continue;
    // Three members on one map get 0, 2 and 3 in team order: the first passes no count, and each
    // later one passes the number reached so far.
    const int count = ++counts[role.mapIndex.Value()];
    heroes.Row<UiRoleHero>(role.id.Value()).SetData(*member, count > 1 ? count : 0);
  }
}

// One line from each root to a leaf, and one from each fork on.
void WorldMapPanel::ShowRoads() {
  std::vector<const MapNodeTemplate*> roots;
  for (const MapNodeTemplate* node : mapNodeTemplates_) {
    const MapNodeTemplate* root = node->GetRoadRoot();
    // A node that is its own root doesn't add itself. It comes in through another node that leads
    // back to it, so a place without roads draws no line.
    if (root != node && std::ranges::count(roots, root) == 0) roots.push_back(root);
  }
  std::vector<Road> roads;
  // Handed on from root to root: each walk ends at a leaf, which sets it again, so the next root
  // begins a road of its own.
  bool isNew = true;
  for (const MapNodeTemplate* root : roots) DealRoad(roads, isNew, *root, nullptr);
  for (const Road& road : roads) {
    // Each call adds lines and removes none, which suits a panel that Open shows once.
    auto& line = uiMapRoadModel.Copy<engine::LineView>(&object());
    line.points.clear();
    for (const MapNodeTemplate* node : road) line.points.push_back(On(node->mapNodePosition));
  }
}

// Walks the tree depth first and appends to the last road. With A leading to B, and B to C and D,
// the first road becomes A, B, C; the leaf C ends it, and D opens a second one as B, D. The nodes
// must form a tree, as a cycle would never end.
void WorldMapPanel::DealRoad(std::vector<Road>& roads, bool& isNew, const MapNodeTemplate& node,
                             const MapNodeTemplate* branch) {
  if (isNew) roads.emplace_back();
  isNew = false;
  // The fork is repeated at the head of the new road, or its line would start at the child and
  // leave a gap.
  if (branch) roads.back().push_back(branch);
  roads.back().push_back(&node);
  const auto& children = node.rodeNode.childMapNodeTemplates;
  for (const MapNodeTemplate* child : children) {
    // The first child continues its parent's road. By the time a later one is reached, its
    // sibling's walk has ended at a leaf, so isNew is set and the branch opens a road.
    DealRoad(roads, isNew, *child, child == children.front() ? nullptr : &node);
  }
  if (children.empty()) isNew = true;
}

// --- Bosses.

template <class Boss>
void WorldMapPanel::RefreshFlags(Flags& flags,
                                 const google::protobuf::RepeatedPtrField<Boss>& bosses) const {
  // All old flags start out as gone, and each boss that is still listed takes its own back. So a
  // known boss keeps its object, and only the rest is destroyed at the end.
  Flags gone = std::exchange(flags, {});
  for (const Boss& boss : bosses) {
    const WorldBossTemplate* record =
        ScriptObjectManager::GetInstance().GetWorldBossTemplate(boss.index());
    // A boss skipped here leaves its old flag, if it had one, among those to be destroyed.
    if (!record || record->mapType != world_ || !record->uiWorldBossMapFlag) continue;
    const std::int64_t key = KeyOf(boss);
    engine::Handle<UiWorldBossMapFlag>& flag = flags[key];
    if (const auto* known = gone.Find(key)) flag = *known;
    // A key that occurs twice finds its flag in the map already, so no second copy is made and the
    // later value is the one shown.
    if (!flag) flag = record->uiWorldBossMapFlag.Copy<UiWorldBossMapFlag>();
    flag->SetData(boss);
    gone.Remove(key);
  }
  for (const auto& [key, flag] : gone) flag->object().Destroy();
}

void WorldMapPanel::RefreshWorldBossFlags() {
  const proto::WorldBossData* data = WorldBossManager::GetInstance().GetWorldBossData();
  // No data at all leaves the flags as they are, whereas an empty list clears them.
  if (data) RefreshFlags(worldBossFlags_, data->worldbossvalues());
}

void WorldMapPanel::OnWorldBossesChanged(WorldBossChangeType, const proto::WorldBossValue*) {
  RefreshWorldBossFlags();
}

void WorldMapPanel::OnSummonedBossesChanged(WorldBossChangeType,
                                            const proto::SummonWorldBossValue*) {
  const auto* data = SummonWorldBossManager::GetInstance().GetSummonBossData();
  if (data) RefreshFlags(summonWorldBossFlags_, data->summonworldbossvalues());
}

// --- The one that is open.

void WorldMap::Open() {
  if (panel_ && panel_->object().shown()) return;
  const MapNodeTemplate* current = CurrentNode();
  const GameManager& game = GameManager::GetInstance();
  // Without a current node nothing matches, and the common prefab is used, as it is for a world
  // that has no panel of its own.
  const auto known = std::ranges::find_if(game.worldMapPanelPrefabs, [&](const auto& pair) {
    return current && pair.key == current->mapType;
  });
  const engine::Template& model =
      known == game.worldMapPanelPrefabs.end() ? game.worldMapPanelPrefab : known->value;
  panel_ = model.Copy<WorldMapPanel>();
  panel_->Show();
}

// Without a panel or a current node there is nothing to compare, and the answer is no.
bool WorldMap::IsLeftBehind() const {
  const MapNodeTemplate* current = CurrentNode();
  return panel_ && current && current->mapType != panel_->world();
}

void WorldMap::MoveTo(const MapNodeTemplate& node) {
  if (panel_) panel_->MoveToTargetMap(node);
}

}  // namespace game
