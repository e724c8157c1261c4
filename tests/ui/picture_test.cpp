#include <filesystem>
#include <memory>

#include "engine/draw/canvas.h"
#include "ui/confirm_dialog.h"
#include "ui/notice_dialog.h"
#include "ui/obtain_notice.h"
#include "ui_test.h"

namespace game {
namespace {

// For the eye: how a player sees notices and questions, in build/pictures.
class PictureTest : public UiTest, public testing::WithParamInterface<LanguageType> {
 protected:
  PictureTest() {
    painter.ground = {0.35f, 0.6f, 0.3f, 1};
    LanguageManager::GetInstance().SetLanguageType(GetParam());
  }

  static std::string Word(std::string_view key) {
    return std::string(LanguageManager::GetInstance().GetWord(key));
  }

  void Save(const std::string& name) {
    runtime.Step();
    std::filesystem::create_directories("build/pictures");
    const char* language = GetParam() == LanguageType::CN ? "_cn" : "_en";
    canvas->SavePicture("build/pictures/" + name + language + ".png");
  }

  std::unique_ptr<engine::Canvas> canvas = engine::Canvas::InMemory(1080, 1920);
};

TEST_P(PictureTest, ConfirmDialog) {
  Open<ConfirmDialog>()
      .Create()
      .SetTitle(Word("提示"))
      .SetContent(Word("无法连接服务器,请检查网络设置"))
      .AddOkButton([] {}, 3000)
      .Show();
  Save("confirm_dialog");
}

TEST_P(PictureTest, Notice) {
  Open<RequestTextDialog>().ShowFixedMsg(1);
  Save("notice");
}

TEST_P(PictureTest, ObtainNotice) {
  ObtainDialog& notices = ObtainDialog::GetInstance();
  notices.Create(Word("经验") + " +120", {}, ObtainIconType::Exp);
  notices.Create(Word("宝石") + " +3", {}, ObtainIconType::Gem);
  notices.Create("<color=#63aed4>" + Word("技能") + "</color> +1",
                 engine::Sprite::Named("icon_skill_1"), ObtainIconType::None);
  Save("obtain_notice");
}

INSTANTIATE_TEST_SUITE_P(Languages, PictureTest,
                         testing::Values(LanguageType::CN, LanguageType::EN));

}  // namespace
}  // namespace game
