/*
 * Answers what concerns an account rather than a single role: announcements, events, buffs, gems
 * and skins. For the first three the client says which version it knows, and hears back only if
 * the world holds a newer one. Skins are owned per job in the account, while the one being worn
 * stands in the state of a role. Unlocking pays with the account's gems, tells the account's roles
 * of the larger collection, and then goes through the same step as changing a skin.
 */
#include "server/people/accounts.h"

#include <algorithm>

#include "core/data/job_template.h"
#include "proto/numbers.h"
#include "server/base/members.h"
#include "server/hero/inventory.h"

namespace game::server {

namespace {

// Null for an unknown job, an unknown skin and a hidden one alike, so a hidden skin cannot be
// bought by its number.
const JobSkinInfo* FindSkin(const World& world, int jobIndex, int skinIndex) {
  const JobTemplate* job = FindTemplate(world.data->jobTemplates, jobIndex);
  const JobSkinInfo* skin = job ? job->FindSkin(skinIndex) : nullptr;
  return skin && !skin->hide ? skin : nullptr;
}

bool Owns(const Account& account, int job, int skin) {
  const auto owned = account.skins.find(job);
  return owned != account.skins.end() && std::ranges::count(owned->second, skin) > 0;
}

void OnNotice(Visitor visitor, const proto::Int32Array2Data& known) {
  const proto::AnnouncementData& newest = visitor.world.announcement;
  // A client that names no notice counts as having read number 0.
  const int read = known.values_size() > 0 ? known.values(0) : 0;
  if (newest.noticeid() > read) visitor.client.Send(ENotice, newest);
}

void OnDiscord(Visitor visitor) {
  proto::StringArrayData links;
  if (!visitor.world.link.empty()) links.add_values(visitor.world.link);
  visitor.client.Send(EDiscord, links);
}

void OnServerEventList(Holder holder, const proto::Int64Data& version) {
  const proto::IntArrayData& events = holder.world.events;
  if (events.int64values_size() > 0 && events.int64values(0) > version.value()) {
    holder.client.Send(EServerEventList, events);
  }
}

void OnGlobalBuffList(Holder holder, const proto::Int64Data& version) {
  const proto::BuffData& buffs = holder.world.buffs;
  if (buffs.version() > version.value()) holder.client.Send(ERoleGlobalBuffList, buffs);
}

void OnCheckGems(Holder holder) {
  holder.client.Send(ECheckGems, LongNumber(holder.account.gems));
}

void OnGetJobUnlockSkins(Holder holder, const proto::Int32Data& job) {
  // The job stands first and its owned skins follow: job 3 with skins 5 and 7 gives 3, 5, 7.
  // Without skins the job stands alone.
  proto::Int32Array2Data owned = Numbers({job.value()});
  const auto skins = holder.account.skins.find(job.value());
  if (skins != holder.account.skins.end()) {
    owned.mutable_values()->Add(skins->second.begin(), skins->second.end());
  }
  holder.client.Send(EGetJobUnlockSkins, owned);
}

void OnChangeSkin(Holder holder, const proto::IntArrayData& roleJobAndSkin) {
  if (roleJobAndSkin.int64values_size() < 1 || roleJobAndSkin.int32values_size() < 2) return;
  Role* role = holder.world.FindRole(roleJobAndSkin.int64values(0));
  const int job = roleJobAndSkin.int32values(0);
  const int skin = roleJobAndSkin.int32values(1);
  // The role must belong to this account and have the job named, because ownership is looked up
  // under that job.
  if (!role || role->accountId != holder.account.id || role->state().jobid() != job) {
    return holder.client.Tell(Notice::kGone);
  }
  // Skin 0 needs no unlocking; any other must be in the account's list.
  if (skin != 0 && !Owns(holder.account, job, skin)) {
    return holder.client.Tell(Notice::kConditionUnmet);
  }
  role->state().set_skinindex(skin);
  SendMember(holder.world, *role);
  holder.client.Send(EChangeSkin, roleJobAndSkin);
}

void OnUnlockSkin(Holder holder, const proto::Int32Array2Data& jobAndSkin) {
  if (jobAndSkin.values_size() < 2) return;
  const int job = jobAndSkin.values(0);
  const int skin = jobAndSkin.values(1);
  Account& account = holder.account;
  const bool isNew = !Owns(account, job, skin);
  if (isNew) {
    const JobSkinInfo* info = FindSkin(holder.world, job, skin);
    if (!info) return holder.client.Tell(Notice::kGone);
    if (info->price.Value() > account.gems) return holder.client.Tell(Notice::kGemsShort);
    // A negative price takes nothing. Without the bound, a price of -1 would add a gem.
    account.gems -= std::max(info->price.Value(), 0);
    account.skins[job].push_back(skin);
  }
  // This and the list of skins are also sent for a skin that was owned already, without a second
  // payment.
  if (const Role* role = holder.world.FindRole(holder.client.roleId)) {
    SendMoney(holder.world, *role);
  }
  OnGetJobUnlockSkins(holder, Number(job));
  if (!isNew) return;
  // The number of skins is kept in each role's state though the skins belong to the account, so
  // all its roles are raised by one.
  for (Role* role : holder.world.RolesOf(account)) {
    role->state().set_skinnumber(role->state().skinnumber() + 1);
    SendMember(holder.world, *role);
  }
  holder.client.Tell(Notice::kDone);  // nothing else tells the player
  // One that is bought in the list of roles may be for another.
  const Role* played =
      holder.client.isInWorld ? holder.world.FindRole(holder.client.roleId) : nullptr;
  // The new skin is put on at once if the role being played has its job. It is in the account by
  // now, or OnChangeSkin would refuse it.
  if (played && played->state().jobid() == job) {
    OnChangeSkin(holder, IdsAndNumbers({played->id()}, {job, skin}));
  }
}

}  // namespace

Topic AccountTopic() {
  return {.routes = {{ENotice, &OnNotice, When::kAnyTime},
                     {EDiscord, &OnDiscord, When::kAnyTime},
                     {ERoleGlobalBuffList, &OnGlobalBuffList, When::kAnyTime},
                     {EServerEventList, &OnServerEventList, When::kAnyTime},
                     {ECheckGems, &OnCheckGems, When::kAnyTime},
                     {EUnlockSkin, &OnUnlockSkin, When::kAnyTime},
                     {EChangeSkin, &OnChangeSkin, When::kAnyTime},
                     {EGetJobUnlockSkins, &OnGetJobUnlockSkins, When::kAnyTime}}};
}

}  // namespace game::server
