#pragma once

#include <cstdint>
#include <string_view>

#include "engine/data/fields.h"
#include "engine/scene/action.h"
#include "engine/scene/handle.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "proto/game_data.pb.h"
#include "ui/base_dialog.h"

namespace game {

// The guild's record names those who lead; everybody else is a plain member.
enum class GuildOffice { Member, Manager, Leader };
GuildOffice OfficeOf(const proto::RoleGuildInfo& guild, std::int64_t role);

// What the player may do with a member of the own guild.
class GuildMemberActionDialog : public BaseDialog<GuildMemberActionDialog> {
 public:
  engine::Handle<engine::Label> txName;
  engine::Handle<engine::Button> btCheckInfo;
  engine::Handle<engine::Button> btTeamInvite;
  engine::Handle<engine::Button> btRemove;
  engine::Handle<engine::Button> btPrivate;
  engine::Handle<engine::Button> btTransferLeader;
  engine::Handle<engine::Button> btSetManager;
  engine::Handle<engine::Button> btCancelManager;

  using BaseDialog::Show;
  void Show(const proto::RoleGuildInfo& guild, const proto::GuildMemberValue& member);

  FIELDS(btClose, txName, btCheckInfo, btTeamInvite, btRemove, btPrivate, btTransferLeader,
         btSetManager, btCancelManager)

 protected:
  void SetupDialog() override;

 private:
  // The button closes the dialog, too.
  void Wire(engine::Button& button, engine::Action<> act);
  void Appoint(GuildOffice office);
  void AskFirst(std::string_view question, int delay, int message);

  proto::GuildMemberValue memberValue_;
};

}  // namespace game
