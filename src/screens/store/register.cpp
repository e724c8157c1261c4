#include "screens/store/register.h"

#include "engine/data/views.h"
#include "screens/store/payment_wait.h"

namespace game {

void RegisterStore(engine::Views& views) {
  views.Register<PayRequireDialog>();
}

}  // namespace game
