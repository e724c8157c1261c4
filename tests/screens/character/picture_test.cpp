/*
 * Takes pictures of the skin dialog and of three skill introductions, using templates from the
 * game's own data. It needs no server, as the role is made by hand.
 */
#include <memory>

#include "core/data/data_store.h"
#include "core/data/job_template.h"
#include "core/data/skill_template.h"
#include "screens/character/skill_intro.h"
#include "screens/character/skin_dialog.h"
#include "support/see.h"
#include "support/test_client.h"

namespace game {
namespace {

TEST(CharacterPictures, AreWhole) {
  TestClient client;
  client.Steps(100);  // past the opening picture
  const ScriptObjectManager& data = ScriptObjectManager::GetInstance();
  const RoleProfile role = std::make_shared<RoleProfileData>();
  role->job = 1;
  ChangeSkinDialog& skins = ChangeSkinDialog::GetInstance();
  See("skins", skins, [&] { skins.Show(role, *data.GetJobTemplate(1), 1280); });
  // Hidden first, so that it doesn't stay in the pictures that follow.
  skins.Hide();
  SkillIntroDialog& intro = SkillIntroDialog::GetInstance();
  for (const int skill : {2, 8, 10}) {
    // Each skill is shown at level 3.
    See("skill_intro_" + std::to_string(skill), intro,
        [&] { intro.Show(data.GetSkillTemplate(skill), 3); });
  }
}

}  // namespace
}  // namespace game
