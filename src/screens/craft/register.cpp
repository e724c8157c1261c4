/*
 * Registers the crafting and artifact screens with engine::Views, along with the list adapter and
 * the row and cell components they use; a further component type for these screens needs its own
 * line in RegisterCraft.
 */
#include "screens/craft/register.h"

#include "base/read_values.h"
#include "engine/data/views.h"
#include "screens/craft/artifact_detail.h"
#include "screens/craft/artifact_list.h"
#include "screens/craft/craft_dialog.h"
#include "screens/craft/craft_panel.h"

namespace game {

void RegisterCraft(engine::Views& views) {
  views.Register<CraftPanel>();
  views.Register<UiCraftAdapter>();
  views.Register<UiCraftBoxItem>();
  views.Register<CraftDialog>();
  views.Register<UiCraftItem>();
  views.Register<ArtifactDialog>();
  views.Register<UiArtifactItem>();
  views.Register<ArtifactInfoDialog>();
  views.Register<UiArtifactRow>();
  views.Register<UIArtifactMaterialItem>();
}

}  // namespace game
