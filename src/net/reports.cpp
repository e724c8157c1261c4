/*
 * Packs each report once under a new number, so that TellAgain repeats the same bytes in the same
 * order.
 */
#include "net/reports.h"

#include "net/api_client.h"
#include "net/connection.h"
#include "net/orders.h"

namespace game {

void ReportManager::Tell(const google::protobuf::MessageLite& report, std::int32_t messageId) {
  kept_.push_back(HttpApiClient::GetInstance().Pack(report, messageId, ++lastNumber_));
  TcpSocketClient::GetInstance().SendFrame(kept_.back());
  // Questions are answered in order, so the front report is the one this question followed.
  OrderManager::GetInstance().Ask([this] { kept_.pop_front(); });
}

void ReportManager::TellAgain() {
  for (const std::string& report : kept_) TcpSocketClient::GetInstance().SendFrame(report);
}

}  // namespace game
