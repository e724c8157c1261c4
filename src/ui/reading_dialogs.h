#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "base/key_values.h"
#include "core/enums.h"
#include "engine/data/fields.h"
#include "engine/scene/handle.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "ui/base_dialog.h"

namespace game {

// Shows what the server has to announce.
class AnnouncementDialog : public BaseDialog<AnnouncementDialog> {
 public:
  engine::Handle<engine::Label> txTitle;
  engine::Handle<engine::Label> txContent;

  using BaseDialog::Show;
  void Show(std::string_view title, std::string_view text);

  FIELDS(btClose, txTitle, txContent)
};

// Shows the user agreement in the player's language. Its text is loaded only while it is open.
class UserAgreementDialog : public BaseDialog<UserAgreementDialog> {
 public:
  engine::Handle<engine::Label> txContent;

  void Show() override;
  void Hide() override;

  FIELDS(btClose, txContent, textFileNames_)

 private:
  std::vector<KeyValue<LanguageType, std::string>> textFileNames_;
};

}  // namespace game
