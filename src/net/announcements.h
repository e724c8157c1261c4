#pragma once

#include "base/singletons.h"
#include "proto/default_data.pb.h"
#include "proto/game_data.pb.h"

namespace game {

// The server's current announcement, kept from one start to the next.
class AnnouncementManager : public LazySingleton<AnnouncementManager> {
 public:
  // The server answers when it has another one than the one kept.
  void RequestAnnouncement();
  void SetAnnouncement(const proto::AnnouncementData& announcement);
  void ShowAnnouncement();

  void RequestServerLink();
  // Opens the first address in the browser, once for each request.
  void OpenServerLink(const proto::StringArrayData& links);

 protected:
  void Init() override;

 private:
  proto::AnnouncementData announcement_;
  bool isLinkWanted_ = false;
};

}  // namespace game
