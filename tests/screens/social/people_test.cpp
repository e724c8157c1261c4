/*
 * Covers mail, friends, gift codes and the black list, partly with a Player who taps through a
 * running server and partly with a TestClient that is fed single messages and asked what it sent.
 * The Player tests check what ends up in the inventory and the lists, also when the line breaks in
 * the middle of a claim. The TestClient tests check the requests themselves: how many go out, with
 * what content, and how late or absent answers are shown.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <functional>
#include <string>
#include <vector>

#include "core/text/language.h"
#include "engine/ui/input.h"
#include "net/connection.h"
#include "net/orders.h"
#include "net/reliable_requests.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "screens/hud/in_game_panel.h"
#include "screens/hud/relation_menu.h"
#include "screens/settings/gift_code.h"
#include "screens/settings/settings_dialog.h"
#include "screens/social/black_list.h"
#include "screens/social/chat_sender.h"
#include "screens/social/friend_panel.h"
#include "screens/social/mail_dialog.h"
#include "screens/social/mail_panel.h"
#include "server/hero/mail.h"
#include "stores/friends.h"
#include "stores/inventory.h"
#include "support/bad_line.h"
#include "support/player.h"
#include "support/see.h"
#include "support/test_client.h"
#include "ui/confirm_dialog.h"
#include "ui/notice_dialog.h"

namespace game {
namespace {

// Counts only rows that are shown, since a list may keep hidden ones. With the children hidden,
// shown, shown, place 1 is the third child. Too few shown rows throw, so a row that may come later
// has to be awaited first.
template <class Row>
Row& RowOf(const engine::Object& list, std::size_t place) {
  std::size_t shown = 0;
  for (std::size_t i = 0; i < list.child_count(); ++i) {
    if (list.child(i).shown() && shown++ == place) return *list.child(i).Find<Row>();
  }
  throw engine::MissingObject("the list has no row " + std::to_string(place));
}

// This is the client's own count, so it changes only when the server's news has arrived.
std::int64_t SoulStones() {
  return InventoryManager::GetInstance().roleInventoryData().spritestones();
}

TEST(Mail, BringsEachGiftOnce) {
  Player player;
  InGamePanel& hud = player.EnterWorld();
  player.Tap(*hud.btSettings);
  player.Steps(2);
  player.Tap(*player.Find<SettingsDialog>().btOpenCDKey);
  player.Steps(2);
  UseCdKeyDialog& code = UseCdKeyDialog::GetInstance();
  See("gift_code", code);
  // Set before the mails are read, as the titles below are expected in Italian.
  LanguageManager::GetInstance().SetLanguageType(LanguageType::IT);
  player.Tap(*code.inputCdKey);
  player.Type("SPRING 26");
  player.Tap(*code.btDone);
  player.Tap(*player.Find<SettingsDialog>().btClose);

  player.Tap(*hud.btOpenMail);
  const MailPanel& mails = player.Find<MailPanel>();
  player.Await([&] { return mails.uiMailAdapter->datas.size() == 2; });  // and the welcome
  EXPECT_EQ(mails.uiMailAdapter->datas.front().mailtitle(), "Ti diamo il benvenuto");
  EXPECT_EQ(mails.uiMailAdapter->datas.back().mailtitle(), "Regalo");
  player.Steps(2);
  See("mails", mails, [&] { mails.uiMailAdapter->NotifyDataChanged(); });
  const std::int64_t gift = mails.uiMailAdapter->datas.back().spritestones();
  const std::int64_t before = SoulStones();
  MailDialog& mail = MailDialog::GetInstance();
  // This mail exists only for the picture: it goes straight to the dialog, and the real gift is
  // shown in its place before anything is claimed.
  proto::RoleMailValue full;  // as long as they come
  full.set_mailtitle("击杀奖励(Rewards)");
  for (int i = 0; i < 12; ++i) full.mutable_mailcontent()->append("The boss is down, well done! ");
  for (const int item : {5, 7, 20, 577}) {
    proto::RoleMailItemValue& gift = *full.add_rolemailitemvalue();
    gift.set_itemtype(1);
    gift.set_itemindex(item);
    gift.set_itemnum(3);
    gift.set_isbinding(true);
  }
  full.set_spritestones(1'234'567);
  full.set_gem(100);
  full.set_roleexp(4000);
  See("mail", mail, [&] { mail.Show(full); });
  mail.Show(mails.uiMailAdapter->datas.back());
  player.Steps(2);
  player.Tap(*mail.btClick);
  player.Await([&] { return mails.uiMailAdapter->datas.size() == 1; });
  // Whole division drops small extras: with a gift of 1000, a gain of 1030 still gives 1, while a
  // gift paid twice gives 2 and a missing one 0.
  EXPECT_EQ((SoulStones() - before) / gift, 1);  // a monster may fall meanwhile

  // What finds no room in the bag stays in its mail.
  const auto claim = [&](int slots) {
    // Both kinds of slots change on the server, for every role. With 0 the claim must leave the
    // mail in the list; with 20 the same mail can be claimed after all.
    player.server.With([slots](server::World& world) {
      for (auto& [id, role] : world.roles) {
        role.data.mutable_roleinventorydata()->set_itemslot(slots);
        role.data.mutable_roleinventorydata()->set_supplyslot(slots);
      }
    });
    mail.Show(mails.uiMailAdapter->datas.back());
    player.Steps(2);
    player.Tap(*mail.btClick);
  };
  claim(0);
  // Time for a wrong removal to show itself, as there is no event to wait for when nothing should
  // happen.
  player.Steps(30);
  EXPECT_EQ(mails.uiMailAdapter->datas.size(), 1u);
  claim(20);
  player.Await([&] { return mails.uiMailAdapter->datas.empty(); });
}

TEST(Mail, IsClaimedOnceThoughTheLineBreaks) {
  constexpr int kGift = 100'000;  // more than all monsters leave meanwhile
  BadLine line;
  Player player([&] { line.StepBetween(GameManager::config()); });
  player.EnterWorld();
  MailPanel& mails = player.Find<MailPanel>();
  MailDialog& mail = MailDialog::GetInstance();
  const RequestTextDialog& notice = RequestTextDialog::GetInstance();
  // Does two things: it tells whether the gift is still in the list and, if so, shows it in the
  // dialog ready for a tap. The gift is known by its exact amount, so the welcome mail is left
  // alone.
  const auto open = [&] {
    const auto& all = mails.uiMailAdapter->datas;
    const auto gift = std::ranges::find(all, kGift, &proto::RoleMailValue::spritestones);
    if (gift != all.end()) mail.Show(*gift);
    return gift != all.end();
  };
  // Settled means connected, with no order waiting and no mail request still to be repeated.
  // Looking at the list sooner could take a claim under way for a failed one.
  const auto await_answers = [&] {
    player.AwaitLong([] {
      return TcpSocketClient::GetInstance().IsConnected() &&
             !OrderManager::GetInstance().AskedAt() &&
             !ReliableRequestManager::GetInstance().IsPending(ERoleMail);
    });
  };
  // Sends one gift, starts the trouble just before the tap and waits until things have settled. If
  // the mail is still there he claims it a second time; in the end the gift must have been paid
  // exactly once, whichever attempt succeeded.
  const auto claim = [&](const std::function<void()>& trouble) {
    // Read before the gift is sent, so that the difference below covers the whole claim.
    const std::int64_t before = SoulStones();
    player.server.With([](server::World& world) {
      proto::RoleMailValue gift;
      gift.set_spritestones(kGift);
      server::SendMail(world, world.roles.at(world.lastRoleId), gift);
    });
    mails.Show();
    player.Await(open);
    player.AwaitLong([&] { return !notice.object().shown(); });  // of the last time
    trouble();
    player.Tap(*mail.btClick);
    player.AwaitLong([&] { return notice.object().shown(); });  // he is told in any case
    // Ends the absence of the first claim; without it await_answers could not see a connection
    // again.
    line.SetAway(false);
    await_answers();
    if (open()) player.Tap(*mail.btClick);
    await_answers();
    EXPECT_EQ((SoulStones() - before) / kGift, 1);
    EXPECT_FALSE(open());
  };
  // Here the client already knows that it is offline when he taps.
  claim([&] {
    line.SetAway(true);
    player.AwaitLong([] { return !TcpSocketClient::GetInstance().IsConnected(); });
  });
  // Here the line is whole at the tap and breaks 1, 2 or 3 messages later, so the claim is
  // interrupted at different points.
  for (const int messages : {1, 2, 3}) claim([&] { line.CutAfter(messages); });
}

TEST(Friends, CanBeAskedLeftAndBlocked) {
  Player player;
  player.EnterWorld();
  FriendPanel& friends = player.Find<FriendPanel>();
  friends.Show();
  player.Await([&] { return friends.txPageText->text() == "1/1"; });
  player.Steps(2);
  FriendManager& store = FriendManager::GetInstance();
  const proto::FriendListData page = store.pages().begin()->second;
  See("friends", friends, [&] {
    proto::FriendListData later = page;
    // Index 1 is the second friend, so the page needs at least two; the picture then has one of
    // them offline.
    later.mutable_friendvalues(1)->set_isonline(false);
    store.OnFriendListData(later);
  });
  store.OnFriendListData(page);
  const engine::Object& list = *friends.listParent;
  FriendActionDialog& actions = FriendActionDialog::GetInstance();
  player.runtime.on_drawing.Add([&store] {  // the page comes again at every step of a tap
    // A copy, so that the store isn't given a reference into the very pages it is about to update.
    const proto::FriendListData page = store.pages().begin()->second;
    store.OnFriendListData(page);
  });
  const auto choose = [&] {
    player.Tap(*RowOf<UiFriendItem>(list, 0).btClick);
    EXPECT_TRUE(actions.object().shown());
  };
  choose();
  See("friend_actions", actions);
  player.Tap(*actions.btPrivate);
  EXPECT_FALSE(friends.object().shown());  // or it would cover the chat
  friends.Show();
  player.Steps(2);
  choose();
  const std::string name = RowOf<UiFriendItem>(list, 0).txRoleName->text();
  player.Tap(*actions.btRemove);
  // The name is compared because the next friend moves up into row 0.
  player.Await([&] { return RowOf<UiFriendItem>(list, 0).txRoleName->text() != name; });

  proto::RoleChatData line;
  line.set_roleid(player.server.With([](auto& world) { return world.roles.begin()->first; }));
  line.set_chatname("Willow");
  // A huge size tag and a line break, as a player might send them, to see what they do to the
  // dialog.
  line.set_chatmsg("<size=20000>Selling a sword\nvery cheap");
  UnKnowRoleDialog& sender = UnKnowRoleDialog::GetInstance();
  See("chat_sender", sender, [&] { sender.Show(line); });
  player.Tap(*sender.btAddBlackList);
  ConfirmDialog& question = ConfirmDialog::GetInstance();
  player.Await([&] { return question.btOk->usable(); });  // after three seconds
  player.Tap(*question.btOk);
  player.Tap(*friends.btOpenBlackList);
  const BlackListDialog& blocked = BlackListDialog::GetInstance();
  player.Await([&] { return blocked.listParent->child_count() == 1; });
  player.Steps(2);
  See("black_list", blocked);
}

TEST(Friends, ArePagedAsTheServerCounts) {
  TestClient client;
  client.Steps(100);  // past the opening picture
  auto& panel = dynamic_cast<FriendPanel&>(*ChooseRelationDialog::GetInstance().friendPanel);
  panel.Show();
  client.Step();
  const auto receive = [&](int page) {
    proto::FriendListData list;
    list.set_pageindex(page);
    list.set_pagemax(9);
    client.Receive(EGetFriendList, list);
  };
  // Pages count from 1, so a step to the left must not ask for one below that.
  engine::Click(*panel.btLeft);  // there is none before the first
  receive(8);
  // Both clicks come before an answer and ask for 9 and 10. There are only 9 pages; the answer is
  // 9, and the panel takes its place from there.
  engine::Click(*panel.btRight);
  engine::Click(*panel.btRight);
  receive(9);
  EXPECT_EQ(panel.txPageText->text(), "9/9");
  EXPECT_FALSE(panel.btRight->usable());
  engine::Click(*panel.btLeft);
  std::vector<int> asked;
  for (const auto& request : client.Sent<proto::Int32Data>(EGetFriendList)) {
    asked.push_back(request.value());
  }
  // The last request is 8, one before the page received, and not 9, one before the page asked for.
  EXPECT_EQ(asked, (std::vector{0, 1, 9, 10, 8}));
}

TEST(Friends, AreNotMissingWhenTheirPageIs) {
  TestClient client;
  client.Steps(100);  // past the opening picture
  auto& panel = dynamic_cast<FriendPanel&>(*ChooseRelationDialog::GetInstance().friendPanel);
  panel.Show();
  // Steps once before looking, so that the panel has taken in what happened before.
  const auto says = [&](const char* mark) {
    client.Step();
    return panel.loading->object().FindChild(mark)->shown();
  };
  EXPECT_FALSE(says("asking"));  // it would only flash where the answer comes at once
  // The mark for asking is hidden after 1 step and has to be there by the 14th, about a quarter of
  // a second.
  client.Steps(12);
  EXPECT_TRUE(says("asking"));
  client.Steps(60 * 50);  // the server has been asked in vain
  EXPECT_TRUE(says("failed"));
  // No answer isn't the same as no friends, so a failed request must not look like an empty list.
  EXPECT_FALSE(says("empty"));

  proto::FriendListData page;
  page.set_pageindex(1);
  page.set_pagemax(2);
  page.add_friendvalues()->set_rolename("Ann");
  client.Receive(EGetFriendList, page);
  EXPECT_FALSE(says("failed"));
  engine::Click(*panel.btRight);
  client.Steps(12);
  EXPECT_TRUE(says("asking"));  // and Ann is out of sight
  EXPECT_FALSE(panel.listParent->shown());
  client.Steps(60 * 50);
  EXPECT_TRUE(says("failed"));  // rather than show her on another page
}

TEST(GiftCode, IsSentTenTimesWithoutItsBlanks) {
  TestClient client;
  client.Steps(100);  // past the opening picture
  UseCdKeyDialog& dialog = UseCdKeyDialog::GetInstance();
  // Returns everything sent under EUseCdKey so far, not just what this call added.
  const auto sent = [&](const std::string& code) {
    dialog.Show();
    dialog.inputCdKey->SetText(code);
    engine::Click(*dialog.btDone);
    return client.Sent<proto::StringArrayData>(EUseCdKey);
  };
  EXPECT_TRUE(sent(" \n").empty());
  // At 33 characters the code is too long to be sent, and the dialog keeps it for correction.
  EXPECT_TRUE(sent(std::string(33, 'a')).empty());
  EXPECT_TRUE(dialog.object().shown());
  EXPECT_EQ(dialog.inputCdKey->text().size(), 33u);  // perhaps only a letter too many
  const auto copies = sent("Ab 1\n2");
  EXPECT_FALSE(dialog.object().shown());
  ASSERT_EQ(copies.size(), 10u);
  EXPECT_EQ(copies[9].values(0), "Ab12");
  EXPECT_EQ(dialog.inputCdKey->text(), "");
  // Still the 10 copies of the first code; a second batch would make it 20.
  EXPECT_EQ(sent("Cd34").size(), 10u);  // the next one waits for the answer
  EXPECT_EQ(dialog.inputCdKey->text(), "Cd34");
}

TEST(BlackList, FreesNobodyTwice) {
  TestClient client;
  client.Steps(100);  // past the opening picture
  BlackListDialog& blocked = BlackListDialog::GetInstance();
  blocked.Show();
  proto::RoleFriendList list;
  list.add_rolefriendvalues()->set_roleid(5);
  client.Receive(EGetBlackList, list);
  client.Step();
  for (int i = 0; i < 2; ++i) {  // his row stays until the next list
    engine::Click(*RowOf<UiBlackItem>(*blocked.listParent, 0).btClick);
    engine::Click(*ConfirmDialog::GetInstance().btOk);
  }
  // Blocking and freeing use the same message, so the second click has to be held back on the
  // client.
  EXPECT_EQ(client.Sent(EAddBlack).size(), 1u);  // two would block him again
}

TEST(ChatSender, IsBlockedAndFreedByTheSameButton) {
  TestClient client;
  client.Steps(100);
  LanguageManager::GetInstance().SetLanguageType(LanguageType::CN);
  UnKnowRoleDialog& sender = UnKnowRoleDialog::GetInstance();
  proto::RoleChatData line;
  line.set_roleid(5);
  sender.Show(line);
  // The answer carries the role it is about, and one for role 6 must not change what is shown for
  // role 5.
  client.Receive(ECheckBlack, LongNumber(6));  // late, of somebody else
  EXPECT_EQ(sender.txBlack->text(), "屏蔽");
  client.Receive(ECheckBlack, LongNumber(5));
  EXPECT_EQ(sender.txBlack->text(), "已屏蔽");
  engine::Click(*sender.btAddBlackList);
  const ConfirmDialog& question = ConfirmDialog::GetInstance();
  EXPECT_EQ(question.txContent->text(), "确定要取消屏蔽吗?");
  // Freeing can be confirmed at once, while blocking, further down, starts with an OK that isn't
  // usable yet.
  engine::Click(*question.btOk);
  ASSERT_EQ(client.Sent(EAddBlack).size(), 1u);
  client.EndOrder();

  // Showing the line again forgets the earlier answer: until a new ECheckBlack comes, the sender
  // counts as not blocked.
  sender.Show(line);
  engine::Click(*sender.btAddBlackList);
  EXPECT_EQ(question.txContent->text(), "确定要屏蔽吗?");
  EXPECT_FALSE(question.btOk->usable());
}

}  // namespace
}  // namespace game
