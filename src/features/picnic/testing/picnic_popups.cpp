/*
 * Holds the picnic's popup, its farewell and the flow that pays what finished picnics still owe.
 * The popup reads the service when it opens and sends claims back to it. The farewell works from
 * an owed reward instead, since by then the service may already be running the next picnic.
 */
#include "features/picnic/testing/picnic_popups.h"

#include "contracts/home/home_events.h"
#include "engine/core/registry.h"
#include "engine/widgets/button.h"
#include "features/picnic/testing/picnic_service.h"
#include "kit/home/play_button_controller.h"
#include "kit/text_table.h"
#include "kit/views/milestone_bar.h"
#include "kit/views/time_tag.h"
#include "rewards/popup/claim_and_show.h"
#include "telemetry/details.h"
#include "telemetry/gui_ids.h"

namespace picnic {
namespace {

using ui::Localization;

std::string NextGoalText() {
  const PicnicService& picnic = Services::Picnic();
  // Comes first because a full basket has no next goal to count towards.
  if (picnic.Track().IsComplete(picnic.Sweets())) return Localization::Get("Picnic.BasketIsFull");
  const kit::MilestoneTrack::Progress next = picnic.Track().ProgressAt(picnic.Sweets());
  // At 0 sweets with a first goal of 1 this says 1 - 0 = 1.
  return Localization::Get("Picnic.NextGoal").WithParameter("sweets", next.needed - next.collected);
}

const kit::TextTable texts("Picnic", {{"NextGoal", NextGoalText}});

}  // namespace

DESCRIBE(PicnicPopup) {
  type.From<Popup>().FIELD(timeTag).FIELD(track).FIELD(play);
}
COMPONENT(PicnicPopup);

void PicnicPopup::OnOpened() {
  // Takes the news mark off the home button, which shows it until the popup has been opened.
  Services::Picnic().MarkPopupAsOpened();
  timeTag->Follow([] { return Services::Picnic().TimeLeft(); });
  ShowMilestones();
  // The subscription is owned by the popup, because its handler is bound to this and must not
  // outlive it.
  Own(track->ClaimClicked.Subscribe(base::Bind<&PicnicPopup::Claim>(this)));
  play->Init(TrackedPlace());
  CloseOn<home::PlayButtonClicking>();
  // An end while the popup is open closes it, so no claim is made from a finished picnic's bar.
  CloseOn<PicnicEndedEvent>();
}

base::OptionalText PicnicPopup::TrackingDetails() const {
  return telemetry::GetMetaDetailsBuilder().Add("sweets", Services::Picnic().Sweets()).ToString();
}

void PicnicPopup::ShowMilestones() {
  const PicnicService& picnic = Services::Picnic();
  const kit::MilestoneTrack milestones = picnic.Track();
  std::vector<kit::MilestoneBar::Stop> stops;
  for (int32_t index = 0; index < milestones.Count(); ++index) {
    // Stops are added in the order of the milestones, so that an index means the same in the bar,
    // in Claim and in the service.
    stops.push_back({milestones.GoalOf(index), picnic.PrizeOf(index), picnic.IsClaimed(index)});
  }
  track->SetStops(std::move(stops));
  track->SetPoints(picnic.Sweets());
}

void PicnicPopup::Claim(int32_t milestone) {
  TrackPress(telemetry::GuiElement::ConfirmButton);
  // The service is told first, then the bar marks that one stop without being built again.
  Services::Picnic().Claim(milestone);
  track->SetClaimed(milestone);
}

DESCRIBE(PicnicFarewellPopup) {
  type.From<Popup>().FIELD(result).FIELD(prizes).FIELD(doneButton);
}
COMPONENT(PicnicFarewellPopup);

void PicnicFarewellPopup::Show(const economy::OwedReward& farewell) {
  // The number of sweets comes with the owed reward, as the service's own count may be back at 0
  // by now.
  result->Localize("Picnic.Farewell.Result", {{"sweets", farewell.details}});
  prizes->Show(farewell.reward.Rewards);
}

base::Task<> PicnicFinishFlow::Execute(base::CancelToken token) {
  for (const economy::OwedReward& farewell : economy::AllOwed(owedFarewell)) {
    const auto popup = ui::PopupManager::Instance().Open<PicnicFarewellPopup>();
    popup->Show(farewell);
    // The prize is claimed only after the farewell has closed. If the flow is cancelled here, it
    // has not been claimed yet.
    co_await popup->HideCompletion().WithCancellation(token);
    const rewards::ShownReward prizes = rewards::ClaimAndShow(gameFeature, farewell);
    // Waits for the rewards to close too, so that with several farewells owed the next doesn't
    // open on top of them.
    co_await prizes.Closed().WithCancellation(token);
  }
}

}  // namespace picnic
