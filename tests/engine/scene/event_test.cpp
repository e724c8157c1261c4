/*
 * Checks how Event keeps, compares and calls its listeners, and how an Action is tied to the life
 * of its target. The fixture puts a Listener into a scene, and the tests add Actions to an Event,
 * fire it and read the recorded values. Their order shows who was called and when. The harder
 * cases change the event, or destroy it, from within a call.
 */
#include "engine/scene/event.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <stdexcept>
#include <vector>

#include "engine/scene/runtime.h"

namespace engine {
namespace {

using testing::ElementsAre;

struct Listener : Component {
  void OnValue(int value) { heard.push_back(value); }
  void OnOther(int) {}
  std::vector<int> heard;
};

class EventTest : public testing::Test {
 protected:
  Runtime runtime;
  // Made in the runtime's scene, so runtime has to be declared before it.
  Listener& listener = runtime.scene.Make("listener").Add<Listener>();
  Event<int> event;
};

TEST_F(EventTest, ListenersHaveAnIdentity) {
  const Action<int> action(&listener, &Listener::OnValue);
  EXPECT_EQ(action, Action<int>(&listener, &Listener::OnValue));
  EXPECT_NE(action, Action<int>(&listener, &Listener::OnOther));
  Listener& another = runtime.scene.Make("another").Add<Listener>();
  EXPECT_NE(action, Action<int>(&another, &Listener::OnValue));
  // A lambda offers no method to compare by, yet a copy of the action must still equal its
  // original.
  const Action<int> carrying(&listener, [this](int value) { listener.heard.push_back(-value); });
  const Action<int> copy = carrying;
  EXPECT_EQ(carrying, copy);

  struct Loud : Listener {};
  Loud& loud = another.object().Add<Loud>();
  Listener& same = loud;
  // The same method on the same object, reached once through the derived type and once through the
  // base, counts as one listener.
  EXPECT_EQ(Action<int>(&loud, &Loud::OnValue), Action<int>(&same, &Listener::OnValue));

  event.Remove(action);  // nothing there yet
  event.Add(action);
  event.Add(carrying);
  event.Add({&listener, &Listener::OnValue});
  event.Fire(1);
  event.Remove({&listener, &Listener::OnValue});
  event.Fire(2);
  // The list is action, carrying, action, so 1 gives 1, -1, 1. Remove() takes out the first match
  // alone, which leaves carrying, action and gives -2, 2.
  EXPECT_THAT(listener.heard, ElementsAre(1, -1, 1, -2, 2));
}

TEST_F(EventTest, AnObjectIsNotTheOneThatStoodInItsPlaceBefore) {
  struct Place {
    Life life() const { return own; }
    void OnValue(int) {}
    Life own = BeginLife();
  } place;
  const Action<int> before(&place, &Place::OnValue);
  EndLife(place.own);
  // The address stays the same and just the life is new, so an action must compare the life as
  // well as the pointer.
  place.own = BeginLife();
  EXPECT_NE(before, Action<int>(&place, &Place::OnValue));
  EndLife(place.own);
}

TEST_F(EventTest, FiresOverASnapshot) {
  const Action<int> late(&listener, &Listener::OnValue);
  event.Add([&](int value) {
    if (value == 1) event.Add(late);
    if (value == 2) event.Remove(late);
  });
  event.Fire(1);
  // A listener added during a call waits for the next Fire(). Removal, in contrast, works at once,
  // as the call with 2 shows below.
  EXPECT_THAT(listener.heard, ElementsAre());
  event.Fire(3);
  EXPECT_THAT(listener.heard, ElementsAre(3));
  event.Fire(2);  // taken out before its turn
  EXPECT_THAT(listener.heard, ElementsAre(3));
}

TEST_F(EventTest, ItsOwnerMayGoWhileItFires) {
  auto owned = std::make_unique<Event<int>>();
  // Destroys the event in the midst of its own Fire(). The listener behind it must still get its
  // value.
  owned->Add([&](int) { owned.reset(); });
  owned->Add({&listener, &Listener::OnValue});
  owned->Fire(1);
  EXPECT_THAT(listener.heard, ElementsAre(1));
}

TEST_F(EventTest, AFailureEndsOnlyItsListener) {
  event.Add([](int) { throw std::runtime_error("on purpose"); });
  event.Add({&listener, &Listener::OnValue});
  event.Fire(7);
  EXPECT_THAT(listener.heard, ElementsAre(7));

  const Action<int> kept(&listener, &Listener::OnValue);
  listener.object().Destroy();
  runtime.Step();
  // The step has freed the listener, so its reference dangles from here on and heard can no longer
  // be read.
  kept(8);  // its object is gone: nothing happens
}

}  // namespace
}  // namespace engine
