/*
 * Lets an account complete the levels of artifact rows by handing in items, and passes the
 * resulting values on to its roles. OnSubmit finds the level after the last completed one, books
 * the item in inProgress and, once nothing is missing, has Complete raise the row. Complete calls
 * ApplyArtifacts for each role of the account, which rebuilds the role's values from the completed
 * rows alone. Progress belongs to the account, while the title chosen in OnShow belongs to the
 * single role.
 */
#include "server/hero/artifacts.h"

#include <algorithm>

#include "core/data/content_templates.h"
#include "core/data/item_template.h"
#include "server/base/members.h"
#include "server/base/notes.h"
#include "server/hero/inventory.h"

namespace game::server {

namespace {

// A row in inProgress carries the level that is being worked for, one above that in completed:
// with level 2 completed it says 3. It is erased when that level is done.
struct Artifacts {
  static constexpr char kName[] = "artifacts";
  std::map<int, proto::ArtifactRowInfo> completed;   // by artifact, as the next
  std::map<int, proto::ArtifactRowInfo> inProgress;  // levels for which something was handed in
  FIELDS(completed, inProgress)
};

using Rows = google::protobuf::RepeatedPtrField<proto::ArtifactRowValue>;

// Creates what is missing, so a client that asks for an artifact without progress gets an empty
// info with the right index.
proto::ArtifactRowInfo& InfoOf(std::map<int, proto::ArtifactRowInfo>& infos, int artifact) {
  infos[artifact].set_artifactindex(artifact);
  return infos[artifact];
}

Rows::iterator FindRow(Rows& rows, int rowIndex) {
  return std::ranges::find(rows, rowIndex, [](const auto& row) { return row.rowindex(); });
}

int LevelOf(Rows& completed, int rowIndex) {
  const auto row = FindRow(completed, rowIndex);
  return row != completed.end() ? row->currentlevel() : 0;
}

const ArtifactStateInfo* FindRowKind(const World& world, int artifact, int rowIndex) {
  const ArtifactTemplate* kind = FindTemplate(world.data->artifactTemplates, artifact);
  if (!kind) return nullptr;
  for (const ArtifactStateInfo& row : kind->artifactInfos) {
    if (row.rowIndex.Value() == rowIndex) return &row;
  }
  return nullptr;
}

void SendInfos(Player player, int artifact) {
  Artifacts& artifacts = NoteOf<Artifacts>(player.account);
  player.client.Send(EAccountCompleteArtifactInfo, InfoOf(artifacts.completed, artifact));
  player.client.Send(EAccountInProgressArtifactInfo, InfoOf(artifacts.inProgress, artifact));
}

void OnCompleted(Player player, const proto::Int32Data& artifact) {
  player.client.Send(EAccountCompleteArtifactInfo,
                     InfoOf(NoteOf<Artifacts>(player.account).completed, artifact.value()));
}

void OnInProgress(Player player, const proto::Int32Data& artifact) {
  player.client.Send(EAccountInProgressArtifactInfo,
                     InfoOf(NoteOf<Artifacts>(player.account).inProgress, artifact.value()));
}

// What has been handed in of one material: a count, or the forge level of a piece.
proto::ArtifactRowItemValue& GivenOf(proto::ArtifactRowValue& row, const ItemTemplate& item) {
  const int type = static_cast<int>(TypeOf(item));
  for (proto::ArtifactRowItemValue& given : *row.mutable_artifactrowitemvalues()) {
    if (given.index() == item.index.Value() && given.itemtype() == type) return given;
  }
  // The new entry starts with value 0, so a material that was never handed in counts as nothing
  // given.
  proto::ArtifactRowItemValue& given = *row.add_artifactrowitemvalues();
  given.set_index(item.index.Value());
  given.set_itemtype(type);
  return given;
}

void Complete(World& world, const Account& account, Rows& completed, int rowIndex, int level) {
  auto row = FindRow(completed, rowIndex);
  if (row == completed.end()) {
    completed.Add()->set_rowindex(rowIndex);
    // Adding an element can invalidate the iterator, so it is taken anew from the end.
    row = std::prev(completed.end());
  }
  row->set_currentlevel(level);
  // ApplyArtifacts goes first, so that role.artifacts is already renewed when SendMember is
  // called.
  for (Role* role : world.RolesOf(account)) {
    ApplyArtifacts(world, *role);
    SendMember(world, *role);
  }
}

void OnSubmit(Player player, const proto::ArtifactSubmitMaterial& wanted) {
  World& world = player.world;
  const int artifact = wanted.artifactindex();
  const int rowIndex = wanted.artifactrowindex();
  const ArtifactStateInfo* kind = FindRowKind(world, artifact, rowIndex);
  const proto::ItemData* entry = FindItem(player.role, wanted.itemtype(), wanted.itemid());
  const ItemTemplate* item = entry ? TemplateOf(world, *entry) : nullptr;
  if (!kind || !item) return player.client.Tell(Notice::kGone);
  Artifacts& artifacts = NoteOf<Artifacts>(player.account);
  Rows& completed = *InfoOf(artifacts.completed, artifact).mutable_artifactrowvalues();
  Rows& inProgress = *InfoOf(artifacts.inProgress, artifact).mutable_artifactrowvalues();
  // Levels count from 1 and artifactValues from 0, so the completed level is also the index of the
  // next one: after level 2 comes artifactValues[2], which is level 3. An index past the end means
  // that the row is finished.
  const auto level = static_cast<std::size_t>(LevelOf(completed, rowIndex));
  if (level >= kind->artifactValues.size()) return player.client.Tell(Notice::kDone);

  const auto& materials = kind->artifactValues[level].requireItems;
  const auto material =
      std::ranges::find(materials, item, &KeyValue<const ItemTemplate*, IntValue>::key);
  if (material == materials.end()) return player.client.Tell(Notice::kGone);
  auto row = FindRow(inProgress, rowIndex);
  if (row == inProgress.end()) {
    inProgress.Add()->set_rowindex(rowIndex);
    row = std::prev(inProgress.end());
    row->set_currentlevel(static_cast<int>(level) + 1);
  }
  proto::ArtifactRowItemValue& given = GivenOf(*row, *item);
  const int needed = material->value.Value();
  const bool isPiece = TypeOf(*item) == ItemType::Equipment;
  // A piece of equipment must have exactly the forge level required, not a higher one, and be
  // neither broken nor locked.
  const bool isFit =
      !isPiece || (entry->itemextravalue() == needed && !entry->isbroken() && !entry->islocked());
  if (given.value() >= needed || !isFit) return player.client.Tell(Notice::kConditionUnmet);
  // No more than is missing: if 10 are needed and 7 given, a stack of 5 loses 3.
  const int taken = isPiece ? 1 : std::min(entry->itemparam(), needed - given.value());
  TakeFrom(world, player.role, *entry, taken);
  // For a piece the forge level is noted instead of a count, so a single piece meets the
  // requirement.
  given.set_value(isPiece ? needed : given.value() + taken);

  const bool isComplete = std::ranges::all_of(materials, [&row](const auto& required) {
    return !required.key || GivenOf(*row, *required.key).value() >= required.value.Value();
  });
  if (isComplete) {
    // Neither row nor given may be used after this. The next item for this row starts a new entry
    // for the level above.
    inProgress.erase(row);
    Complete(world, player.account, completed, rowIndex, static_cast<int>(level) + 1);
    player.client.Tell(Notice::kDone);
  }
  SendInfos(player, artifact);
}

// The name of a completed row becomes the role's title.
void OnShow(Player player, const proto::Int32Array2Data& artifactAndRow) {
  if (artifactAndRow.values_size() < 2) return;
  const int artifact = artifactAndRow.values(0);
  const int rowIndex = artifactAndRow.values(1);
  Rows& completed =
      *InfoOf(NoteOf<Artifacts>(player.account).completed, artifact).mutable_artifactrowvalues();
  const int level = LevelOf(completed, rowIndex);
  // The level comes from the account's record, not from the client, and 0 means that no level of
  // the row is complete.
  if (level < 1) return player.client.Tell(Notice::kConditionUnmet);
  proto::RoleStateData& state = player.role.state();
  state.set_artifactindex(artifact);
  state.set_artifactrowindex(rowIndex);
  state.set_artifactrowlevel(level);
  SendMember(player.world, player.role);
  player.client.Tell(Notice::kDone);
}

}  // namespace

void ApplyArtifacts(World& world, Role& role) {
  // Built from nothing each time, so that repeated calls don't add the values twice.
  role.artifacts.Clear();
  const auto account = world.accounts.find(role.accountId);
  if (account == world.accounts.end()) return;
  for (auto& [artifact, info] : NoteOf<Artifacts>(account->second).completed) {
    for (const proto::ArtifactRowValue& row : info.artifactrowvalues()) {
      const ArtifactStateInfo* kind = FindRowKind(world, artifact, row.rowindex());
      // Level 3 is at index 2. A level of 0 wraps round to the largest std::size_t, and the size
      // check then skips the row. Just the states of the current level are added, not those of the
      // levels below it.
      const auto level = static_cast<std::size_t>(row.currentlevel()) - 1;
      if (!kind || level >= kind->artifactValues.size()) continue;
      for (const auto& [type, value] : kind->artifactValues[level].states) {
        proto::RoleArtifactValue& added = *role.artifacts.add_roleartifactvalues();
        added.set_statetype(static_cast<int>(type));
        added.set_statevalue(value.Value());
      }
    }
  }
}

Topic ArtifactTopic() {
  return {.routes = {{EAccountCompleteArtifactInfo, &OnCompleted},
                     {EAccountInProgressArtifactInfo, &OnInProgress},
                     {EAccountArtifactSubmitMaterial, &OnSubmit},
                     {ERoleSetShowArtifact, &OnShow}}};
}

}  // namespace game::server
