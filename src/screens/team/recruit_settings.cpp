/*
 * Gathers the power range and the jobs wanted for a recruitment, and posts them. Show starts from
 * a fresh request with the widest range and the opened jobs all on. From then on the edit and
 * toggle handlers keep recruitValue_ in step with the widgets, so the start button can post it as
 * it stands.
 */
#include "screens/team/recruit_settings.h"

#include <algorithm>
#include <optional>
#include <utility>

#include "core/data/job_manager.h"
#include "core/data/job_template.h"
#include "core/rules.h"
#include "engine/text/format.h"
#include "engine/text/numbers.h"
#include "net/api_client.h"
#include "proto/message_ids.h"
#include "ui/item_pool.h"
#include "world/party/team.h"

namespace game {

namespace {

// An empty field means `usual`; none for what is no number.
std::optional<int> Read(const std::string& text, int usual, int from, int to) {
  // The usual value is returned unclamped, which is fine as both callers pass one end of their
  // range. With usual 1 and the range 1 to 50, an empty text gives 1, "80" gives 50 and "abc"
  // gives none.
  if (text.empty()) return usual;
  const std::optional<int> number = engine::ParseInt(text);
  if (!number) return {};
  return std::clamp(*number, from, to);
}

}  // namespace

void JobToggle::OnCreate() {
  // Added once per toggle and looks changed_ up at each change, so SetData can swap the receiver
  // without touching the listener.
  toggle->on_change.Add([this](bool on) { changed_(on); });
}

void JobToggle::SetData(const JobTemplate& job, engine::Action<bool> changed) {
  changed_ = std::move(changed);
  icon->SetSprite(job.sprite);
  toggle->SetQuietly(true);
}

void TeamRecruitSettingsDialog::InitDialog() {
  btCancel->on_click.Add({this, &TeamRecruitSettingsDialog::Hide});
  btStartRecruit->on_click.Add({this, &TeamRecruitSettingsDialog::OnStartRecruitClick});
  txMinSoulPower->on_end_editing.Add({this, &TeamRecruitSettingsDialog::OnMinSoulPowerEndEdit});
  txMaxSoulPower->on_end_editing.Add({this, &TeamRecruitSettingsDialog::OnMaxSoulPowerEndEdit});
}

void TeamRecruitSettingsDialog::Show() {
  BaseDialog::Show();
  recruitValue_ = {};
  recruitValue_.set_minsoulpower(kLowestWantedPower);
  recruitValue_.set_maxsoulpower(kHighestWantedPower);
  txMinSoulPower->SetText(engine::Format("{0}", kLowestWantedPower));
  txMaxSoulPower->SetText(engine::Format("{0}", kHighestWantedPower));
  const auto& jobs = JobManager::GetInstance().GetOpenedJobTemplates();
  ShowRows<JobToggle>(
      jobToggleModel, jobContent->object(), jobs, [this](JobToggle& row, const JobTemplate* job) {
        const int index = job->index.Value();
        // The index joins the request here because SetData sets the toggle on quietly; a row that
        // starts on must already be among the wanted jobs.
        recruitValue_.add_jobindexes(index);
        row.SetData(*job, {this, [this, index](bool on) { OnJobToggleChanged(index, on); }});
      });
  jobContent->Rebuild();
  if (auto* around = jobContent->object().parent()->Find<engine::Box>()) around->Rebuild();
}

void TeamRecruitSettingsDialog::OnMinSoulPowerEndEdit(const std::string& text) {
  // The present maximum is the upper end, and the other handler uses the minimum likewise, so the
  // two can't cross. That also keeps from <= to, which std::clamp needs.
  const auto bound =
      Read(text, kLowestWantedPower, kLowestWantedPower, recruitValue_.maxsoulpower());
  if (!bound) return;
  recruitValue_.set_minsoulpower(*bound);
  txMinSoulPower->SetText(engine::Format("{0}", *bound));
}

void TeamRecruitSettingsDialog::OnMaxSoulPowerEndEdit(const std::string& text) {
  const auto bound =
      Read(text, kHighestWantedPower, recruitValue_.minsoulpower(), kHighestWantedPower);
  if (!bound) return;
  recruitValue_.set_maxsoulpower(*bound);
  txMaxSoulPower->SetText(engine::Format("{0}", *bound));
}

void TeamRecruitSettingsDialog::OnJobToggleChanged(int job, bool isOn) {
  auto& jobs = *recruitValue_.mutable_jobindexes();
  // Taken out first in both cases, so a job is listed once at most even if "on" is reported twice.
  // The order isn't kept: switching 2 on in 1, 2, 3 gives 1, 3, 2.
  jobs.erase(std::remove(jobs.begin(), jobs.end(), job), jobs.end());
  if (isOn) jobs.Add(job);
}

void TeamRecruitSettingsDialog::OnStartRecruitClick() {
  TeamManager::GetInstance().PostRecruit(recruitValue_);
  // Asked after the posting, so that the answer can take it into account.
  HttpApiClient::GetInstance().SendServerCommand(ECheckRecruiting);
  Hide();
}

}  // namespace game
