#pragma once

#include "ui/base_dialog.h"

namespace game {

// Stays on screen while the player pays with real money. Whoever started the purchase hides it as
// soon as the store answers.
class PayRequireDialog : public BaseDialog<PayRequireDialog> {};

}  // namespace game
