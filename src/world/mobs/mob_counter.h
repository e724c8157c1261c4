#pragma once

#include <cstddef>

#include "engine/data/fields.h"
#include "engine/scene/event.h"
#include "engine/scene/handle.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "ui/base_dialog.h"

namespace game {

// Stands beside the map while its monsters come: the player chooses how many there may be at once,
// and sees how soon the next ones follow.
class UiSpawnMobNumController : public BaseDialog<UiSpawnMobNumController> {
 public:
  // As many as the map has. What the player has chosen follows only downwards.
  void SetMaxValue(int count);
  // 0: no limit.
  void SetValue(int count);

  void SetSpawnSpeed(int seconds);      // between two waves
  void SetChallengeLife(int points);    // what pays for battles on the map
  void SetAfkMode(bool on);             // shows what there is of both
  void SetLocalPlayerList(bool shown);  // the way to the players on this map
  // Of the pieces of a torn map.
  void RefreshPickNumber(std::size_t count);
  // With the pieces, which are laid out from here.
  void Hide() override;

  engine::Event<> onShowLocalPlayers;
  engine::Event<int> onCountChosen;  // 0: no limit

  engine::Handle<engine::Button> btUp;
  engine::Handle<engine::Button> btDown;
  engine::Handle<engine::Label> txCurrentNum;
  engine::Handle<engine::Button> btHelp;
  engine::Handle<engine::Object> helpPanel;
  engine::Handle<engine::Button> btPicked;
  engine::Handle<engine::Label> txPickedNumber;
  engine::Handle<engine::Object> combinePanel;
  engine::Handle<engine::Button> btShowLocalPlayer;
  engine::Handle<engine::Label> txChallengeValue;
  engine::Handle<engine::Label> txSpawnSpeed;

  FIELDS(btUp, btDown, txCurrentNum, btHelp, helpPanel, btPicked, txPickedNumber, combinePanel,
         btShowLocalPlayer, txChallengeValue, txSpawnSpeed)

 protected:
  void SetupDialog() override;

 private:
  void ToggleHelp();
  void TogglePickedPanel();
  void IncreaseCount();
  void DecreaseCount();
  void RefreshCountView();
  void RefreshCountColour();
  void PassOnCount() const;

  void WriteSpawnSpeed();
  void WriteChallengeLife();

  bool isAfk_ = true;
  int spawnSeconds_ = 0;
  int challengePoints_ = 0;
  int chosenCount_ = 0;
  int maxCount_ = 1;
};

}  // namespace game
