#include "screens/guild/donation.h"

#include "net/api_client.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"

namespace game {

void GuildDonateDialog::InitDialog() {
  enum Kind { kSoulStones = 1, kGems };
  const auto donate = [](Kind kind) {
    HttpApiClient::GetInstance().SendServerMessage(Number(kind), EGuildDonate);
  };
  btDonateSoulStone->on_click.Add([donate] { donate(kSoulStones); });
  btDonateGem->on_click.Add([donate] { donate(kGems); });
}

}  // namespace game
