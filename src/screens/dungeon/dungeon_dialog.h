#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "core/data/fwd.h"
#include "engine/data/fields.h"
#include "engine/scene/event.h"
#include "engine/scene/handle.h"
#include "engine/scene/routine.h"
#include "engine/scene/template.h"
#include "engine/ui/box.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "proto/default_data.pb.h"
#include "proto/game_data.pb.h"
#include "ui/base_dialog.h"
#include "ui/list_state.h"

namespace game {

// A run in the ranking of a dungeon.
class UiDungeonRankItem : public engine::Component {
 public:
  void SetData(int place, const proto::DungeonRankValue& run);

  engine::Handle<engine::Image> jobIcon;
  engine::Handle<engine::Label> txRank;
  engine::Handle<engine::Label> txName;
  engine::Handle<engine::Label> txCostTime;

  FIELDS(jobIcon, txRank, txName, txCostTime)
};

// The page of a dungeon: what it leaves, what a try costs, who was fastest. The server counts the
// tries; the run itself begins when it says so.
class DungeonDialog : public BaseDialog<DungeonDialog> {
 public:
  using BaseDialog::Show;
  void Show(const DungeonTemplate& dungeon);
  void Hide() override;

  // Called when the role has set out for the dungeon, not when the page just closes.
  void AddOnCloseClickListener(engine::Action<> listener) {
    onCloseClick_.Add(std::move(listener));
  }
  void RemoveOnCloseClickListener(const engine::Action<>& listener) {
    onCloseClick_.Remove(listener);
  }

  // --- Messages, about the dungeon shown last.
  void RefreshLeftTimes(const proto::IntArrayData& answer);
  void RefreshChallengeCostTime(const proto::Int32Array2Data& record);
  void RefreshChallengeRank(const proto::DungeonRankData& ranking);

  engine::Handle<engine::Image> dungeonIcon;
  engine::Handle<engine::Label> txUnlockCover;  // stands in the cover that shows and hides with it
  engine::Handle<engine::Button> btChallenge;
  engine::Handle<engine::Button> btReset;
  engine::Handle<engine::Button> btGiveUp;
  engine::Handle<engine::Label> txTile;
  engine::Handle<engine::Label> txLeftTimes;
  engine::Handle<engine::Label> txButton;
  engine::Handle<engine::Label> txChallengeRecord;
  engine::Handle<engine::Button> btRank;
  engine::Handle<engine::Object> rankPanel;
  engine::Handle<engine::Button> btCloseRank;
  engine::Handle<engine::Object> rankContent;
  engine::Handle<ListState> rankState;
  engine::Template UiDungeonRankItemPrefab;
  std::vector<engine::Handle<engine::Box>> rectTransforms;
  engine::Handle<engine::Object> rewardsTransform;
  engine::Template uiBossRewardsItemPrefab;

  FIELDS(dungeonIcon, txUnlockCover, btChallenge, btClose, btReset, btGiveUp, txTile, txLeftTimes,
         txButton, txChallengeRecord, btRank, rankPanel, btCloseRank, rankContent, rankState,
         UiDungeonRankItemPrefab, rectTransforms, rewardsTransform, uiBossRewardsItemPrefab)

 protected:
  void InitDialog() override;

 private:
  bool IsUnlocked() const;
  void AskForTimes();
  engine::Routine AskOnceOver(std::int64_t secondsLeft);
  void ShowTries(int left, const proto::IntArrayData& answer);
  void ShowPrice();
  void ShowTimes(const std::string& text);
  // Without those for a reset or to give up.
  void ShowButtons(std::string_view challenge, bool canChallenge);

  void OnShowRankClick();
  void OnChallengeClick();
  void OnResetClick();
  void OnGiveUpClick();
  void GiveUpDungeon();

  const DungeonTemplate* dungeonTemplate_ = nullptr;
  const DungeonTemplate* askedDungeon_ = nullptr;  // whose times are told next, or were last
  engine::Event<> onCloseClick_;
};

}  // namespace game
