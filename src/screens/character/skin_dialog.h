#pragma once

#include <cstdint>

#include "core/data/fwd.h"
#include "core/data/skill_records.h"
#include "engine/data/fields.h"
#include "engine/scene/handle.h"
#include "engine/scene/object.h"
#include "engine/scene/template.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "stores/roles.h"
#include "ui/base_dialog.h"

namespace game {

// A skin on offer. A tap puts it on, or asks whether to buy it.
class ChangeSkinItem : public engine::Component {
 public:
  engine::Handle<engine::Image> icon;
  engine::Handle<engine::Label> txName;
  engine::Handle<engine::Object> priceArea;
  engine::Handle<engine::Label> txPrice;
  engine::Handle<engine::Button> btClick;

  // Job and skin must last as long as the item shows them.
  void SetData(RoleProfile role, const JobTemplate& job, const JobSkinInfo& skin,
               std::int64_t gems);

  void OnStart() override;

  FIELDS(icon, txName, priceArea, txPrice, btClick)

 private:
  void OnSkinItemClick();
  void AskToBuy() const;
  static void ConfirmBuySkin(int job, int skin);
  bool IsOwned() const;

  RoleProfile role_;
  const JobTemplate* job_ = nullptr;
  const JobSkinInfo* skin_ = nullptr;
};

// The looks that a role can have: the usual one of its job, and then the job's skins.
class ChangeSkinDialog : public BaseDialog<ChangeSkinDialog> {
 public:
  engine::Template skinItemTemplate;        // for skins that add to the attributes
  engine::Template skinItemNormalTemplate;  // for all others
  engine::Handle<engine::Object> listContent;
  engine::Handle<engine::Label> txGem;  // in the purse

  using BaseDialog::Show;
  // The gems are those of the account: it may have no role in the world yet.
  void Show(const RoleProfile& role, const JobTemplate& job, std::int64_t gems);

  FIELDS(skinItemTemplate, skinItemNormalTemplate, listContent, txGem, btClose)

 private:
  JobSkinInfo defaultSkin_;  // of the job shown
};

}  // namespace game
