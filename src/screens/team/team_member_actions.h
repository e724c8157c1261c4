#pragma once

#include <cstdint>
#include <string_view>

#include "core/data/role_snapshots.h"
#include "engine/data/fields.h"
#include "engine/scene/action.h"
#include "engine/scene/handle.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "ui/base_dialog.h"

namespace game {

// What can be done with one member of the own team.
class TeamActionDialog : public BaseDialog<TeamActionDialog> {
 public:
  engine::Handle<engine::Label> txName;
  engine::Handle<engine::Button> btLook;
  engine::Handle<engine::Button> btTransfer;
  engine::Handle<engine::Button> btKick;
  engine::Handle<engine::Button> btLeave;

  using BaseDialog::Show;
  void Show(const EncryptionTeamData& team, MemberSnapshot member);

  FIELDS(btClose, txName, btLook, btTransfer, btKick, btLeave)

 protected:
  void InitDialog() override;

 private:
  std::int64_t RoleId() const { return currentMember_->encryptionRoleStateData.id.Value(); }
  void OnLookClick();
  // OK can be pressed after so many milliseconds.
  void AskFirst(std::string_view question, int delay, engine::Action<> ok);

  MemberSnapshot currentMember_;
};

}  // namespace game
