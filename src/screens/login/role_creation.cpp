/*
 * Lets the player look through the jobs that are open, and sends the chosen one with a name to
 * create a role. currentIndex_ selects the job, and after each change RefreshJobView builds the
 * view from it anew. Success can show in three ways, by the HTTP reply, by a buffered message or
 * by the reloaded role list, and each of them closes the panel.
 */
#include "screens/login/role_creation.h"

#include <algorithm>
#include <iterator>

#include "base/key_values.h"
#include "core/data/job_template.h"
#include "core/data/skill_template.h"
#include "core/rules.h"
#include "core/text/language.h"
#include "engine/scene/clocks.h"
#include "engine/text/texts.h"
#include "net/api_client.h"
#include "net/buffered_messages.h"
#include "proto/message_ids.h"
#include "screens/character/skill_intro.h"
#include "screens/login/base_states.h"
#include "stores/account.h"
#include "ui/notice_dialog.h"

namespace game {

// --- A skill.

void UiCreateRoleSkillItem::OnStart() {
  SetSwitchedOn(false);
  btClick->on_click.Add({this, &UiCreateRoleSkillItem::OnClickSkill});
}

void UiCreateRoleSkillItem::SetData(const SkillTemplate& skill) {
  // Keeps a pointer and no copy, so the template has to outlive the cell.
  skillTemplate_ = &skill;
  icon->SetSprite(skill.sprite);
}

void UiCreateRoleSkillItem::OnClickSkill() {
  if (skillTemplate_) SkillIntroDialog::GetInstance().Show(skillTemplate_, 0);
}

// --- The panel.

void RoleCreatePanel::SetupPanel() {
  // Filled once and in the order of jobTemplates. It must be done before RefreshJobView below,
  // which reads this list.
  std::ranges::copy_if(jobTemplates, std::back_inserter(openJobTemplates_),
                       [](const JobTemplate* job) { return job->isOpenCreate; });
  btLeft->on_click.Add({this, &RoleCreatePanel::SelectPreviousJob});
  btRight->on_click.Add({this, &RoleCreatePanel::SelectNextJob});
  btCreate->on_click.Add({this, &RoleCreatePanel::SubmitCreateRole});
  BufferedMessageManager::GetInstance().AddMessageListener(
      ERoleCreate, {this, &RoleCreatePanel::OnCreateRoleMessage});
  RoleStateManager::GetInstance().AddRoleListListener({this, &RoleCreatePanel::OnRoleList});
  RefreshJobView();
}

void RoleCreatePanel::Show() {
  // During the pause set by Finish the call is dropped, not put off.
  if (engine::Clocks::Get().RealTime() < opensAt_) return;
  inputName->SetText("");
  RefreshJobView();  // the language may be another one
  BasePanel::Show();
}

void RoleCreatePanel::RefreshJobView() {
  // As an int, count - 1 is -1 for an empty list and switches the right button off; an unsigned
  // size would wrap round to a huge number.
  const int count = static_cast<int>(openJobTemplates_.size());
  // These two lines keep currentIndex_ in range, as the select methods step without a check. With
  // 3 jobs, left is off at 0 and right is off at 2.
  btLeft->SetInteractable(currentIndex_ > 0);
  btRight->SetInteractable(currentIndex_ < count - 1);
  if (count == 0) return;

  const JobTemplate& job = *openJobTemplates_.at(static_cast<std::size_t>(currentIndex_));
  txJobName->SetText(job.GetName());
  txBaseState->SetText(
      ListBaseStates("{0}: {1}", [&](StateType type) { return KeyValueLookup(job.states, type); }));
  animator->SetTrigger("Change");
  animator->SetInt("JobIndex", job.index.Value());
  animator->SetInt("SkinIndex", 0);

  auto& skills = uiCreateRoleSkillAdapter->datas;
  skills.clear();
  for (const auto& [place, skill] : job.skillTemplates) {
    // Null entries have to go, because the adapter dereferences what it is given.
    if (skill && !skill->hideInList) skills.push_back(skill);
  }
  uiCreateRoleSkillAdapter->NotifyDataChanged();
}

void RoleCreatePanel::SelectPreviousJob() {
  --currentIndex_;
  RefreshJobView();
}

void RoleCreatePanel::SelectNextJob() {
  ++currentIndex_;
  RefreshJobView();
}

// --- Creating the role.

void RoleCreatePanel::SubmitCreateRole() {
  // Spaces go before the checks, so a name of spaces alone counts as empty, and the name is sent
  // without them.
  const std::string name = engine::WithoutSpaces(inputName->text());
  if (name.empty()) return Notify(Word("昵称太短"), 3000);
  // Counted in UTF-16 units, so a character beyond the basic plane, such as an emoji like a
  // grinning face, counts as two.
  if (engine::Utf16Length(name) > kLongestName) return Notify(Word("昵称太长"), 3000);
  if (openJobTemplates_.empty() || isAnswerAwaited_) return;

  RequestTextDialog::GetInstance().Show(Word("创建角色中..."), ERoleCreate);
  // OnRoleList looks for this name in the next lists.
  submittedName_ = name;
  isAnswerAwaited_ = true;
  proto::RoleStateData role;
  role.set_name(name);
  role.set_jobid(openJobTemplates_.at(static_cast<std::size_t>(currentIndex_))->index.Value());
  HttpApiClient::GetInstance().PostHttp2Udp(&role, ERoleCreate,
                                            {this, &RoleCreatePanel::OnCreateRoleReply}, 0);
}

void RoleCreatePanel::OnCreateRoleReply(int code, const std::optional<std::string>&) {
  constexpr int kCreated = 200;
  constexpr const char* kRefusals[] = {"昵称太短", "不能使用该昵称", "昵称重复", "角色栏位不足"};
  constexpr int kNoAnswer = 500;
  RequestTextDialog& notice = RequestTextDialog::GetInstance();
  notice.End(ERoleCreate);
  isAnswerAwaited_ = false;
  constexpr double kListOnItsWay = 10;
  // Comes before the list is loaded, so that the long pause is set first. Once the list shows the
  // role, OnRoleList replaces the 10 seconds by 0.5.
  if (code == kCreated) Finish(kListOnItsWay);
  // After a 500 the role may exist or not, so the list is loaded to find out, and the panel stays
  // open until then.
  if (code == kCreated || code == kNoAnswer) {
    AccountManager::GetInstance().LoadRoleList();
  } else if (code >= 1 && code <= static_cast<int>(std::size(kRefusals))) {
    // Code 3, for example, picks kRefusals[2], a name that is taken. Codes not handled here only
    // end the waiting notice.
    notice.ShowWithAutoHide(Word(kRefusals[code - 1]), 3000);
  }
}

// Tells what became of a role when the answer itself was lost.
void RoleCreatePanel::OnRoleList(const std::vector<RoleProfile>& roles) {
  const bool isThere = std::ranges::any_of(
      roles, [this](const RoleProfile& role) { return role->name == submittedName_; });
  if (!isThere) return;
  // Otherwise the same role in a later list would close a panel opened for another one.
  submittedName_.clear();
  Finish(0.5);
}

// A second tap on "create" falls on the button that opens this panel, and before the new role is
// listed it looks as if there were none. So the panel pauses for some seconds.
void RoleCreatePanel::Finish(double pause) {
  opensAt_ = engine::Clocks::Get().RealTime() + pause;
  // The list can also arrive while the panel is closed, and then only the pause is set.
  if (object().shown()) Hide();
}

void RoleCreatePanel::OnCreateRoleMessage() {
  const auto* answer =
      BufferedMessageManager::GetInstance().GetBufferedMessage<proto::CommonResponse>(ERoleCreate);
  if (!answer) return;
  if (answer->isok()) Hide();
  // The server's text is shown for success and refusal alike.
  RequestTextDialog::GetInstance().ShowWithAutoHide(answer->msgstring(), 3000);
}

}  // namespace game
