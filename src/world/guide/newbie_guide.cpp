/*
 * Leads the player through the guide's steps and keeps the progress in the device's settings.
 * Check starts it for a role, marks the steps that are already stored and shows the first one due.
 * Reports and skipped steps arrive through TriggerEvent; Complete stores them, and ShowNextStep
 * goes on or ends the guide when all are done. OnFrame decides whether the step panels or the
 * single line can be seen.
 */
#include "world/guide/newbie_guide.h"

#include <algorithm>

#include "combat/battle_modes.h"
#include "core/rules.h"
#include "core/text/language.h"
#include "engine/data/settings.h"
#include "engine/scene/object.h"
#include "engine/text/format.h"
#include "engine/ui/box.h"
#include "engine/ui/input.h"
#include "net/reliable_requests.h"
#include "proto/message_ids.h"
#include "stores/roles.h"
#include "ui/base_panel.h"
#include "ui/obtain_notice.h"
#include "world/maps/map_manager.h"

namespace game {

namespace {

constexpr char kGuideOver[] = "NewbieGuideManager";
constexpr char kGuidedRole[] = "NewbieGuideRole";

// The step's number is part of the key: 6 gives NewbieGuide6. A value inserted into GuideStep
// shifts those after it, and they would then read the stored marks of other steps.
std::string StepKey(GuideStep step) {
  return engine::Format("NewbieGuide{0}", static_cast<int>(step));
}

bool IsStored(const std::string& key) {
  return engine::Settings::Get().GetInt(key) == 1;
}

void Store(const std::string& key) {
  engine::Settings::Get().SetInt(key, 1);
  engine::Settings::Get().Save();
}

bool IsNew(const RoleProfileData& role) {
  return role.level.Value() <= 1 && role.mapId.Value() == kStartMap;
}

}  // namespace

void NewbieGuideModule::OnStart() {
  btSkip->object().SetShown(true);
  btSkip->on_click.Add({this, &NewbieGuideModule::OnSkipClicked});
  LanguageManager::GetInstance().AddChangeLanguageTypeListener(
      {this, [this](LanguageType) { Write(); }});
}

void NewbieGuideModule::Show() {
  object().SetShown(true);
  // The panel often appears right after the tap that finished the step before, and mustn't take
  // the next one by accident.
  engine::Input::Get().HoldBack(object());
  Write();
}

void NewbieGuideModule::Write() {
  const auto text = std::ranges::find(specialContentStrings,
                                      LanguageManager::GetInstance().GetCurrentLanguageType(),
                                      &KeyValue<LanguageType, std::string>::key);
  // Without a text for this language the label keeps what it has.
  if (text != specialContentStrings.end()) txDesc->SetText(text->value);
  engine::Box::Of(*this).Rebuild();
}

// Changes only this panel; Complete does the storing.
void NewbieGuideModule::Done() {
  done_ = true;
  object().SetShown(false);
}

void NewbieGuideModule::PutOff() {
  isPutOff_ = true;
  object().SetShown(false);
}

void NewbieGuideModule::OnSkipClicked() {
  NewbieGuideManager::GetInstance().TriggerEvent(*this);
}

void NewbieGuideManager::InitSingleton() {
  MapManager::GetInstance().onGroundTapped.Add(
      {this, [this](const engine::Vec3&) { TriggerEvent(GuideStep::Walk); }});
  BattleModes& modes = BattleModes::GetInstance();
  // The event doesn't say which fight comes, so both modes are asked. The captured modes is the
  // singleton itself and outlives this function.
  const auto tellFight = [this, &modes] {
    if (modes.IsBusyWith(BattleMode::kDungeon)) TriggerEvent(GuideStep::EnterDungeon);
    if (modes.IsBusyWith(BattleMode::kAdventure)) TriggerEvent(GuideStep::GoOnAdventure);
  };
  modes.onFightComes.Add({this, tellFight});
}

void NewbieGuideManager::Check() {
  if (IsStored(kGuideOver)) return;
  const RoleProfileData& role = *RoleStateManager::GetInstance().CurrentRole();
  const std::string id = engine::Format("{0}", role.id);
  // A role at level 5 goes on only if its id is the stored one. A new role takes the stored id
  // over, and since the step marks belong to no role, it continues after the steps already done on
  // this device.
  if (!IsNew(role) && engine::Settings::Get().GetText(kGuidedRole) != id) return Skip();
  engine::Settings::Get().SetText(kGuidedRole, id);
  engine::Settings::Get().Save();
  guideActive_ = true;
  // Has to come before ShowNextStep, which would otherwise show steps that are already done.
  for (const auto& [key, step] : newbieGuideModules) {
    if (IsStored(StepKey(key))) step->Done();
  }
  ShowNextStep();
}

void NewbieGuideManager::OnFrame() {
  const bool isCovered = OpenPanelRegistry::GetInstance().IsHudCovered();
  const auto shown = std::ranges::find_if(
      newbieGuideModules, [](const auto& step) { return step.value->object().shown(); });
  // The panels need a free screen without a fight, the line needs a covered one. In a fight with
  // nothing over the screen neither is seen.
  steps_->SetShown(!isCovered && !BattleModes::GetInstance().IsFighting());
  line_->object().SetShown(isCovered && !ObtainDialog::GetInstance().IsTelling() &&
                           shown != newbieGuideModules.end());
  if (shown != newbieGuideModules.end()) line_->SetText(shown->value->txDesc->text());
}

void NewbieGuideManager::TriggerEvent(GuideStep done) {
  Complete([done](GuideStep key, const NewbieGuideModule&) { return key == done; });
}

void NewbieGuideManager::TriggerEvent(const NewbieGuideModule& module) {
  // Compares addresses, so only the panel whose button was tapped is done now.
  Complete([&module](GuideStep, const NewbieGuideModule& step) { return &step == &module; });
}

void NewbieGuideManager::PutOff(GuideStep step) {
  const auto inHand = std::ranges::find_if(newbieGuideModules, [step](const auto& entry) {
    return entry.key == step && entry.value->object().shown();
  });
  // A step that isn't in hand is left alone and will still come in its turn.
  if (inHand == newbieGuideModules.end()) return;
  inHand->value->PutOff();
  ShowNextStep();
}

template <class IsMeant>
void NewbieGuideManager::Complete(IsMeant isMeant) {
  // Screens report at any time, also before Check has started the guide or after its end.
  if (!guideActive_) return;
  bool hasMoved = false;
  for (const auto& [key, step] : newbieGuideModules) {
    // The step needn't be the one in hand: one done early is stored too and never shown later,
    // while the current one stays the next due.
    if (step->IsDone() || !isMeant(key, *step)) continue;
    Store(StepKey(key));
    step->Done();
    hasMoved = true;
  }
  if (hasMoved) ShowNextStep();
}

void NewbieGuideManager::ShowNextStep() {
  // Takes the first due step in list order, so the order of newbieGuideModules is the order of the
  // guide.
  const auto next = std::ranges::find_if(newbieGuideModules,
                                         [](const auto& step) { return step.value->IsDue(); });
  if (next != newbieGuideModules.end()) {
    next->value->Show();
    // The bosses may be asleep.
    if (next->key == GuideStep::FightBoss) {
      ReliableRequestManager::GetInstance().SendForPage(next->value->object(), EWorldBossList);
    }
  } else if (std::ranges::all_of(newbieGuideModules,
                                 [](const auto& step) { return step.value->IsDone(); })) {
    // Steps that are put off are neither due nor done, so they keep the guide from ending. As
    // nothing of them is stored, they are due again after the next start.
    End();
  }
}

void NewbieGuideManager::Skip() {
  // The one mark for the whole guide is enough, since Check returns on it before it looks at
  // steps. The loop below just hides the panels, without storing each step.
  End();
  for (const auto& step : newbieGuideModules) step.value->Done();
}

void NewbieGuideManager::End() {
  Store(kGuideOver);
  guideActive_ = false;
}

}  // namespace game
