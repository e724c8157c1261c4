/*
 * Sends a gift to every role on the server and lets each player collect it from the mailbox.
 * ClaimAll empties the box row by row, first for the welcome mail and then for the gift, so that
 * the gems counted in between belong to the gift alone.
 */
#include "server/hero/mail.h"

#include <gtest/gtest.h>

#include "evening/together/evening.h"
#include "screens/social/mail_dialog.h"
#include "screens/social/mail_panel.h"
#include "stores/inventory.h"

namespace game {
namespace {

// Each row of the mailbox in turn, until it is empty.
void ClaimAll(Guest& guest) {
  const InGamePanel& hud = guest.Find<InGamePanel>();
  const MailPanel& mails = guest.Find<MailPanel>();
  const UiMailAdapter& list = *mails.uiMailAdapter;
  guest.Tap(*hud.btOpenMail);
  // The list is filled only after the panel has opened; without this wait the loop would end at
  // once.
  guest.Await([&] { return !list.datas.empty(); });
  while (!list.datas.empty()) {
    const std::size_t before = list.datas.size();
    guest.Steps(2);
    guest.Tap(*list.GetRecyclerView().object().FindBelow<UiMailListItem>()->btClick);
    guest.Steps(2);
    guest.Tap(*MailDialog::GetInstance().btClick);
    // One mail must be gone before the next tap, or the same row could be tapped twice.
    guest.Await([&] { return list.datas.size() < before; });
  }
  guest.Tap(*mails.btClose);
}

using Mail = Evening;

TEST_F(Mail, BringsItsGiftOnceToEverybody) {
  together.All(&ClaimAll);  // the welcome
  together.Serve([](GameServer& server) {
    server.With([](server::World& world) {
      proto::RoleMailValue mail;
      mail.set_mailtitle("A gift");
      mail.set_gem(70);
      for (auto& [id, role] : world.roles) server::SendMail(world, role, mail);
    });
  });
  together.All([](Guest& guest) {
    const auto count = [] { return InventoryManager::GetInstance().roleInventoryData().gem(); };
    const auto before = count();
    ClaimAll(guest);
    guest.Await([&] { return count() != before; });
    // A gift that was credited a second time would show within these steps, and the sum would no
    // longer be 70 more.
    guest.Steps(50);
    EXPECT_EQ(count(), before + 70);
  });
}

}  // namespace
}  // namespace game
