/*
 * Checks which rows and levels of an artifact the store lists as not started, in progress or
 * complete. The fixture hands a small template to the shared ScriptObjectManager, Receive plays
 * the server's messages into the store, and Rows reads one status back as pairs of row and level.
 * The levels in the messages are checked against the template, so the expected lists depend on
 * both.
 */
#include "stores/artifacts.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <memory>
#include <utility>
#include <vector>

#include "core/data/content_templates.h"
#include "core/data/data_store.h"
#include "proto/message_ids.h"
#include "support/test_client.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;

constexpr int kCrown = 1;

// An artifact whose rows 1, 2 and 3 have 3, 2 and 1 levels.
class ArtifactsTest : public testing::Test {
 protected:
  ArtifactsTest() {
    auto data = std::make_unique<DataTemplate>();
    // Templates are found by their index, so the list needs kCrown + 1 places, and place 0 stays
    // null.
    data->artifactTemplates.resize(kCrown + 1);
    data->artifactTemplates[kCrown] = std::make_unique<ArtifactTemplate>();
    for (const int row : {1, 2, 3}) {
      ArtifactStateInfo& info = data->artifactTemplates[kCrown]->artifactInfos.emplace_back();
      info.rowIndex = row;
      info.artifactValues.resize(static_cast<std::size_t>(4 - row));
    }
    ScriptObjectManager::GetInstance().SetDataTemplate(std::move(data));
  }

  using Levels = std::vector<std::pair<int, int>>;  // rows with a level each

  void Receive(MessageIds id, const Levels& levels, int artifact = kCrown) {
    proto::ArtifactRowInfo info;
    info.set_artifactindex(artifact);
    for (const auto& [row, level] : levels) {
      proto::ArtifactRowValue& value = *info.add_artifactrowvalues();
      value.set_rowindex(row);
      value.set_currentlevel(level);
      // The 7 marks a row that was built from a message about progress, so that a test can tell it
      // from one without such values.
      if (id == EAccountInProgressArtifactInfo) value.add_artifactrowitemvalues()->set_value(7);
    }
    client.Receive(id, info);
  }

  static Levels Rows(ArtifactRowStatus status) {
    Levels levels;
    for (const auto& row : ArtifactManager::GetInstance().GetRows(kCrown, status)) {
      levels.emplace_back(row.rowIndex.Value(), row.level.Value());
    }
    return levels;
  }

  TestClient client;
  ArtifactManager& artifacts = ArtifactManager::GetInstance();
};

TEST_F(ArtifactsTest, ListTheirRowsByStatus) {
  int redrawn = 0;
  artifacts.onRowsBuilt.Add([&] { ++redrawn; });
  EXPECT_THAT(Rows(ArtifactRowStatus::UnStart), IsEmpty());
  artifacts.BuildRows(kCrown, ArtifactRowStatus::UnStart);
  EXPECT_THAT(Rows(ArtifactRowStatus::UnStart), ElementsAre(Pair(1, 1), Pair(2, 1), Pair(3, 1)));

  // Row 1 comes twice and its first entry counts, so it is complete at level 1 and level 2 is
  // next. Row 2 is complete at 2, its last level, and so has nothing left to start. Row 8 is not
  // in the template and appears nowhere.
  Receive(EAccountCompleteArtifactInfo, {{2, 2}, {1, 1}, {1, 2}, {8, 1}});
  Receive(EAccountInProgressArtifactInfo, {{3, 1}});
  EXPECT_EQ(redrawn, 2);
  EXPECT_THAT(Rows(ArtifactRowStatus::UnStart), ElementsAre(Pair(1, 2), Pair(3, 1)));
  EXPECT_THAT(Rows(ArtifactRowStatus::InProgress), ElementsAre(Pair(3, 1)));
  EXPECT_THAT(Rows(ArtifactRowStatus::OnComplete), ElementsAre(Pair(1, 1), Pair(2, 2)));

  // Row 1 stands at level 2, whose values are at place 1, as levels count from 1. It has no
  // progress, so its item values are empty, while row 3 carries the 7 from its message.
  const auto rows = artifacts.GetRows(kCrown, ArtifactRowStatus::UnStart);
  const auto& levels =
      ScriptObjectManager::GetInstance().GetArtifactTemplate(kCrown)->artifactInfos[0];
  EXPECT_EQ(rows[0].artifactValue, &levels.artifactValues[1]);
  EXPECT_THAT(rows[0].artifactRowItemValues, IsEmpty());
  EXPECT_EQ(rows[1].artifactRowItemValues.at(0).value(), 7);
}

TEST_F(ArtifactsTest, LeaveOutLevelsThatARowDoesNotHave) {
  // Row 1 has only 3 levels, so neither 4 nor the 5 after it exists. Row 2 at -1 would go on to 0,
  // which is no level either. Row 3 at 0 goes on to 1, which it has.
  Receive(EAccountCompleteArtifactInfo, {{1, 4}, {2, -1}, {3, 0}});
  EXPECT_THAT(Rows(ArtifactRowStatus::OnComplete), IsEmpty());
  EXPECT_THAT(Rows(ArtifactRowStatus::UnStart), ElementsAre(Pair(3, 1)));
  // A level in progress takes the place of the one after the completed level. Row 3 therefore
  // drops out of the rows to start, as -1 is not a level.
  Receive(EAccountInProgressArtifactInfo, {{1, 0}, {2, 3}, {3, -1}});
  EXPECT_THAT(Rows(ArtifactRowStatus::InProgress), IsEmpty());
  EXPECT_THAT(Rows(ArtifactRowStatus::UnStart), IsEmpty());
  Receive(EAccountCompleteArtifactInfo, {{1, 1}}, 99);
  EXPECT_THAT(artifacts.GetRows(99, ArtifactRowStatus::OnComplete), IsEmpty());
}

}  // namespace
}  // namespace game
