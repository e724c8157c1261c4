#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "base/singletons.h"
#include "engine/data/fields.h"
#include "engine/scene/action.h"
#include "engine/scene/component.h"
#include "engine/scene/handle.h"
#include "engine/scene/template.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"

namespace game {

class UiPrivateMsgItem;

// Somebody with whom the player has opened a private chat. The role id says who it is.
struct PrivateChatEntry {
  std::string roleName;  // as it was when the chat was opened
  std::int64_t roleId = 0;
  engine::Handle<UiPrivateMsgItem> uiPrivateMsgItem;
};

// The tab of a partner among the chat channels. Its last digits tell two of one name apart.
class UiPrivateMsgItem : public engine::Component {
 public:
  using Listener = engine::Action<const PrivateChatEntry&>;

  engine::Handle<engine::Button> btClick;
  engine::Handle<engine::Button> btDelete;
  engine::Handle<engine::Label> txRoleName;

  // Also makes itself the entry's tab.
  void SetData(PrivateChatEntry& entry);
  // There is one of each; a new one takes its place.
  void AddClickListener(Listener listener) { clickListener_ = std::move(listener); }
  void AddDeleteClickListener(Listener listener) { deleteClickListener_ = std::move(listener); }

  void OnCreate() override;

  FIELDS(btClick, btDelete, txRoleName)

 private:
  void OnClick() { clickListener_(entry_); }
  void OnDeleteClick() { deleteClickListener_(entry_); }

  PrivateChatEntry entry_;
  Listener clickListener_;
  Listener deleteClickListener_;
};

// The open private chats, in the order of opening. The chat box gives them a place for their tabs
// and is told which one the player chooses or closes.
class PrivateMessageManager : public LazySingleton<PrivateMessageManager> {
 public:
  void SetTabContainer(engine::Object& container, const engine::Template& tab);
  UiPrivateMsgItem::Listener onPartnerSelected;
  UiPrivateMsgItem::Listener onPartnerClosed;

  // Selects the partner, whose tab is made when there is none yet.
  void Open(std::string_view roleName, std::int64_t roleId);
  void Close(const PrivateChatEntry& entry);

  // Also of one whose chat has been closed; none for somebody who never had one.
  const std::string* GetName(std::int64_t roleId) const;
  // None when the chat is not open.
  const PrivateChatEntry* FindPartner(std::int64_t roleId) const;

 private:
  void OnTabDeleted(const PrivateChatEntry& entry);

  engine::Handle<engine::Object> tabContainer_;
  engine::Template tabTemplate_;
  std::vector<PrivateChatEntry> partners_;
  std::unordered_map<std::int64_t, std::string> partnerNames_;
};

}  // namespace game
