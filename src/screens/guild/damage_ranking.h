/*
 * Declares a dialog that ranks players by their damage to a guild boss, and the row for one
 * player. Show starts the request and Refresh delivers the rows, both sharing the list state.
 */
#pragma once

#include "core/data/fwd.h"
#include "engine/data/fields.h"
#include "engine/scene/handle.h"
#include "engine/scene/template.h"
#include "engine/ui/box.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "proto/game_data.pb.h"
#include "ui/base_dialog.h"
#include "ui/list_state.h"

namespace game {

// How much one player has hurt a boss of the guild.
class UiDamageRankItem : public engine::Component {
 public:
  void SetData(const proto::GuildShareBossDamageValue& entry);

  engine::Handle<engine::Image> image;
  engine::Handle<engine::Label> txInfo;

  FIELDS(image, txInfo)
};

// It holds no copy of the ranking: what Refresh gets goes straight into the rows.
class GuildBossDamageRankDialog : public BaseDialog<GuildBossDamageRankDialog> {
 public:
  engine::Handle<engine::Image> bossIcon;
  engine::Handle<engine::Box> listContent;
  engine::Template uiDamageRankItemTemplate;
  engine::Handle<ListState> loading;

  using BaseDialog::Show;
  // Stands beside the inherited Show(), which the using line keeps visible and which this one
  // calls last.
  void Show(const GuildHunterBossTemplate& boss);
  void Refresh(const proto::GuildShareBossDamageData& ranking);

  FIELDS(btClose, bossIcon, listContent, uiDamageRankItemTemplate, loading)
};

}  // namespace game
