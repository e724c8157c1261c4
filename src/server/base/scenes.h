#pragma once

#include <functional>

#include "server/net/requests.h"

namespace game::server {

// A client that still reports what was before after so long never got the last message.
constexpr std::int64_t kLostAfter = 5 * kSecond;

// For every message over which the client draws a curtain: another one in that time would take the
// curtain over. So `send` is called once the last one has opened, at once if it has, and only
// unless the role is sent elsewhere before. What it costs is taken there: nobody pays for what
// never comes, or twice because he has asked twice.
void ShowScene(World& world, Role& role, std::function<void()> send);
// Whether the client may still show what was before.
bool IsCurtainClosing(const World& world, const Role& role);
// Whether a fight has come so lately that the role's player may not know of it yet: what he asks
// for was meant for the time before.
bool IsSurprised(World& world, const Role& role);
// The client does by itself when it enters the world.
void DrawCurtain(const World& world, Role& role);

Topic SceneTopic();

}  // namespace game::server
