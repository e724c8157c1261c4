#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/text/text_tables.h"
#include "engine/data/fields.h"
#include "engine/scene/handle.h"
#include "engine/ui/label.h"
#include "proto/meanings.h"
#include "ui/base_dialog.h"

namespace game {

// The one small box that tells the player something without asking anything back: that a request is
// under way, or a short notice that goes by itself. The newest is seen; one that waits comes back
// when those after it have gone. Texts come in the player's language.
class RequestTextDialog : public BaseDialog<RequestTextDialog> {
 public:
  static constexpr bool kIsSmall = true;

  engine::Handle<engine::Label> txMsg;

  // Stands until the same message is no longer awaited:
  //   notice.Show(Word("创建角色中..."), ERoleCreate);
  //   notice.End(ERoleCreate);
  void Show(std::string_view text, std::int32_t awaited);
  // The same, seen only while there is nothing else to tell.
  void ShowBehind(std::string_view text, std::int32_t awaited);
  void End(std::int32_t awaited);

  // Without a text the one before stays.
  void ShowWithAutoHide(std::optional<std::string_view> text, int delayMs);
  // A notice that the server knows by its number alone.
  void ShowFixedMsg(int number);
  void ShowFixedMsg(Notice notice) { ShowFixedMsg(static_cast<int>(notice)); }
  // Ends the short notice.
  void Hide() override;
  void RequestHide() { Hide(); }

  FIELDS(txMsg)

 protected:
  void InitDialog() override;

 private:
  void Show() override;

  struct Waiting {
    std::int32_t awaited;
    std::string text;
  };

  std::vector<Waiting> waiting_;  // the newest last
  bool isShort_ = false;          // what is seen goes by itself
  FixedMsgTemplate fixedMsgTemplate_;
};

// Tells the player something that goes by itself.
inline void Notify(std::string_view text, int milliseconds = 3000) {
  RequestTextDialog::GetInstance().ShowWithAutoHide(text, milliseconds);
}

}  // namespace game
