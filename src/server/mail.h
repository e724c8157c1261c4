#pragma once

#include "server/requests.h"

namespace game::server {

// Into the role's mailbox, for a month. Its id and date are set here.
void SendMail(World& world, Role& role, proto::RoleMailValue mail);

// Mails with what comes with them, and gift codes, which bring one.
Topic MailTopic();

}  // namespace game::server
