/*
 * Registers the payment wait dialog, the gem store and its rows, so that view files can use them.
 */
#include "screens/store/register.h"

#include "base/read_values.h"
#include "engine/data/views.h"
#include "screens/store/gem_store.h"
#include "screens/store/payment_wait.h"

namespace game {

void RegisterStore(engine::Views& views) {
  views.Register<PayRequireDialog>();
  views.Register<GemStoreDialog>();
  views.Register<GemStoreItemView>();
}

}  // namespace game
