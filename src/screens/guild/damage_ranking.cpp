/*
 * Fills the damage ranking of one guild boss. Show draws the boss and asks for its list by index;
 * the rows appear later, when Refresh is given the ranking, so the dialog is open before its data
 * is there.
 */
#include "screens/guild/damage_ranking.h"

#include "core/data/boss_templates.h"
#include "core/data/data_store.h"
#include "engine/text/format.h"
#include "engine/text/markup.h"
#include "net/list_request.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "ui/item_pool.h"
#include "ui/picture_size.h"

namespace game {

void UiDamageRankItem::SetData(const proto::GuildShareBossDamageValue& entry) {
  image->SetSprite(
      ScriptObjectManager::GetInstance().GetRolePicture(entry.jobindex(), entry.skinindex()));
  // The name is a player's own text, so it passes through Inert before it joins the label.
  txInfo->SetText(engine::Format("Lv.{0} {1}\n{2:N0}", entry.rolelevel(),
                                 engine::Inert(entry.rolename()), entry.damage()));
}

void GuildBossDamageRankDialog::Show(const GuildHunterBossTemplate& boss) {
  bossIcon->SetSprite(Drawing(boss.sprite, "large"));
  // One dialog serves all bosses, so the list state turns its page before each request.
  loading->TurnPage();
  AskForList(*loading, EGuildHunterBossDamageRankInfo, Number(boss.index.Value()));
  Show();
}

void GuildBossDamageRankDialog::Refresh(const proto::GuildShareBossDamageData& ranking) {
  ShowRows<UiDamageRankItem>(uiDamageRankItemTemplate, listContent->object(),
                             ranking.guildsharebossdamagevalues());
  // Comes after ShowRows, since the rows it arranges have just changed.
  listContent->Rebuild();
}

}  // namespace game
