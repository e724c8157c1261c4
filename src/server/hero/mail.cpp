/*
 * Keeps a role's mails in a note and hands over what is in them on request. Storing a mail sends
 * nothing to the client: it sees the box when it asks for it, and again after a claim. Rewards
 * without room and redeemed gift codes both end up as mails here. Titles serve as keys for finding
 * the welcome mail and the gathered rewards, so they are translated only in the copy that goes
 * out. Inserting or erasing a mail moves the others, so no iterator into the box may be kept
 * across it.
 */
#include "server/hero/mail.h"

#include <algorithm>
#include <set>

#include "core/data/item_template.h"
#include "core/data_file.h"
#include "engine/data/fields.h"
#include "engine/text/format.h"
#include "engine/text/texts.h"
#include "server/base/news.h"
#include "server/base/notes.h"
#include "server/hero/cards.h"
#include "server/hero/inventory.h"

namespace game::server {

namespace {

constexpr std::int64_t kMonth = 30 * 86'400;  // seconds

// Titles are kept as keys of the words, and told in the language that is spoken by then.
constexpr const char* kRewards = "奖励";
constexpr const char* kWelcome = "欢迎";

// `hasBegun` outlives the welcome mail itself, so that claiming or losing that mail does not bring
// a second one.
struct Mailbox {
  static constexpr char kName[] = "mailbox";
  bool hasBegun = false;
  std::vector<proto::RoleMailValue> mails;  // the newest first
  FIELDS(hasBegun, mails)
};

// What a code brings, once for an account.
struct GiftCode {
  std::string code;
  int soulStones = 0;
  int gems = 0;
  int traderDays = 0;  // with the trader's card

  FIELDS(code, soulStones, gems, traderDays)
};

std::vector<GiftCode> GiftCodes() {
  return ReadDataFile<std::vector<GiftCode>>("gift_codes");
}

// Holds codes as the data file spells them, so a code typed in other capitals still counts as
// used.
struct UsedCodes {
  static constexpr char kName[] = "used_codes";
  std::set<std::string> codes;
  FIELDS(codes)
};

// When the player last heard that something went to his mail.
struct LastMailed {
  std::int64_t at = 0;
};

// When the role has claimed its welcome, which names the first code.
struct WelcomeClaimed {
  std::int64_t at = 0;
};

struct LastCode {
  std::string code;
  std::int64_t at = 0;
};

// Where it is to be typed; nothing once the account has used it.
std::string FirstCode(Player player) {
  // The local copy keeps `first` alive until the text has been put together.
  const std::vector<GiftCode> codes = GiftCodes();
  if (codes.empty()) return {};
  const std::string& first = codes.front().code;
  if (NoteOf<UsedCodes>(player.account).codes.contains(first)) return {};
  const Client& client = player.client;
  return engine::Format("{0} > {1}: {2}", client.Word("设置"), client.Word("礼包码"), first);
}

void SendMailbox(Player player) {
  Mailbox& box = NoteOf<Mailbox>(player.role);
  // Expiry dates are in seconds and are scaled to the unit of DeviceTime(). A mail whose date is
  // exactly now still stays; older ones are gone for good, with whatever was left in them.
  std::erase_if(box.mails, [&](const auto& mail) {
    return mail.expiredate() * kSecond < player.world.DeviceTime();
  });
  proto::RoleMail all;
  all.set_mailcount(static_cast<int>(box.mails.size()));
  all.mutable_rolemailvalues()->Add(box.mails.begin(), box.mails.end());
  for (proto::RoleMailValue& mail : *all.mutable_rolemailvalues()) {
    // Compared before the title is translated below, since afterwards it would no longer match the
    // key. The code is added at sending time, so it disappears from the mail once the account has
    // used it.
    if (mail.mailtitle() == kWelcome) {
      const std::string code = FirstCode(player);
      mail.set_mailcontent(code.empty() ? "(^_^)/" : "(^_^)/\n" + code);
    }
    mail.set_mailtitle(player.client.Word(mail.mailtitle()));
  }
  player.client.Send(ERoleMail, all);
}

void OnMailbox(Player player) {
  Mailbox& box = NoteOf<Mailbox>(player.role);
  if (!box.hasBegun) {
    // The first look into the mailbox creates the welcome mail, which then goes out with the rest
    // at the end.
    box.hasBegun = true;
    proto::RoleMailValue welcome;
    welcome.set_mailtitle(kWelcome);
    welcome.set_spritestones(200);
    proto::RoleMailItemValue& potion = *welcome.add_rolemailitemvalue();
    potion.set_itemtype(static_cast<int>(ItemType::Item));
    potion.set_itemindex(5);
    potion.set_itemnum(5);
    SendMail(player.world, player.role, welcome);
  }
  SendMailbox(player);
}

const ItemTemplate* KindOf(const World& world, const proto::RoleMailItemValue& item) {
  proto::ItemData entry;
  entry.set_itemtype(item.itemtype());
  entry.set_itemindex(item.itemindex());
  return TemplateOf(world, entry);
}

// In the chat, while its player may not have read it: the mail is gone.
void TellFirstCode(Player player) {
  constexpr std::int64_t kMayBeLost = 60 * kSecond;
  if (player.world.Now() - NoteOf<WelcomeClaimed>(player.role).at > kMayBeLost) return;
  const std::string code = FirstCode(player);
  if (!code.empty()) player.client.Announce(code);
}

// What finds no room in the bag stays in the mail.
void OnClaim(Player player, const proto::Int64Data& id) {
  World& world = player.world;
  Role& role = player.role;
  auto& mails = NoteOf<Mailbox>(role).mails;
  const auto found =
      std::ranges::find(mails, id.value(), [](const auto& mail) { return mail.id(); });
  // Happens when the mail has expired or was claimed before. Sending the box again brings the
  // client's list up to date.
  if (found == mails.end()) {
    player.client.Tell(Notice::kGone);
    return SendMailbox(player);
  }
  Reward money;
  // Only money goes in here. Without items, GiveReward does not reach KeepByMail, which could
  // insert into `mails` and leave `found` dangling.
  money.exp = found->roleexp();
  money.soulStones = found->spritestones();
  GiveReward(world, role, money);
  GiveGems(world, role, found->gem());
  // The mail may stay because of its items, so what has been paid out is cleared; otherwise the
  // next claim would pay it again.
  found->clear_roleexp();
  found->clear_spritestones();
  found->clear_gem();

  auto& items = *found->mutable_rolemailitemvalue();
  for (proto::RoleMailItemValue& item : items) {
    const ItemTemplate* kind = KindOf(world, item);
    // GiveItem returns what did not fit: if 3 of 5 fit, the mail keeps 2. An item without a
    // template counts as 0 and is dropped below.
    item.set_itemnum(kind ? GiveItem(world, role, *kind, item.itemnum(), item.isbinding()) : 0);
  }
  const auto taken = std::remove_if(items.begin(), items.end(),
                                    [](const auto& item) { return item.itemnum() < 1; });
  items.erase(taken, items.end());
  if (items.empty()) {
    // The title has to be read before the mail is erased. The time is noted first because
    // TellFirstCode looks at it. A welcome that still holds items does not count as claimed.
    if (found->mailtitle() == kWelcome) {
      NoteOf<WelcomeClaimed>(role).at = world.Now();
      TellFirstCode(player);
    }
    mails.erase(found);
  } else {
    player.client.Tell(Notice::kBagFull);
  }
  SendMailbox(player);
}

// The client sends each code ten times at once.
void OnGiftCode(Player player, const proto::StringArrayData& wanted) {
  constexpr std::int64_t kAtOnce = kSecond;
  World& world = player.world;
  if (wanted.values().empty()) return;
  const std::string& code = wanted.values(0);
  LastCode& last = NoteOf<LastCode>(player.role);
  // Of ten equal requests the first is answered and the other nine are dropped silently. They do
  // not renew `last`, so the second counts from the first request.
  if (last.code == code && world.Now() - last.at < kAtOnce) return;
  last = {code, world.Now()};

  const std::vector<GiftCode> codes = GiftCodes();
  const auto known = std::ranges::find_if(codes, [&](const GiftCode& gift) {
    return engine::ToLower(gift.code) == engine::ToLower(code);
  });
  // The order matters: an unknown code ends the test before `known` is dereferenced. The insertion
  // both checks and marks the code, so an account gets it once, whichever of its roles asks.
  if (known == codes.end() || !NoteOf<UsedCodes>(player.account).codes.insert(known->code).second) {
    return player.client.Tell(Notice::kFaultyCode);
  }
  proto::RoleMailValue gift;
  gift.set_mailtitle("礼包");
  gift.set_gem(known->gems);
  gift.set_spritestones(known->soulStones);
  SendMail(world, player.role, gift);
  // The card takes effect directly; only gems and soul stones travel in the mail.
  if (known->traderDays > 0) GiveCard(world, player.role, Card::kShop, known->traderDays);
  player.client.Tell(Notice::kGiftMailed);
}

// Each piece of equipment is news; of everything else the player hears now and then.
void TellMailed(const World& world, Role& role, const ItemTemplate& item) {
  constexpr std::int64_t kBetween = 300 * kSecond;
  std::int64_t& last = NoteOf<LastMailed>(role).at;
  const bool isPiece = TypeOf(item) == ItemType::Equipment;
  // A piece skips the wait but restarts it: after a piece at 0 s, another item at 200 s is silent
  // and one at 300 s is told.
  if (!isPiece && world.Now() - last < kBetween) return;
  last = world.Now();
  SendNews(world, role, Notice::kMailed,
           isPiece ? engine::Format("[eq:{0}]", item.index) : std::string());
}

// Whether a mail with them still lies there.
bool HasKeptRewards(World& world, Role& role) {
  // The exact opposite of the test in SendMailbox, so a mail counts here just as long as it would
  // be kept there.
  return std::ranges::any_of(NoteOf<Mailbox>(role).mails, [&](const auto& mail) {
    return mail.mailtitle() == kRewards && mail.expiredate() * kSecond >= world.DeviceTime();
  });
}

}  // namespace

// Overwrites any id, role and date the caller has set. OnClaim later finds the mail by this id.
void SendMail(World& world, Role& role, proto::RoleMailValue mail) {
  mail.set_id(world.NextNumber());
  mail.set_roleid(role.id());
  mail.set_expiredate(world.DeviceTime() / kSecond + kMonth);
  auto& mails = NoteOf<Mailbox>(role).mails;
  mails.insert(mails.begin(), std::move(mail));
}

void KeepByMail(World& world, Role& role, const Reward::Item& item) {
  auto& mails = NoteOf<Mailbox>(role).mails;
  auto mail = std::ranges::find(mails, kRewards, &proto::RoleMailValue::mailtitle);
  if (mail == mails.end()) {
    proto::RoleMailValue opened;
    opened.set_mailtitle(kRewards);
    SendMail(world, role, opened);
    // SendMail has inserted at the front, which invalidates the old iterator and makes the new
    // mail the first.
    mail = mails.begin();
  }
  // Renewed with each item, so the month counts from the latest one.
  mail->set_expiredate(world.DeviceTime() / kSecond + kMonth);
  TellMailed(world, role, *item.item);

  proto::RoleMailItemValue gift;
  gift.set_itemtype(static_cast<int>(TypeOf(*item.item)));
  gift.set_itemindex(item.item->index.Value());
  gift.set_isbinding(item.isBound);
  gift.set_itemnum(item.count);
  // Bound and unbound items stay apart. With 3 already kept, 2 more of the same kind make one
  // entry of 5.
  for (proto::RoleMailItemValue& kept : *mail->mutable_rolemailitemvalue()) {
    if (kept.itemtype() == gift.itemtype() && kept.itemindex() == gift.itemindex() &&
        kept.isbinding() == gift.isbinding()) {
      return kept.set_itemnum(kept.itemnum() + gift.itemnum());
    }
  }
  *mail->add_rolemailitemvalue() = gift;
}

Topic MailTopic() {
  return {
      .routes = {{ERoleMail, &OnMailbox}, {ERoleObtainMail, &OnClaim}, {EUseCdKey, &OnGiftCode}},
      .news = {{Notice::kMailed, &HasKeptRewards}},
      .welcomeBack = &TellFirstCode,
      .greet = &TellFirstCode};
}

}  // namespace game::server
