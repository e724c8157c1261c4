#pragma once

#include <string>
#include <vector>

#include "base/key_values.h"
#include "base/values.h"
#include "core/data/fwd.h"
#include "engine/data/fields.h"
#include "engine/scene/handle.h"
#include "engine/scene/object.h"
#include "engine/scene/template.h"
#include "engine/text/colour.h"
#include "engine/ui/box.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "engine/ui/toggle.h"
#include "proto/game_data.pb.h"
#include "stores/artifacts.h"
#include "ui/base_dialog.h"
#include "ui/item_cell.h"
#include "ui/item_pool.h"

namespace game {

// A material that a level of a row asks for. A tap hands one in.
class UIArtifactMaterialItem : public engine::Component {
 public:
  engine::Handle<engine::Button> btClick;
  engine::Handle<ItemCell> icon;
  engine::Handle<engine::Label> txNumber;
  engine::Handle<engine::Object> doneMark;
  engine::Handle<engine::Object> uploadAbleMark;  // the player has something to hand in

  // Of equipment the amount is the forge level that the piece must have, else a count.
  void SetData(const KeyValue<const ItemTemplate*, IntValue>& required,
               const proto::ArtifactRowItemValue& handedIn, int artifactIndex, int rowIndex);

  void OnStart() override;

  FIELDS(btClick, icon, txNumber, doneMark, uploadAbleMark)

 private:
  void OnClick();

  proto::ArtifactSubmitMaterial handIn_;  // but for the item itself
  int requiredAmount_ = 0;
  bool canSubmit_ = false;
};

// A row of an artifact at one level: what the level gives, and what it asks for. The name of one
// that is completed can be the role's title.
class UiArtifactRow : public engine::Component {
 public:
  engine::Handle<engine::Label> txContent;
  engine::Colour normalColor;
  engine::Colour activeColor;  // of a completed one
  engine::Handle<engine::Object> content;
  engine::Template uiArtifactMaterialItemPrefab;  // the page's, which takes the cells back
  engine::Handle<engine::Button> btSetTitle;

  void SetData(const ArtifactStateInfo& info, const ArtifactRowState& state, int artifactIndex,
               ArtifactRowStatus status);

  void OnStart() override;

  FIELDS(txContent, normalColor, activeColor, content, uiArtifactMaterialItemPrefab, btSetTitle)

 private:
  void OnSetTitleClick();

  int artifactIndex_ = 0;
  int rowIndex_ = 0;
  std::string title_;
};

// The page of an artifact: its rows by how far they have come, five to a page.
class ArtifactInfoDialog : public BaseDialog<ArtifactInfoDialog> {
 public:
  engine::Handle<ItemCell> artifactIcon;
  engine::Handle<engine::Label> txTitle;
  engine::Handle<engine::Box> content;
  engine::Template uiArtifactRowPrefab;
  engine::Template uiArtifactMaterialItemPrefab;
  engine::Handle<engine::Button> btLeft;
  engine::Handle<engine::Button> btRight;
  engine::Handle<engine::Label> txPage;
  std::vector<engine::Handle<engine::Toggle>> toggleList;  // by ArtifactRowStatus

  using BaseDialog::Show;
  void Show(const ArtifactTemplate& artifact);
  // Draws the page anew from what the store holds.
  void RefreshList();

  FIELDS(btClose, artifactIcon, txTitle, content, uiArtifactRowPrefab, uiArtifactMaterialItemPrefab,
         btLeft, btRight, txPage, toggleList)

 protected:
  void InitDialog() override;
  void SetupDialog() override;
  void OnCloseClick() override;

 private:
  void ShowRow(const ArtifactRowState& state, RowRefresh& rows);
  void TurnPage(int pages);

  const ArtifactTemplate* artifactTemplate_ = nullptr;
  int pageIndex_ = 0;  // from 0
  ArtifactRowStatus statusFilter_ = ArtifactRowStatus::UnStart;
};

}  // namespace game
