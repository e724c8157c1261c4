#pragma once

#include <unordered_map>
#include <utility>
#include <vector>

#include "base/singletons.h"
#include "engine/scene/event.h"
#include "proto/default_data.pb.h"

namespace game {

// The skins that the player owns, and the server's word that a role now wears another one.
class SkinManager : public LazySingleton<SkinManager> {
 public:
  // A screen that listens for EChangeSkin itself calls this first: it is then told second, when the
  // role wears the skin.
  void Prepare() {}

  // Skin numbers by number of the job. The default skin, number 0, is nobody's to own.
  const std::unordered_map<int, std::vector<int>>& GetOwnedSkins() const { return ownedSkins_; }
  int GetOwnedSkinCount() const;

  // Once a role has entered the world, with the message about any role of the account.
  void AddListener(engine::Action<const proto::IntArrayData&> listener) {
    onSkinWorn_.Add(std::move(listener));
  }

  void OnInt32Array2Data(const proto::Int32Array2Data& data);  // a job, then its skins

 protected:
  void Init() override;

 private:
  void OnSkinWorn(const proto::IntArrayData& data);

  std::unordered_map<int, std::vector<int>> ownedSkins_;
  engine::Event<const proto::IntArrayData&> onSkinWorn_;
};

}  // namespace game
