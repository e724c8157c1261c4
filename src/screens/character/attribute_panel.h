#pragma once

#include <array>
#include <string>
#include <vector>

#include "base/key_values.h"
#include "core/data/fwd.h"
#include "core/enums.h"
#include "core/rules.h"
#include "engine/data/fields.h"
#include "engine/draw/sprite.h"
#include "engine/scene/handle.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "stores/roles.h"
#include "ui/base_panel.h"

namespace game {

// The five attributes of the role, with the points to be given to them, its soul power and the
// skill that comes with its job. Points are put together here and sent in one go.
class RoleStatePanel : public BasePanel {
 public:
  void Show() override;
  void RefreshView();

  engine::Handle<engine::Button> btAddStr;
  engine::Handle<engine::Button> btAddDex;
  engine::Handle<engine::Button> btAddInt;
  engine::Handle<engine::Button> btAddMana;
  engine::Handle<engine::Button> btAddCons;
  engine::Handle<engine::Button> btSubStr;
  engine::Handle<engine::Button> btSubDex;
  engine::Handle<engine::Button> btSubInt;
  engine::Handle<engine::Button> btSubMana;
  engine::Handle<engine::Button> btSubCons;
  engine::Handle<engine::Label> txLevel;
  engine::Handle<engine::Label> txStr;
  engine::Handle<engine::Label> txDex;
  engine::Handle<engine::Label> txInt;
  engine::Handle<engine::Label> txMana;
  engine::Handle<engine::Label> txCons;
  engine::Handle<engine::Label> txAbility;
  engine::Handle<engine::Button> btOk;
  engine::Handle<engine::Button> btCancel;
  engine::Handle<engine::Button> btUnlockLevel;
  engine::Handle<engine::Button> btOpenStateHelp;
  engine::Handle<engine::Button> btCloseStateHelp;
  engine::Handle<engine::Object> stateHelpPanel;
  engine::Handle<engine::Label> txStateHelp;
  std::string description;  // the help in Chinese
  std::vector<KeyValue<LanguageType, std::string>> globalDescriptions;

  // --- The job's own skill.
  engine::Handle<engine::Button> btSkill;
  engine::Handle<engine::Image> skillIcon;
  engine::Handle<engine::Label> txSkillTitle;
  engine::Handle<engine::Label> txSkillDesc;
  engine::Handle<engine::Label> txLevelUpRequire;
  engine::Handle<engine::Image> skillType;
  std::vector<engine::Sprite> sprites;  // of skills used by themselves, and of charged ones

  FIELDS(btClose, btAddStr, btAddDex, btAddInt, btAddMana, btAddCons, btSubStr, btSubDex, btSubInt,
         btSubMana, btSubCons, txLevel, txStr, txDex, txInt, txMana, txCons, txAbility, btOk,
         btCancel, btUnlockLevel, btOpenStateHelp, btCloseStateHelp, stateHelpPanel, txStateHelp,
         description, globalDescriptions, btSkill, skillIcon, txSkillTitle, txSkillDesc,
         txLevelUpRequire, skillType, sprites)

 protected:
  void InitPanel() override;
  void OnCloseClick() override;

 private:
  // One attribute with what belongs to it.
  struct Line {
    StateType type;
    engine::Handle<engine::Button> RoleStatePanel::*add;
    engine::Handle<engine::Button> RoleStatePanel::*sub;
    engine::Handle<engine::Label> RoleStatePanel::*value;
  };
  static const std::array<Line, 5> kLines;

  AttributePoints PointsLeft(const RoleProfileData& role) const;
  int Queued(StateType type) const;
  void Queue(StateType type, int points);
  void ShowValue(const Line& line, const RoleProfileData& role);

  void OnOk();
  void OnCancel();
  void OpenStateHelp();
  std::string GetGlobalDesc() const;

  void OnUnlockLevelClick();
  static void ConfirmUnlockLevel();

  void ShowJobSkill(const RoleProfileData& role);
  void OpenSkillIntro();

  std::array<int, 5> pendingStates_{};  // by line, not sent yet
  const SkillTemplate* shareSkill_ = nullptr;
  int shareSkillLevel_ = 0;  // 0 before its first level
};

}  // namespace game
