/*
 * Keeps one tab for each open private chat and reports which partner is chosen or closed. Opening
 * a chat takes a tab from the pool, binds it to an entry and selects it; closing gives the tab
 * back and drops the entry. The tab container and both listeners must be set before the first
 * Open.
 */
#include "screens/social/private_chats.h"

#include <algorithm>

#include "engine/text/format.h"
#include "engine/text/markup.h"
#include "ui/item_pool.h"

namespace game {

void UiPrivateMsgItem::OnCreate() {
  btClick->on_click.Add({this, &UiPrivateMsgItem::OnClick});
  btDelete->on_click.Add({this, &UiPrivateMsgItem::OnDeleteClick});
}

void UiPrivateMsgItem::SetData(PrivateChatEntry& entry) {
  // The entry learns its tab before the copy is made, so both copies point to it.
  entry.uiPrivateMsgItem = *this;
  entry_ = entry;
  // Three digits with leading zeros: role 1234007 shows as name(*007).
  txRoleName->SetText(
      engine::Format("{0}(*{1:000})", engine::Inert(entry.roleName), entry.roleId % 1000));
}

void PrivateMessageManager::SetTabContainer(engine::Object& container,
                                            const engine::Template& tab) {
  tabContainer_ = container;
  tabTemplate_ = tab;
}

void PrivateMessageManager::Open(std::string_view roleName, std::int64_t roleId) {
  if (const PrivateChatEntry* open = FindPartner(roleId)) return onPartnerSelected(*open);
  PrivateChatEntry entry{std::string(roleName), roleId};
  auto& tab = UiItemPool::GetInstance().Get<UiPrivateMsgItem>(tabTemplate_, &*tabContainer_);
  tab.object().MoveToLast();
  tab.SetData(entry);
  tab.AddClickListener(onPartnerSelected);
  tab.AddDeleteClickListener({this, &PrivateMessageManager::OnTabDeleted});
  partnerNames_[roleId] = roleName;
  // Stored only after SetData, since Close needs the entry's tab to recycle it.
  partners_.push_back(entry);
  onPartnerSelected(entry);
}

void PrivateMessageManager::Close(const PrivateChatEntry& entry) {
  const PrivateChatEntry* open = FindPartner(entry.roleId);
  if (!open) return;
  UiItemPool::GetInstance().Recycle(tabTemplate_, *open->uiPrivateMsgItem);
  // The pointer's distance from the start gives the index to erase.
  partners_.erase(partners_.begin() + (open - partners_.data()));
}

void PrivateMessageManager::OnTabDeleted(const PrivateChatEntry& entry) {
  Close(entry);
  onPartnerClosed(entry);
}

const std::string* PrivateMessageManager::GetName(std::int64_t roleId) const {
  const auto known = partnerNames_.find(roleId);
  return known != partnerNames_.end() ? &known->second : nullptr;
}

// The pointer leads into the vector, so the next Open or Close can invalidate it.
const PrivateChatEntry* PrivateMessageManager::FindPartner(std::int64_t roleId) const {
  const auto found = std::ranges::find(partners_, roleId, &PrivateChatEntry::roleId);
  return found != partners_.end() ? &*found : nullptr;
}

}  // namespace game
