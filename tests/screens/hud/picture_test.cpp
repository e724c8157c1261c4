#include <filesystem>
#include <string>
#include <vector>

#include "../../ui/whole.h"
#include "combat/actors/combat_module.h"
#include "combat/actors/local_hero.h"
#include "combat/unit/combat_unit.h"
#include "core/data/data_store.h"
#include "core/text/language.h"
#include "engine/draw/canvas.h"
#include "engine/ui/input.h"
#include "hud_test.h"
#include "stores/inventory.h"

namespace game {
namespace {

// The panel over a fight, with as much in it as there can be.
class HudPictureTest : public HudTest {
 protected:
  HudPictureTest() {
    proto::RoleInventoryData purse;
    purse.set_spritestones(1234567);
    purse.set_gem(890);
    client.Receive(EInventoryInfo, purse);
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
    proto::NoticeData notice;
    notice.set_noticecontent("The server restarts in ten minutes. Get your [eq:1] in time!");
    client.Receive(EServerNoticeMsg, notice);
    client.Step();
  }

  InGamePanel& hud = Enter(Map(kGrassland, {5, 3}), 4);
};

TEST_F(HudPictureTest, IsWholeOnEveryScreenInEveryLanguage) {
  engine::Click(*hud.btShowDamage);
  engine::Click(*hud.btOpenChatType);
  for (const int height : {174, 192, 240}) {
    const auto canvas = engine::Canvas::InMemory(108, height);
    for (int i = 0; i < 8; ++i) {
      SCOPED_TRACE(testing::Message() << "height " << height << "0, language " << i);
      LanguageManager::GetInstance().SetLanguageType(static_cast<LanguageType>(i));
      client.Steps(60);
      ExpectWhole(hud.object());
    }
  }
}

// With a whole party, too, fingers reach every control, and the field where they fight is free.
TEST_F(HudPictureTest, LiesBesideTheField) {
  for (const int height : {174, 192, 240}) {
    const auto canvas = engine::Canvas::InMemory(108, height);
    client.Step();
    std::vector<const engine::Control*> controls = {&*hud.btSettings,      &*hud.btShowDamage,
                                                    &*hud.btBuffCheckArea, &*hud.btOpenChatType,
                                                    &*hud.inputChat,       &*hud.chatScroll};
    for (const auto& tab : hud.chatToggles) controls.push_back(&*tab);
    for (const engine::Control* control : controls) {
      const engine::Rect rect = engine::Box::Of(*control).world_rect();
      EXPECT_EQ(client.screen.FindControl({rect.x + rect.width / 2, rect.y + rect.height / 2}),
                control)
          << control->object().name();
    }
    constexpr float kUnit = 60;  // of the world, in design pixels
    for (float x = -8; x <= 8; ++x) {
      for (float y = -4; y <= 2; ++y) {
        EXPECT_EQ(client.screen.FindControl({x * kUnit, y * kUnit}), nullptr) << x << ", " << y;
      }
    }
  }
}

// For the eye, in build/pictures.
TEST_F(HudPictureTest, Pictures) {
  const auto save = [&](const std::string& name, int height) {
    client.Steps(60);  // rows of numbers are renewed every second
    const auto canvas = engine::Canvas::InMemory(1080, height);
    client.Step();
    std::filesystem::create_directories("build/pictures");
    canvas->SavePicture("build/pictures/" + name + ".png");
  };
  for (const auto& [language, end] :
       {std::pair(LanguageType::CN, "_cn"), std::pair(LanguageType::EN, "_en")}) {
    LanguageManager::GetInstance().SetLanguageType(language);
    save(std::string("hud") + end, 1920);
    engine::Click(*hud.btBuffCheckArea);
    save(std::string("buff_list") + end, 1920);
    engine::Click(*BuffListDialog::GetInstance().btClose);
    engine::Click(*hud.btShowDamage);
    save(std::string("hud_low") + end, 1740);
    engine::Click(*hud.btOpenChatType);
    save(std::string("hud_high") + end, 2400);
    engine::Click(*hud.btOpenChatType);
    engine::Click(*hud.btShowDamage);
    engine::Click(*hud.btShowDamage);
  }
}

}  // namespace
}  // namespace game
