#pragma once

#include <cstdint>

namespace game {

// What somebody in the team does, as ETeamMemberStatus tells it. His row needs the sign alone.
enum class MemberStatus : std::int64_t { kComrade = -2, kOnline, kOffline, kFights };

}  // namespace game
