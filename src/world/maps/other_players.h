#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "base/singletons.h"
#include "combat/fwd.h"
#include "engine/data/fields.h"
#include "engine/draw/animator.h"
#include "engine/scene/component.h"
#include "engine/scene/handle.h"
#include "engine/scene/template.h"
#include "engine/text/ordered_map.h"
#include "engine/ui/label.h"
#include "proto/game_data.pb.h"

namespace game {

// The figure of another player on the same map, with name, job and skin. It takes no part in fights
// and jumps to wherever the server says that the player is; only its pet walks.
class OtherHeroModule : public engine::Component {
 public:
  void SetData(const proto::OtherPlayerValue& player);
  // The same for one who is here already: the pet sets out after the player.
  void RefreshData(const proto::OtherPlayerValue& player);
  void OnBorn();
  void SetPetModule(PetModule* pet);

  engine::Handle<engine::Label> txName;
  engine::Handle<engine::Animator> animator;

  FIELDS(txName, animator)

 private:
  engine::Handle<PetModule> petModule_;
};

// Shows the other players on maps without monsters. Each list of the server replaces the picture
// whole.
class OtherPlayerManager : public SingletonComponent<OtherPlayerManager> {
 public:
  void Refresh(const proto::OtherPlayerData& data);
  // Shows the last list anew, after a change of map.
  void Refresh();
  // Takes everybody away; the list stays.
  void RecycleAll();

  // None before the first one.
  const std::optional<proto::OtherPlayerData>& GetOtherPlayerData() const {
    return otherPlayerData_;
  }
  std::int64_t GetOtherPlayerDataVersion() const;

 protected:
  void InitSingleton() override;

 private:
  void HideAllBut(const std::vector<const proto::OtherPlayerValue*>& players);
  void ShowPlayer(const proto::OtherPlayerValue& player);

  engine::Template heroViewTemplate_;
  std::optional<proto::OtherPlayerData> otherPlayerData_;
  int listedMap_ = 0;  // where the role stood when the list came
  engine::OrderedMap<std::int64_t, engine::Handle<OtherHeroModule>> shownPlayers_;  // by role
};

}  // namespace game
