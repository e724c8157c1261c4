#include "screens/login/role_creation.h"

#include <algorithm>
#include <iterator>

#include "base/key_values.h"
#include "core/data/job_template.h"
#include "core/data/skill_template.h"
#include "core/text/language.h"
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
  skillTemplate_ = &skill;
  icon->SetSprite(skill.sprite);
}

void UiCreateRoleSkillItem::OnClickSkill() {
  if (skillTemplate_) SkillIntroDialog::GetInstance().Show(skillTemplate_, 0);
}

// --- The panel.

void RoleCreatePanel::SetupPanel() {
  std::ranges::copy_if(jobTemplates, std::back_inserter(openJobTemplates_),
                       [](const JobTemplate* job) { return job->isOpenCreate; });
  btLeft->on_click.Add({this, &RoleCreatePanel::SelectPreviousJob});
  btRight->on_click.Add({this, &RoleCreatePanel::SelectNextJob});
  btCreate->on_click.Add({this, &RoleCreatePanel::SubmitCreateRole});
  BufferedMessageManager::GetInstance().AddMessageListener(
      ERoleCreate, {this, &RoleCreatePanel::OnCreateRoleMessage});
  RefreshJobView();
}

void RoleCreatePanel::Show() {
  inputName->SetText("");
  BasePanel::Show();
}

void RoleCreatePanel::RefreshJobView() {
  const int count = static_cast<int>(openJobTemplates_.size());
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
  constexpr std::size_t kLongestName = 8;
  std::string name = inputName->text();
  std::erase_if(name, [](char letter) { return letter == '\n' || letter == ' '; });
  if (name.empty() || engine::Utf16Length(name) > kLongestName) return;
  if (openJobTemplates_.empty()) return;

  RequestTextDialog::GetInstance().Show(Word("创建角色中..."));
  proto::RoleStateData role;
  role.set_name(name);
  role.set_jobid(openJobTemplates_.at(static_cast<std::size_t>(currentIndex_))->index.Value());
  HttpApiClient::GetInstance().PostHttp2Udp(&role, ERoleCreate,
                                            {this, &RoleCreatePanel::OnCreateRoleReply}, 0);
}

void RoleCreatePanel::OnCreateRoleReply(int code, const std::optional<std::string>&) {
  constexpr int kCreated = 200;
  constexpr const char* kRefusals[] = {"昵称太短", "不能使用该昵称", "昵称重复", "角色栏位不足"};
  RequestTextDialog& notice = RequestTextDialog::GetInstance();
  notice.Hide();
  if (code == kCreated) {
    Hide();
    AccountManager::GetInstance().LoadRoleList();
  } else if (code >= 1 && code <= static_cast<int>(std::size(kRefusals))) {
    notice.ShowWithAutoHide(Word(kRefusals[code - 1]), 3000);
  }
}

void RoleCreatePanel::OnCreateRoleMessage() {
  const auto* answer =
      BufferedMessageManager::GetInstance().GetBufferedMessage<proto::CommonResponse>(ERoleCreate);
  if (!answer) return;
  if (answer->isok()) Hide();
  RequestTextDialog::GetInstance().ShowWithAutoHide(answer->msgstring(), 3000);
}

}  // namespace game
