/*
 * Lists the skills of the role's job with their levels, and opens SkillDetailDialog for the one
 * clicked. Refresh joins the job's templates with the slots in the skill store and hands the
 * result to uiSkillAdapter; UiSkillItem::SetData turns one slot into a row. Show draws what is
 * held and then asks the server for the list, and changes to skills or role refresh the panel
 * while it is shown.
 */
#include "screens/character/skill_panel.h"

#include <algorithm>
#include <string>

#include "core/data/data_store.h"
#include "core/data/item_template.h"
#include "core/data/job_template.h"
#include "core/data/skill_template.h"
#include "core/text/language.h"
#include "engine/text/format.h"
#include "engine/text/texts.h"
#include "net/api_client.h"
#include "proto/message_ids.h"
#include "screens/character/skill_detail.h"
#include "screens/character/skill_texts.h"
#include "stores/roles.h"
#include "stores/skills.h"

namespace game {

namespace {

// What stands behind the name of a skill that can't be learned further now.
std::string Obstacle(const RoleSkillSlot& slot) {
  const int learned = slot.SkillLearnLevel.Value();
  if (learned == SkillTemplate::kHighestLevel) return {};
  const auto& needs = slot.skillTemplate->learnLevels;
  const auto next = static_cast<std::size_t>(learned);
  const RoleProfile& role = RoleStateManager::GetInstance().CurrentRole();
  std::string reason;
  // Soul power comes first, so a skill that also has no unlocked level shows this need. At learned
  // 2 with needs 1, 10 and 30 and soul power 12, it names 30.
  if (role && next < needs.size() && role->unlockLevel < needs[next]) {
    reason = engine::Format("{0}:{1}", Word("魂力需求"), needs[next]);
  } else if (slot.SkillUnlockLevel.Value() < 1) {
    reason = Word("未学习");
  } else {
    return {};
  }
  // It goes to the next line as a whole.
  return " <#f33><size=26>" + engine::Replace(reason, " ", "\u00a0");
}

}  // namespace

// --- A skill.

void UiSkillItem::OnStart() {
  button->on_click.Add([this] { SkillDetailDialog::GetInstance().Show(skillSlot_); });
  SetSwitchedOn(false);
}

void UiSkillItem::SetData(const RoleSkillSlot& slot) {
  skillSlot_ = slot;
  const SkillTemplate* skill = slot.skillTemplate;
  if (!skill) return;
  const int level = std::max(slot.SkillLearnLevel.Value(), 1);
  itemIcon->SetSprite(skill->sprite);
  txNameAndDesc->SetText(engine::Format("Lv.{0} {1}", level, skill->GetName()) + Obstacle(slot));
  txDesc->SetText(engine::Trim(SkillRowText(*skill, level)));
  imgTag->object().SetShown(slot.Disable.Value() == 1);
  slLearn->SetValue(static_cast<float>(slot.SkillLearnLevel.Value()));
  const int open = slot.SkillUnlockLevel.Value();
  // This slider measures the closed levels, not the open ones: with all open it stands at 0.
  slUnlock->SetValue(static_cast<float>(SkillTemplate::kHighestLevel - open));
  // The next level is closed once all unlocked levels are learned. Only then is a book looked for.
  const bool isClosed = open < SkillTemplate::kHighestLevel && slot.SkillLearnLevel.Value() >= open;
  const ItemTemplate* book = isClosed ? FindSkillBook(*skill, open) : nullptr;
  imgBook->object().SetShown(book != nullptr);
  if (book) imgBook->SetSprite(book->sprite);
  ShowSkillKind(skill->skillUseType, sprites, *skillType);
}

// --- The panel.

void RoleSkillPanel::InitPanel() {
  BasePanel::InitPanel();
  const auto refresh = [this](const auto&) {
    if (object().shown()) Refresh();
  };
  SkillManager::GetInstance().AddSkillsListener({this, refresh});
  RoleStateManager::GetInstance().AddRoleChangedListener({this, refresh});
}

void RoleSkillPanel::Show() {
  // Called directly, since the listeners' refresh does nothing while the panel is hidden.
  Refresh();
  BasePanel::Show();
  HttpApiClient::GetInstance().SendServerCommand(ERoleSkillList);
}

void RoleSkillPanel::Refresh() {
  const RoleProfile& role = RoleStateManager::GetInstance().CurrentRole();
  if (!role) return;
  txSkillPoint->SetText(engine::Format("{0}:{1}", Word("剩余技能点"), SkillPointsLeft()));
  const JobTemplate* job = ScriptObjectManager::GetInstance().GetJobTemplate(role->job.Value());
  if (!job) return;

  // A copy, so that sorting leaves the job template's own order alone.
  auto skills = job->skillTemplates;
  // By key, and by skill index where keys are equal.
  std::ranges::sort(skills, {}, [](const auto& entry) {
    return std::pair(entry.key.Value(), entry.value->index.Value());
  });
  const SkillManager::SkillSlots& learned = SkillManager::GetInstance().GetSkillSlots();
  uiSkillAdapter->datas.clear();
  for (const auto& [place, skill] : skills) {
    if (skill->hideInList) continue;
    const auto known = learned.find(skill->index.Value());
    // A skill the store doesn't know still gets a row, with a default slot that takes its index
    // and template from the job.
    RoleSkillSlot slot = known == learned.end() ? RoleSkillSlot() : known->second;
    slot.SkillIndex = skill->index;
    slot.skillTemplate = skill;
    uiSkillAdapter->datas.push_back(slot);
  }
  uiSkillAdapter->NotifyDataChanged();
}

}  // namespace game
