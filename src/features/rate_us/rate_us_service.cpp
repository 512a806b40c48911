/*
 * Decides when the player is asked to rate the game, and keeps their last answer with its time and
 * level. A return home from a level queues the popup if CanAsk agrees, and CanAsk is put again
 * when the popup's turn comes. The popup answers through SetState, and that record decides whether
 * and when the question returns. The same record is converted to and from a section of the player
 * data on the server.
 */
#include "features/rate_us/rate_us_service.h"

#include "base/errors.h"
#include "base/type.h"
#include "content/ostrel_addressable_service.h"
#include "contracts/devtools/play_mode.h"
#include "contracts/levels/level_progression_service.h"
#include "contracts/scenes/ostrel_scene.h"
#include "engine_support/coroutines/waits.h"
#include "features/rate_us/rate_us_popup.h"
#include "framework/calendar/wait.h"
#include "framework/context/build_flags.h"
#include "framework/context/registration.h"
#include "kit/flows.h"
#include "player_data/api/all_player_data_dto.h"
#include "player_data/settings/service_settings.h"
#include "player_data/sync/server_sections.h"

namespace rate_us {

DESCRIBE(RateUsUserData) {
  type.FIELD(rateUsState).FIELD(rateUsStateSetAtDateTime).FIELD(rateUsStateSetAtLevelOrdinal);
}

namespace {

using player_data::RateUsDataDto;
using scenes::OstrelScene;

std::optional<RateUsDataDto> ToDto(const RateUsUserData& data) {
  // Without an answer there is no meaningful time, so 0 is sent in place of a converted default.
  const bool hasAnswered = data.rateUsState != RateUsState::NotRated;
  // The saved time is marked as local before it becomes Unix time; FromDto goes back to local
  // time.
  const base::DateTime setAt = data.rateUsStateSetAtDateTime.WithKind(base::DateKind::Local);
  return RateUsDataDto{static_cast<int32_t>(data.rateUsState), hasAnswered ? setAt.ToUnixMilliseconds() : 0,
                       data.rateUsStateSetAtLevelOrdinal};
}

// The previous record is left unnamed and unused: the server's section replaces all three fields.
RateUsUserData FromDto(const RateUsDataDto& section, RateUsUserData) {
  return {static_cast<RateUsState>(section.state),
          base::DateTime::FromUnixMilliseconds(section.setAtMilliSeconds).ToLocal(), section.stateSetAtLevelOrdinal};
}

// The player may have answered since this was queued.
engine::Ref<ui::OstrelPopupController> OpenIfStillDue() {
  if (!Services::RateUsService().CanAsk()) return nullptr;
  return ui::PopupManager::Instance().Open<RateUsPopup>();
}

const player_data::ServerSectionOf section(&player_data::AllPlayerDataDto::rateUsDataDto, &ToDto, &FromDto);

const devtools::PlayModeSwitch preset(180, [](const devtools::CustomPlayModeSettings& settings) {
  Settings::RateUsSettings().enabled = !settings.disableRateUs;
});

const framework::ServiceGroup services("rate_us", [](framework::Registration& game) {
  game.Add<RateUsService>(game.Saved<RateUsUserData>());
});

}  // namespace

// The label may report inside the content service's own start.
RateUsService::RateUsService(framework::Persisted<RateUsUserData> data) : ServiceWithPersistedData(data) {
  subscriptions += Services::RemoteContent().OnDownloadCompleteEvent.Subscribe([this](const content::DownloadEnd& end) {
    // The flag is only ever raised here, so a failed download after a good one changes nothing.
    if (end.label == "RateUs" && end.hasSucceeded) isRateUsDependencyDownloaded = true;
  });
}

base::Routine RateUsService::Start() {
  co_yield engine_support::WaitForServices<content::IOstrelAddressableService>();
  subscriptions += Services::EventBus().Listen<scenes::SceneChangedEvent>([this](const auto& change) {
    // Only the way from Core to Meta counts, so starting the game at home doesn't bring up the
    // question.
    if (change.NewScene != OstrelScene::Meta || change.OldScene != OstrelScene::Core || !CanAsk()) return;
    Services::GetService<framework::IActionQueue>().Enqueue("RateUs", std::make_shared<kit::PopupFlow>(OpenIfStillDue));
  });
}

// All three fields are replaced together, because the waiting time and the levels passed are both
// counted from the latest answer.
void RateUsService::SetState(RateUsState answer) {
  ModifyData([answer](RateUsUserData& data) {
    data = {answer, Services::TimeProvider().Now(), Services::LevelProgression().LevelOrdinal()};
  });
}

// Rated and DontAskAgain are final. NotNow is asked again after the wait, and NotRated as soon as
// the content is there and the first level is reached; that level itself is enough.
bool RateUsService::CanAsk() const {
  const player_data::RateUsSettings& settings = Settings::RateUsSettings();
  if (!isRateUsDependencyDownloaded || framework::BuildFlags::IsQuillant || !settings.enabled) return false;
  if (Services::LevelProgression().LevelOrdinal() < settings.firstLevel) return false;
  return State() == RateUsState::NotRated || (State() == RateUsState::NotNow && HasWaitedLongEnough());
}

bool RateUsService::HasWaitedLongEnough() const {
  using enum player_data::RateUsAskAgainConditionEnum;
  const player_data::RateUsSettings& settings = Settings::RateUsSettings();
  // The comparison is strict: an answer at level 20 with 10 levels to wait allows the question
  // from level 31, not 30.
  const bool haveLevelsPassed =
      Data().rateUsStateSetAtLevelOrdinal + settings.askAgainAfterLevels < Services::LevelProgression().LevelOrdinal();
  // Lets the wait store another starting moment, so this const question can still change the saved
  // record.
  const auto save = [this](base::DateTime moment) {
    ModifyData([moment](RateUsUserData& data) { data.rateUsStateSetAtDateTime = moment; });
  };
  const auto days = base::TimeSpan::FromDays(settings.askAgainAfterDays);
  const bool haveDaysPassed =
      framework::Wait(Data().rateUsStateSetAtDateTime, days, Services::TimeProvider().Now(), save).IsOver();
  // Both conditions have been worked out by now, so the days are checked, and their moment may be
  // saved, even where only levels count.
  switch (settings.rateUsDelayCondition) {
    case AfterLevels:
      return haveLevelsPassed;
    case AfterDays:
      return haveDaysPassed;
    case AfterDaysAndLevels:
      return haveDaysPassed && haveLevelsPassed;
    case AfterDaysOrLevels:
      return haveDaysPassed || haveLevelsPassed;
  }
  // Reached by a value outside the four cases. It is thrown through CanAsk to whoever asked,
  // instead of passing for a no.
  throw base::ArgumentOutOfRangeError("rateUsDelayCondition", base::TextOf(settings.rateUsDelayCondition));
}

}  // namespace rate_us
