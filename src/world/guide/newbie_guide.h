#pragma once

#include <string>
#include <vector>

#include "base/key_values.h"
#include "base/singletons.h"
#include "core/enums.h"
#include "engine/data/fields.h"
#include "engine/data/members.h"
#include "engine/scene/component.h"
#include "engine/scene/handle.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"

namespace game {

// What the guide leads to. The device remembers the numbers of those that are done.
ENUMERATION(GuideStep, Walk, ReadFirstPage, BuyEquipment, Forge, Wear, BuySkillBook, LearnSkill,
            RaiseSkill, SpendPoints, RaiseSoulPower, Travel, FightBoss, EnterDungeon, GoOnAdventure,
            ClaimMail)

// One step of the guide: a panel that says what to do, with a button that passes over it.
class NewbieGuideModule : public engine::Component {
 public:
  // In the language of this moment.
  void Show();
  // For good.
  void Done();
  bool IsDone() const { return done_; }
  // Until the next start.
  void PutOff();
  bool IsDue() const { return !done_ && !isPutOff_; }

  void OnStart() override;

  engine::Handle<engine::Button> btSkip;
  engine::Handle<engine::Label> txDesc;
  std::vector<KeyValue<LanguageType, std::string>> specialContentStrings;

  FIELDS(btSkip, txDesc, specialContentStrings)

 private:
  void OnSkipClicked();
  void Write();

  bool done_ = false;
  bool isPutOff_ = false;
};

// Leads a new player through the first actions, one step at a time. Screens report what the player
// does; the device remembers which steps are done, and that the guide is over. Under a panel or a
// dialog the step in hand is one line at the screen's lower edge, and fights have their room.
class NewbieGuideManager : public SingletonComponent<NewbieGuideManager> {
 public:
  // Whenever a role enters the world. One that is no longer new ends the guide for good, unless it
  // is the one that began it.
  void Check();

  // The player has done what this step asks for.
  void TriggerEvent(GuideStep done);
  // Nobody could do what this step asks for now. If it is the one in hand, the next one takes its
  // place until the next start.
  void PutOff(GuideStep step);
  // The player passes over one step.
  void TriggerEvent(const NewbieGuideModule& module);
  // Ends the guide for good.
  void Skip();

  // In the order in which they are shown.
  std::vector<KeyValue<GuideStep, engine::Handle<NewbieGuideModule>>> newbieGuideModules;

  void OnFrame() override;

  FIELDS(newbieGuideModules, steps_, line_)
  template <class F>
  void Operations(F&& operation) {
    operation("Skip", &NewbieGuideManager::Skip);
  }

 protected:
  void InitSingleton() override;

 private:
  template <class IsMeant>
  void Complete(IsMeant isMeant);
  void ShowNextStep();
  void End();

  engine::Handle<engine::Object> steps_;
  engine::Handle<engine::Label> line_;
  bool guideActive_ = false;
};

}  // namespace game
