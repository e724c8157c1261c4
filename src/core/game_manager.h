#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "base/key_values.h"
#include "base/singletons.h"
#include "core/enums.h"
#include "engine/data/fields.h"
#include "engine/scene/event.h"
#include "engine/scene/template.h"

namespace game {

struct MapNodeTemplate;

// What differs between builds and between machines. data/client.json holds it.
struct ClientConfig {
  int versionCode = 1;
  bool haiwai = false;  // the build for players abroad
  bool qooApp = false;  // the build for the QooApp store

  std::string host = "localhost";
  int http_port = 10087;
  int tcp_port = 10090;
  std::string fallbackAddress = "127.0.0.1";  // IPv4, for when the host has none
  int largestFrame = 4 << 20;                 // in bytes; a longer one ends the connection
  float requestTimeout = 30;                  // in seconds, for HTTP

  // How the build is known to the sign-in services.
  std::string tapTapClientId;
  std::string tapTapOverseasClientId;
  std::string googleWebClientId;

  FIELDS(versionCode, haiwai, qooApp, host, http_port, tcp_port, fallbackAddress, largestFrame,
         requestTimeout, tapTapClientId, tapTapOverseasClientId, googleWebClientId)
};

// Runs what must happen at every fixed step, from the start of the client to its end: first the
// actions that others have registered, then the periodic reports to the server. It knows nobody who
// sends them: each is an event.
class GameManager : public SingletonComponent<GameManager> {
 public:
  // Read from its file at first use. Start options and tests change it before the scene is built:
  //   GameManager::config().tcp_port = server.tcp_port();
  static ClientConfig& config();

  std::string GetHost() const { return config().host; }
  std::string GetHttpHost() const;  // host:port

  // --- At every fixed step, the last registered first. An equal action is held once; one added
  // during a step waits for the next. One that fails ends only itself.
  void AddFixedUpdateEvent(engine::Action<> action);
  void RemoveFixedUpdateEvent(const engine::Action<>& action);

  // --- Periodic reports. Their clocks stand still while they are off.
  bool heartBeat = false;
  bool syncPosition = false;
  bool syncStatus = false;
  engine::Event<> onHeartBeat;       // every 5 seconds
  engine::Event<> onPositionReport;  // every 5 seconds
  engine::Event<> onSlowPoll;        // every 10 seconds
  engine::Event<> onFastPoll;        // every 5 seconds

  engine::Event<> onQuit;

  // --- The world map. It takes the place of the menu.
  void OpenMap();
  engine::Event<> onOpenMap;
  // Moves the open map to a node.
  void ChooseTargetMap(const MapNodeTemplate& target) { onChooseTargetMap.Fire(target); }
  engine::Event<const MapNodeTemplate&> onChooseTargetMap;

  engine::Handle<engine::Object> menuPanel;
  std::vector<KeyValue<MapType, engine::Template>> worldMapPanelPrefabs;
  engine::Template worldMapPanelPrefab;  // for the map types without one

  // --- Frames a second that the main loop aims at, by the player's choice among frameRates.
  static constexpr std::array<int, 5> frameRates = {30, 60, 90, 120, 144};
  void SetFrameRate(int choice);
  int frameRate() const { return frameRate_; }

  // --- Small services. Others may also Run routines of their own here: it lasts as long as the
  // client.
  void RunDelayTime(engine::Action<> action, float seconds);  // of game time
  void RunNextFrame(engine::Action<> action);                 // at the end of this frame

  template <class T>
  T& CreateFromTemplate(const engine::Template& source, engine::Object* parent) {
    return source.Copy<T>(parent);
  }

  void OnStart() override;
  void OnFixedStep() override;
  int FixedStepRank() const override { return -1; }  // before everybody else

  FIELDS(menuPanel, worldMapPanelPrefabs, worldMapPanelPrefab)

 protected:
  void InitSingleton() override;

 private:
  struct FixedAction {
    std::uint64_t number;  // counts up, so a step knows which ones it has passed
    engine::Action<> action;
  };

  void RunFixedUpdateEvents();
  void OnQuit();

  std::vector<FixedAction> fixedUpdateEvents_;
  std::uint64_t nextNumber_ = 0;

  // Seconds towards the next report.
  float heartBeatTimer_ = 0;
  float positionTimer_ = 0;
  float slowStatusTimer_ = 0;
  float fastStatusTimer_ = 0;

  int frameRate_ = frameRates[1];
};

// Templates that several battle modes and maps share.
class PrefabManager : public SingletonComponent<PrefabManager> {
 public:
  const engine::Template& GetPkMapModule() const { return pkMap_; }  // the arena of duels
  const engine::Template& GetOtherHeroModule() const { return otherHeroModulePrefab_; }

  FIELDS(pkMap_, otherHeroModulePrefab_)

 private:
  engine::Template pkMap_;
  engine::Template otherHeroModulePrefab_;
};

}  // namespace game
