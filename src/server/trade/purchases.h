#pragma once

#include "proto/web_records.h"
#include "server/base/world.h"

namespace game::server {

// What was paid for with real money. Nobody can ask a store here, so every receipt counts as good;
// the same one gives nothing twice.
ResponseData CheckApplePayment(World& world, const ApplePayData& payment);
ResponseData CheckGooglePayment(World& world, const GooglePayment& payment);

}  // namespace game::server
