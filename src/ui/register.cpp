/*
 * Registers the component types of the shared interface with the Views object that the caller
 * hands in, one call for each type. Nothing is created or kept here. A new component needs both
 * its include and its own Register line.
 */
#include "ui/register.h"

#include "base/read_values.h"
#include "engine/data/views.h"
#include "ui/confirm_dialog.h"
#include "ui/count_badge.h"
#include "ui/dialog_start.h"
#include "ui/item_cell.h"
#include "ui/list_state.h"
#include "ui/long_touch_button.h"
#include "ui/notice_dialog.h"
#include "ui/obtain_notice.h"
#include "ui/price.h"
#include "ui/reading_dialogs.h"
#include "ui/recycler_view.h"
#include "ui/reward_row.h"
#include "ui/rise.h"
#include "ui/scene_curtain.h"
#include "ui/screen_fit.h"
#include "ui/sort_button.h"
#include "ui/top_stack.h"

namespace game {

// Belongs before the loading of any view file that uses one of these types, since it is this call
// that makes them known.
void RegisterSharedUi(engine::Views& views) {
  views.Register<DialogIniter>();
  views.Register<Rise>();
  views.Register<MyButton>();
  views.Register<ItemCell>();
  views.Register<Price>();
  views.Register<CountBadge>();
  views.Register<ListState>();
  views.Register<RecyclerView>();
  // The entries of the sort list are components with fields of their own, so they are registered
  // beside the button that makes them from a template.
  views.Register<UiExSortType>();
  views.Register<UiSortButton>();
  views.Register<UiBossRewardsItem>();
  views.Register<ConfirmDialog>();
  views.Register<WaringConfirmDialog>();
  views.Register<RequestTextDialog>();
  views.Register<ObtainDialog>();
  views.Register<ObtainDialogItem>();
  views.Register<AnnouncementDialog>();
  views.Register<UserAgreementDialog>();
  views.Register<TopStack>();
  views.Register<UiSwitchScene>();
  views.Register<ScreenFitModule>();
  views.Register<ScreenFit>();
  views.Register<KeepsWidth>();
  views.Register<RaisesCamera>();
}

}  // namespace game
