#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "support/player.h"

namespace game {

// Somebody's first evening, played as a sensible newcomer would: he takes on every fight that is
// open to him, spends his points, wears what is better, forges, crafts, buys what he can use, and
// goes on to whatever opens. The client itself fights; what would take many taps is asked for with
// the requests of the screens.
//
//   Newcomer newcomer(/*job=*/3);
//   newcomer.Play(60);
//   for (const Newcomer::Event& first : newcomer.firsts()) ...
class Newcomer {
 public:
  struct Event {
    int second;  // since he entered the world
    std::string what;
  };

  explicit Newcomer(int job);

  void Play(int minutes);

  // All that happened for the first time: a level, a skill, a piece of gear, a map, a victory, ...
  const std::vector<Event>& firsts() const { return firsts_; }
  // The fights that he lost although they were open to him, and the new weapons that hit softer
  // than his old one.
  const std::vector<Event>& letdowns() const { return letdowns_; }
  int GetWeaponLevel();  // of the one he wears

 private:
  struct View;
  struct Offer;

  template <class F>
  auto Look(F look);
  int Second() const;
  void Note(const std::string& what, const std::string& detail = {});
  void NoteFirsts();
  void Wait(int seconds);
  void KeepPace();

  void Ask(std::int32_t id, const google::protobuf::MessageLite& body);
  // Waits until it has happened.
  template <class F>
  void Do(std::int32_t id, const google::protobuf::MessageLite& body, F happened);

  void JoinGuild();
  void SpendPoints();
  void UseSupplies();
  void WearTheBest();
  void SellTheRest();
  void Craft();
  void Forge();
  void Shop();

  void TakeOnFights();
  void PutMapTogether();
  void Fight(const Offer& offer);
  void MoveOn();
  void Travel(int map);
  void Ride(int map, const std::function<void()>& start);

  Player player_;
  std::int64_t start_;
  std::vector<Event> firsts_;
  std::vector<Event> letdowns_;
  std::set<std::string> known_;
  std::map<std::string, int> won_;   // fights, and how often
  std::map<std::string, int> lost_;  // fights, and the level at which he tried last
  std::map<int, int> beaten_;        // maps, and the level at which he fell there too often
  int falls_ = 0;                    // on this map
  int arrived_ = 0;                  // there, in seconds
  bool isDown_ = false;
  bool isAnswered_ = false;
};

}  // namespace game
