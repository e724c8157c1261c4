/*
 * Makes sure that the roles nobody plays exist, are awake and stand at their places in the
 * village. Those that are in a team are left where they are.
 */
#include "server/people/comrades.h"

#include <algorithm>
#include <iterator>

#include "core/data/job_template.h"
#include "core/rules.h"
#include "server/hero/roles.h"

namespace game::server {

namespace {

constexpr int kVillage = 57;

struct Person {
  std::int64_t id;
  const char* name;
  engine::Vec2 position;  // in the village
};
constexpr Person kPeople[] = {
    {1001, "Moss", {-2.5f, 1.2f}}, {1002, "Wren", {0.4f, 0.6f}}, {1003, "Flint", {2.6f, 1}}};
static_assert(std::size(kPeople) + 1 >= kTeamSize);  // who plays alone finds a whole party

}  // namespace

void AddComrades(World& world) {
  std::vector<const JobTemplate*> jobs;
  for (const auto& job : world.data->jobTemplates) {
    if (job && job->isOpenCreate) jobs.push_back(job.get());
  }
  if (jobs.empty()) return;
  for (std::size_t i = 0; i < std::size(kPeople); ++i) {
    Role* role = world.FindRole(kPeople[i].id);
    // Jobs are dealt out in turn: with two open ones the three people get the first, the second
    // and the first again. A role that exists already keeps its own.
    if (!role) role = &AddRole(world, kPeople[i].id, *jobs[i % jobs.size()], kPeople[i].name);
    if (role->state().teamid() == 0) SendHome(*role);
    world.awake.insert(role->id());
  }
}

void SendHome(Role& comrade) {
  comrade.SetMap(kVillage);
  const auto person = std::ranges::find(kPeople, comrade.id(), &Person::id);
  // An id that isn't in the table keeps its coordinates, though its map has changed.
  if (person != std::end(kPeople)) comrade.position = person->position;
}

}  // namespace game::server
