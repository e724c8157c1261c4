/*
 * Turns a paid order into gems or auto-use cards for one role. Both stores' checks boil their
 * message down to account, role, product and an order key and pass these to Deliver, which has
 * Give hand out the goods and remembers the key in a note of the world.
 */
#include "server/trade/purchases.h"

#include <set>

#include "engine/text/numbers.h"
#include "server/base/notes.h"
#include "server/hero/cards.h"
#include "server/hero/inventory.h"

namespace game::server {

namespace {

struct Orders {
  static constexpr char kName[] = "orders";
  std::set<std::string> delivered;
  FIELDS(delivered)
};

// The name of a product tells what it gives: "gems_320", "auto_use_30".
bool Give(World& world, Role& role, std::string_view product) {
  // The last underscore is the cut: "auto_use_30" becomes "auto_use" and 30.
  const std::size_t cut = product.rfind('_');
  if (cut == std::string_view::npos) return false;
  const int count = engine::ParseInt(product.substr(cut + 1)).value_or(0);
  const std::string_view kind = product.substr(0, cut);
  if (count < 1) return false;
  if (kind == "gems") {
    GiveGems(world, role, count);
  } else if (kind == "auto_use") {
    GiveCard(world, role, Card::kAutoUse, count);
  } else {
    return false;
  }
  return true;
}

ResponseData Deliver(World& world, std::int64_t accountId, std::int64_t roleId,
                     std::string_view product, const std::string& order) {
  Role* role = world.FindRole(roleId);
  if (!role || role->accountId != accountId || accountId == 0) return {401, {}};
  std::set<std::string>& delivered = NoteOf<Orders>(world).delivered;
  // Asked before the receipt is judged, so a repeated order is answered as a success and gives
  // nothing.
  if (delivered.contains(order)) return {200, {}};
  if (!NoteOf<Receipts>(world).areGood) return {403, {}};
  if (!Give(world, *role, product)) return {400, {}};
  // Entered only after Give has succeeded: a product it refuses leaves the order open.
  delivered.insert(order);
  return {200, {}};
}

}  // namespace

// The receipt is the product and the number of the order, such as "gems_320 7".
ResponseData CheckApplePayment(World& world, const ApplePayData& payment) {
  const std::string_view receipt = payment.receipt;
  // Without a space the whole receipt is the product.
  return Deliver(world, payment.accountId, payment.roleId, receipt.substr(0, receipt.find(' ')),
                 payment.receipt);
}

ResponseData CheckGooglePayment(World& world, const GooglePayment& payment) {
  return Deliver(world, payment.accountId, payment.roleId, payment.productId, payment.orderID);
}

}  // namespace game::server
