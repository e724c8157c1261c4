#pragma once

#include <string>
#include <string_view>

#include "engine/data/fields.h"
#include "engine/draw/sprite.h"
#include "engine/scene/handle.h"
#include "engine/scene/template.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "proto/game_data.pb.h"
#include "ui/base_dialog.h"

namespace game {

// The server gives the mails with a boss's rewards a title in two languages.
std::string MailTitle(const proto::RoleMailValue& mail);

// Something that comes with a mail.
class UiMailIItem : public engine::Component {
 public:
  void SetData(const proto::RoleMailItemValue& item);
  void SetDataContent(const engine::Sprite& picture, std::string_view text);

  void OnCreate() override { SetSwitchedOn(false); }

  engine::Handle<engine::Image> icon;
  engine::Handle<engine::Label> txName;

  FIELDS(icon, txName)
};

// A mail with what comes with it, to be claimed in one go.
class MailDialog : public BaseDialog<MailDialog> {
 public:
  using BaseDialog::Show;
  void Show(const proto::RoleMailValue& mail);

  engine::Handle<engine::Label> txTitle;
  engine::Sprite soulStoneSprite;
  engine::Sprite gemSprite;
  engine::Sprite exSprite;
  engine::Handle<engine::Button> btClick;
  engine::Handle<engine::Object> content;
  engine::Template uiMailIItemTemplate;
  engine::Handle<engine::Label> txContent;

  FIELDS(btClose, txTitle, soulStoneSprite, gemSprite, exSprite, btClick, content,
         uiMailIItemTemplate, txContent)

 protected:
  void InitDialog() override;

 private:
  void ShowGifts(const proto::RoleMailValue& mail);
  void ClaimMail();

  proto::RoleMailValue currentMail_;
};

}  // namespace game
