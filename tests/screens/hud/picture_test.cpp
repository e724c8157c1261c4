/*
 * Fills the fight panel and checks both how it looks and where it takes taps. The fixture enters a
 * grassland map with four members, then feeds purse, experience, buffs and chat through the client
 * or straight into the hero. One test hands the filled panel to See in several states; the other
 * changes the canvas height and asks the screen which control lies under given points.
 */
#include <vector>

#include "combat/fighters/combat_module.h"
#include "combat/fighters/combat_unit.h"
#include "combat/fighters/local_hero.h"
#include "core/data/data_store.h"
#include "engine/draw/canvas.h"
#include "engine/ui/input.h"
#include "hud_test.h"
#include "proto/meanings.h"
#include "proto/numbers.h"
#include "screens/hud/damage_row.h"
#include "stores/inventory.h"
#include "support/see.h"

namespace game {
namespace {

// The panel over a fight, with as much in it as there can be.
class HudPictureTest : public HudTest {
 protected:
  HudPictureTest() {
    proto::RoleInventoryData purse;
    purse.set_spritestones(1234567890);
    purse.set_gem(123456);
    client.Receive(EInventoryInfo, purse);
    role->level = 70;
    role->unlockLevel = 66;
    role->soulExp = 12345678;
    client.Receive(ERoleGainExp, LongNumbers({1, 2293944890, 1}));
    const UnitRef& hero = LocalHeroManager::GetInstance().GetLocalHero()->GetCombat();
    for (const int index : {1, 3}) {
      CombatBuffData buff;
      buff.buffCreator = hero;
      buff.buffTemplate = ScriptObjectManager::GetInstance().GetBuffTemplate(index);
      buff.stack = index;
      buff.buffLeftDuring = 600;
      hero->buffComponent->AddBuff(buff);
    }
    client.Steps(300);
    Say(2, kWorldChat, "大家好! Hello everybody");
    Say(2, kTeamChat, "Who comes to the forest with me? There are wolves, and they are many.");
    Say(3, kPrivateChat, "psst", 1);
    Say(4, kGuildChat, "<color=#ff0000>red</color>");
  }

  // Rows of numbers are renewed every second.
  void Renew() {
    proto::NoticeData notice;
    notice.set_noticecontent("The server restarts in ten minutes. Get your [eq:1] in time!");
    client.Receive(EServerNoticeMsg, notice);
    client.Steps(60);
  }

  // This initialiser runs before the constructor's body, which needs the hero on the map already
  // to give it buffs.
  InGamePanel& hud = Enter(Map(kGrassland, {5, 3}), 4);
};

TEST_F(HudPictureTest, IsWhole) {
  See("hud", hud, [&] { Renew(); });
  engine::Click(*hud.btBuffCheckArea);
  See("buff_list", BuffListDialog::GetInstance());
  engine::Click(*BuffListDialog::GetInstance().btClose);
  for (int role = 101; role < 113; ++role)
    PrivateMessageManager::GetInstance().Open("Willow", role);
  engine::Click(*hud.btOpenChatType);
  See("hud_channels", hud, [&] {
    // The button is tapped at least once, even if the rows are shown already, and the loop ends
    // only when they are.
    do {
      engine::Click(*hud.btShowDamage);  // from the whole damage to that of a second, and closed
    } while (!hud.UiTeamMemberDamageTransform->shown());
    Renew();
    const engine::Object& rows = *hud.UiTeamMemberDamageTransform;
    // This follows Renew because its 60 steps could write the rows anew.
    for (std::size_t i = 0; i < rows.child_count(); ++i) {
      auto& row = *rows.child(i).Find<UiTeamMemberDamage>();
      row.SetData("DarkLord(100%) ", 1, 123456, {});  // who fights alone
    }
  });
}

// With a whole party, too, fingers reach every control, and the field where they fight is free.
TEST_F(HudPictureTest, LiesBesideTheField) {
  for (const int height : {174, 192, 240}) {
    // The canvas must live through the checks below, and the step after it lets the panel take up
    // the new height before boxes are measured.
    const auto canvas = engine::Canvas::InMemory(108, height);
    client.Step();
    std::vector<const engine::Control*> controls = {&*hud.btSettings, &*hud.btShowDamage,
                                                    &*hud.btBuffCheckArea, &*hud.btOpenChatType,
                                                    &*hud.inputChat};
    for (const auto& tab : hud.chatToggles) controls.push_back(&*tab);
    for (const engine::Control* control : controls) {
      const engine::Rect rect = engine::Box::Of(*control).world_rect();
      // The middle of a control must find that very control; anything lying over it would be found
      // instead.
      EXPECT_EQ(client.screen.FindControl({rect.x + rect.width / 2, rect.y + rect.height / 2}),
                control)
          << control->object().name();
    }
    constexpr float kUnit = 60;  // of the world, in design pixels
    // Fifteen columns by eight rows make 120 points, x from -360 to 480 and y from -180 to 240,
    // and none may find a control.
    for (float x = -6; x <= 8; ++x) {
      for (float y = -3; y <= 4; ++y) {
        EXPECT_EQ(client.screen.FindControl({x * kUnit, y * kUnit}), nullptr) << x << ", " << y;
      }
    }
  }
}

}  // namespace
}  // namespace game
