#pragma once

#include "proto/web_records.h"
#include "server/base/world.h"

namespace game::server {

// Nobody can ask a store here, so all receipts count as false. For a test all are good.
struct Receipts {
  bool areGood = false;
};

// What was paid for with real money. The same receipt gives nothing twice.
ResponseData CheckApplePayment(World& world, const ApplePayData& payment);
ResponseData CheckGooglePayment(World& world, const GooglePayment& payment);

}  // namespace game::server
