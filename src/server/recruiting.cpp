/*
 * Keeps a note on each role of the company it seeks for its team, and answers the requests that
 * set, cancel, check, list and join such posts. A role id of 0 in a post means that nobody is
 * sought. OnRecruit stores the terms; OnList and OnJoin read them through PostOf and WantedBy,
 * which drops a post once its role follows another leader.
 */
#include "server/recruiting.h"

#include <algorithm>

#include "proto/numbers.h"
#include "server/notes.h"
#include "server/team.h"

namespace game::server {

namespace {

constexpr int kHighestSoulPower = 99;

// What the leader of a team looks for; of role 0 while he looks for nobody.
struct Post {
  proto::TeamRecruitValue wanted;
};

// Nothing once somebody else leads.
proto::TeamRecruitValue& WantedBy(Role& role) {
  Post& post = NoteOf<Post>(role);
  const std::int64_t leader = role.state().teamid();
  if (leader != 0 && leader != role.id()) post = {};
  return post.wanted;
}

// Comrades who have no team would like one, on any terms.
proto::TeamRecruitValue PostOf(Role& role) {
  // A copy, so that the open terms given to a comrade below don't end up in his note.
  proto::TeamRecruitValue wanted = WantedBy(role);
  if (role.IsComrade() && role.state().teamid() == 0) {
    wanted.set_roleid(role.id());
    wanted.set_minsoulpower(1);
    wanted.set_maxsoulpower(kHighestSoulPower);
  }
  return wanted;
}

bool Suits(const proto::TeamRecruitValue& wanted, const proto::RoleStateData& state) {
  // Both ends count: with 10 to 20 asked, levels 10 and 20 suit and 21 doesn't. An empty list of
  // jobs admits every job.
  return state.unlock_level() >= wanted.minsoulpower() &&
         state.unlock_level() <= wanted.maxsoulpower() &&
         (wanted.jobindexes().empty() ||
          std::ranges::count(wanted.jobindexes(), state.jobid()) > 0);
}

void OnRecruit(Player player, const proto::TeamRecruitValue& wanted) {
  proto::TeamRecruitValue& post = NoteOf<Post>(player.role).wanted;
  post = wanted;
  // Set after the copy, so that an id or version sent by the client doesn't stand.
  post.set_roleid(player.role.id());
  post.set_version(player.world.NextNumber());
}

void OnCancel(Player player) {
  for (Role* member : player.world.TeamOf(player.role)) NoteOf<Post>(*member) = {};
}

void OnCheck(Player player) {
  const bool isRecruiting = std::ranges::any_of(player.world.TeamOf(player.role), [](Role* member) {
    return WantedBy(*member).roleid() != 0;
  });
  player.client.Send(ECheckRecruiting, LongNumber(isRecruiting ? 1 : 0));
}

void OnList(Player player) {
  proto::TeamRecruitData board;
  for (auto& [id, role] : player.world.roles) {
    // Has to come before PostOf, which counts a comrade as looking only while his team id is 0.
    LeaveDeserted(player.world, role);
    proto::TeamRecruitValue post = PostOf(role);
    if (post.roleid() == 0 || !player.world.IsPresent(role) ||
        !HasRoom(player.world, role, player.role)) {
      continue;
    }
    for (const Role* member : player.world.TeamOf(role)) {
      post.add_memberlevels(member->state().unlock_level());
      post.add_memberjobs(member->state().jobid());
    }
    *board.add_teamrecruitvalues() = post;
  }
  player.client.Send(EGetRecruitTeamList, board);
}

void OnJoin(Player player, const proto::Int64Data& id) {
  Role* recruiter = player.world.FindRole(id.value());
  // The board that the client chose from may be out of date, so everything is checked again.
  if (!recruiter || PostOf(*recruiter).roleid() == 0 || !player.world.IsPresent(*recruiter)) {
    return player.client.Tell(Notice::kGone);
  }
  const bool isMember = std::ranges::count(player.world.TeamOf(*recruiter), &player.role) > 0;
  if (isMember || !HasRoom(player.world, *recruiter, player.role) ||
      !Suits(PostOf(*recruiter), player.role.state())) {
    return player.client.Tell(Notice::kConditionUnmet);
  }
  JoinTeam(player.world, *recruiter, player.role);
}

}  // namespace

Topic RecruitingTopic() {
  return {.routes = {{ETeamStartRecruit, &OnRecruit},
                     {ETeamCancelRecruit, &OnCancel},
                     {EGetRecruitTeamList, &OnList},
                     {EJoinRecruitTeam, &OnJoin},
                     {ECheckRecruiting, &OnCheck}}};
}

}  // namespace game::server
