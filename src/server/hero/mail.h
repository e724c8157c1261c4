#pragma once

#include "server/base/topic.h"
#include "server/hero/rewards.h"

namespace game::server {

// Into the role's mailbox, for a month. Its id and date are set here.
void SendMail(World& world, Role& role, proto::RoleMailValue mail);

// For a reward that finds no room in the bag. All of them gather in one mail until it is empty.
void KeepByMail(World& world, Role& role, const Reward::Item& item);

// Mails with what comes with them, and gift codes, which bring one.
Topic MailTopic();

}  // namespace game::server
