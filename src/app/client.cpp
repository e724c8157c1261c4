/*
 * Builds the running game on the engine's services and takes it down again. SetUpClient registers
 * the component types first, because the views it copies afterwards are made of them; then come
 * the managers, the check that data was found, the message handlers, the opening picture and the
 * event connections. ClientServices must already exist by then, and its destructor ends the game
 * while the services still stand.
 */
#include "app/client.h"

#include <utility>

#include "app/message_routes.h"
#include "app/wires.h"
#include "base/read_values.h"
#include "base/singletons.h"
#include "combat/register.h"
#include "core/data/data_store.h"
#include "core/data/job_manager.h"
#include "core/game_manager.h"
#include "core/sound/music.h"
#include "core/sound/sound_effects.h"
#include "core/text/language.h"
#include "engine/draw/animator.h"
#include "engine/draw/register.h"
#include "engine/sound/sound_source.h"
#include "engine/ui/register.h"
#include "screens/arena/register.h"
#include "screens/character/register.h"
#include "screens/craft/register.h"
#include "screens/dungeon/register.h"
#include "screens/guild/register.h"
#include "screens/hud/register.h"
#include "screens/items/register.h"
#include "screens/login/platform_sign_in.h"
#include "screens/login/register.h"
#include "screens/settings/register.h"
#include "screens/social/register.h"
#include "screens/store/register.h"
#include "screens/team/register.h"
#include "screens/trade/register.h"
#include "screens/worldmap/register.h"
#include "ui/register.h"
#include "world/register.h"

namespace game {

namespace {

void RegisterCore(engine::Views& views) {
  views.Register<GameManager>();
  views.Register<PrefabManager>();
  views.Register<LanguageManager>();
  views.Register<FollowsLanguage>();
  views.Register<ScriptObjectManager>();
  views.Register<JobManager>();
  views.Register<AudioManager>();
  views.Register<BGMManager>();
}

}  // namespace

ClientServices::ClientServices(std::string root, std::string settings_file)
    : files(std::move(root)), settings(std::move(settings_file)) {}

// The members are destroyed after this body, in reverse order of declaration, so scene objects and
// singletons can still reach files, settings and the device while they go.
ClientServices::~ClientServices() {
  runtime.Quit();
  runtime.scene.Clear();
  ReleaseSingletons();
}

void SetUpClient() {
  engine::Views& views = engine::Views::Get();
  engine::RegisterDrawing(views);
  engine::RegisterInterface(views);
  engine::RegisterSound(views);
  RegisterCore(views);
  RegisterSharedUi(views);
  RegisterCombat(views);
  RegisterWorld(views);
  RegisterCharacter(views);
  RegisterStore(views);
  RegisterItems(views);
  RegisterCraft(views);
  RegisterSettings(views);
  RegisterSocial(views);
  RegisterTeam(views);
  RegisterGuild(views);
  RegisterTrade(views);
  RegisterDungeon(views);
  RegisterArena(views);
  RegisterWorldMap(views);
  RegisterHud(views);
  RegisterLogin(views);
  views.Register<GameStart>();

  // Everybody uses the managers, and the dispatcher must stand before anybody can connect.
  views.Get("Managers").Copy();
  // What is wrong with them has been told; all that would follow only hides it.
  if (ScriptObjectManager::GetInstance().GetSkillTemplates().empty()) {
    // Passes through Play, where the client is destroyed, up to main, which prints it and returns
    // 1.
    throw engine::DataError("the game can't start without its data files");
  }
  TapTapLoginManager::GetInstance().InitTapTapLogin();
  FillMessageRoutes();
  // The opening picture starts the game and fades away in front of it.
  engine::Animator& opening = views.Get("Opening").Copy<engine::Animator>();
  // No time passes, but the first key frame plays and makes the main scene. MoveToLast has to
  // follow, or the panels made here would lie in front of the picture.
  opening.Advance(0);
  opening.object().MoveToLast();
  // Comes last because it takes the addresses of managers that must stand by now.
  ConnectWires();
}

}  // namespace game
