/*
 * Holds one announcement in memory and in the settings, so that it can be shown again after a
 * restart. The kept id goes out with each request, and an announcement that arrives replaces the
 * copy, is saved and is shown at once. The server link is separate: the request sets a flag, and
 * the next answer uses it up.
 */
#include "net/announcements.h"

#include <utility>

#include "core/text/language.h"
#include "engine/data/settings.h"
#include "engine/device/device.h"
#include "net/api_client.h"
#include "proto/message_ids.h"
#include "ui/notice_dialog.h"
#include "ui/reading_dialogs.h"

namespace game {

namespace {

constexpr char kIdKey[] = "NoticeId";
constexpr char kTitleKey[] = "NoticeTitle";
constexpr char kContentKey[] = "NoticeContent";

}  // namespace

void AnnouncementManager::Init() {
  const engine::Settings& settings = engine::Settings::Get();
  announcement_.set_noticeid(settings.GetInt(kIdKey));
  announcement_.set_noticetitle(settings.GetText(kTitleKey));
  announcement_.set_noticecontent(settings.GetText(kContentKey));
}

void AnnouncementManager::RequestAnnouncement() {
  // The values have no names in this message, so their order counts: the id first, then the
  // language.
  proto::Int32Array2Data known;
  known.add_values(announcement_.noticeid());
  known.add_values(static_cast<int>(LanguageManager::GetInstance().GetCurrentLanguageType()));
  HttpApiClient::GetInstance().SendServerMessage(known, ENotice);
}

void AnnouncementManager::SetAnnouncement(const proto::AnnouncementData& announcement) {
  announcement_ = announcement;
  engine::Settings& settings = engine::Settings::Get();
  settings.SetInt(kIdKey, announcement.noticeid());
  settings.SetText(kTitleKey, announcement.noticetitle());
  settings.SetText(kContentKey, announcement.noticecontent());
  settings.Save();
  ShowAnnouncement();
}

void AnnouncementManager::ShowAnnouncement() {
  // An announcement that was never filled has the id 0 and so counts as none.
  if (announcement_.noticeid() < 1) {
    Notify(Word("暂无公告"), 2000);
  } else {
    AnnouncementDialog::GetInstance().Show(announcement_.noticetitle(),
                                           announcement_.noticecontent());
  }
}

void AnnouncementManager::RequestServerLink() {
  isLinkWanted_ = true;
  SendForPlayer(EDiscord);
}

void AnnouncementManager::OpenServerLink(const proto::StringArrayData& links) {
  // The exchange clears the flag even if the list is empty, so an answer nobody asked for opens
  // nothing and a second answer to one request is ignored.
  if (std::exchange(isLinkWanted_, false) && links.values_size() > 0)
    engine::Device::Get().OpenWebAddress(links.values(0));
}

}  // namespace game
