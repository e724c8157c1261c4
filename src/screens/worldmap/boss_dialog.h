#pragma once

#include <cstdint>
#include <string>

#include "core/data/fwd.h"
#include "core/game_manager.h"
#include "engine/scene/clocks.h"
#include "engine/scene/event.h"
#include "engine/scene/handle.h"
#include "engine/scene/template.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "engine/ui/slider.h"
#include "net/api_client.h"
#include "ui/base_dialog.h"
#include "world/guide/newbie_guide.h"

namespace game {

// What the dialogs of all bosses on the world map show: who it is, how much of it is left, what it
// leaves, and whether the role may fight it.
struct BossPage {
  engine::Handle<engine::Image> icon;
  engine::Handle<engine::Button> btCloseBoosChallenge;
  engine::Handle<engine::Button> btChallenge;
  engine::Handle<engine::Label> txUnlockCover;  // stands in the cover that shows and hides with it
  engine::Handle<engine::Label> txName;
  engine::Handle<engine::Label> txHp;
  engine::Handle<engine::Slider> slHp;
  engine::Handle<engine::Object> rewardsTransform;
  engine::Template uiBossRewardsItemPrefab;

 protected:
  void ShowBoss(const WorldBossTemplate& boss, std::int64_t hp, std::int64_t max_hp);
  void ShowHp(std::int64_t hp, std::int64_t max_hp);
  void ShowRewards(const WorldBossTemplate& boss, const ItemTemplate* extra = nullptr);
  // Without a reason the role may fight.
  void ShowReason(const std::string& reason);
  static std::string LacksPower(const WorldBossTemplate& boss);
  // Also tells the player when a journey or another fight forbids it.
  static bool MayLeave();
};

// T names the message that asks for all bosses of its kind: others fight them while the page is
// open, so it asks anew every five seconds.
template <class T>
class BossDialog : public BaseDialog<T>, public BossPage {
 public:
  void Show() override {
    BaseDialog<T>::Show();
    untilAsking_ = 0;
    GameManager::GetInstance().AddFixedUpdateEvent({this, &BossDialog::AskTick});
  }
  void Hide() override {
    BaseDialog<T>::Hide();
    GameManager::GetInstance().RemoveFixedUpdateEvent({this, &BossDialog::AskTick});
  }

  // Called when the party has set out for the fight, not when the dialog just closes.
  void AddOnCloseClickListener(engine::Action<> listener) {
    onCloseClick_.Add(std::move(listener));
  }
  void RemoveOnCloseClickListener(const engine::Action<>& listener) {
    onCloseClick_.Remove(listener);
  }

 protected:
  void SetupDialog() override {
    btCloseBoosChallenge->on_click.Add({this, &BossDialog::Hide});
    btChallenge->on_click.Add({this, &BossDialog::OnChallengeClick});
  }

  virtual void Challenge() = 0;

 private:
  void OnChallengeClick() {
    if (!MayLeave()) return;
    NewbieGuideManager::GetInstance().TriggerEvent(GuideStep::FightBoss);
    this->Hide();
    Challenge();
    onCloseClick_.Fire();
  }

  void AskTick() {
    constexpr float kInterval = 5;  // seconds
    untilAsking_ -= engine::Clocks::kFixedStep;
    if (untilAsking_ > 0) return;
    untilAsking_ = kInterval;
    HttpApiClient::GetInstance().SendServerCommand(T::kBossList);
  }

  float untilAsking_ = 0;  // seconds
  engine::Event<> onCloseClick_;
};

}  // namespace game
