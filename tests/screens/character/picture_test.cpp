#include <filesystem>
#include <functional>
#include <memory>
#include <string>

#include "../../ui/whole.h"
#include "core/data/data_store.h"
#include "core/data/job_template.h"
#include "core/data/skill_template.h"
#include "core/text/language.h"
#include "engine/draw/canvas.h"
#include "screens/character/skill_intro.h"
#include "screens/character/skin_dialog.h"
#include "support/test_client.h"

namespace game {
namespace {

class CharacterPictureTest : public testing::Test {
 protected:
  CharacterPictureTest() {
    role->job = 1;
    client.Steps(100);  // past the opening picture
  }

  void ShowSkins() { skins.Show(role, *data.GetJobTemplate(1)); }

  TestClient client;
  const ScriptObjectManager& data = ScriptObjectManager::GetInstance();
  ChangeSkinDialog& skins = ChangeSkinDialog::GetInstance();
  SkillIntroDialog& intro = SkillIntroDialog::GetInstance();
  RoleProfile role = std::make_shared<RoleProfileData>();
};

TEST_F(CharacterPictureTest, AreWholeOnEveryScreenInEveryLanguage) {
  for (const int height : {174, 192, 240}) {
    const auto canvas = engine::Canvas::InMemory(108, height);
    for (int i = 0; i < 8; ++i) {
      LanguageManager::GetInstance().SetLanguageType(static_cast<LanguageType>(i));
      ShowSkins();
      client.Step();
      ExpectWhole(skins.object());
      for (const ChangeSkinItem* row : {skins.listContent->child(1).Find<ChangeSkinItem>(),
                                        skins.listContent->child(2).Find<ChangeSkinItem>()}) {
        ExpectWhole(row->object());
      }
      skins.Hide();
      for (int skill = 1; skill <= 14; ++skill) {
        SCOPED_TRACE(testing::Message()
                     << "height " << height << "0, language " << i << ", skill " << skill);
        intro.Show(data.GetSkillTemplate(skill), 3);
        client.Step();
        ExpectWhole(intro.object());
      }
      intro.Hide();
    }
  }
}

// For the eye, in build/pictures.
TEST_F(CharacterPictureTest, Dialogs) {
  const auto canvas = engine::Canvas::InMemory(1080, 1920);
  std::filesystem::create_directories("build/pictures");
  for (const auto& [language, end] :
       {std::pair(LanguageType::CN, "_cn"), std::pair(LanguageType::EN, "_en")}) {
    LanguageManager::GetInstance().SetLanguageType(language);
    const auto save = [&](const std::string& name) {
      client.Steps(2);
      canvas->SavePicture("build/pictures/" + name + end + ".png");
    };
    ShowSkins();
    save("skins");
    skins.Hide();
    intro.Show(data.GetSkillTemplate(8), 2);
    save("skill_intro");
    intro.Hide();
  }
}

}  // namespace
}  // namespace game
