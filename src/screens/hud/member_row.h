#pragma once

#include <cstdint>
#include <utility>
#include <vector>

#include "combat/fwd.h"
#include "core/data/role_snapshots.h"
#include "engine/data/fields.h"
#include "engine/draw/sprite.h"
#include "engine/scene/component.h"
#include "engine/scene/handle.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "engine/ui/slider.h"
#include "world/party/team.h"

namespace game {

// One of those who fight on the player's side: who it is, how it fares, and how long until it
// returns once it has fallen. Filled when the party changes; in between it follows its hero itself.
class UiTeamMemberItem : public engine::Component {
 public:
  engine::Handle<engine::Button> btClick;
  engine::Handle<engine::Image> background;
  std::vector<engine::Sprite> sprites;  // the background of the player's own row, and of others
  engine::Handle<engine::Image> teamMark;
  engine::Handle<engine::Image> icon;
  engine::Handle<engine::Image> statusIcon;
  engine::Handle<engine::Image> onlineIcon;
  engine::Handle<engine::Slider> sliderHp;
  engine::Handle<engine::Slider> sliderMp;
  engine::Handle<engine::Label> txHp;
  engine::Handle<engine::Label> txMp;
  engine::Handle<engine::Label> txRoleName;
  engine::Handle<engine::Label> txLevel;
  engine::Handle<engine::Label> txTeamIndex;
  engine::Handle<engine::Object> rebornCover;
  engine::Handle<engine::Label> txReborn;

  // Without a team in duels and matched fights, without a hero while the member is not on the map.
  // The time is what is left until it returns, in milliseconds; 0 when it doesn't wait.
  void SetData(const EncryptionTeamData* team, MemberSnapshot member, CombatModule* hero,
               std::int64_t reviveTime);

  void OnCreate() override;

  FIELDS(btClick, background, sprites, teamMark, icon, statusIcon, onlineIcon, sliderHp, sliderMp,
         txHp, txMp, txRoleName, txLevel, txTeamIndex, rebornCover, txReborn)

 private:
  // A current value and its maximum.
  using Vital = std::pair<int, int>;

  void OnClick();
  void ShowRole(const EncryptionRoleStateData& role);
  void RefreshState();
  void OnReviveTime(std::int64_t milliseconds);
  void OnMemberStatus(const TeamManager::MemberStatusTable& statuses);
  void ShowStatus(std::int64_t status);

  const EncryptionTeamData* teamData_ = nullptr;
  MemberSnapshot memberValue_;
  engine::Handle<CombatModule> combatModule_;
  // As last written: heroes tell of far more changes than these.
  Vital shownHp_ = {-1, -1};
  Vital shownMp_ = {-1, -1};
};

}  // namespace game
