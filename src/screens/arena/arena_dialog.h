#pragma once

#include <string>
#include <vector>

#include "engine/data/fields.h"
#include "engine/scene/handle.h"
#include "engine/scene/template.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "proto/game_data.pb.h"
#include "ui/base_dialog.h"
#include "ui/list_state.h"

namespace game {

// A line of the ranking. The first three have grounds of their own, those below take turns.
class UiPkRankItem : public engine::Component {
 public:
  // Places count from 0.
  void SetData(int place, const std::string& name, int soulPower, int points);

  engine::Handle<engine::Image> ground;
  engine::Handle<engine::Label> txRank;
  engine::Handle<engine::Label> txLevel;
  engine::Handle<engine::Label> txName;
  engine::Handle<engine::Label> txPoints;
  std::vector<engine::Colour> colours;

  FIELDS(ground, txRank, txLevel, txName, txPoints, colours)
};

// The arena: who leads in each tier of soul power, how the role stands, and the way into a duel for
// points, alone or with the team. The duel begins when the server has found opponents.
class PkDialog : public BaseDialog<PkDialog> {
 public:
  // With the role's own tier.
  void Show() override;

  // The ranking asked for last, and the role's own standing.
  void RefreshStatus(const proto::PkRankData& data);

  engine::Handle<engine::Button> btSingle;
  engine::Handle<engine::Button> btTeam;
  engine::Handle<engine::Button> btLeft;
  engine::Handle<engine::Button> btRight;
  engine::Handle<engine::Label> txTitle;
  engine::Handle<engine::Label> txStatus;
  engine::Handle<engine::Object> rankContent;
  engine::Template uiPkRankItemPrefab;
  engine::Handle<ListState> loading;

  FIELDS(btClose, btSingle, btTeam, btLeft, btRight, txTitle, txStatus, rankContent,
         uiPkRankItemPrefab, loading)

 protected:
  void InitDialog() override;

 private:
  void View(int tier);
  void Enter(int way);

  int viewedTier_ = 1;
};

}  // namespace game
