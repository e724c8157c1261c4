/*
 * Shows one role of the account at a time and starts what can be done with it. The selection is
 * only an index into the list that RoleStateManager holds, and changes of list, language, skin or
 * index all lead to RefreshRoleView, which brings the index into range before a role is drawn.
 * Entering the game leads from EnterGameWithRole either to OnRoleJoinGame, which gives way to the
 * in-game panel, or to OnEnterGameGivenUp, which offers another try.
 */
#include "screens/login/role_list.h"

#include <string>
#include <string_view>

#include "base/key_values.h"
#include "core/data/data_store.h"
#include "core/data/job_template.h"
#include "core/text/enum_names.h"
#include "core/text/language.h"
#include "engine/text/format.h"
#include "engine/text/markup.h"
#include "net/connection.h"
#include "net/listener_registry.h"
#include "net/reliable_requests.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "screens/character/skin_dialog.h"
#include "screens/login/base_states.h"
#include "screens/login/role_deletion.h"
#include "stores/skins.h"
#include "ui/confirm_dialog.h"
#include "ui/notice_dialog.h"
#include "world/travel/map_entry.h"

namespace game {

void RoleListPanel::SetupPanel() {
  MessageListenerRegistry& messages = MessageListenerRegistry::GetInstance();
  messages.AddTypeListener<proto::RoleJoinGameData>({this, &RoleListPanel::OnRoleJoinGame});
  messages.AddIdListener<proto::Int64Data>(ECheckGems, {this, &RoleListPanel::OnGemCount});
  SkinManager::GetInstance().Prepare();
  // The content of the message is not read here; the view is drawn again from the stored profiles.
  messages.AddIdListener<proto::IntArrayData>(
      EChangeSkin, {this, [this](const proto::IntArrayData&) { RefreshRoleView(); }});
  ReliableRequestManager::GetInstance().AddEndListener(ERoleJoinGame,
                                                       {this, &RoleListPanel::OnEnterGameGivenUp});

  btLeft->on_click.Add({this, &RoleListPanel::SelectPreviousRole});
  btRight->on_click.Add({this, &RoleListPanel::SelectNextRole});
  btCreate->on_click.Add({this, &RoleListPanel::OpenRoleCreate});
  btJoinGame->on_click.Add({this, &RoleListPanel::EnterGameWithRole});
  btDeleteRole->on_click.Add({this, &RoleListPanel::OpenDeleteRole});
  btChangeSkin->on_click.Add({this, &RoleListPanel::OpenChangeSkin});

  RoleStateManager::GetInstance().AddRoleListListener(
      {this, [this](const std::vector<RoleProfile>&) { RefreshRoleView(); }});
  LanguageManager::GetInstance().AddChangeLanguageTypeListener(
      {this, [this](LanguageType) { RefreshRoleView(); }});
  // Draws what the store holds now instead of waiting for the next change.
  RefreshRoleView();
  // The answer goes to OnGemCount, whose listener is therefore added before this request.
  ReliableRequestManager::GetInstance().SendForPage(object(), ECheckGems);
}

RoleProfile RoleListPanel::SelectedRole() const {
  const auto& roles = RoleStateManager::GetInstance().roleProfiles();
  // A negative index becomes a huge unsigned number, so the single comparison below rejects both
  // ends, and an empty list gives null.
  const auto index = static_cast<std::size_t>(selectedIndex_);
  return index < roles.size() ? roles[index] : nullptr;
}

// --- What is shown.

void RoleListPanel::RefreshRoleView() {
  const RoleStateManager& store = RoleStateManager::GetInstance();
  const int count = static_cast<int>(store.roleProfiles().size());
  for (engine::Object* part :
       {&btLeft->object(), &btRight->object(), animator->object().parent()}) {
    part->SetShown(count > 0);
  }
  if (count == 0) {
    txRoleSlots->SetText("-- / --");
    txRoleName->SetText(Word("无角色"));
    return;
  }
  // A list that has shrunk can leave the index past its end: if the last of three roles is
  // deleted, index 2 meets a count of 2 and goes back to 0. A negative index goes to the last
  // role.
  if (selectedIndex_ < 0) selectedIndex_ = count - 1;
  if (selectedIndex_ >= count) selectedIndex_ = 0;
  btLeft->SetInteractable(selectedIndex_ > 0);
  btRight->SetInteractable(selectedIndex_ < count - 1);
  // The second number is the roleslot value and not the count of roles: index 0 with a roleslot of
  // 4 reads "1 / 4".
  txRoleSlots->SetText(
      engine::Format("{0} / {1}", selectedIndex_ + 1, store.GetRoleList().roleslot()));

  // Never null here, since the list is not empty and the index has just been brought within it.
  const RoleProfileData& role = *SelectedRole();
  ShowRole(role, ScriptObjectManager::GetInstance().GetJobTemplate(role.job.Value()));
}

void RoleListPanel::ShowRole(const RoleProfileData& role, const JobTemplate* job) {
  txRoleName->SetText(engine::Format("{0}\n{1}:{2} / {3}:{4}", engine::Inert(role.name),
                                     Word("等级"), role.level, Word("魂力"), role.unlockLevel));
  animator->SetTrigger("Change");
  animator->SetInt("JobIndex", role.job.Value());
  animator->SetInt("SkinIndex", role.skinIndex.Value());
  // Without a template the name, level and animation are still up to date; the states, the skin
  // and the request below all need the job.
  if (!job) return;

  // Each state is the job's value plus the role's own, so 100 from the job and 20 from the role
  // show as 120.
  txRoleState->SetText(ListBaseStates("{0}:{1}", [&](StateType type) {
    return KeyValueLookup(job->states, type) + IntValue(role.GetState(type));
  }));
  ShowSkin(role, *job);
  ReliableRequestManager::GetInstance().SendForPage(object(), EGetJobUnlockSkins,
                                                    Number(job->index.Value()));
}

void RoleListPanel::ShowSkin(const RoleProfileData& role, const JobTemplate& job) {
  const int worn = role.skinIndex.Value();
  // An index below 1 stands for the job's default look, which comes from the template itself and
  // not from its list of skins.
  if (worn < 1) {
    skinIcon->SetSprite(job.sprite);
    skinName->SetText(Word("默认皮肤"));
    return;
  }
  const JobSkinInfo* const skin = job.FindSkin(worn);
  if (!skin) return;
  skinIcon->SetSprite(skin->icon);
  skinName->SetText(skin->GetName());
}

void RoleListPanel::SelectPreviousRole() {
  // The index may leave its range for a moment; RefreshRoleView corrects it before it is used.
  --selectedIndex_;
  RefreshRoleView();
}

void RoleListPanel::SelectNextRole() {
  ++selectedIndex_;
  RefreshRoleView();
}

void RoleListPanel::OnGemCount(const proto::Int64Data& gems) {
  // Kept as a number besides the label, because OpenChangeSkin passes it on to the skin dialog.
  gems_ = gems.value();
  txGems->SetText(engine::Format("{0:N0}", gems_));
}

// --- What can be done with a role.

void RoleListPanel::OpenRoleCreate() {
  roleCreatePanel->Show();
}

void RoleListPanel::OpenDeleteRole() {
  if (const RoleProfile role = SelectedRole()) {
    DeleteRoleDialog::GetInstance().Show(role->id.Value());
  }
}

void RoleListPanel::OpenChangeSkin() {
  const RoleProfile role = SelectedRole();
  if (!role) return;
  const JobTemplate* job = ScriptObjectManager::GetInstance().GetJobTemplate(role->job.Value());
  if (job) ChangeSkinDialog::GetInstance().Show(role, *job, gems_);
}

void RoleListPanel::EnterGameWithRole() {
  constexpr int kPause = 3000;  // milliseconds
  // Drops further taps for three seconds after an accepted one, unless OnEnterGameGivenUp ends the
  // pause sooner.
  if (!joinPause_.Begin(kPause)) return;
  const RoleProfile role = SelectedRole();
  if (!role) return;
  // Has to be asked before EnterGame starts a new try. A request still pending means that an
  // earlier one went unanswered, and then the connection is renewed first.
  const bool isTriedAgain = ReliableRequestManager::GetInstance().IsPending(ERoleJoinGame);
  if (isTriedAgain) TcpSocketClient::GetInstance().Renew();
  MapEntryManager::GetInstance().EnterGame(role);
  RequestTextDialog::GetInstance().Show(Word("进入游戏..."), ERoleJoinGame);
}

void RoleListPanel::OnEnterGameGivenUp() {
  // Comes before the question, since a quick yes would otherwise run into the pause of the failed
  // try and be dropped.
  joinPause_.End();
  RequestTextDialog::GetInstance().End(ERoleJoinGame);
  Ask(Word("网络不佳,是否重新尝试?"), {this, &RoleListPanel::EnterGameWithRole});
}

void RoleListPanel::OnRoleJoinGame(const proto::RoleJoinGameData&) {
  // When the panel is hidden already, as after a repeated answer, the dialogs are left as they
  // are.
  if (object().shown()) {  // the player may have gone on tapping meanwhile
    if (roleCreatePanel->object().shown()) roleCreatePanel->Hide();
    DeleteRoleDialog::GetInstance().Hide();
    ChangeSkinDialog::GetInstance().Hide();
  }
  Hide();
  inGamePanel->SetShown(true);
  RequestTextDialog::GetInstance().End(ERoleJoinGame);
}

}  // namespace game
