#pragma once

#include <optional>
#include <string_view>

#include "core/text/text_tables.h"
#include "engine/data/fields.h"
#include "engine/scene/handle.h"
#include "engine/ui/label.h"
#include "ui/base_dialog.h"

namespace game {

// The one small box that tells the player something without asking anything back: that a request is
// under way, until the caller hides it, or a short notice that goes by itself. A new notice takes
// the place of the one before. Texts come in the player's language.
class RequestTextDialog : public BaseDialog<RequestTextDialog> {
 public:
  engine::Handle<engine::Label> txMsg;

  void Show() override;
  void Show(std::string_view text);
  // Without a text the one before stays.
  void ShowWithAutoHide(std::optional<std::string_view> text, int delay_ms);
  // A notice that the server knows by its number alone.
  void ShowFixedMsg(int number);
  void RequestHide() { Hide(); }

  FIELDS(txMsg)

 protected:
  void InitDialog() override;

 private:
  FixedMsgTemplate fixedMsgTemplate_;
};

// Tells the player something that goes by itself.
inline void Notify(std::string_view text, int milliseconds = 3000) {
  RequestTextDialog::GetInstance().ShowWithAutoHide(text, milliseconds);
}

}  // namespace game
