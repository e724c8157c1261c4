#include "server/people/recruiting.h"

#include <algorithm>

#include "core/rules.h"
#include "proto/numbers.h"
#include "server/base/notes.h"
#include "server/people/friends.h"
#include "server/people/team.h"

namespace game::server {

namespace {

// What the leader of a team looks for; of role 0 while he looks for nobody.
struct Post {
  proto::TeamRecruitValue wanted;
};

// Nobody is looked for any more once somebody else leads, or the team is whole.
void EndPost(World& world, Role& role) {
  Post& post = NoteOf<Post>(role);
  if (post.wanted.roleid() == 0) return;
  const std::int64_t leader = role.state().teamid();
  if ((leader != 0 && leader != role.id()) || !HasRoom(world, role, role)) post = {};
}

// Comrades who have no team would like one, on any terms.
proto::TeamRecruitValue PostOfComrade(const Role& comrade) {
  proto::TeamRecruitValue wanted;
  if (comrade.state().teamid() != 0) return wanted;
  wanted.set_roleid(comrade.id());
  wanted.set_minsoulpower(kLowestWantedPower);
  wanted.set_maxsoulpower(kHighestWantedPower);
  return wanted;
}

// What the role looks for, as far as the player sees it.
proto::TeamRecruitValue PostFor(Player player, Role& role) {
  if (role.IsComrade()) return PostOfComrade(role);
  const proto::TeamRecruitValue& wanted = NoteOf<Post>(role).wanted;
  const bool isSeen = wanted.roleid() != 0 && player.world.IsPresent(role) &&
                      !HasBlocked(player.world, role, player.role);
  return isSeen ? wanted : proto::TeamRecruitValue();
}

bool Suits(const proto::TeamRecruitValue& wanted, const proto::RoleStateData& state) {
  return state.unlock_level() >= wanted.minsoulpower() &&
         state.unlock_level() <= wanted.maxsoulpower() &&
         (wanted.jobindexes().empty() ||
          std::ranges::count(wanted.jobindexes(), state.jobid()) > 0);
}

void OnRecruit(Player player, const proto::TeamRecruitValue& wanted) {
  proto::TeamRecruitValue& post = NoteOf<Post>(player.role).wanted;
  post = wanted;
  post.set_roleid(player.role.id());
  post.set_version(player.world.NextNumber());
}

void OnWithdraw(Player player) {
  for (Role* member : player.world.TeamOf(player.role)) NoteOf<Post>(*member) = {};
}

void OnCheck(Player player) {
  const bool isRecruiting = std::ranges::any_of(player.world.TeamOf(player.role), [](Role* member) {
    return NoteOf<Post>(*member).wanted.roleid() != 0;
  });
  player.client.Send(ECheckRecruiting, LongNumber(isRecruiting ? 1 : 0));
}

void OnPosts(Player player) {
  proto::TeamRecruitData board;
  for (Role* role : player.world.AwakeRoles()) {
    LeaveDeserted(player.world, *role);
    proto::TeamRecruitValue post = PostFor(player, *role);
    if (post.roleid() == 0) continue;
    for (const Role* member : player.world.TeamOf(*role)) {
      post.add_memberlevels(member->MeasureFor(player.role).state().unlock_level());
      post.add_memberjobs(member->state().jobid());
    }
    *board.add_teamrecruitvalues() = post;
  }
  player.client.Send(EGetRecruitTeamList, board);
}

void OnAnswer(Player player, const proto::Int64Data& id) {
  Role* recruiter = player.world.FindRole(id.value());
  const auto post = recruiter ? PostFor(player, *recruiter) : proto::TeamRecruitValue();
  if (post.roleid() == 0) return player.client.Tell(Notice::kGone);
  const bool isMember = std::ranges::count(player.world.TeamOf(*recruiter), &player.role) > 0;
  // Only who is alone sees the board, but somebody may have joined him since.
  const auto isMate = [&](const Role* mate) {
    return mate != &player.role && !mate->IsComrade() && player.world.IsPresent(*mate);
  };
  const bool wouldPart =
      !recruiter->IsComrade() && std::ranges::any_of(player.world.TeamOf(player.role), isMate);
  if (isMember || wouldPart || !Suits(post, player.role.state())) {
    return player.client.Tell(Notice::kConditionUnmet);
  }
  // A comrade joins the player, who may have others at his side.
  Role* member = recruiter->IsComrade() ? &player.role : recruiter;
  Role* newcomer = recruiter->IsComrade() ? recruiter : &player.role;
  if (!HasRoom(player.world, *member, *newcomer)) return player.client.Tell(Notice::kNoRoom);
  JoinTeam(player.world, *member, *newcomer);
}

}  // namespace

Topic RecruitingTopic() {
  return {.routes = {{ETeamStartRecruit, &OnRecruit},
                     {ETeamCancelRecruit, &OnWithdraw},
                     {EGetRecruitTeamList, &OnPosts},
                     {EJoinRecruitTeam, &OnAnswer},
                     {ECheckRecruiting, &OnCheck}},
          .passTimeFor = &EndPost,
          .enter = [](World&, Role& role) { NoteOf<Post>(role) = {}; }};
}

}  // namespace game::server
