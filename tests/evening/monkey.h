#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/draw/canvas.h"
#include "engine/text/random.h"
#include "support/bad_line.h"
#include "support/player.h"

namespace game {

// Somebody who taps, drags and types on whatever can be reached, from the first meadow on. The same
// seed gives the same taste, language and shape of the phone, though the server's answers come when
// they come.
class Monkey {
 public:
  explicit Monkey(std::uint64_t seed);
  ~Monkey();

  // One whim, and the moments after it.
  void Play();
  // From wherever it has got to, with what a patient player would try. Fails the test when there is
  // no way.
  void ComeBack();

  BadLine line;
  Player player{[this] { line.StepBetween(GameManager::config()); }};
  std::vector<std::string> faults;  // whatever was logged

 private:
  std::vector<engine::Control*> Reachable();
  void Tap(engine::Control& control);
  // Nothing else may take the second one, whatever the first has opened or closed.
  void TapTwice(engine::Control& control);
  void EnterAgain();

  std::unique_ptr<engine::Canvas> phone_;
  engine::Random taste_;
  std::string last_;  // what was tapped, for the report
  const engine::Object* clicked_ = nullptr;
};

}  // namespace game
