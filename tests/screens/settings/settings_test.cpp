/*
 * Checks that settings act at once, are stored when the dialog or the game closes, and are read
 * back at the next start. The later tests cover the choice of a language and the deletion of an
 * account, which needs a delayed confirmation and the server's consent. Most texts are compared
 * literally, so the tests that do so choose Chinese first. Stored values are prepared in the
 * callback given to TestClient, so that they are there when the dialog is first used.
 */
#include <gtest/gtest.h>

#include <string>

#include "core/text/language.h"
#include "engine/draw/camera.h"
#include "engine/ui/input.h"
#include "proto/default_data.pb.h"
#include "proto/frames.h"
#include "screens/settings/language_dialog.h"
#include "screens/settings/settings_dialog.h"
#include "support/test_client.h"
#include "ui/confirm_dialog.h"
#include "ui/notice_dialog.h"
#include "ui/screen_fit.h"

namespace game {
namespace {

using engine::Click;

float CameraSize() {
  return ScreenFit::GetInstance().object().Find<engine::Camera>()->size;
}

void SpeakChinese() {
  LanguageManager::GetInstance().SetLanguageType(LanguageType::CN);
}

TEST(Settings, TakeEffectAtOnceAndAreStoredOnClosing) {
  TestClient client;
  SpeakChinese();
  SettingsDialog& dialog = SettingsDialog::GetInstance();
  dialog.Show();
  EXPECT_EQ(dialog.iconMusicAudio->sprite(), dialog.iconMusicCloseAudio);
  dialog.musicAudio->SetValue(0.5f);
  EXPECT_EQ(dialog.iconMusicAudio->sprite(), dialog.iconMusicOpenAudio);

  EXPECT_EQ(dialog.txFrameRate->text(), "FPS: 60");
  // Five rates in a ring, starting from 60: six clicks pass 144, wrap to 30 and end at 90. That is
  // the third choice, stored below as index 2.
  for (const int rate : {90, 120, 144, 30, 60, 90}) {
    Click(*dialog.btFrameRate);
    EXPECT_EQ(client.game().frameRate(), rate);
  }
  EXPECT_EQ(dialog.txViewDistance->text(), "最远");
  const float farthest = CameraSize();
  // Four distances in a ring from the farthest, index 0, to the nearest, index 3. Five clicks go
  // once round and one further, to index 1.
  for (const char* name : {"远", "中", "近", "最远", "远"}) {
    Click(*dialog.btViewDistance);
    EXPECT_EQ(dialog.txViewDistance->text(), name);
  }
  EXPECT_LT(CameraSize(), farthest);

  Click(*dialog.bangsToggle);
  const engine::Object& scene = *dialog.object().parent()->parent();
  for (std::size_t i = 0; i < scene.child_count(); ++i) {
    const std::string& name = scene.child(i).name();
    const bool beforeTheWorld = name == "title" || name == "roles" || name == "creation";
    const auto& screen = *scene.child(i).Find<engine::Box>();
    // The screens used before the world keep their full height. The others lose 90 and move by
    // half of that, 45, which leaves one edge of a centred box in place.
    EXPECT_EQ(screen.size_offset().y, beforeTheWorld ? 0 : -90) << name;
    EXPECT_EQ(screen.position().y, beforeTheWorld ? 0 : -45) << name;
  }

  const engine::Settings& stored = client.settings;
  // The default of -1 comes back, so nothing has been written while the dialog is open.
  EXPECT_EQ(stored.GetInt("frameRate", -1), -1);
  Click(*dialog.btClose);
  EXPECT_FALSE(dialog.object().shown());
  EXPECT_EQ(stored.GetFloat("MusicAudioValue"), 0.5f);
  // A default of -1 tells a stored 0 from a value that was never stored.
  EXPECT_EQ(stored.GetFloat("EffectAudioValue", -1), 0);
  EXPECT_EQ(stored.GetInt("frameRate"), 2);
  EXPECT_EQ(stored.GetInt("viewDistance"), 1);
  EXPECT_EQ(stored.GetInt("bangsToggleValue"), 1);
}

TEST(Settings, AreStoredWhenTheWindowIsClosed) {
  TestClient client;
  SettingsDialog& dialog = SettingsDialog::GetInstance();
  client.Steps(1);
  dialog.Show();
  dialog.musicAudio->SetValue(0.5f);
  // The dialog is still open here, so the value has to be stored by quitting and not by btClose.
  client.runtime.Quit();
  EXPECT_EQ(client.settings.GetFloat("MusicAudioValue"), 0.5f);
}

TEST(Settings, AreThereAgainAfterARestart) {
  TestClient client([] {
    engine::Settings& stored = engine::Settings::Get();
    stored.SetFloat("EffectAudioValue", 0.25f);
    stored.SetInt("frameRate", 7);  // no such choice
    stored.SetInt("viewDistance", 3);
    stored.SetInt("bangsToggleValue", 1);
  });
  SpeakChinese();
  SettingsDialog& dialog = SettingsDialog::GetInstance();
  EXPECT_EQ(dialog.effectAudio->value(), 0.25f);
  EXPECT_EQ(dialog.iconEffectAudio->sprite(), dialog.iconEffectOpenAudio);
  EXPECT_EQ(dialog.txFrameRate->text(), "FPS: 60");
  EXPECT_EQ(dialog.txViewDistance->text(), "近");
  EXPECT_TRUE(dialog.bangsToggle->on());
  // Refreshing again must set the offset and not add to it, or -90 would grow to -180 and beyond.
  for (int i = 0; i < 2; ++i) dialog.Refresh();
  EXPECT_EQ(dialog.bangsFitPanels.at(0)->size_offset().y, -90);
}

TEST(Settings, ALanguageIsPickedByItsOwnName) {
  TestClient client;
  SpeakChinese();
  SettingsDialog& dialog = SettingsDialog::GetInstance();
  UiLanguageDialog& languages = UiLanguageDialog::GetInstance();
  dialog.Show();
  Click(*dialog.btOpenLanguage);
  ASSERT_TRUE(languages.object().shown());
  const engine::Object& list = *languages.parent;
  ASSERT_EQ(list.child_count(), 8u);
  const auto& russian = *list.child(5).Find<UiLanguageItem>();
  EXPECT_EQ(russian.txName->text(), "Русский");

  Click(*russian.btClick);
  EXPECT_FALSE(languages.object().shown());
  EXPECT_EQ(client.settings.GetInt("LanguageType"), 5);
  EXPECT_EQ(dialog.txLanguage->text(), "Русский");
  // The open settings dialog changes its own texts too, without being shown again.
  EXPECT_EQ(dialog.txViewDistance->text(), "Максимум");
}

TEST(Settings, AnAccountIsDeletedOnlyAfterAPause) {
  TestClient client([] { engine::Device::Get().platform = engine::Device::Platform::kIPhone; });
  SpeakChinese();
  int answer = 500;
  // The web status is 200 in either case; success or refusal is the number in the scrambled reply.
  // The handler reads answer anew at each request, so one handler serves both attempts.
  client.server.Answer("//ApiAccountDelete", [&](const TestServer::WebRequest&) {
    proto::Int32Data reply;
    reply.set_value(answer);
    std::string body = reply.SerializeAsString();
    ScramblePayload(body);
    return TestServer::WebAnswer{200, body};
  });
  SettingsDialog& dialog = SettingsDialog::GetInstance();
  WaringConfirmDialog& question = WaringConfirmDialog::GetInstance();
  RequestTextDialog& notice = RequestTextDialog::GetInstance();
  // The OK button has to do nothing after 6 seconds and work after 8, at 50 steps a second. The
  // text is compared as well as the notice's visibility, because a notice from the attempt before
  // may still be open.
  const auto confirm = [&](const std::string& outcome) {
    Click(*dialog.btDeleteAccount);
    client.Steps(6 * 50);
    Click(*question.btOk);
    EXPECT_TRUE(question.object().shown());
    client.Steps(2 * 50);
    Click(*question.btOk);
    client.WaitFor([&] { return notice.object().shown() && notice.txMsg->text() == outcome; });
    client.Steps(1);
  };
  dialog.Show();
  confirm("删除失败");
  EXPECT_FALSE(client.runtime.quitting());
  answer = 200;
  confirm("删除成功,游戏即将关闭");
  client.Steps(50);  // it can be read
  EXPECT_FALSE(client.runtime.quitting());
  // The game may quit no sooner than 51 steps after the notice, about a second, and has to be
  // quitting after these 60 more.
  client.Steps(60);
  EXPECT_TRUE(client.runtime.quitting());
}

}  // namespace
}  // namespace game
