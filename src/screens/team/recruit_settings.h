#pragma once

#include <string>

#include "core/data/fwd.h"
#include "engine/data/fields.h"
#include "engine/scene/handle.h"
#include "engine/scene/template.h"
#include "engine/ui/box.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/text_input.h"
#include "engine/ui/toggle.h"
#include "proto/game_data.pb.h"
#include "ui/base_dialog.h"

namespace game {

// A job that may be wanted or not.
class JobToggle : public engine::Component {
 public:
  // On, and told of changes until the next call.
  void SetData(const JobTemplate& job, engine::Action<bool> changed);

  void OnCreate() override;

  engine::Handle<engine::Toggle> toggle;
  engine::Handle<engine::Image> icon;

  FIELDS(toggle, icon)

 private:
  engine::Action<bool> changed_;
};

// Whom the own team looks for: how strong, and of which jobs.
class TeamRecruitSettingsDialog : public BaseDialog<TeamRecruitSettingsDialog> {
 public:
  void Show() override;

  engine::Handle<engine::Button> btCancel;
  engine::Handle<engine::Button> btStartRecruit;
  engine::Handle<engine::TextInput> txMinSoulPower;
  engine::Handle<engine::TextInput> txMaxSoulPower;
  engine::Template jobToggleModel;
  engine::Handle<engine::Box> jobContent;

  FIELDS(btClose, btCancel, btStartRecruit, txMinSoulPower, txMaxSoulPower, jobToggleModel,
         jobContent)

 protected:
  void InitDialog() override;

 private:
  void OnMinSoulPowerEndEdit(const std::string& text);
  void OnMaxSoulPowerEndEdit(const std::string& text);
  void OnJobToggleChanged(int job, bool isOn);
  void OnStartRecruitClick();

  proto::TeamRecruitValue recruitValue_;
};

}  // namespace game
