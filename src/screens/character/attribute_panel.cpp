/*
 * Shows the role's five attributes and lets the player queue points for them, raise soul power and
 * look at the job's skill. The plus and minus buttons only change pendingStates_; RefreshView then
 * works out the panel again from the current role and that queue. OnOk sends the queue as one
 * order, and OnCancel, also given to that order as its callback, empties it. Changes of the role
 * lead back to RefreshView as well.
 */
#include "screens/character/attribute_panel.h"

#include <algorithm>
#include <numeric>

#include "combat/fighters/combat_unit.h"
#include "combat/fighters/local_hero.h"
#include "combat/fighters/unit_buffs.h"
#include "combat/fighters/unit_equipment.h"
#include "combat/fighters/unit_skills.h"
#include "core/data/data_store.h"
#include "core/data/job_template.h"
#include "core/data/level_table.h"
#include "core/data/skill_template.h"
#include "core/text/language.h"
#include "engine/text/format.h"
#include "net/orders.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "screens/character/skill_detail.h"
#include "screens/character/skill_intro.h"
#include "screens/character/skill_texts.h"
#include "stores/inventory.h"
#include "ui/confirm_dialog.h"
#include "ui/notice_dialog.h"
#include "world/guide/newbie_guide.h"

namespace game {

namespace {

// These two are counted against the special points, the other three against the usual ones.
bool IsSpecial(StateType type) {
  return type == StateType::Mana || type == StateType::Constitution;
}

// What skills, buffs and worn pieces add.
std::int64_t BonusOfHero(StateType type) {
  const UnitRef& hero = LocalHeroManager::GetInstance().GetHeroUnit();
  if (!hero) return 0;
  const CombatUnit& unit = *hero;
  const std::size_t place = StateIndex(type);
  std::int64_t bonus = unit.skillComponent->states()[place].Value();
  bonus += unit.buffComponent->states()[place].Value();
  if (unit.equipmentComponent) bonus += unit.equipmentComponent->states()[place].Value();
  return bonus;
}

}  // namespace

// Pointers to members, so that one static table serves any panel. A line's position is also its
// index in pendingStates_ and in the numbers that OnOk sends, so moving a line changes which
// number stands for which attribute.
const std::array<RoleStatePanel::Line, 5> RoleStatePanel::kLines = {{
    {StateType::Strength, &RoleStatePanel::btAddStr, &RoleStatePanel::btSubStr,
     &RoleStatePanel::txStr},
    {StateType::Dexterity, &RoleStatePanel::btAddDex, &RoleStatePanel::btSubDex,
     &RoleStatePanel::txDex},
    {StateType::Intelligence, &RoleStatePanel::btAddInt, &RoleStatePanel::btSubInt,
     &RoleStatePanel::txInt},
    {StateType::Mana, &RoleStatePanel::btAddMana, &RoleStatePanel::btSubMana,
     &RoleStatePanel::txMana},
    {StateType::Constitution, &RoleStatePanel::btAddCons, &RoleStatePanel::btSubCons,
     &RoleStatePanel::txCons},
}};

void RoleStatePanel::InitPanel() {
  BasePanel::InitPanel();
  btSkill->on_click.Add({this, &RoleStatePanel::OpenSkillIntro});
  btOpenStateHelp->on_click.Add({this, &RoleStatePanel::OpenStateHelp});
  btCloseStateHelp->on_click.Add([this] { stateHelpPanel->SetShown(false); });
  for (const Line& line : kLines) {
    (this->*line.add)->on_click.Add([this, type = line.type] { Queue(type, 1); });
    (this->*line.sub)->on_click.Add([this, type = line.type] { Queue(type, -1); });
  }
  btOk->on_click.Add({this, &RoleStatePanel::OnOk});
  btCancel->on_click.Add({this, &RoleStatePanel::OnCancel});
  btUnlockLevel->on_click.Add({this, &RoleStatePanel::OnUnlockLevelClick});

  const auto refresh = [this](const RoleProfile&) { RefreshView(); };
  RoleStateManager::GetInstance().AddCurrentRoleListener({this, refresh});
  RoleStateManager::GetInstance().AddRoleChangedListener({this, refresh});
}

void RoleStatePanel::Show() {
  BasePanel::Show();
  RefreshView();
}

// The help goes too, or it would still be open when the panel is next shown.
void RoleStatePanel::OnCloseClick() {
  Hide();
  stateHelpPanel->SetShown(false);
}

// --- Points.

int RoleStatePanel::Queued(StateType type) const {
  // The type has to be one of kLines. For another, find returns the end and the index would be 5,
  // one past the last.
  const auto line = std::ranges::find(kLines, type, &Line::type);
  return pendingStates_[static_cast<std::size_t>(line - kLines.begin())];
}

// Sets no bounds itself: the buttons do, since RefreshView switches minus off at 0 queued and plus
// off once no fitting point is left. Hence the refresh after each click.
void RoleStatePanel::Queue(StateType type, int points) {
  const auto line = std::ranges::find(kLines, type, &Line::type);
  pendingStates_[static_cast<std::size_t>(line - kLines.begin())] += points;
  RefreshView();
}

// Queued points count as given already, so the number left follows each click before anything is
// sent. With 10 usual points on the role and 2 queued for Strength, given.usual is 12.
AttributePoints RoleStatePanel::PointsLeft(const RoleProfileData& role) const {
  AttributePoints given;
  for (const auto& [type, points] : role.states) {
    (IsSpecial(type) ? given.special : given.usual) += points.Value();
  }
  for (const Line& line : kLines) {
    (IsSpecial(line.type) ? given.special : given.usual) += Queued(line.type);
  }
  return GetPointsLeft(role.level.Value(), given);
}

void RoleStatePanel::RefreshView() {
  const RoleProfile& role = RoleStateManager::GetInstance().CurrentRole();
  if (!role) return;
  const AttributePoints left = PointsLeft(*role);
  const bool any = std::reduce(pendingStates_.begin(), pendingStates_.end()) > 0;
  // While an order for points is due, plus, minus, OK and cancel are all locked, so the queue
  // can't be changed from here meanwhile.
  const bool isOpen = !OrderManager::GetInstance().IsDue(ERoleAddAbility);
  for (const auto& button : {btOk, btCancel}) {
    button->object().SetShown(any);
    button->SetInteractable(isOpen);
  }
  for (const Line& line : kLines) {
    // A special point can go to any line, a usual one only to the lines that are not special.
    const bool usual = left.usual > 0 && !IsSpecial(line.type);
    (this->*line.add)->SetInteractable(isOpen && (usual || left.special > 0));
    (this->*line.sub)->SetInteractable(isOpen && Queued(line.type) > 0);
    ShowValue(line, *role);
  }
  txLevel->SetText(
      engine::Format("<size=36>{0} </size><b>{1}</b> / <size=36>{2} </size><b>{3}</b> ",
                     Word("等级"), role->level, Word("魂力"), role->unlockLevel));
  // The main number holds both kinds and the bracket repeats the special share: 4 usual and 2
  // special read 6(+2).
  const std::string special =
      left.special > 0 ? engine::Format("(<color=#F9D832>+{0}</color>)", left.special) : "";
  txAbility->SetText(engine::Format("{0}", left.usual + left.special) + special);
  ShowJobSkill(*role);
}

// Adds up bonus, job base and the role's own points. With 10, 5 and 20 and 3 queued the label
// reads 38(35+3); with none queued, just 35.
void RoleStatePanel::ShowValue(const Line& line, const RoleProfileData& role) {
  const JobTemplate* job = ScriptObjectManager::GetInstance().GetJobTemplate(role.job.Value());
  const int own = job ? KeyValueLookup(job->states, line.type).Value() : 0;
  const std::int64_t total = BonusOfHero(line.type) + own + role.GetState(line.type);
  const int queued = Queued(line.type);
  engine::Label& label = *(this->*line.value);
  if (queued > 0) {
    label.SetText(engine::Format("<color=#FFCB33>{0}</color>({1}<color=#FFCB33>+{2}</color>)",
                                 total + queued, total, queued));
  } else {
    label.SetText(engine::Format("{0}", total));
  }
}

void RoleStatePanel::OnOk() {
  const auto& points = pendingStates_;
  const proto::Int32Array2Data order =
      Numbers({points[0], points[1], points[2], points[3], points[4]});
  // If the order isn't taken, the queue stays for another try. If it is, the callback clears the
  // queue, not this method.
  if (!OrderManager::GetInstance().Send(order, ERoleAddAbility,
                                        {this, &RoleStatePanel::OnCancel})) {
    return;
  }
  NewbieGuideManager::GetInstance().TriggerEvent(GuideStep::SpendPoints);
  RefreshView();
}

void RoleStatePanel::OnCancel() {
  pendingStates_.fill(0);
  RefreshView();
}

// --- Help.

std::string RoleStatePanel::GetGlobalDesc() const {
  const LanguageType language = LanguageManager::GetInstance().GetCurrentLanguageType();
  const auto found =
      std::ranges::find(globalDescriptions, language, &KeyValue<LanguageType, std::string>::key);
  return language == LanguageType::CN || found == globalDescriptions.end() ? description
                                                                           : found->value;
}

void RoleStatePanel::OpenStateHelp() {
  txStateHelp->SetText(GetGlobalDesc());
  stateHelpPanel->SetShown(true);
}

// --- Soul power.

void RoleStatePanel::OnUnlockLevelClick() {
  if (OrderManager::GetInstance().MustWait(ERoleUnlockLevel)) return;
  const RoleProfileData& role = *RoleStateManager::GetInstance().CurrentRole();
  const int power = role.unlockLevel.Value();
  if (power >= kHighestSoulPower) {
    return Notify(engine::Format("{0} {1}", Word("魂力无法超过"),
                                 engine::Format(Word("{0}级"), kHighestSoulPower)));
  }
  // Reaching the limit exactly already refuses: with a lead of 5, a role of level 20 could not go
  // beyond a soul power of 25.
  if (!(role.unlockLevel < role.level + kSoulPowerLead)) {
    return Notify(
        engine::Format("{0} {1}+{2}", Word("魂力无法超过"), Word("等级"), kSoulPowerLead));
  }
  const std::int64_t price = GetSoulPowerPrice(power);
  const std::int64_t held = role.soulExp.Value();
  std::string question;
  // With too little soulExp the gap is quoted in spirit stones, next to the stones held. A price
  // of 1000 with 400 held quotes 600.
  if (held < price) {
    question = engine::Format(
        "{0}\n{1}<sprite=54>:{2:N0}(<color=#3AA4D9>{3:N0}</color>)\n"
        "{4}<sprite=20>:{5:N0}(<color=#59C134>{6:N0}</color>)",
        Word("提高魂力需要消耗"), Word("魂"), price, held, Word("魂石"), price - held,
        InventoryManager::GetInstance().roleInventoryData().spritestones());
  } else {
    question = engine::Format("{0}\n{1}<sprite=54>:{2}(<color=#3AA4D9>{3:N0}</color>)",
                              Word("提高魂力需要消耗"), Word("魂"), price, held);
  }
  Ask(question, &RoleStatePanel::ConfirmUnlockLevel);
}

void RoleStatePanel::ConfirmUnlockLevel() {
  if (!OrderManager::GetInstance().Send(proto::Int32Data(), ERoleUnlockLevel)) return;
  NewbieGuideManager::GetInstance().TriggerEvent(GuideStep::RaiseSoulPower);
}

// --- The job's own skill. Its level follows that of the role.

void RoleStatePanel::ShowJobSkill(const RoleProfileData& role) {
  const JobTemplate* job = ScriptObjectManager::GetInstance().GetJobTemplate(role.job.Value());
  if (!job || job->shareSkills.empty()) return;
  shareSkill_ = job->shareSkills.front();
  const SkillTemplate& skill = *shareSkill_;
  // Finds the first level the role hasn't reached. Its position is the number of levels reached,
  // provided the needs are in rising order. With needs 1, 10 and 20 and a role of level 12, next
  // is 20 and the skill level 2.
  const auto next =
      std::ranges::find_if(skill.learnLevels, [&](IntValue need) { return role.level < need; });
  shareSkillLevel_ = static_cast<int>(next - skill.learnLevels.begin());
  // A skill not yet reached is still described, at level 1.
  const int shown = std::max(shareSkillLevel_, 1);

  std::string need;
  if (shareSkillLevel_ < shown || shown < static_cast<int>(skill.learnLevels.size())) {
    // next can be the end here when learnLevels is empty, and must not be read then.
    const int level = next == skill.learnLevels.end() ? 0 : next->Value();
    need = engine::Format("{0}:Lv.{1}", Word(shareSkillLevel_ < shown ? "等级需求" : "升级需求"),
                          level);
  } else {
    need = Word("已满级");
  }
  skillIcon->SetSprite(skill.sprite);
  txSkillTitle->SetText(engine::Format("Lv.{0} {1}", shown, skill.GetName()));
  txLevelUpRequire->SetText("<b><size=34><color=#14CC14>[" + need + "]</color></size></b>");
  txSkillDesc->SetText(SkillRowText(skill, shown));
  ShowSkillKind(skill.skillUseType, sprites, *skillType);
}

// Uses what ShowJobSkill stored last. Until then the skill is null, which the dialog accepts.
void RoleStatePanel::OpenSkillIntro() {
  SkillIntroDialog::GetInstance().Show(shareSkill_, shareSkillLevel_);
}

}  // namespace game
