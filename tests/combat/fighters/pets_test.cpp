/*
 * Follows pets from spawning through walking after an owner to being pooled and handed out again.
 * PetModuleManager hands out pets by owner number and template, while SetOwner ties a pet to the
 * actor it follows. Random places are scripted, so positions can be compared exactly.
 */
#include "combat/fighters/pets.h"

#include <gtest/gtest.h>

#include "../fight_test.h"
#include "engine/draw/animator.h"
#include "engine/draw/sprite_view.h"

namespace game {
namespace {

using engine::Vec3;

// The factory keeps the bare pointer to the name, so the text must outlive the template; string
// literals do.
engine::Template Pet(const char* name) {
  return {name, [name] {
            auto object = std::make_unique<engine::Object>(name);
            object->Add<engine::SpriteView>();
            object->Add<engine::Animator>();
            object->Add<PetModule>();
            return object;
          }};
}

class PetsTest : public FightTest {
 protected:
  const engine::Template cat = Pet("cat");
  const engine::Template owl = Pet("owl");
  PetModuleManager& pets = PetModuleManager::GetInstance();
};

TEST_F(PetsTest, WalkAfterTheirOwnerWhenItIsFarEnoughAway) {
  const UnitRef hero = Add(CombatTag::PlayerHero);
  MovementModule& movement = *hero->combatModule->GetMovementModule();
  // Scripted before the pet gets its owner, so that it appears at the owner's place plus (0, 0.5).
  runtime.random.ScriptDisc({{0, 0.5f}});
  PetModule& pet = *pets.SpawnPet(1, cat);
  pet.SetOwner(hero->combatModule.get());
  Steps(1);
  EXPECT_EQ(pet.GetPosition(), Vec3(0, 0.5f, 0));

  pet.SetPosition({5, 0, 0});
  // A gap of 0.9 is not enough to set the pet off; the gap of 1.1 below is. It then walks 0.02 a
  // step, from 5 to 4.98, facing left.
  movement.SetPosition(4.1f, 0, 0);
  Steps(5);
  EXPECT_EQ(pet.GetPosition(), Vec3(5, 0, 0));
  movement.SetPosition(3.9f, 0, 0);
  Steps(1);
  EXPECT_FLOAT_EQ(pet.GetPosition().x, 4.98f);
  EXPECT_TRUE(pet.object().Find<engine::SpriteView>()->flip);
  Steps(50);
  // It stops about 0.7 short of its owner, at 4.6. From 4.98 that takes some 19 steps, so 50 are
  // plenty.
  EXPECT_NEAR(pet.GetPosition().x, 3.9 + 0.7, 0.02);
  EXPECT_FALSE(pet.IsMoved());

  pet.SetOwner(nullptr);
  movement.SetPosition(-5, 0, 0);
  Steps(5);
  EXPECT_FALSE(pet.IsMoved());
}

TEST_F(PetsTest, ForgetTheirWalkWithTheirOwner) {
  const UnitRef hero = Add(CombatTag::PlayerHero);
  PetModule& pet = *pets.SpawnPet(1, cat);
  pet.SetPosition({3, 0, 0});
  // Starts a walk and leaves it unfinished, so that the pet goes back to the pool with a target
  // still set.
  pet.OnPlayerMove({5, 0, 0});
  Steps(2);
  pets.RemovePets(1);

  runtime.random.ScriptDisc({{0, 0.5f}});
  // The same object must come back, or the test would prove nothing about leftovers. Had the old
  // walk survived, the pet would have left (0, 0.5) within the two steps.
  ASSERT_EQ(pets.SpawnPet(2, cat), &pet);
  pet.SetOwner(hero->combatModule.get());
  Steps(2);
  EXPECT_EQ(pet.GetPosition(), Vec3(0, 0.5f, 0));
}

TEST_F(PetsTest, ServeTheNextOwnerTheLongestIdleFirst) {
  PetModule* first = pets.SpawnPet(1, cat);
  PetModule* second = pets.SpawnPet(1, cat);
  PetModule* bird = pets.SpawnPet(2, owl);
  pets.RemovePets(1);
  // Owner 3 has no pets, so nothing happens, and the bird of owner 2 stays active.
  pets.RemovePets(3);
  EXPECT_FALSE(first->IsActive());
  EXPECT_TRUE(bird->IsActive());
  EXPECT_EQ(pets.SpawnPet(2, cat), first);
  // The second cat has been idle since RemovePets(1), whereas the first was in use until now. The
  // second is therefore served before the first, and the owl comes from its own template's pool.
  pets.ReleaseAllPets();
  EXPECT_FALSE(bird->IsActive());
  EXPECT_EQ(pets.SpawnPet(1, owl), bird);
  EXPECT_EQ(pets.SpawnPet(1, cat), second);
  EXPECT_EQ(pets.SpawnPet(1, cat), first);
}

}  // namespace
}  // namespace game
