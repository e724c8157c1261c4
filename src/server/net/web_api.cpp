/*
 * Answers the web requests that come before and around the game: logging in, listing, creating and
 * deleting roles, deleting an account and checking payments. AnswerWeb finds a route by method and
 * path. TakesRecord and GivesMessage wrap most handlers, so that these deal only in records or
 * messages, while TakeEnvelope unpacks its own. Login hands out an account id and a pass, and the
 * routes for roles and accounts ask for both again. The handlers change the world directly and
 * take no lock, so the caller must hold it.
 */
#include "server/net/web_api.h"

#include <algorithm>
#include <functional>
#include <optional>
#include <random>
#include <utility>

#include "core/data/job_template.h"
#include "core/rules.h"
#include "engine/text/numbers.h"
#include "engine/text/texts.h"
#include "proto/frames.h"
#include "proto/parse.h"
#include "proto/proto_data.pb.h"
#include "proto/web_records.h"
#include "server/hero/roles.h"
#include "server/people/team.h"
#include "server/trade/purchases.h"

namespace game::server {

namespace {

constexpr std::size_t kRoleSlots = 4;
constexpr std::int64_t kMinute = 60'000;
constexpr std::int64_t kQrCodeLife = 5 * kMinute;
constexpr std::int64_t kBetweenDeletions = kDeletionPause * 60 * kMinute;

// --- Records in and out. Refusals stand in the record; the status is always 200.

const ResponseData kFaultyRequest = {400, {}};
const ResponseData kFaultyAccount = {401, {}};

template <class Record>
ResponseData Granted(const Record& record) {
  return {200, ToJson(record)};
}

// Above 0, and nobody can guess it.
std::int64_t MakeSecret() {
  // Drawn from 1 to the largest 64-bit value, so 0 stays free to mean none, as in the QR records.
  std::random_device device;
  return std::uniform_int_distribution<std::int64_t>(1)(device);
}

// Each login that speaks has a pass of its own.
std::int64_t GivePass(const World& world, Account& account) {
  // If a connected client already uses the current pass, that one moves to formerPasses and a new
  // one takes its place. Otherwise the current pass is given out again.
  if (std::ranges::count(world.clients, account.pass, &Client::pass) > 0) {
    account.formerPasses.push_back(std::exchange(account.pass, MakeSecret()));
  }
  return account.pass;
}

ResponseData LogIn(World& world, const HttpRequestLoginData& login) {
  if (login.accessToken.empty()) return kFaultyAccount;
  auto found = std::ranges::find(world.accounts, login.accessToken,
                                 [](const auto& entry) { return entry.second.token; });
  // An unknown token makes a new account: with lastAccountId at 7, it gets 8.
  if (found == world.accounts.end()) {
    const std::int64_t id = ++world.lastAccountId;
    found = world.accounts.emplace(id, Account{id, login.accessToken, MakeSecret()}).first;
  }
  return Granted(LoginData{found->second.id, GivePass(world, found->second)});
}

// The device that wants to be logged in asks again and again, with the last answer.
ResponseData PollQrCode(World& world, const TempLoginInfo& info) {
  // Old codes go before the search, so one that has run out counts as unknown and is replaced
  // below. At exactly 300,000 milliseconds a code still holds.
  std::erase_if(world.qrLogins, [&](const auto& entry) {
    return world.Now() - entry.second.createTime > kQrCodeLife;
  });
  auto code = world.qrLogins.find(info.deviceCode);
  if (code == world.qrLogins.end()) {
    code = world.qrLogins.emplace(MakeSecret(), QrLogin{world.Now()}).first;
  }
  TempLoginInfo answer{0, 0, code->first, code->second.createTime};
  const auto account = world.accounts.find(code->second.accountId);
  // Until GrantQrCode has set the account, the answer keeps 0 for both account and pass, and the
  // device learns only its code and when that was made.
  if (account != world.accounts.end()) {
    answer.accountId = account->first;
    answer.pass = GivePass(world, account->second);
  }
  return Granted(answer);
}

ResponseData GrantQrCode(World& world, const TempLoginInfo& info) {
  const Account* account = world.FindAccount(info.accountId, info.pass);
  const auto code = world.qrLogins.find(info.deviceCode);
  // A code can be granted once; a second account can't take it over.
  if (!account || code == world.qrLogins.end() || code->second.accountId != 0) {
    return kFaultyAccount;
  }
  code->second.accountId = account->id;
  return Granted(info);
}

// --- Messages, for an account that is logged in.

proto::RoleList ListRoles(World& world, Account& account) {
  proto::RoleList list;
  list.set_playerid(account.id);
  list.set_roleslot(kRoleSlots);
  for (const Role* role : world.RolesOf(account)) {
    *list.add_roles()->mutable_statedata() = role->state();
  }
  return list;
}

proto::Int32Data DeleteAccount(World& world, Account& account) {
  for (Role* role : world.RolesOf(account)) {
    // Must come before the erase, as it needs the role. The account goes last, and from then on
    // the reference to it must not be used.
    LeaveTeam(world, *role);
    world.roles.erase(role->id());
  }
  world.accounts.erase(account.id);
  proto::Int32Data deleted;
  deleted.set_value(200);
  return deleted;
}

// --- Envelopes.

WebAnswer CreateRole(World& world, Account& account, const proto::RoleStateData& wanted) {
  const std::string name = engine::WithoutSpaces(wanted.name());
  // Counted in UTF-16 units, so an emoji outside the basic plane counts as two.
  const std::size_t length = engine::Utf16Length(name);
  const JobTemplate* job = FindTemplate(world.data->jobTemplates, wanted.jobid());
  const bool isTaken = std::ranges::any_of(
      world.roles, [&](const auto& entry) { return entry.second.state().name() == name; });
  // The first check that fails decides the answer, so the order shows when several do: a short
  // name that is also taken gives 1, not 3. Nothing is changed and no role id used up before all
  // have passed.
  if (length < kShortestName) return {400, "1"};
  if (length > kLongestName || !world.minTemplate.IsTextAllowed(name)) return {400, "2"};
  if (isTaken) return {400, "3"};
  if (world.RolesOf(account).size() >= kRoleSlots) return {400, "4"};
  if (!job || !job->isOpenCreate) return {400, "0"};
  Role& role = AddRole(world, ++world.lastRoleId, *job, name);
  role.accountId = account.id;
  // A new role starts with the skins its account already owns: lists of 2 and 3 skins raise the
  // number by 5.
  for (const auto& [index, skins] : account.skins) {
    role.state().set_skinnumber(role.state().skinnumber() + static_cast<int>(skins.size()));
  }
  return {};
}

WebAnswer DeleteRole(World& world, Account& account, std::int64_t id) {
  Role* role = world.FindRole(id);
  if (!role || role->accountId != account.id) return {404, "no such role"};
  // The clock may have run ahead then.
  account.roleDeletedAt = std::min(account.roleDeletedAt, world.Now());
  // 0 means that no role was deleted yet. If the stored time was 500 and the clock now says 300,
  // the line above makes it 300, so the pause counts from now and not from a moment still to come.
  const bool isTooEarly =
      account.roleDeletedAt != 0 && world.Now() - account.roleDeletedAt < kBetweenDeletions;
  if (isTooEarly) return {402, "too early"};
  account.roleDeletedAt = world.Now();
  // The team is left while the role still exists; after the erase the reference would be dangling.
  LeaveTeam(world, *role);
  world.roles.erase(id);
  return {};
}

WebAnswer TakeEnvelope(World& world, const WebRequest& request) {
  // A copy, because ScramblePayload works in place and the request is const. The same call
  // scrambles the answers in GivesMessage.
  std::string bytes = request.data;
  ScramblePayload(bytes);
  const auto envelope = Parse<proto::CommonData>(bytes);
  if (!envelope) return {400, "0"};
  Account* account = world.FindAccount(envelope->accountid(), envelope->pass());
  if (!account) return {401, "not logged in"};
  // Deleting needs only the role id of the envelope, so it is settled before the inner data is
  // parsed.
  if (envelope->data_type() == ERoleDelete) return DeleteRole(world, *account, envelope->roleid());
  const auto wanted = Parse<proto::RoleStateData>(envelope->data());
  if (envelope->data_type() != ERoleCreate || !wanted) return {400, "0"};
  return CreateRole(world, *account, *wanted);
}

// --- The routes.

using Handler = std::function<WebAnswer(World&, const WebRequest&)>;

template <class Record>
Handler TakesRecord(ResponseData (*handler)(World&, const Record&)) {
  return [handler](World& world, const WebRequest& request) {
    const auto json = DecodeResponseText(request.data);
    // Text that can't be decoded and JSON that doesn't fit the record end alike, in
    // kFaultyRequest. That 400 stands inside the record, under status 200.
    const auto record = json ? FromJson<Record>(*json) : std::nullopt;
    return WebAnswer{200,
                     EncodeFormData(ToJson(record ? handler(world, *record) : kFaultyRequest))};
  };
}

template <class Message>
Handler GivesMessage(Message (*handler)(World&, Account&)) {
  return [handler](World& world, const WebRequest& request) {
    const auto header = [&](const std::string& name) {
      const auto found = request.headers.find(name);
      // A header that is absent or not a number counts as 0.
      return found != request.headers.end() ? engine::ParseLong(found->second).value_or(0) : 0;
    };
    // The pass travels in the header named Time.
    Account* account = world.FindAccount(header("AccountId"), header("Time"));
    if (!account) return WebAnswer{401, "not logged in"};
    // Made into bytes at once. The account must not be touched after the handler, since
    // DeleteAccount erases it.
    std::string body = handler(world, *account).SerializeAsString();
    ScramblePayload(body);
    return WebAnswer{200, body};
  };
}

// A browser doesn't always say that a page asks by GET, so what GET gives needs a pass.
const struct {
  std::string_view method;
  std::string_view path;
  Handler answer;
} kRoutes[] = {
    {"POST", "/Login", TakesRecord(&LogIn)},
    {"POST", "/ApiGetQrLoginCode", TakesRecord(&PollQrCode)},
    {"POST", "/ApiQrLogin", TakesRecord(&GrantQrCode)},
    {"POST", "/ApiGemCheckOder", TakesRecord(&CheckApplePayment)},
    {"POST", "/ApiGemCheckOderGoogle", TakesRecord(&CheckGooglePayment)},
    {"GET", "/OnRequestRoleList", GivesMessage(&ListRoles)},
    {"GET", "/ApiAccountDelete", GivesMessage(&DeleteAccount)},
    {"POST", "/ApiHttp2Udp", &TakeEnvelope},
};

}  // namespace

WebAnswer AnswerWeb(World& world, const WebRequest& request) {
  for (const auto& route : kRoutes) {
    // A known path asked for by the wrong method therefore ends in the same 404 as an unknown one.
    if (request.method != route.method) continue;
    // Some clients put a second slash before the path.
    if (request.path == route.path || request.path == "/" + std::string(route.path)) {
      return route.answer(world, request);
    }
  }
  return {404, "no such page"};
}

}  // namespace game::server
