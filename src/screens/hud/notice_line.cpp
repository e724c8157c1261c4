/*
 * Turns four kinds of server messages into lines for the player. SetUpNotices registers a handler
 * for each kind; the handler builds the text and passes it to ShowNotice, which puts it on the
 * notice line for a while and also into the chat. A failed forging goes to the chat alone. A
 * message that names an item or boss without a template is dropped.
 */
#include <string>
#include <string_view>

#include "base/value_animation.h"
#include "core/data/boss_templates.h"
#include "core/data/data_store.h"
#include "core/data/item_template.h"
#include "core/data/text_markers.h"
#include "core/text/language.h"
#include "engine/text/format.h"
#include "engine/text/markup.h"
#include "net/listener_registry.h"
#include "screens/hud/in_game_panel.h"

namespace game {

void InGamePanel::SetUpNotices() {
  MessageListenerRegistry& messages = MessageListenerRegistry::GetInstance();
  messages.AddTypeListener<proto::ForgeNotice>({this, &InGamePanel::OnForgeNotice});
  messages.AddTypeListener<proto::SummonNotice>({this, &InGamePanel::OnSummonNotice});
  messages.AddTypeListener<proto::NoticeData>({this, &InGamePanel::OnNoticeData});
  messages.AddTypeListener<proto::ObtainItemNotice>({this, &InGamePanel::OnObtainItemNotice});
}

void InGamePanel::ShowNotice(const std::string& text) {
  constexpr float kSeconds = 10;  // the chat keeps it longer
  txNotice->object().SetShown(true);
  txNotice->SetText(text);
  // Only hides the line; the text stays in the label until the next notice replaces it.
  ValueAnimationSupport::GetInstance().DelayCall(
      kSeconds, {this, [this] { txNotice->object().SetShown(false); }}, "NoticeLine");
  AddSystemLine(text);
}

void InGamePanel::OnNoticeData(const proto::NoticeData& notice) {
  // The only one of the four whose text comes ready from the server; it needs its markers
  // expanded, not a template.
  ShowNotice(NoticeTextFormatter::GetInstance().ExpandNoticeMarkers(notice.noticecontent()));
}

void InGamePanel::OnForgeNotice(const proto::ForgeNotice& notice) {
  const EquipmentTemplate* piece =
      ScriptObjectManager::GetInstance().GetEquipmentTemplate(notice.equipmentindex());
  if (!piece) return;
  // For Ann, a Sword and level 7 this reads "Ann的 Sword 强化+7 成功!" in Chinese. The role's name
  // comes with the message and goes through Inert; the piece's name comes from its template.
  const std::string text = engine::Format(
      "{0}{1} {2} {3}+{4} {5}!", engine::Inert(notice.rolename()), Word("的"), piece->GetName(),
      Word("强化"), notice.forgelevel(), Word(notice.success() ? "成功" : "失败"));
  if (notice.success()) {
    ShowNotice(text);
  } else {
    AddSystemLine(text);
  }
}

void InGamePanel::OnObtainItemNotice(const proto::ObtainItemNotice& notice) {
  const ItemTemplate* source = ScriptObjectManager::GetInstance().GetItemTemplate(
      static_cast<ItemType>(notice.fromitemtype()), notice.fromitemindex());
  const ItemTemplate* obtained = ScriptObjectManager::GetInstance().GetItemTemplate(
      static_cast<ItemType>(notice.obtainitemtype()), notice.obtainitemindex());
  // Both must be known, even in the languages whose sentence below leaves out the source.
  if (!source || !obtained) return;
  const std::string who = engine::Inert(notice.rolename());
  const std::string from = source->GetName();
  const std::string what = obtained->GetName();
  // Word order differs between languages, so Chinese and English have whole sentences, as in "Ann
  // got a [Sword] from [Box]!". The default only joins name, verb and item, which needs no word
  // for "from".
  switch (LanguageManager::GetInstance().GetCurrentLanguageType()) {
    case LanguageType::CN:
      return ShowNotice(who + "从[" + from + "]中获得了[" + what + "]!");
    case LanguageType::EN:
      return ShowNotice(who + " got a [" + what + "] from [" + from + "]!");
    default:
      return ShowNotice(who + std::string(Word("获得了")) + " " + what + "!");
  }
}

void InGamePanel::OnSummonNotice(const proto::SummonNotice& notice) {
  const WorldBossTemplate* boss =
      ScriptObjectManager::GetInstance().GetWorldBossTemplate(notice.bossindex());
  if (!boss) return;
  // The level is that of the template, not of the message, as in "Ann 召唤出了 [Lv.50 Ogre]!".
  ShowNotice(engine::Format("{0} {1} [Lv.{2} {3}]!", engine::Inert(notice.rolename()),
                            Word("召唤出了"), boss->level, boss->GetName()));
}

}  // namespace game
