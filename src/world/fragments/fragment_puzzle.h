#pragma once

#include <cstddef>
#include <vector>

#include "engine/data/fields.h"
#include "engine/scene/handle.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "ui/base_dialog.h"
#include "world/fragments/map_fragments.h"

namespace game {

// Where the player puts the pieces of a torn map together: a tap moves a piece into the next slot,
// or back. Four pieces in their order lead into the adventure, in any other they are lost.
class CombineMapDialog : public BaseDialog<CombineMapDialog> {
 public:
  using Fragments = AdventureMapFragmentManager::Fragments;

  void Show() override;

  std::vector<engine::Handle<engine::Image>> filledImages;  // the slots
  std::vector<engine::Handle<engine::Image>> waitFillItem;  // the pieces that wait
  std::vector<engine::Handle<engine::Button>> btFilledImages;
  std::vector<engine::Handle<engine::Button>> btWaitFillImages;
  engine::Handle<engine::Object> main;          // lies askew, differently each time
  engine::Handle<engine::Object> combinePanel;  // opened from the monster counter

  FIELDS(filledImages, waitFillItem, btFilledImages, btWaitFillImages, main, combinePanel)

 protected:
  void InitDialog() override;
  void SetupDialog() override;

 private:
  using Images = std::vector<engine::Handle<engine::Image>>;

  void OnPickedListChanged(const Fragments& picked);
  void OnFragmentPlaced(std::size_t place);
  void OnFragmentRemoved(std::size_t slot);
  void Tilt();
  void CollectPicked();
  void RefreshFragments();
  static void ShowFragments(const Images& images, const Fragments& fragments);

  Fragments filled_;  // in the order of the slots
  Fragments waiting_;
};

}  // namespace game
