/*
 * Founds a guild from a typed name against a fee in soul stones. The purse decides whether the
 * button can be pressed; a click checks the name, asks the player to confirm, and only then sends
 * the order.
 */
#include "screens/guild/guild_creation.h"

#include <string>

#include "core/rules.h"
#include "core/text/language.h"
#include "engine/text/format.h"
#include "engine/text/markup.h"
#include "engine/text/texts.h"
#include "net/orders.h"
#include "proto/game_data.pb.h"
#include "proto/message_ids.h"
#include "stores/inventory.h"
#include "ui/confirm_dialog.h"
#include "ui/notice_dialog.h"

namespace game {

void GuildCreateDialog::SetupDialog() {
  btCreate->on_click.Add({this, &GuildCreateDialog::OnCreateClick});
  InventoryManager::GetInstance().AddInventoryDataListener(
      {this, &GuildCreateDialog::RefreshPurse});
}

void GuildCreateDialog::Show() {
  BaseDialog::Show();
  // Drawn again at each opening, so that the fee and the button are right even if the inventory
  // has reported nothing since.
  RefreshPurse();
}

void GuildCreateDialog::RefreshPurse() {
  const std::int64_t held = InventoryManager::GetInstance().GetSoulStones();
  txStones->SetText(engine::Format("{0:N0}", held));
  txFee->SetStones(kGuildFee, held >= kGuildFee);
  btCreate->SetInteractable(held >= kGuildFee);
}

void GuildCreateDialog::OnCreateClick() {
  const std::string name = engine::WithoutSpaces(inputGuildName->text());
  // Counts UTF-16 units, not the bytes of the string: a common Chinese character is 1 here but 3
  // bytes in UTF-8, and most emoji are 2. Both limits are themselves allowed.
  const std::size_t length = engine::Utf16Length(name);
  const auto refuse = [](Notice why) { RequestTextDialog::GetInstance().ShowFixedMsg(why); };
  if (length < kShortestGuildName) return refuse(Notice::kGuildNameTooShort);
  if (length > kLongestGuildName) return refuse(Notice::kGuildNameTooLong);
  // Tested before the question, so the player isn't asked to confirm an order that has to wait.
  if (OrderManager::GetInstance().MustWait(ECreateGuild)) return;
  Ask(engine::Format("{0} [{1}]\n<color=#59C134>{2}:{3:N0}<sprite=20></color>", Word("即将创建"),
                     engine::Inert(name), Word("费用"), kGuildFee),
      [this, name] {
        proto::StringArrayData names;
        names.add_values(name);
        if (OrderManager::GetInstance().Send(names, ECreateGuild)) Hide();
      });
}

}  // namespace game
