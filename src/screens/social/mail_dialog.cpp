/*
 * Shows one mail with its gifts and claims them on request. Show keeps a copy of the mail, sets
 * title and text and lets ShowGifts fill the rows; ClaimMail later sends the number of that copy.
 */
#include "screens/social/mail_dialog.h"

#include "core/data/data_store.h"
#include "core/data/item_template.h"
#include "core/data/item_texts.h"
#include "core/text/language.h"
#include "engine/text/format.h"
#include "engine/ui/box.h"
#include "net/orders.h"
#include "net/reliable_requests.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "ui/item_pool.h"
#include "world/guide/newbie_guide.h"

namespace game {

std::string MailTitle(const proto::RoleMailValue& mail) {
  // Only this exact title is exchanged for the one from LanguageManager; any other is shown as it
  // came.
  if (mail.mailtitle() != "击杀奖励(Rewards)") return mail.mailtitle();
  return LanguageManager::GetInstance().GetBossKillMailTitle();
}

void UiMailIItem::SetDataContent(const engine::Sprite& picture, std::string_view text) {
  icon->SetSprite(picture);
  txName->SetText(text);
}

void UiMailIItem::SetData(const proto::RoleMailItemValue& item) {
  const ItemTemplate* known = ScriptObjectManager::GetInstance().GetItemTemplate(
      static_cast<ItemType>(item.itemtype()), item.itemindex());
  // An unknown item keeps its row, but blank: ShowGifts has already counted its place, and
  // clearing both parts removes what the row showed before.
  if (!known) return SetDataContent({}, "");
  const std::string bound = item.isbinding() ? engine::Format("[{0}]", Word("绑定")) : "";
  SetDataContent(known->sprite, ItemTexts::GetInstance().ColorizeByRarity(
                                    known->rarity, engine::Format("{0}{1} x{2}", known->GetName(),
                                                                  bound, item.itemnum())));
}

void MailDialog::InitDialog() {
  btClick->on_click.Add({this, &MailDialog::ClaimMail});
}

void MailDialog::Show(const proto::RoleMailValue& mail) {
  currentMail_ = mail;
  txTitle->SetText(MailTitle(mail));
  ShowGifts(mail);
  txContent->object().SetShown(!mail.mailcontent().empty());
  txContent->SetText(mail.mailcontent());
  Show();
  // Runs after the text is set, so that the box around it can follow the new size. A parent
  // without a box is left alone.
  if (auto* around = txContent->object().parent()->Find<engine::Box>()) around->Rebuild();
}

void MailDialog::ShowGifts(const proto::RoleMailValue& mail) {
  RowRefresh rows(uiMailIItemTemplate, content.get());
  // Counts on from the items to the amounts below: two items take places 0 and 1, and the first
  // amount above zero takes 2.
  std::int64_t place = 0;
  for (const proto::RoleMailItemValue& item : mail.rolemailitemvalue()) {
    rows.Row<UiMailIItem>(place++).SetData(item);
  }
  const auto show = [&](const engine::Sprite& picture, std::string_view pattern,
                        std::string_view word, int amount) {
    // Leaves before the place is counted, so a missing amount makes no gap between the rows.
    if (amount <= 0) return;
    rows.Row<UiMailIItem>(place++).SetDataContent(picture,
                                                  engine::Format(pattern, Word(word), amount));
  };
  show(soulStoneSprite, "<color=#59C134>{0} {1:N0}</color>", "魂石", mail.spritestones());
  show(gemSprite, "<color=#849BE4>{0} {1:N0}</color>", "宝石", mail.gem());
  show(exSprite, "<color=#32A66C>{0} {1:N0}</color>", "经验", mail.roleexp());
}

void MailDialog::ClaimMail() {
  // If the order is not sent, the dialog stays open and the guide does not move on, so the player
  // can press again.
  if (!OrderManager::GetInstance().Send(LongNumber(currentMail_.id()), ERoleObtainMail)) return;
  // Should the answer be lost, the list says whether the mail is still there.
  ReliableRequestManager::GetInstance().SendReliableEmpty(ERoleMail, ERoleMail, 10);
  NewbieGuideManager::GetInstance().TriggerEvent(GuideStep::ClaimMail);
  Hide();
}

}  // namespace game
