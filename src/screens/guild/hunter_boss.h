#pragma once

#include <string>
#include <vector>

#include "base/key_values.h"
#include "core/data/fwd.h"
#include "core/enums.h"
#include "engine/data/fields.h"
#include "engine/draw/sprite.h"
#include "engine/scene/handle.h"
#include "engine/scene/object.h"
#include "engine/scene/template.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "proto/default_data.pb.h"
#include "ui/base_dialog.h"

namespace game {

// A boss that comes in several strengths.
struct GuildHunterBossInfo {
  engine::Sprite icon;
  std::vector<KeyValue<LanguageType, std::string>> bossNames;
  std::vector<const GuildHunterBossTemplate*> guildHunterBossTemplates;

  FIELDS(icon, bossNames, guildHunterBossTemplates)
};

// Tells how often the boss can still be hunted for free, and leads to it.
class GuildHunterBossDialog : public BaseDialog<GuildHunterBossDialog> {
 public:
  engine::Handle<engine::Button> btOpen;
  engine::Handle<engine::Label> txLeftTimes;

  void Show() override;
  void RefreshLeftTimes(const proto::Int32Data& times);

  FIELDS(btClose, btOpen, txLeftTimes, guildHunterBossInfos_)

 protected:
  void InitDialog() override;

 private:
  void OpenBossSelect();

  std::vector<GuildHunterBossInfo> guildHunterBossInfos_;
  int leftTimes_ = 0;
};

// One strength of the boss; locked until the guild has the level. A tap asks for the fight.
class UiGuildHunterBossSelectItem : public engine::Component {
 public:
  void SetData(const GuildHunterBossTemplate& boss, int freeTimes);

  void OnStart() override;

  engine::Handle<engine::Button> button;
  engine::Handle<engine::Image> icon;
  engine::Handle<engine::Image> diffIcon;
  engine::Handle<engine::Label> txName;
  engine::Handle<engine::Object> guildLimit;
  engine::Handle<engine::Label> txGuildLimit;

  FIELDS(button, icon, diffIcon, txName, guildLimit, txGuildLimit)

 private:
  void SelectGuildHunterBoss();

  const GuildHunterBossTemplate* template_ = nullptr;
  int freeTimes_ = 0;
};

// The strengths in which the boss can be fought.
class GuildHunterBossSelectDialog : public BaseDialog<GuildHunterBossSelectDialog> {
 public:
  engine::Handle<engine::Object> content;
  engine::Template uiGuildHunterBossSelectItemTemplate;

  using BaseDialog::Show;
  void Show(const std::vector<const GuildHunterBossTemplate*>& bosses, int freeTimes);

  FIELDS(btClose, content, uiGuildHunterBossSelectItemTemplate)
};

}  // namespace game
