/*
 * Makes the player copy the id shown in txRoleId before a deletion can go out.
 */
#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "engine/data/fields.h"
#include "engine/scene/handle.h"
#include "engine/ui/box.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "engine/ui/text_input.h"
#include "ui/base_dialog.h"

namespace game {

// Deletes a role for good, once the player has typed its id.
class DeleteRoleDialog : public BaseDialog<DeleteRoleDialog> {
 public:
  engine::Handle<engine::Label> txRoleId;  // what is to be typed
  engine::Handle<engine::TextInput> inputRoleId;
  engine::Handle<engine::Button> btOk;
  engine::Handle<engine::Button> btCancel;
  engine::Handle<engine::Box> content;

  using BaseDialog::Show;
  // Use this one to open the dialog: the inherited Show() sets no id, so the previous one would
  // still be stored.
  void Show(std::int64_t roleId);

  FIELDS(txRoleId, inputRoleId, btOk, btCancel, btClose, content)

 protected:
  void SetupDialog() override;

 private:
  void OnRoleIdEndEdit(const std::string& text);
  void OnConfirmDelete();
  // Static because the dialog is already hidden when the answer comes.
  static void OnDeleteResult(int code, const std::optional<std::string>& body);
  bool IsRoleId(const std::string& text) const;

  // Compared with the typed text, and sent as the role to delete.
  std::int64_t deleteRoleId_ = 0;
};

}  // namespace game
