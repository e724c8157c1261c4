/*
 * Keeps the team that the server has matched and passes it to onMatchShown. OnMatchData fills
 * match_, and a cancel or the end of the match empties it; ShowMatch shows it or, without one,
 * asks the server.
 */
#include "world/dungeons/team_match.h"

#include "net/api_client.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "world/party/team.h"

namespace game {

void MatchManager::ShowMatch() {
  if (match_) {
    onMatchShown.Fire(&*match_);
  } else {
    HttpApiClient::GetInstance().SendServerCommand(EMatchStatus);
  }
}

void MatchManager::RequestMatch(int type, int index) {
  SendForPlayer(Numbers({type, index}), EMatchJoinList);
}

void MatchManager::CancelMatch() {
  match_.reset();
  SendForPlayer(EMatchCancelList);
}

// Reads match_ unchecked, so a caller has to ask GetMatchData first.
void MatchManager::SpawnMatchedTeam() {
  TeamManager::Members company;
  for (const proto::TeamMemberValue& member : match_->teammembervalues()) {
    company.push_back(RoleSnapshotBuilder::GetInstance().FromTeamMember(member));
  }
  TeamManager& party = TeamManager::GetInstance();
  party.SpawnPartyInFormation(-4, 0, 0, company);
  party.ShowPartyWithPets();
}

void MatchManager::OnMatchData(const proto::MatchData& match) {
  match_ = match;
  onMatchShown.Fire(&*match_);
}

void MatchManager::OnMatchOver() {
  match_.reset();
  // Null tells the listeners that there is no match any more.
  onMatchShown.Fire(nullptr);
}

}  // namespace game
