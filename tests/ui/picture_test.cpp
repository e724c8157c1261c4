/*
 * Brings up the dialogs and the gain lines one by one and hands each to See with a name and a
 * function that fills it. Each dialog is put away before the next one opens.
 */
#include "support/see.h"
#include "ui/confirm_dialog.h"
#include "ui/notice_dialog.h"
#include "ui/obtain_notice.h"
#include "ui/reading_dialogs.h"
#include "ui_test.h"

namespace game {
namespace {

TEST_F(UiTest, EveryoneCanReadNoticesAndQuestions) {
  // Being static, it can be used in the inner lambda without a capture.
  static constexpr char kLong[] = "无法连接服务器,请检查网络设置";
  const auto question = [&](auto& dialog) {
    return [&dialog] {
      // Questions queue up, so without Hide a repeated call would leave the new one waiting behind
      // the one on show.
      dialog.Hide();
      dialog.Create()
          .SetTitle(Word("提示"))
          .SetContent(Word(kLong))
          .AddOkButton([] {}, 3000)
          .Show();
    };
  };
  ConfirmDialog& confirm = Open<ConfirmDialog>();
  See("confirm_dialog", confirm, question(confirm));
  confirm.Hide();
  WaringConfirmDialog& warning = Open<WaringConfirmDialog>();
  See("warning_dialog", warning, question(warning));
  warning.Hide();

  RequestTextDialog& notice = Open<RequestTextDialog>();
  See("notice", notice, [&] { notice.Show(Word(kLong), 1); });
  notice.End(1);

  AnnouncementDialog& news = Open<AnnouncementDialog>();
  See("announcement", news, [&] { news.Show(Word("公告"), Word(kLong)); });
  news.Hide();
  UserAgreementDialog& agreement = Open<UserAgreementDialog>();
  See("agreement", agreement, [&] { agreement.Show(); });
  agreement.Hide();

  ObtainDialog& gains = ObtainDialog::GetInstance();
  See("obtain_notice", gains, [&] {
    Seconds(2);  // until the last ones have gone
    gains.Create(std::string(Word("经验")) + " +120", {}, ObtainIconType::Exp);
    gains.Create(std::string(Word("宝石")) + " +3", {}, ObtainIconType::Gem);
    gains.Create("Báculo de luciérnaga +5", {}, ObtainIconType::Gem);
    // Unlike the three lines before, this one brings its own sprite, and its text carries colour
    // markup.
    gains.Create("<color=#63aed4>" + std::string(Word("技能")) + "</color> +1",
                 engine::Sprite::Named("icon_skill_1"), ObtainIconType::None);
  });
}

}  // namespace
}  // namespace game
