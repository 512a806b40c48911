/*
 * Polls a feature for its look and writes that to the dish, tag, badge and ring. Creation, the
 * timer, a press and outside callers all go through Refresh, which hides the dish when there is no
 * look. Subclasses supply the look and the reaction to a press.
 */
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
  // Rounding up keeps a running timer from reading zero: 0.4 s left counts as 1 s.
  return TimeSpanUtilities::LocalizeAsRemainingTime(TimeSpanUtilities::CeilTo(timeLeft, ui::TimeMagnitude::Seconds));
}

std::string TextOfCount(int64_t count) {
  if (count <= 0) return {};
  // 99 is written as it is, and 100 becomes "99+".
  return count > largestCount ? std::to_string(largestCount) + "+" : std::to_string(count);
}

// Without words the part is off.
void Write(engine::SceneObject& part, const std::string& words) {
  part.SetActive(!words.empty());
  // The search includes inactive objects because the part may just have been switched off. Each
  // part must contain a label.
  engine::Label& label = *part.FirstBelow<engine::Label>(engine::Which::All);
  // Polling comes here several times a second, so the label is touched only when its text differs.
  if (label.Text() != words) label.SetText(words);
}

}  // namespace

DESCRIBE(HomeButton) {
  type.FIELD(dish).FIELD(tag).FIELD(count).FIELD(news).FIELD(element);
}
COMPONENT(HomeButton);

engine::Ref<engine::Button> HomeButton::Button() const {
  return dish->Get<engine::Button>();
}

void HomeButton::OnCreated() {
  ring = dish->FirstBelow<rewards::RadialProgressBar>(engine::Which::All);
  OnClick(Button(), [this] { OnClicked(); });
  // The ring is looked up and the subclass is set up before the first Refresh, which uses both.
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
  // Words win over the time, which is formatted only when there are none.
  Write(*tag, look.words.empty() && look.timeLeft ? TextOfTime(*look.timeLeft) : look.words);
  Write(*count, TextOfCount(look.count));
  news->SetActive(look.hasNews && look.count <= 0);
  if (ring) ShowShare(look.share);
}

// It fills before the player's eyes, and is empty at once.
void HomeButton::ShowShare(float share) {
  // The first share is set without motion, as nothing was shown before. Later 0.2 to 0.6 is
  // animated if the ring is visible, while 0.6 to 0 jumps.
  const std::optional<float> before = std::exchange(shownShare, share);
  if (before == share) return;
  // An earlier motion still running would go on changing the value.
  if (ringMotion) ringMotion->Stop();
  if (before && share > 0 && ring->Owner().IsActiveInTree()) {
    ringMotion = ring->AnimateValueTo(share);
  } else {
    ring->SetValue(share);
  }
}

void HomeButton::OnClicked() {
  // The event may have ended since the last look.
  Refresh();
  if (!IsShown()) return;
  // A button without an element is still pressed, just not tracked.
  if (element) {
    telemetry::TrackGuiInteraction(Services::Tracking(), telemetry::GuiPlace::MetaScreen, *element, TrackingDetails());
  }
  OnPressed();
}

base::OptionalText HomeButton::TrackingDetails() const {
  return telemetry::GetMetaDetailsBuilder().ToString();
}

}  // namespace kit
