/*
 * Enters the component types of the interface in a Views registry, one call for each type. A new
 * type needs its own line here before view files can use it. PointerArea and the row, column and
 * grid groups come with the headers of other components.
 */
#include "engine/ui/register.h"

#include "engine/data/views.h"
#include "engine/ui/box.h"
#include "engine/ui/button.h"
#include "engine/ui/content_height.h"
#include "engine/ui/group.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/slider.h"
#include "engine/ui/text_input.h"
#include "engine/ui/text_plate.h"
#include "engine/ui/toggle.h"
#include "engine/ui/whole_lines.h"

namespace engine {

void RegisterInterface(Views& views) {
  views.Register<Box>();
  views.Register<Image>();
  views.Register<Label>();
  views.Register<TextPlate>();
  views.Register<Button>();
  views.Register<PointerArea>();
  views.Register<Toggle>();
  views.Register<ToggleGroup>();
  views.Register<Slider>();
  views.Register<TextInput>();
  views.Register<ScrollView>();
  views.Register<ContentHeight>();
  views.Register<WholeLines>();
  views.Register<RowGroup>();
  views.Register<ColumnGroup>();
  views.Register<GridGroup>();
}

}  // namespace engine
