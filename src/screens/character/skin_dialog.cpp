/*
 * Lists the skins that a role can wear and turns a tap into an order to wear or to buy one. The
 * dialog makes up an entry for the job's usual look, then gives it and each skin that is not
 * hidden to a row. A row keeps pointers to the job and the skin and decides at the tap which order
 * applies. The dialog hides only when Send reports success, so a refused order leaves it open.
 */
#include "screens/character/skin_dialog.h"

#include <algorithm>
#include <string>
#include <string_view>
#include <utility>

#include "base/debug_log.h"
#include "core/data/job_template.h"
#include "core/text/language.h"
#include "engine/text/format.h"
#include "net/orders.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "stores/skins.h"
#include "ui/confirm_dialog.h"
#include "ui/item_pool.h"
#include "ui/price.h"

namespace game {

namespace {

bool IsForSale(const JobSkinInfo& skin) {
  return skin.price > 0;
}

// With what it adds to the attributes, in a line of its own.
std::string NameOf(const JobSkinInfo& skin) {
  // The price decides here and not the index: whatever has no price goes by the default name.
  if (!IsForSale(skin)) return std::string(Word("默认皮肤"));
  if (skin.combatState.empty()) return skin.GetName();
  return engine::Format("{0}\n[{1}]", skin.GetName(), skin.GetStatesText());
}

}  // namespace

void ChangeSkinItem::OnStart() {
  SetSwitchedOn(false);
  btClick->on_click.Add({this, &ChangeSkinItem::OnSkinItemClick});
}

void ChangeSkinItem::SetData(RoleProfile role, const JobTemplate& job, const JobSkinInfo& skin,
                             std::int64_t gems) {
  role_ = std::move(role);
  job_ = &job;
  skin_ = &skin;

  const bool worn = role_->skinIndex.Value() == skin.index.Value();
  icon->SetSprite(skin.icon);
  txName->SetText(NameOf(skin));
  txName->SetColour(worn ? engine::Colour::FromHsv(1 / 3.0f, 0.8f, 0.8f)
                         : engine::Colour::FromHsv(0, 0, 0.35f));
  // Rows are filled again for other skins, so the area is switched both ways on each call.
  priceArea->SetShown(IsForSale(skin) && !IsOwned());
  txPrice->SetText(engine::Format("{0}", skin.price));
  ShowPayable(*txPrice, gems >= skin.price.Value());
}

// Reads the store at each call, so a tap goes by what is owned at that moment and not when the row
// was drawn. A job without an entry owns no skins.
bool ChangeSkinItem::IsOwned() const {
  const auto& owned = SkinManager::GetInstance().GetOwnedSkins();
  const auto skins = owned.find(job_->index.Value());
  return skins != owned.end() && std::ranges::count(skins->second, skin_->index.Value()) > 0;
}

void ChangeSkinItem::OnSkinItemClick() {
  // An index of 0 or less is put on without a look at what is owned.
  if (skin_->index > 0 && !IsOwned()) return AskToBuy();
  const proto::IntArrayData order =
      IdsAndNumbers({role_->id.Value()}, {job_->index.Value(), skin_->index.Value()});
  if (OrderManager::GetInstance().Send(order, EChangeSkin)) ChangeSkinDialog::GetInstance().Hide();
}

void ChangeSkinItem::AskToBuy() const {
  if (OrderManager::GetInstance().MustWait(EUnlockSkin)) return;
  const std::string question = engine::Format(
      "{0} [<color=#849BE4>{1}</color>]\n<color=#849BE4>{2}:{3:N0}<sprite=23></color>",
      Word("即将购买"), skin_->GetName(), Word("价格"), skin_->price);
  // Takes the two numbers by value and not the row, which may show another skin or be gone when
  // the answer comes.
  Ask(question,
      [job = job_->index.Value(), skin = skin_->index.Value()] { ConfirmBuySkin(job, skin); });
}

void ChangeSkinItem::ConfirmBuySkin(int job, int skin) {
  if (OrderManager::GetInstance().Send(Numbers({job, skin}), EUnlockSkin)) {
    ChangeSkinDialog::GetInstance().Hide();
  }
}

void ChangeSkinDialog::Show(const RoleProfile& role, const JobTemplate& job, std::int64_t gems) {
  // Rows keep the address of this entry, so it has to be a member and not a local. Fields that are
  // not named here get the defaults of JobSkinInfo.
  defaultSkin_ = {.icon = job.sprite,
                  .skinName = "默认皮肤",
                  .combatModulePrefab = job.combatModulePrefab,
                  .globalNames = {{LanguageType::EN, "Default"}}};
  // Two refreshers fill the same list, one for each template; whether a skin has a combatState
  // settles which of them makes its row.
  RowRefresh plain(skinItemNormalTemplate, listContent.get());
  RowRefresh strong(skinItemTemplate, listContent.get());
  const auto show = [&](const JobSkinInfo& skin) {
    RowRefresh& rows = skin.combatState.empty() ? plain : strong;
    rows.Row<ChangeSkinItem>(skin.index.Value()).SetData(role, job, skin, gems);
  };
  show(defaultSkin_);
  for (const JobSkinInfo& skin : job.skins) {
    if (!skin.hide) show(skin);
  }
  txGem->SetText(engine::Format("{0:N0}", gems));
  Show();
  DebugLog::Log(engine::Format("拥有皮肤数量:{0}", SkinManager::GetInstance().GetOwnedSkinCount()));
}

}  // namespace game
