/*
 * Lists the players on the map page by page and lets the role challenge one of them. RequestPage
 * locks the arrows and asks for a page; Refresh stores and shows the answer and unlocks them. A
 * click on a row hands its player to MapBattleActionDialog, which has the choice confirmed before
 * it sends the order. Both dialogs listen for team changes, because a team member can't be
 * challenged.
 */
#include "screens/arena/map_battle_list.h"

#include "core/data/data_store.h"
#include "core/text/language.h"
#include "engine/scene/object.h"
#include "engine/text/format.h"
#include "engine/text/markup.h"
#include "net/list_request.h"
#include "net/orders.h"
#include "net/reliable_requests.h"
#include "proto/meanings.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "ui/confirm_dialog.h"
#include "ui/folding.h"
#include "ui/item_pool.h"
#include "ui/notice_dialog.h"
#include "world/party/team.h"
#include "world/travel/map_entry.h"

namespace game {

namespace {

// Each form takes the level as {0} and the name as {1}; a new one must keep both. A mark unknown
// here gets the plain form.
const char* LevelForm(int mark) {
  switch (mark) {
    case kNoMark:
      return R"(<gradient="Blue to Purple - Vertical">Lv.{0} {1}</gradient>)";
    case kRobberMark:
      return "<color=#CC2929>Lv.{0} {1}</color>";
    case kPoorMark:
      return "<color=#AAA>Lv.{0} {1}</color>";
    default:
      return "Lv.{0} {1}";
  }
}

}  // namespace

// --- A player.

void UiMapBattleItem::OnStart() {
  SetSwitchedOn(false);
  // Reads roleValue_ at the time of the click, so a row that was filled again opens the player it
  // shows now.
  btClick->on_click.Add([this] { MapBattleActionDialog::GetInstance().Show(roleValue_); });
}

void UiMapBattleItem::SetData(const proto::MapBattleRoleValue& value) {
  roleValue_ = value;
  jobIcon->SetSprite(
      ScriptObjectManager::GetInstance().GetRolePicture(value.jobindex(), value.skinindex()));
  txLevel->SetText(engine::Format(LevelForm(value.pktype()), value.unlocklevel(),
                                  engine::Inert(value.rolename())));
  pkStatus->SetShown(value.pkstatus() != 0);
  // In spite of its name this label holds the guild, and it is hidden for a player without one.
  txChallengeValue->object().SetShown(!value.guildname().empty());
  txChallengeValue->SetText(
      engine::Format("{0}:{1}", Word("公会"), engine::Inert(value.guildname())));
  const bool isOwnSide = TeamManager::GetInstance().IsMember(value.roleid());
  teamMember->SetShown(isOwnSide);
  btClick->SetInteractable(!isOwnSide);
}

// --- The list.

void MapBattleDialog::InitDialog() {
  btHelp->on_click.Add([this] { ShowOrHide(btHelpPanel->object()); });
  btHelpPanel->on_click.Add([this] { btHelpPanel->object().SetShown(false); });
  btLeft->on_click.Add([this] { RequestPage(currentPage_ - 1); });
  btRight->on_click.Add([this] { RequestPage(currentPage_ + 1); });
  // Unlocks the arrows when the request ends, even if no page reaches Refresh.
  ReliableRequestManager::GetInstance().AddEndListener(EMapBattleGetMapRoleList,
                                                       {this, [this] { EnablePageButtons(true); }});
  MapEntryManager::GetInstance().AddMapIndexListener({this, [this](int) { Hide(); }});
  // Draws the stored page again without asking the server, which updates the team marks and the
  // clickable rows.
  TeamManager::GetInstance().AddTeamChangedListener({this, &MapBattleDialog::ShowPlayers});
}

void MapBattleDialog::Show() {
  BaseDialog::Show();
  RequestPage(currentPage_);
}

void MapBattleDialog::Hide() {
  BaseDialog::Hide();
  btHelpPanel->object().SetShown(false);
  MapBattleActionDialog::GetInstance().Hide();
}

void MapBattleDialog::RequestPage(int page) {
  EnablePageButtons(false);
  // Has to come before ShowPage, which sets currentPage_ to page and so would make the two equal.
  if (page != currentPage_) loading->TurnPage();
  ShowPage(page);
  AskForList(*loading, EMapBattleGetMapRoleList, Number(page));
}

void MapBattleDialog::ShowPage(int page) {
  currentPage_ = page;
  txPage->SetText(engine::Format("{0}", page + 1));
}

void MapBattleDialog::EnablePageButtons(bool enabled) {
  // Pages count from 0, so there is nothing to the left of 0. No last page is known here, so the
  // right arrow has no such limit.
  btLeft->SetInteractable(enabled && currentPage_ > 0);
  btRight->SetInteractable(enabled);
}

void MapBattleDialog::Refresh(const proto::MapBattleRoleInfo& info) {
  // The server's page index wins over the one asked for: if 5 was asked for and 4 comes back, the
  // label changes from 6 to 5. It must be set before the arrows are unlocked, as they depend on
  // it.
  ShowPage(info.pageindex());
  EnablePageButtons(true);
  page_ = info;
  ShowPlayers();
}

// Some may belong to the own side by now.
void MapBattleDialog::ShowPlayers() {
  ShowRows<UiMapBattleItem>(uiMapBattleItemPrefab, *content, page_.mapbattlerolevalues());
}

// --- The challenge.

void MapBattleActionDialog::SetupDialog() {
  btChallenge->on_click.Add({this, &MapBattleActionDialog::OnChallengeClick});
  TeamManager::GetInstance().AddTeamChangedListener(
      {this, [this] {
         // The player shown may join the team while the dialog is open; then there is nobody left
         // to challenge.
         if (TeamManager::GetInstance().IsMember(mapBattleRoleValue_.roleid())) Hide();
       }});
}

void MapBattleActionDialog::Show(const proto::MapBattleRoleValue& value) {
  mapBattleRoleValue_ = value;
  txName->SetText(engine::Inert(value.rolename()));
  Show();
}

void MapBattleActionDialog::OnChallengeClick() {
  // Goes by the status that came with the list, not by a fresh one.
  if (mapBattleRoleValue_.pkstatus() > 0) return Notify(Word("目标PVP中,无法挑战"), 2000);
  // Checked before the question, so that nobody confirms an order that would have to wait.
  if (OrderManager::GetInstance().MustWait(EMapBattleChallenge)) return;
  Ask(MapBattleDialog::GetInstance(), Word("确定要掠夺该玩家挑战点吗?"),
      [target = mapBattleRoleValue_.roleid()] {
        if (OrderManager::GetInstance().Send(LongNumber(target), EMapBattleChallenge)) {
          // The list closes only when the order was sent; otherwise it stays for another choice.
          MapBattleDialog::GetInstance().Hide();
        }
      });
  Hide();
}

}  // namespace game
