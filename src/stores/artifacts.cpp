/*
 * Joins an artifact's template with the latest messages on its completed levels and those under
 * way. Each message replaces what was stored of its kind for that artifact, then the lists for all
 * three statuses are built anew and listeners are told. GetRows hands out copies of these lists,
 * whose artifactValue still points into the template.
 */
#include "stores/artifacts.h"

#include <algorithm>
#include <cstdint>

#include "core/data/content_templates.h"
#include "core/data/data_store.h"

namespace game {

void ArtifactManager::BuildRows(int artifactIndex, ArtifactRowStatus status) {
  std::vector<ArtifactRowState>& rows = rowStateLists_[{artifactIndex, status}];
  // Cleared before the template is looked up, so an unknown artifact gets an empty list and no old
  // rows.
  rows.clear();
  const ArtifactTemplate* const artifact =
      ScriptObjectManager::GetInstance().GetArtifactTemplate(artifactIndex);
  if (!artifact) return;

  for (const ArtifactStateInfo& row : artifact->artifactInfos) {
    const auto add = [&](std::int64_t level, const proto::ArtifactRowValue* underWay) {
      // Drops level 0, where nothing is completed yet, and the level after the last: with 5 levels
      // all done, UnStart would ask for level 6.
      if (level < 1 || level > std::ssize(row.artifactValues)) return;
      ArtifactRowState& state = rows.emplace_back();
      state.rowIndex = row.rowIndex;
      state.level = static_cast<int>(level);
      // Levels count from 1 and the values from 0, so level 3 is found at 2.
      state.artifactValue = &row.artifactValues[static_cast<std::size_t>(level - 1)];
      if (!underWay) return;
      const auto& items = underWay->artifactrowitemvalues();
      state.artifactRowItemValues.assign(items.begin(), items.end());
    };

    const int rowIndex = row.rowIndex.Value();
    const auto* const underWay = FindRow(progressRowInfos_, artifactIndex, rowIndex);
    const auto* const completed = FindRow(completedRowInfos_, artifactIndex, rowIndex);
    const std::int64_t levelsDone = completed ? completed->currentlevel() : 0;
    // With level 2 completed and 3 under way, OnComplete shows 2 and both other lists show 3. With
    // nothing under way, UnStart still shows 3 and InProgress leaves the row out.
    if (status == ArtifactRowStatus::OnComplete) {
      add(levelsDone, nullptr);
    } else if (underWay) {
      add(underWay->currentlevel(), underWay);
    } else if (status == ArtifactRowStatus::UnStart) {
      add(levelsDone + 1, nullptr);
    }
  }
}

std::vector<ArtifactRowState> ArtifactManager::GetRows(int artifactIndex,
                                                       ArtifactRowStatus status) const {
  const auto found = rowStateLists_.find({artifactIndex, status});
  return found == rowStateLists_.end() ? std::vector<ArtifactRowState>() : found->second;
}

void ArtifactManager::OnArtifactRowInfo21000(const proto::ArtifactRowInfo& info) {
  completedRowInfos_[info.artifactindex()] = info;
  BuildAllRows(info.artifactindex());
}

void ArtifactManager::OnArtifactRowInfo21001(const proto::ArtifactRowInfo& info) {
  progressRowInfos_[info.artifactindex()] = info;
  BuildAllRows(info.artifactindex());
}

// The result points into the stored message and holds only until the next one replaces it.
const proto::ArtifactRowValue* ArtifactManager::FindRow(const RowInfos& infos, int artifactIndex,
                                                        int rowIndex) {
  const auto info = infos.find(artifactIndex);
  if (info == infos.end()) return nullptr;
  const auto& rows = info->second.artifactrowvalues();
  const auto row = std::ranges::find(rows, rowIndex, &proto::ArtifactRowValue::rowindex);
  return row == rows.end() ? nullptr : &*row;
}

void ArtifactManager::BuildAllRows(int artifactIndex) {
  BuildRows(artifactIndex, ArtifactRowStatus::OnComplete);
  BuildRows(artifactIndex, ArtifactRowStatus::UnStart);
  BuildRows(artifactIndex, ArtifactRowStatus::InProgress);
  // Fired after the third list, so that a listener finds all of them built from the same messages.
  onRowsBuilt.Fire();
}

}  // namespace game
