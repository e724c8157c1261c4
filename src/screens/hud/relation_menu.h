/*
 * Declares a small menu whose buttons each lead to another screen. The handles must be filled
 * before InitDialog, which adds its listeners through them.
 */
#pragma once

#include "engine/data/fields.h"
#include "engine/scene/action.h"
#include "engine/scene/handle.h"
#include "engine/ui/button.h"
#include "ui/base_dialog.h"
#include "ui/base_panel.h"

namespace game {

// The way to friends, guild, team and blocked players.
class ChooseRelationDialog : public BaseDialog<ChooseRelationDialog> {
 public:
  engine::Handle<engine::Button> btFollow;
  engine::Handle<engine::Button> btGuild;
  engine::Handle<engine::Button> btTeam;
  engine::Handle<engine::Button> btBlackList;
  // The other three targets are singletons; this one has to come from the view.
  engine::Handle<BasePanel> friendPanel;

  FIELDS(btClose, btFollow, btGuild, btTeam, btBlackList, friendPanel)

 protected:
  void InitDialog() override;

 private:
  void Lead(const engine::Handle<engine::Button>& button, engine::Action<> open);
};

}  // namespace game
