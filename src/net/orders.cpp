/*
 * Each order is sent with a question right behind it, and the queue of questions stands for what
 * is under way. Send refuses while the same id is queued or no connection stands. OnAnswer settles
 * the front entry, and AskAgain queues the entries anew over a new connection without sending the
 * orders themselves again.
 */
#include "net/orders.h"

#include <algorithm>
#include <utility>

#include "base/time_helper.h"
#include "core/game_manager.h"
#include "core/text/language.h"
#include "engine/ui/input.h"
#include "net/api_client.h"
#include "net/connection.h"
#include "proto/message_ids.h"
#include "ui/notice_dialog.h"

namespace game {

bool OrderManager::Send(const google::protobuf::MessageLite& order, std::int32_t messageId,
                        engine::Action<> done) {
  if (MustWait(messageId)) return false;
  HttpApiClient::GetInstance().SendServerMessage(order, messageId);
  engine::Input::Get().AwaitResult();
  Ask({messageId, std::move(done), engine::Input::Get().clicked()});
  return true;
}

void TellToWait() {
  Notify(Word("请稍候..."), 1000);
}

bool OrderManager::MustWait(std::int32_t messageId) const {
  if (IsDue(messageId)) {
    TellToWait();
    return true;
  }
  TcpSocketClient& connection = TcpSocketClient::GetInstance();
  if (connection.IsConnected()) return false;
  // The order is not kept for the new connection: the player has to give it again.
  connection.ConnectServer();
  Notify(Word("网络不好,请重新尝试"));
  return true;
}

bool OrderManager::IsDue(std::int32_t messageId) const {
  // A bare question has 0 here, so it blocks no order with another id.
  return std::ranges::count(questions_, messageId, &Question::behind) > 0;
}

void OrderManager::Ask(Question question) {
  question.askedAt = TimeHelper::GetInstance().ElapsedMillis();
  questions_.push_back(std::move(question));
  HttpApiClient::GetInstance().SendServerCommand(ECheckGems);
}

std::optional<std::int64_t> OrderManager::AskedAt() const {
  if (questions_.empty()) return std::nullopt;
  return questions_.front().askedAt;
}

void OrderManager::AskIfAlive() {
  const bool isInWorld = GameManager::GetInstance().heartBeat;
  if (isInWorld && questions_.empty()) Ask();
}

void OrderManager::OnAnswer() {
  if (questions_.empty()) return;
  // Answers are matched by position, not by id. The entry leaves the queue before done runs, so
  // done may send the same order again.
  const Question answered = std::move(questions_.front());
  questions_.pop_front();
  if (const engine::Control* control = answered.control.get()) {
    engine::Input& input = engine::Input::Get();
    // Presses are compared in seconds: a question asked at 7500 ms counts as 7.5.
    const double askedAt = static_cast<double>(answered.askedAt) / 1000;
    const bool isTappedAgain = input.LastPressOn(*control) > askedAt;
    if (isTappedAgain || answered.isAskedAgain) input.HoldBack(control->object());
    input.ShowResult(*control);
  }
  if (answered.isAskedAgain) Notify(Word("连接曾中断,请确认刚才的操作是否成功"));
  answered.done();
}

void OrderManager::AskAgain() {
  // Whatever the server hears about the role over a new connection makes it tell first how the role
  // is now: the last news may be lost with the old one. A role that has not entered the world must
  // not be taken there.
  if (GameManager::GetInstance().syncStatus) {
    HttpApiClient::GetInstance().SendServerCommand(EMapBattleGetChallengeValue);
  }
  // The queue is emptied first because Ask appends to it. Callback and control move along with
  // each question, while the time starts afresh.
  for (Question& question : std::exchange(questions_, {})) {
    // Only a question behind an order brings the notice about the interruption.
    question.isAskedAgain = question.behind != 0;
    Ask(std::move(question));
  }
}

}  // namespace game
