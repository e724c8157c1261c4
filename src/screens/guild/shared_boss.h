#pragma once

#include <optional>
#include <string>
#include <unordered_map>
#include <vector>

#include "core/data/fwd.h"
#include "engine/data/fields.h"
#include "engine/scene/handle.h"
#include "engine/scene/object.h"
#include "engine/scene/template.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "engine/ui/slider.h"
#include "proto/game_data.pb.h"
#include "ui/base_dialog.h"

namespace game {

// A boss that the whole guild wears down: what is left of it, who hit it hardest, and the way to
// the fight.
class UiShareBossItem : public engine::Component {
 public:
  void SetData(const GuildHunterBossTemplate& boss);
  void RefreshStatus(const proto::GuildBossValue& status);
  // Once the server has told how the boss is: he may be dead.
  void OfferFight();

  void OnStart() override;

  engine::Handle<engine::Button> btClick;
  engine::Handle<engine::Image> sprite;
  engine::Handle<engine::Label> txName;
  engine::Handle<engine::Button> btRank;
  engine::Handle<engine::Label> txHp;
  engine::Handle<engine::Slider> slider;
  engine::Handle<engine::Object> guildLimit;
  engine::Handle<engine::Label> txGuildLimit;
  std::string dropContentString;
  engine::Handle<engine::Label> txDropContent;

  FIELDS(btClick, sprite, txName, btRank, txHp, slider, guildLimit, txGuildLimit, dropContentString,
         txDropContent)

 private:
  void OnRankClick();
  void OnChallengeClick();

  const GuildHunterBossTemplate* guildHunterBossTemplate_ = nullptr;
  std::optional<proto::GuildBossValue> guildBossValue_;
};

class GuildShareBossDialog : public BaseDialog<GuildShareBossDialog> {
 public:
  engine::Handle<engine::Object> content;
  engine::Template uiShareBossItemTemplate;
  engine::Template firstBossTemplate;  // whose fight is the main button

  void Show() override;
  void RefreshStatus(const proto::GuildShareBossInfo& info);

  FIELDS(btClose, guildHunterBossTemplates_, content, uiShareBossItemTemplate, firstBossTemplate)

 private:
  std::vector<const GuildHunterBossTemplate*> guildHunterBossTemplates_;
  std::unordered_map<int, UiShareBossItem*> rows_;  // by boss
};

}  // namespace game
