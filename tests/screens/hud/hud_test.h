#pragma once

#include <string>

#include "../../world/world_test.h"
#include "engine/scene/scene.h"
#include "screens/hud/in_game_panel.h"
#include "screens/login/role_list.h"
#include "screens/login/title_panel.h"
#include "screens/social/chat_row.h"

namespace game {

// A client whose role enters the world from the role list, as a player sees it.
class HudTest : public WorldTest {
 protected:
  HudTest() {
    client.Steps(100);  // past the opening picture
    MainPenal& title = *engine::Scene::Get().FindFirst<MainPenal>();
    title.roleListPanel->Show();
    title.Hide();
    client.Step();
  }

  InGamePanel& Enter(const proto::RoleMapData& map, int members = 1) {
    Join(map, members);
    client.Step();
    return *engine::Scene::Get().FindFirst<InGamePanel>();
  }

  // A line as the server hands it on.
  static proto::RoleChatData Line(std::int64_t roleId, int channel, const std::string& text,
                                  std::int64_t target = 0) {
    proto::RoleChatData line;
    line.set_roleid(roleId);
    line.set_chatname("Role " + std::to_string(roleId));
    line.set_chattype(channel);
    line.set_chatmsg(text);
    line.set_targetroleid(target);
    return line;
  }
  void Say(std::int64_t roleId, int channel, const std::string& text, std::int64_t target = 0) {
    client.Receive(ERoleChat, Line(roleId, channel, text, target));
  }
};

}  // namespace game
