#pragma once

#include <map>
#include <unordered_map>
#include <utility>
#include <vector>

#include "base/singletons.h"
#include "base/values.h"
#include "core/data/skill_records.h"
#include "engine/scene/event.h"
#include "proto/game_data.pb.h"

namespace game {

enum class ArtifactRowStatus { UnStart, InProgress, OnComplete };

// One row of an artifact at one of its levels.
struct ArtifactRowState {
  IntValue rowIndex;
  IntValue level;  // from 1
  const ArtifactValue* artifactValue = nullptr;
  // What has been handed in so far for a level under way.
  std::vector<proto::ArtifactRowItemValue> artifactRowItemValues;
};

// How far the account has come with each artifact. Template and messages are put together to one
// list of rows for each status, in the order of the template. A row may stand in several: completed
// at one level and under way at the next.
class ArtifactManager : public LazySingleton<ArtifactManager> {
 public:
  // `UnStart` has every row with a level left to work on, under way or not. A level that the row
  // does not have is left out.
  void BuildRows(int artifactIndex, ArtifactRowStatus status);
  // As last built; empty before that.
  std::vector<ArtifactRowState> GetRows(int artifactIndex, ArtifactRowStatus status) const;

  // After each message, when the rows of its artifact stand.
  engine::Event<> onRowsBuilt;

  void OnArtifactRowInfo21000(const proto::ArtifactRowInfo& info);  // levels completed
  void OnArtifactRowInfo21001(const proto::ArtifactRowInfo& info);  // levels under way

 private:
  using RowInfos = std::unordered_map<int, proto::ArtifactRowInfo>;  // by artifact

  static const proto::ArtifactRowValue* FindRow(const RowInfos& infos, int artifactIndex,
                                                int rowIndex);
  void BuildAllRows(int artifactIndex);

  RowInfos completedRowInfos_;
  RowInfos progressRowInfos_;
  std::map<std::pair<int, ArtifactRowStatus>, std::vector<ArtifactRowState>> rowStateLists_;
};

}  // namespace game
