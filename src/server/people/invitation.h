#pragma once

#include <cstdint>
#include <utility>

#include "core/rules.h"
#include "server/people/friends.h"

namespace game::server {

// A question that a player has been asked. His yes names nobody, and a no is not told at all, so
// for a minute nobody else may ask the same, unless the question gives way. Since it covers his
// screen, who has asked may do so again only after a pause.
class Invitation {
 public:
  // What the asker is told: kAsked, or why he has to wait.
  Notice Ask(std::int64_t now, std::int64_t asker, bool givesWay) {
    const bool isAgain = asker_ == asker;
    const std::int64_t wait = isAgain ? kInvitationPause * kSecond : givesWay_ ? 0 : 60 * kSecond;
    if (asker_ != 0 && now - askedAt_ < wait) {
      return isAgain ? Notice::kAskedAlready : Notice::kJustAsked;
    }
    asker_ = asker;
    askedAt_ = now;
    givesWay_ = givesWay;
    return Notice::kAsked;
  }

  // Whose question the yes is for; 0 for nobody's.
  std::int64_t Answer() { return std::exchange(asker_, 0); }

 private:
  std::int64_t asker_ = 0;
  std::int64_t askedAt_ = 0;
  bool givesWay_ = false;
};

// What players ask one of them. Whom he has blocked is not heard, and told the same.
class Invitations {
 public:
  // Sends him the question, if it may be asked now, and returns what the inviter is told.
  Notice Ask(World& world, const Role& inviter, Role& invited, std::int64_t asker, std::int32_t id,
             const google::protobuf::MessageLite& question) {
    const bool isBlocked = HasBlocked(world, invited, inviter);
    const Notice answer =
        (isBlocked ? unheard_ : heard_).Ask(world.Now(), asker, inviter.IsComrade());
    if (!isBlocked && answer == Notice::kAsked) world.Send(invited, id, question);
    return answer;
  }
  std::int64_t Answer() { return heard_.Answer(); }

 private:
  Invitation heard_;
  Invitation unheard_;
};

}  // namespace game::server
