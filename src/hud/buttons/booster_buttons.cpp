/*
 * Keeps the booster buttons in step with the level through the event bus, and presents the offer
 * of more cards for an ad. The wildcard and lollipop views share Follow for price, placing and
 * undo, and each adds its own handling of played cards. Level setup supplies the first price and
 * decides whether the button exists at all; later prices come by event. The ad view listens only
 * to its ad button and passes the rewarded amount on to its subscribers.
 */
#include "hud/buttons/booster_buttons.h"

#include <fmt/core.h>

#include "board/mat/mat_events.h"
#include "contracts/hud/destinations.h"
#include "contracts/session/control_events.h"
#include "contracts/session/level_session.h"
#include "engine/animation/animator.h"
#include "engine/animation/timeline.h"
#include "engine/core/registry.h"
#include "engine/drawing/sprite.h"
#include "engine/widgets/image.h"
#include "framework/logging.h"
#include "hud/buttons/booster_cost_view.h"
#include "hud/buttons/price.h"
#include "levels/ftue_service.h"
#include "rules/events/booster_events.h"
#include "rules/events/simulator_events.h"
#include "rules/modules/wildcard_slot.h"
#include "rules/simulator/duvedodoz_simulator.h"
#include "ui/controls/ads_button.h"

namespace hud {

using namespace engine;
using namespace rules;
using LeftThePile = Undo<board::CardPushedToDiscardPileEvent>;

DESCRIBE(BoosterButtonView) {
  type.FIELD(costAmountLabel).FIELD(container).FIELD(boosterCostView);
}

// Each view calls this once from OnCreated with its own three events: a new price, the booster put
// in place, and the undoing of its offer. The last one hides only the cost view and leaves the
// container as it is.
template <class CostChanged, class InPlace, class OfferUndone>
void BoosterButtonView::Follow() {
  framework::IEventBus& bus = Services::EventBus();
  Own(bus.Listen<CostChanged>([this](const CostChanged& event) { ShowPrice(*costAmountLabel, event.NewAmount); }));
  Own(bus.Listen<InPlace>([this] {
    container->SetActive(true);
    boosterCostView->Show(true);
  }));
  Own(bus.Listen<OfferUndone>([this] { boosterCostView->Show(false); }));
}

DESCRIBE(CoreUIWildcardButtonView) {
  type.From<BoosterButtonView>().FIELD(fishLeapVfx);
}
COMPONENT(CoreUIWildcardButtonView);

void CoreUIWildcardButtonView::OnCreated() {
  BoosterButtonView::OnCreated();
  Follow<WildcardCostChangedEvent, session::WildCardInPlaceEvent, Undo<WildcardReadyToBePlayedEvent>>();
  framework::IEventBus& bus = Services::EventBus();
  Own(bus.Listen<WildcardPlayedEvent>([this](const WildcardPlayedEvent& event) {
    // A wildcard that was played from anywhere else leaves the cost view as it was.
    if (event.FromWildcardSpot) boosterCostView->Show(false);
  }));
  Own(bus.Listen<LeftThePile>([this](const LeftThePile& undo) {
    // Undoing a discard matters here only for a wildcard, and only if none is in play after it.
    // Then the button returns to its look of a booster in place.
    if (undo.Event.Card->Type() != CardType::WildCard || IsWildcardInPlay()) return;
    container->SetActive(true);
    boosterCostView->Show(true);
  }));
  Listen<&CoreUIWildcardButtonView::OnOpportunity>(this);
  // An undone change carries the event itself, so it goes through the same handler.
  Own(bus.Listen<Undo<StreakOpportunityChangedEvent>>(
      [this](const Undo<StreakOpportunityChangedEvent>& undo) { OnOpportunity(undo.Event); }));
  // Stop does not hide the effect. Its object is switched off only when the effect reports that it
  // has stopped.
  Own(fishLeapVfx->Stopped.Subscribe([this] { fishLeapVfx->Owner().SetActive(false); }));
}

void CoreUIWildcardButtonView::OnLevelSetUp(session::IRunningLevel& level) {
  DuvedodozSimulator& game = level.Simulator();
  // Held weakly, so the checks below must lock it first and take a missing slot as no wildcard.
  wildcardSlot = game.GetModule<WildcardSlot>();
  // This switches the whole button, while the bus events switch only the container.
  Owner().SetActive(game.LevelData().IsWildcardAllowed());
  ShowPrice(*costAmountLabel, game.WildcardCost().Amount());
}

bool CoreUIWildcardButtonView::IsWildcardInPlay() const {
  const auto slot = wildcardSlot.lock();
  return slot && slot->IsWildcardInPlay();
}

// Free means a card already in the slot, one in the inventory, or a flag of the FtueService. That
// service may be absent, which counts as not free.
bool CoreUIWildcardButtonView::IsFreeToUse() const {
  const auto slot = wildcardSlot.lock();
  if ((slot && slot->CurrentWildCardInSlot()) || boosterCostView->HasInventory()) return true;
  auto* ftue = Services::TryGetService<levels::FtueService>();
  return ftue && ftue->Flags().IsWildcardFree;
}

void CoreUIWildcardButtonView::OnOpportunity(const StreakOpportunityChangedEvent& event) {
  // All three conditions are read when the event arrives. An opportunity that would need a
  // purchase, or whose container is not visible, does not highlight the button.
  SetHighlighting(event.OpportunityState == StreakOpportunityState::HasOpportunityWithWildcard && IsFreeToUse() &&
                  container->IsActiveInTree());
}

// The fish leaps once for each opportunity.
void CoreUIWildcardButtonView::SetHighlighting(bool isWanted) {
  // Acts only on a change: the calls true, true, false, true play the effect twice and stop it
  // once.
  if (std::exchange(isHighlighting, isWanted) == isWanted) return;
  if (!isWanted) return fishLeapVfx->Stop();
  // The handler of Stopped left the object inactive, so it has to be switched on before Play.
  fishLeapVfx->Owner().SetActive(true);
  fishLeapVfx->Play();
  container->Get<Animator>()->Trigger("Opportunity");
}

COMPONENT(CoreUILollipopButtonView);

void CoreUILollipopButtonView::OnCreated() {
  BoosterButtonView::OnCreated();
  Follow<LollipopCostChangedEvent, session::LollipopInPlaceEvent, Undo<LollipopReadyToBePlayedEvent>>();
  framework::IEventBus& bus = Services::EventBus();
  // Unlike the wildcard, any lollipop played hides the cost view, wherever it came from.
  Own(bus.Listen<LollipopCardPlayedEvent>([this] { boosterCostView->Show(false); }));
  Own(bus.Listen<LeftThePile>([this](const LeftThePile& undo) {
    // No check for a lollipop in play is made here; the type of the card alone decides.
    if (undo.Event.Card->Type() != CardType::LollipopCard) return;
    container->SetActive(true);
    boosterCostView->Show(true);
  }));
}

void CoreUILollipopButtonView::OnLevelSetUp(session::IRunningLevel& level) {
  DuvedodozSimulator& game = level.Simulator();
  Owner().SetActive(game.LevelData().IsLollipopAllowed());
  ShowPrice(*costAmountLabel, game.LollipopCost().Amount());
}

COMPONENT(CoreUIMoreCardsButtonView);

DESCRIBE(AdsMoreCardsView) {
  type.FIELD(moreCardsImage).FIELD(moreCardsSprites).FIELD(amountLabel).FIELD(highlight).FIELD(adsButton);
}
COMPONENT(AdsMoreCardsView);

void AdsMoreCardsView::OnCreated() {
  Own(adsButton->OnAdRewarded.Subscribe([this] { OnAdRewarded(); }));
}

void AdsMoreCardsView::OnCheck(Problems& problems) const {
  // ChooseImage falls back to the first sprite, and at(0) would throw on an empty list.
  if (moreCardsSprites.empty()) problems.emplace_back("moreCardsSprites is empty");
}

void AdsMoreCardsView::ShowOffer(bool isShown) {
  // Without the offer service the view stays hidden even when asked to show. The test also has to
  // precede ChooseImage, which fetches the service without checking for it.
  const bool hasOffer = isShown && Services::TryGetService<IMoreCardsAdOffer>();
  if (hasOffer) ChooseImage();
  Owner().SetActive(hasOffer);
}

void AdsMoreCardsView::ChooseImage() {
  const int32_t amount = Services::GetService<IMoreCardsAdOffer>().EgpMoreCardsAmount();
  amountLabel->SetText(fmt::format("+{}", amount));
  // Amounts count from 1 and sprites from 0. With three sprites, amount 2 takes index 1, while 0
  // or 5 logs a warning and takes index 0. The label shows the real amount in either case.
  const bool hasSprite = amount >= 1 && amount <= std::ssize(moreCardsSprites);
  if (!hasSprite) {
    framework::Log::Warning(fmt::format("EgpMoreCardsAmount ({0}) is out of range for moreCardsSprites ({1}).", amount,
                                        moreCardsSprites.size()));
  }
  moreCardsImage->SetSprite(moreCardsSprites.at(hasSprite ? amount - 1 : 0));
}

void AdsMoreCardsView::OnAdRewarded() {
  // Read again at the time of the reward, not kept from when the offer was drawn. Granting the
  // cards is up to the subscribers of OnPostAdRewarded.
  const int32_t amount = Services::GetService<IMoreCardsAdOffer>().EgpMoreCardsAmount();
  framework::Log::Info(fmt::format("AdsMoreCardsView.OnAdRewarded egpMoreCardsAmount: {}", amount));
  OnPostAdRewarded.Emit(amount);
}

void AdsMoreCardsView::ReinitializeAds() {
  adsButton->ResetVariables();
  adsButton->Initialize();
}

}  // namespace hud
