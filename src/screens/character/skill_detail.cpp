/*
 * Shows one skill of the role with its text, the state of its next level and the controls to raise
 * it or switch it off, and holds two helpers that other screens use. The dialog works on
 * skillSlot_, a copy taken in Show; FollowLevel replaces it from the skill store when skills or
 * role change while the dialog is shown. Text, tag and button are derived from that copy, so
 * ShowLevel has to run after it changes. Both orders carry just the skill's index.
 */
#include "screens/character/skill_detail.h"

#include <algorithm>
#include <string>

#include "base/value_animation.h"
#include "core/data/content_templates.h"
#include "core/data/data_store.h"
#include "core/data/item_template.h"
#include "core/data/job_template.h"
#include "core/data/skill_template.h"
#include "core/rules.h"
#include "core/text/enum_names.h"
#include "core/text/language.h"
#include "engine/text/format.h"
#include "engine/ui/input.h"
#include "net/orders.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "screens/character/skill_texts.h"
#include "stores/roles.h"
#include "stores/skills.h"
#include "world/guide/newbie_guide.h"

namespace game {

namespace {

// "[Weapon Sword/Bow]"; empty without a need.
template <class E>
std::string NeedLine(std::string_view word, const std::vector<E>& kinds) {
  if (kinds.empty()) return {};
  std::string names;
  for (const E kind : kinds) {
    if (!names.empty()) names += "/";
    names += LocalizedEnumNames::GetInstance().GetEnumName(kind);
  }
  return engine::Format("<color=#f33>[{0} {1}]</color>\n", word, names);
}

// An unlearned skill is described as if at level 1, without a next level. Learned 3 gives the
// blocks for 3 and 4, and the highest level only its own.
std::string Describe(const SkillTemplate& skill, int learned) {
  const int level = std::max(learned, 1);
  std::string text = NeedLine(Word("武器要求"), skill.weaponTypes) +
                     NeedLine(Word("副手要求"), skill.subHandsTypes) + SkillCostLine(skill, level);
  if (learned == 0) {
    text += engine::Format("[Lv.{0}]\n", level) + SkillLevelBlock(skill, level);
  } else {
    text += engine::Format("[{0} Lv.{1}]\n", Word("当前等级"),
                           std::min(learned, SkillTemplate::kHighestLevel)) +
            SkillLevelBlock(skill, level);
  }
  if (learned >= 1 && learned < SkillTemplate::kHighestLevel) {
    text += engine::Format("\n[{0} Lv.{1}]\n", Word("下一等级"), learned + 1) +
            SkillLevelBlock(skill, learned + 1);
  }
  return text + "\n" + SkillCoolDownLine(skill, level);
}

}  // namespace

// Needs a current role. At level 10 with two skills at 3 and 4 it gives 20 - 7 = 13. It can fall
// below 0, so ShowUpgrade tests for more than 0.
int SkillPointsLeft() {
  IntValue left = RoleStateManager::GetInstance().CurrentRole()->level * kSkillPointsPerLevel;
  for (const auto& [index, slot] : SkillManager::GetInstance().GetSkillSlots()) {
    left = left - slot.SkillLearnLevel;
  }
  return left.Value();
}

void ShowSkillKind(SkillUseType type, const std::vector<engine::Sprite>& sprites,
                   engine::Image& image) {
  const auto kind = static_cast<std::size_t>(type);
  if (type == SkillUseType::Passive || kind >= sprites.size()) return image.SetColour({0, 0, 0, 0});
  // Sets the colour back as well, since an earlier passive skill may have left the image
  // transparent.
  image.SetColour(engine::Colour::FromHsv(0, 0, 0.8f));
  image.SetSprite(sprites[kind]);
}

void SkillDetailDialog::InitDialog() {
  btUpgrade->on_click.Add({this, &SkillDetailDialog::UpgradeSkill});
  tgDisable->on_change.Add({this, &SkillDetailDialog::ToggleSkillDisabled});
  const auto follow = [this](const auto&) { FollowLevel(); };
  SkillManager::GetInstance().AddSkillsListener({this, follow});
  RoleStateManager::GetInstance().AddRoleChangedListener({this, follow});
}

// Without a template the dialog still opens, but its texts and icon stay as they were.
void SkillDetailDialog::Show(const RoleSkillSlot& slot) {
  skillSlot_ = slot;
  if (const SkillTemplate* skill = slot.skillTemplate) {
    imgicon->SetSprite(skill->sprite);
    txTitle->SetText(skill->GetName());
    tgDisable->SetQuietly(slot.Disable.Value() == 1);
    ShowDisabled(slot.Disable.Value() == 1);
    ShowSkillBadge(skill->skillUseType, *imgSkillType, *txSkillType);
  }
  Show();
  ShowLevel();
}

void SkillDetailDialog::ShowLevel() {
  if (const SkillTemplate* skill = skillSlot_.skillTemplate) {
    txDesc->SetText(Describe(*skill, skillSlot_.SkillLearnLevel.Value()));
    ShowUpgrade();
  }
  content->Rebuild();
  content2->Rebuild();
}

// The last order may be answered only after the page was opened. From then on the button raises the
// next level.
void SkillDetailDialog::FollowLevel() {
  if (!object().shown()) return;
  const RoleSkillSlot now = SlotNow();
  // Compared before skillSlot_ is overwritten, otherwise no rise would be seen. The button is held
  // back only when the level differs, not on every change of the role.
  const bool isRaised = now.SkillLearnLevel.Value() != skillSlot_.SkillLearnLevel.Value();
  skillSlot_ = now;
  ShowLevel();
  if (isRaised) engine::Input::Get().HoldBack(btUpgrade->object());
}

// The checks run in order and the first that applies names the tag: highest level, level not
// unlocked, too little soul power, no skill points.
void SkillDetailDialog::ShowUpgrade() {
  const int learned = skillSlot_.SkillLearnLevel.Value();
  const int unlocked = skillSlot_.SkillUnlockLevel.Value();
  const auto& needs = skillSlot_.skillTemplate->learnLevels;
  // Needs are indexed from 0, so the learned level is the index of the next one: at level 2,
  // needs[2] belongs to level 3.
  const auto next = static_cast<std::size_t>(learned);

  std::string tag;
  bool canLearn = false;
  if (learned >= SkillTemplate::kHighestLevel) {
    tag = Word("已满级");
  } else if (learned >= unlocked) {
    tag = engine::Format("Lv.{0} {1}", unlocked + 1, Word("未学习"));
  } else if (next >= needs.size() ||
             RoleStateManager::GetInstance().CurrentRole()->unlockLevel < needs[next]) {
    tag = Word("魂力不足");
  } else {
    canLearn = SkillPointsLeft() > 0;
    tag = Word(canLearn ? "可以升级" : "技能点不足");
  }
  const std::string opener = TellOpener();
  txOpener->SetText(opener);
  txOpener->object().SetShown(!opener.empty());
  btUpgrade->object().parent()->SetShown(true);
  btUpgrade->object().SetShown(learned < SkillTemplate::kHighestLevel);
  btUpgrade->SetInteractable(canLearn);

  // A finished skill is green too, although canLearn is false.
  const float hue =
      canLearn || learned >= SkillTemplate::kHighestLevel ? 1 / 3.0f : 0;  // green or red
  imgTag->SetColour(engine::Colour::FromHsv(hue, 0.2f, 1));
  txTag->SetColour(engine::Colour::FromHsv(hue, 0.9f, 0.8f));
  txTag->SetText(tag);
}

// "Needs the book: Strike Lv.2 (The Guard's Shelf)"; empty for a level that is open.
std::string SkillDetailDialog::TellOpener() const {
  const int learned = skillSlot_.SkillLearnLevel.Value();
  const int unlocked = skillSlot_.SkillUnlockLevel.Value();
  const SkillTemplate& skill = *skillSlot_.skillTemplate;
  const RoleProfile& role = RoleStateManager::GetInstance().CurrentRole();
  if (learned >= SkillTemplate::kHighestLevel) return {};
  if (learned < unlocked) {
    const auto next = static_cast<std::size_t>(learned);
    // An unlocked level has one thing to tell, a lack of soul power. With enough of it the text is
    // empty and ShowUpgrade hides the label.
    const bool isWeak =
        next < skill.learnLevels.size() && role->unlockLevel < skill.learnLevels[next];
    return isWeak ? engine::Format("{0}: {1}", Word("魂力需求"), skill.learnLevels[next]) : "";
  }
  const ItemTemplate* book = FindSkillBook(skill, unlocked);
  if (!book) return {};
  const JobTemplate* job = ScriptObjectManager::GetInstance().GetJobTemplate(role->job.Value());
  const ShopTemplate* shop = job ? job->shopTemplate : nullptr;
  // The shop's name is added only if this book is among its goods. No job or no shop counts as not
  // sold.
  const bool isSold =
      shop && std::ranges::count(shop->shopItemDetails, book, &ShopItemDetail::itemTemplate) > 0;
  return engine::Format("{0}: {1}", Word("需要书籍"), book->GetName()) +
         (isSold ? engine::Format(" ({0})", shop->GetName()) : "");
}

void SkillDetailDialog::ShowDisabled(bool disabled) {
  txDisable->SetText(Word(disabled ? "已禁用" : "禁用"));
}

// For a skill the store doesn't hold, the dialog's own copy stays in use.
RoleSkillSlot SkillDetailDialog::SlotNow() const {
  const SkillManager::SkillSlots& slots = SkillManager::GetInstance().GetSkillSlots();
  const auto now = slots.find(skillSlot_.SkillIndex.Value());
  return now == slots.end() ? skillSlot_ : now->second;
}

void SkillDetailDialog::UpgradeSkill() {
  const proto::Int32Data skill = Number(skillSlot_.SkillIndex.Value());
  // An order not taken leaves the dialog open and the guide step unreported.
  if (!OrderManager::GetInstance().Send(skill, ERoleAddSkill)) return;
  NewbieGuideManager::GetInstance().TriggerEvent(GuideStep::RaiseSkill);
  Hide();
}

// The same request switches it on again, should it have been switched off since the page was
// opened.
void SkillDetailDialog::ToggleSkillDisabled(bool disabled) {
  OrderManager& orders = OrderManager::GetInstance();
  // Puts the toggle back, as this click can't be sent yet.
  if (orders.MustWait(ERoleDisableSkill)) return tgDisable->SetQuietly(!disabled);
  // Compares with the store, not the copy, since the request flips the state. If the skill is
  // already disabled there and disabled is wanted, nothing is sent.
  const bool isDone = (SlotNow().Disable.Value() == 1) == disabled;
  if (!isDone) orders.Send(Number(skillSlot_.SkillIndex.Value()), ERoleDisableSkill);
  ShowDisabled(disabled);
  // Locked until UnlockDisableToggle runs, so that quick clicks don't follow each other at once.
  tgDisable->SetInteractable(false);
  ValueAnimationSupport::GetInstance().DelayCall(1, {this, &SkillDetailDialog::UnlockDisableToggle},
                                                 "SkillDetailDialog");
}

}  // namespace game
