#include "kit/home_button.h"

#include "engine/core/registry.h"
#include "engine/core/time.h"
#include "engine/widgets/button.h"
#include "engine/widgets/label.h"
#include "telemetry/gui_tracking.h"
#include "ui/formatting/time_format.h"
#include "ui/localization/localization.h"

namespace kit {
namespace {

using ui::TimeSpanUtilities;

constexpr double secondsBetweenLooks = 0.2;
constexpr int64_t largestCount = 99;

std::string TextOfTime(base::TimeSpan timeLeft) {
  if (timeLeft <= base::TimeSpan::Zero()) return ui::Localization::Get("Meta.Leaderboards.TimerTextNow");
  return TimeSpanUtilities::LocalizeAsRemainingTime(TimeSpanUtilities::CeilTo(timeLeft, ui::TimeMagnitude::Seconds));
}

void Write(engine::Label& label, const std::string& text) {
  if (label.Text() != text) label.SetText(text);
}

}  // namespace

DESCRIBE(HomeButton) {
  type.FIELD(dish).FIELD(button).FIELD(tag).FIELD(words).FIELD(count).FIELD(number).FIELD(news).FIELD(element);
}
COMPONENT(HomeButton);

void HomeButton::OnCreated() {
  OnClick(button, [this] { OnClicked(); });
  OnPlaced();
  Refresh();
}

void HomeButton::OnUpdate(float /*seconds*/) {
  if (engine::Time::ExactRealNow() - timeOfRefresh >= secondsBetweenLooks) Refresh();
}

void HomeButton::Refresh() {
  timeOfRefresh = engine::Time::ExactRealNow();
  const std::optional<Look> look = CurrentLook();
  dish->SetActive(look.has_value());
  if (look) Show(*look);
  OnRefreshed();
}

void HomeButton::Show(const Look& look) {
  const std::string caption = look.words.empty() && look.timeLeft ? TextOfTime(*look.timeLeft) : look.words;
  tag->SetActive(!caption.empty());
  Write(*words, caption);
  count->SetActive(look.count > 0);
  Write(*number, look.count > largestCount ? std::to_string(largestCount) + "+" : std::to_string(look.count));
  news->SetActive(look.hasNews);
}

void HomeButton::OnClicked() {
  // The event may have ended since the last look.
  Refresh();
  if (!IsShown()) return;
  if (element) {
    telemetry::TrackGuiInteraction(Services::Tracking(), telemetry::GuiPlace::MetaScreen, *element, TrackingDetails());
  }
  OnPressed();
}

base::OptionalText HomeButton::TrackingDetails() const {
  return telemetry::GetMetaDetailsBuilder().ToString();
}

}  // namespace kit
