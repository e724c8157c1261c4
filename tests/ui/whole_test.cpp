/*
 * Opens several text-heavy views at once with the same long message, for each of three screen
 * heights and eight languages, steps one frame and lets ExpectWhole walk down from every top
 * object of the scene.
 */
#include "whole.h"

#include "engine/draw/canvas.h"
#include "ui/confirm_dialog.h"
#include "ui/notice_dialog.h"
#include "ui/obtain_notice.h"
#include "ui/reading_dialogs.h"
#include "ui_test.h"

namespace game {
namespace {

TEST_F(UiTest, IsWholeOnEveryScreenInEveryLanguage) {
  LanguageManager& language = LanguageManager::GetInstance();
  for (const int height : {174, 192, 240}) {
    const auto canvas = engine::Canvas::InMemory(108, height);
    for (int i = 0; i < 8; ++i) {
      // The literal 0 after the height makes 174 read as 1740 in the trace.
      SCOPED_TRACE(testing::Message() << "height " << height << "0, language " << i);
      language.SetLanguageType(static_cast<LanguageType>(i));
      const std::string text(language.GetWord("无法连接服务器,请检查网络设置"));

      Open<ConfirmDialog>().SetTitle(text).SetContent(text).AddOkButton([] {}, 60000).Show();
      Open<RequestTextDialog>().Show(text, 1);
      ObtainDialog::GetInstance().Create(text, {}, ObtainIconType::None);
      Open<AnnouncementDialog>().Show(language.GetWord("公告"), text);
      Open<UserAgreementDialog>().Show();
      runtime.Step();
      // The step above must come first, so that the views are measured after a frame has run.
      for (const auto& view : runtime.scene.tops()) ExpectWhole(*view);
      ConfirmDialog::GetInstance().Hide();
      Seconds(2);  // until the lines have gone
    }
  }
}

}  // namespace
}  // namespace game
