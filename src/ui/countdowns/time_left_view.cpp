/*
 * Writes the time left of events when the whole second of engine time changes. TimeLeftView takes
 * the time from its subclass, then applies the connection state, records the second and calls
 * Updated. TimedEventWidget takes it from the event given to Init and doesn't look at the
 * connection.
 */
#include "ui/countdowns/time_left_view.h"

#include "engine/core/registry.h"
#include "engine/core/time.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "framework/calendar/timed_event.h"
#include "sdk/host/device_info_service.h"
#include "ui/formatting/time_format.h"
#include "ui/localization/localization.h"

namespace ui {
namespace {

int64_t WholeSecond() {
  return static_cast<int64_t>(engine::Time::ExactNow());
}

std::string Formatted(base::TimeSpan span, bool usePrefix) {
  const LocalizedString time = TimeSpanUtilities::LocalizeAsRemainingTime(span);
  return usePrefix
             ? Localization::Get("Meta.Leaderboards.TimerText").WithParameter("tournamentTimeLeft", time.Value).Value
             : time.Value;
}

std::string TimeLeft(base::TimeSpan remaining, bool usePrefix) {
  // Exactly zero already counts as over, and that text is the same with or without the prefix.
  return remaining > base::TimeSpan::Zero() ? Formatted(remaining, usePrefix)
                                            : Localization::Get("Meta.Leaderboards.TimerTextNow").Value;
}

}  // namespace

// TimeLeftView isn't registered here: its RemainingTime is pure virtual, so only subclasses can be
// created.
COMPONENT(TimedEventWidget);

void TimeLeftView::Describe(base::Describing<TimeLeftView>& type) {
  type.FIELD(text).FIELD(timer).FIELD(noInternet).FIELD(usePrefix);
}

void TimeLeftView::SetTimeLeftText() {
  text->SetText(TimeLeft(RemainingTime(), usePrefix));
}

std::string TimeLeftView::GetFormattedTime(base::TimeSpan span) const {
  return Formatted(span, usePrefix);
}

void TimeLeftView::SetInternetConnected(bool connected) {
  if (!noInternet) return;
  if (timer) timer->SetEnabled(connected);
  noInternet->SetEnabled(!connected);
  if (!connected) text->SetText(Localization::Get("General.NoInternet.Text"));
}

bool TimeLeftView::IsTimeToUpdate() const {
  // The stored second starts at -1, so the first update writes.
  return WholeSecond() != timeLastUpdate;
}

void TimeLeftView::SetLastUpdated() {
  timeLastUpdate = WholeSecond();
}

void TimeLeftView::OnUpdate(float) {
  if (!IsTimeToUpdate()) return;
  const bool connected = Services::DeviceInfoService().GetHasInternetAccess();
  // The time goes first because SetInternetConnected replaces it with the offline text. In the
  // other order the time would cover that text.
  SetTimeLeftText();
  SetInternetConnected(connected);
  SetLastUpdated();
  if (Updated) Updated(connected);
}

void TimedEventWidget::Describe(base::Describing<TimedEventWidget>& type) {
  type.FIELD(text);
}

void TimedEventWidget::Init(framework::MaybeOwned<const framework::ITimedEvent> timedEvent) {
  timer = timedEvent.Pointer();
  SetTimeLeftText();
}

void TimedEventWidget::SetTimeLeftText() {
  // Until Init has supplied an event, the label keeps its words.
  if (timer) text->SetText(TimeLeft(timer->Remaining(), true));
}

void TimedEventWidget::OnUpdate(float) {
  // The exchange stores the present second and returns the last: from 41.9 to 42.1 it compares 41
  // with 42 and writes, from 42.1 to 42.9 it doesn't.
  if (std::exchange(secondLastUpdate, WholeSecond()) != WholeSecond()) SetTimeLeftText();
}

}  // namespace ui
