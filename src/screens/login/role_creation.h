/*
 * Declares the panel in which a role is created, with the list of skills of the job on view. The
 * panel fills the adapter with skill pointers, the adapter hands each to a cell, and the cell
 * opens an explanation when tapped. Templates are held by plain pointers that are never deleted
 * here, so they have to outlive the panel.
 */
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "core/data/fwd.h"
#include "engine/data/fields.h"
#include "engine/draw/animator.h"
#include "engine/scene/handle.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "engine/ui/text_input.h"
#include "stores/roles.h"
#include "ui/base_panel.h"
#include "ui/list_adapter.h"

namespace game {

// A skill of the job on offer. A tap explains it.
class UiCreateRoleSkillItem : public engine::Component {
 public:
  engine::Handle<engine::Button> btClick;
  engine::Handle<engine::Image> icon;

  void SetData(const SkillTemplate& skill);

  void OnStart() override;

  FIELDS(btClick, icon)

 private:
  void OnClickSkill();

  // Null until SetData is called; a tap before that does nothing.
  const SkillTemplate* skillTemplate_ = nullptr;
};

class UiCreateRoleSkillAdapter
    : public BaseListAdapter<const SkillTemplate*, UiCreateRoleSkillItem> {
 public:
  // One template serves all rows, whatever their index.
  engine::Template GetItemTemplate(int) override { return cellTemplate_; }

  FIELDS(cellTemplate_)

 protected:
  void InitItemView(const SkillTemplate* const& skill, int, UiCreateRoleSkillItem& cell) override {
    cell.SetData(*skill);
  }

 private:
  engine::Template cellTemplate_;
};

// The player looks through the jobs, chooses one and gives the new role a name.
class RoleCreatePanel : public BasePanel {
 public:
  engine::Handle<engine::Button> btLeft;
  engine::Handle<engine::Button> btRight;
  engine::Handle<engine::Button> btCreate;
  engine::Handle<engine::Label> txBaseState;
  engine::Handle<engine::Label> txJobName;
  engine::Handle<engine::Animator> animator;
  engine::Handle<engine::TextInput> inputName;
  // May also hold jobs that are not open for creation; the player sees only those copied to
  // openJobTemplates_.
  std::vector<const JobTemplate*> jobTemplates;
  engine::Handle<UiCreateRoleSkillAdapter> uiCreateRoleSkillAdapter;

  void Show() override;

  FIELDS(btClose, btLeft, btRight, btCreate, txBaseState, txJobName, animator, inputName,
         jobTemplates, uiCreateRoleSkillAdapter)

 protected:
  void SetupPanel() override;

 private:
  void RefreshJobView();
  void SelectPreviousJob();
  void SelectNextJob();

  void SubmitCreateRole();
  void OnCreateRoleReply(int code, const std::optional<std::string>& body);
  void OnCreateRoleMessage();

  void OnRoleList(const std::vector<RoleProfile>& roles);
  void Finish(double pause);

  std::vector<const JobTemplate*> openJobTemplates_;
  // Index into openJobTemplates_, and 0 when that is empty. Show doesn't reset it, so the last job
  // is still selected when the panel opens again.
  int currentIndex_ = 0;
  std::string submittedName_;
  // Set from the request until its HTTP reply, and blocks a second submit meanwhile. The buffered
  // message doesn't clear it.
  bool isAnswerAwaited_ = false;
  double opensAt_ = 0;  // not before, in real seconds
};

}  // namespace game
