/*
 * Runs the play popup from opening to the player's decision. Open creates it and queues a flow
 * that lasts as long as the popup's completion is pending; Init then picks the stake, fills in the
 * widgets and tracks the display. The choices gather in Options(), which SetTier, UpdateAdmittance
 * and the features write to and which PopupClosed hands to the listeners. A press of play prepares
 * the spending, pays, and sets the status to Accepted; the close button sets it to Canceled. The
 * status can be set once, and several handlers do nothing after that.
 */
#include "rewards/play/play_popup_controller.h"

#include <fmt/core.h>

#include "contracts/economy/inventory_service.h"
#include "contracts/hud/destinations.h"
#include "contracts/session/level_session.h"
#include "device/full_disk_service.h"
#include "economy/inventory/transaction_contexts.h"
#include "engine/core/registry.h"
#include "engine/widgets/button.h"
#include "engine/widgets/label.h"
#include "framework/flows/action_flow.h"
#include "levels/ftue_service.h"
#include "rewards/boosters/booster_button.h"
#include "rewards/boosters/booster_service.h"
#include "rewards/coins/out_of_coins_popup_controller.h"
#include "rewards/level_end.h"
#include "rewards/play/entry_cost_controller.h"
#include "rewards/play/entry_payment.h"
#include "rewards/play/play_feature.h"
#include "scenes/scene_manager.h"
#include "telemetry/gui_tracking.h"
#include "ui/localization/localized.h"

namespace rewards {
namespace {

using engine::Ref;
using telemetry::GuiElement;
using telemetry::GuiPlace;
using ui::ConfirmationStatus;

// The home screen's purse stays in sight.
constexpr int orderBelowHeader = 8;

// Occupies the action queue while the popup is undecided. If the popup is already gone when its
// turn comes, the flow ends at once.
class PlayPopupDisplayFlow final : public framework::ActionFlow {
 public:
  PlayPopupDisplayFlow(Ref<PlayPopupController> popup, base::Task<> completion)
      : popup(std::move(popup)), completion(std::move(completion)) {}

 private:
  base::Task<> Execute(base::CancelToken token) override {
    if (popup) co_await completion.WithCancellation(token);
  }

  Ref<PlayPopupController> popup;
  base::Task<> completion;
};

}  // namespace

DESCRIBE(PlayPopupController) {
  type.From<OstrelPopupController>().FIELD(entryController).FIELD(levelLabel).FIELD(playButton).FIELD(playButtonText);
  type.FIELD(colorBombBooster).FIELD(ufoBooster).FIELD(plus2Booster);
  type.FIELD(betupRoot).FIELD(eventsRoot).FIELD(setOfCollectionsAvailable).FIELD(endOfContentWidgetRoot);
}
COMPONENT(PlayPopupController);

// The end of content is checked first, so it wins over a bonus level, and a bonus level wins over
// the difficulty. Difficulties other than Hard and SuperHard share the usual templet.
std::string PlayPopupController::GetPlayPopupPath(rules::LevelType popupType) {
  const std::string meta = "Assets/AddressableResources/Meta/";
  if (IsEndOfContent()) {
    return meta + (DoRoundsEarnCrowns() ? "EndOfContent/Templets/ui_EndOfContentPlayPopup.templet"
                                        : "PreLevel/Templets/ui_PlayPopup.templet");
  }
  if (popupType == rules::LevelType::Bonus) return meta + "PreLevel/Templets/ui_PlayBonusLevelPopup.templet";
  switch (Services::LevelProgression().UserFacingLevelDifficulty()) {
    case levels::LevelDifficulty::Hard:
      return meta + "PreLevel/Templets/ui_PlayPopupHard.templet";
    case levels::LevelDifficulty::SuperHard:
      return meta + "PreLevel/Templets/ui_PlayPopupSuperhard.templet";
    default:
      return meta + "PreLevel/Templets/ui_PlayPopup.templet";
  }
}

Ref<PlayPopupController> PlayPopupController::Open(rules::LevelType popupType) {
  const auto popup = ui::PopupManager::Instance().Open<PlayPopupController>(
      GetPlayPopupPath(popupType), ui::PopupSettings().WithAutoCloseOnBackground(), orderBelowHeader);
  // Init has not run yet, so the options hold neither a stake nor an admittance at this point.
  PlayFeature::TellEach([&popup](PlayFeature& feature) { feature.OnOpened(popup); });
  Services::EventBus().PublishToAll(PlayPopupControllerOpenEvent{.Closing = false});
  Services::GetService<framework::IActionQueue>().Execute(
      ui::PopupPriorities::PopupDisplay, std::make_shared<PlayPopupDisplayFlow>(popup, popup->completion.GetTask()));
  return popup;
}

void PlayPopupController::OnCreated() {
  OnClick(playButton, [this] { OnPlayPressed(); });
  for (const Ref<BoosterButton>& button : BoosterButtons()) {
    button->OnOutOfCoins = [this](int64_t price) { OnOutOfCoins(price); };
  }
  Own(Services::EventBus().Listen<economy::TimeLimitedBoosterUpdatedEvent>([this] { UpdateAdmittance(); }));
  Own(Services::EventBus().Listen<UpdateEntryCost>([this] { UpdateAdmittance(); }));
  // A popup outlives its scene, but whoever would begin the level goes with it.
  Own(Services::EventBus().Listen<scenes::SceneLoadingStartedEvent>([this] { Close(true); }));
  Owner().OnDestroy([this] {
    // Its listeners may well hold the popup.
    ClearPopupClosedEvent();
    // Covers a popup that goes away without a decision, so that the queued flow doesn't wait for
    // it forever. After the close button the completion is already cancelled, and the attempt
    // changes nothing.
    if (status != ConfirmationStatus::Accepted) completion.TrySetCancelled();
  });
}

void PlayPopupController::OnUpdate(float /*seconds*/) {
  // The player may be reading the rules, or buying coins.
  const bool isInFront = ui::PopupManager::Instance().BottomMostPopupRoot().Get() == &Owner();
  const auto isKept = [](const std::function<bool()>& promise) { return promise(); };
  // Without promises all_of is true, so the popup stays. One broken promise is enough to close it,
  // with the same argument as a change of scene.
  if (isInFront && !std::ranges::all_of(promises, isKept)) Close(true);
}

void PlayPopupController::Init(const Flags& flags) {
  Owner().SetActive(true);
  // Sets the multiplier and the admittance, without which the price can't be worked out, and
  // readies the booster buttons.
  SetTier(StartingTier());
  ShowLevel();
  ShowCollections(flags);
  // Set before the features hear of the retry, so that they can read it from the options.
  Options().IsRetry = flags.isRetry;
  playButtonText->SetKey(flags.isRetry ? "General.PrelevelPopup.RetryButton" : "General.PrelevelPopup.PlayButton");
  if (flags.isRetry) PlayFeature::TellEach([this](PlayFeature& feature) { feature.OnRetry(this); });
  TrackShown();
}

void PlayPopupController::ClearPopupClosedEvent() {
  PopupClosed.Reset();
}

std::array<Ref<BoosterButton>, 3> PlayPopupController::BoosterButtons() const {
  return {colorBombBooster, ufoBooster, plus2Booster};
}

BetupTier PlayPopupController::StartingTier() {
  std::optional<BetupTier> tier;
  PlayFeature::TellEach([&](PlayFeature& feature) {
    // Once a feature has answered, the later ones are not even asked. If none answers, the default
    // tier has multiplier 1 and no extra cost multipliers.
    if (!tier) tier = feature.StartingTier(this);
  });
  return tier.value_or(BetupTier());
}

// Applies a stake, both at the start and when the player changes it. The options are updated
// before the entry cost is shown, as that reads the multiplier from them, and the features come
// last, so they find the new stake in place.
void PlayPopupController::SetTier(const BetupTier& tier) {
  BoosterService& boosters = Services::BoosterService();
  const int64_t round = Options().GameRoundId();
  // Going from multiplier 1 to 3 gives back what was bought at 1; a purchase at 3 would be kept.
  boosters.Refund([&tier](const BoosterPurchaseData& bought) { return bought.Multiplier != tier.multiplier; }, round);
  Options().Multiplier = tier.multiplier;
  Options().CostMultipliers = tier.costMultipliers;
  for (size_t slot = 0; slot < Boosters.size(); ++slot) {
    const rules::ItemType item = Boosters[slot];
    BoosterButton& button = *BoosterButtons()[slot];
    button.Initialize(item, tier, round, false);
    // Forcing the selection needs a booster in stock and follows Initialize, which sets the button
    // up for the new stake.
    if (Services::Ftue().ShouldForceSelectBooster(item) && boosters.GetBalance(item) > 0) button.ForceSelect();
  }
  UpdateAdmittance();
  PlayFeature::TellEach([&](PlayFeature& feature) { feature.OnTierChanged(this, tier); });
}

void PlayPopupController::ShowLevel() {
  const int32_t ordinal = Services::CurrentLevelProgression().LevelOrdinal();
  if (!IsEndOfContent()) {
    return levelLabel->SetText(
        ui::Localization::Get("General.VictoryPopup.Level").WithParameter("currentLevel", ordinal));
  }
  // Without the service for end-of-content rounds, the level's ordinal stands in for the round.
  const auto* rounds = Services::TryGetService<hud::IEndOfContentRounds>();
  const std::string prefix = ui::Localization::Get("Meta.EOC.PlayButton").Value;
  levelLabel->SetText(fmt::format("{} {}", prefix, rounds ? rounds->CurrentRound() : ordinal));
}

void PlayPopupController::ShowCollections(const Flags& flags) {
  PlayFeature::TellEach([&](PlayFeature& feature) {
    const PlayPlace place = feature.Where();
    const bool isLeftOut = (place == PlayPlace::CrownCards && !flags.canShowDaradEvezsWidget) ||
                           (place == PlayPlace::StickerCollection && !flags.canShowStickerCollectionWidget) ||
                           (place == PlayPlace::CatchTheTroll && !flags.canShowCatchTheTrollWidget);
    // The flags can hold back three places; features in other places are asked regardless.
    if (!isLeftOut) feature.ShowCollection(this);
  });
  // Counts active widgets and not merely children, so a row of hidden widgets gives way to the
  // end-of-content widget. It has to follow the calls above, which may add or show widgets.
  // OnOutOfCoins later relies on whether this row is active.
  const bool showsAny = std::ranges::any_of(setOfCollectionsAvailable->Children(),
                                            [](const Ref<engine::SceneObject>& widget) { return widget->IsActive(); });
  setOfCollectionsAvailable->SetActive(showsAny);
  endOfContentWidgetRoot->SetActive(!showsAny);
}

void PlayPopupController::UpdateAdmittance() {
  // The round keeps the way in which it was paid for.
  if (status) return;
  Options().Admittance = Services::AdmittanceCalculator().Determine();
  // The admittance is stored even if the popup has no entry controller, because the payment reads
  // it from the options.
  if (entryController) entryController->Show(Options().Admittance, Options().Multiplier);
}

void PlayPopupController::TrackShown() {
  std::optional<std::string> foreshadowed;
  PlayFeature::TellEach([&](PlayFeature& feature) {
    // Stops asking after the first key, so that at most one feature's answer is reported.
    if (!foreshadowed && scenes::OSceneManager::IsInMeta()) foreshadowed = feature.Foreshadow(this);
  });
  base::JsonObjectBuilder details = telemetry::GetMetaDetailsBuilderWithCatchTheTrollDetails();
  details.Add("foreshadowing_tooltip", foreshadowed ? "true" : "false");
  details.Add("foreshadowing_key", foreshadowed.value_or("N/A"));
  telemetry::TrackGuiShown(Services::Tracking(), GuiPlace::PlayPopup, details.ToString());
}

// Ignores presses after the decision, during a payment, or without room on the device. The waiting
// time of PrepareToSpend is why isPaying is needed: a second press in between would start a second
// payment.
void PlayPopupController::OnPlayPressed() {
  if (status || isPaying || !device::HasRoomToBegin()) return;
  const Price price = EntryPrice(Options().Admittance, Options().Multiplier);
  // Coins come last in a price, so its last part tells whether any are needed. A lone ticket at
  // multiplier 1 takes none; at multiplier 2 one fee follows the ticket, and coins are taken. An
  // empty price must be ruled out before back() is called.
  const bool takesCoins = !price.empty() && price.back().Type() != rules::CurrencyType::FreeEntry;
  SetPaying(true);
  PrepareToSpend(Services::Inventory(), price, takesCoins, ui::TooltipOrigin::NoTooltip)
      .AddListener([popup = Ref<PlayPopupController>(this)](const framework::IAsync<>& readiness) {
        // While the spending was being prepared, the popup may have been destroyed or closed by
        // the player. In either case nothing may be charged any more.
        if (!popup || popup->status) return;
        // A failure unlocks the button for another try. After a success isPaying stays true.
        if (!readiness.IsSuccess() || !popup->TryToStartGame()) popup->SetPaying(false);
      });
}

void PlayPopupController::SetPaying(bool value) {
  isPaying = value;
  PlayFeature::TellEach([&](PlayFeature& feature) { feature.OnPayingChanged(this, value); });
}

// Sorts the boosters into two lists. Those in `taken` go into the round; those in `owned` also
// leave the stock. An unlimited booster joins `taken` without being selected, while another needs
// both a selection and a balance. Locked or disallowed ones are skipped.
bool PlayPopupController::TryToStartGame() {
  BoosterService& service = Services::BoosterService();
  std::vector<rules::ItemType> taken;
  std::vector<rules::ItemType> owned;
  for (const rules::ItemType booster : Boosters) {
    if (!service.IsUnlocked(booster) || !service.IsAllowed(booster)) continue;
    if (service.IsUnlimited(booster)) {
      taken.push_back(booster);
    } else if (service.IsSelected(booster) && service.GetBalance(booster) > 0) {
      taken.push_back(booster);
      owned.push_back(booster);
    }
  }
  // Read before the payment, whose mark calls Cleanup for these same boosters.
  const int64_t boosterSpend = service.GetPurchasedCoinCost(taken);
  if (!PayTheEntry(Options(), owned, [&] { service.Cleanup(taken); })) return false;

  // Added only after the payment has succeeded, so a failed attempt leaves no boosters in the
  // options for the next press to add again.
  for (const rules::ItemType booster : taken) Options().AddBooster(booster);
  // Features may still write to the options here; the next SetStatus passes them to the listeners.
  PlayFeature::TellEach([&](PlayFeature& feature) { feature.OnGameStarting(this, boosterSpend); });
  telemetry::TrackMetaGuiInteraction(Services::Tracking(), GuiPlace::PlayPopup, GuiElement::PlayButton);
  SetStatus(ConfirmationStatus::Accepted);
  Close();
  return true;
}

void PlayPopupController::SetStatus(ConfirmationStatus value) {
  if (status) throw base::InvalidOperationError("Status is already changed to something!");
  // Stored before the event, so a listener that asks for Status() already gets the answer.
  status = value;
  PopupClosed.Emit(value, Options());
}

void PlayPopupController::OnClosing(bool isCloseButtonClicked) {
  PlayFeature::TellEach([this](PlayFeature& feature) { feature.OnClosing(this); });
  // Other ways of closing end here, without a Canceled status. That includes the close after a
  // paid start, where a second status would throw.
  if (!isCloseButtonClicked) return;
  completion.TrySetCancelled();
  Services::EventBus().PublishToAll(PlayPopupControllerOpenEvent{.Closing = true});
  SetStatus(ConfirmationStatus::Canceled);
  telemetry::TrackMetaGuiInteraction(Services::Tracking(), GuiPlace::PlayPopup, GuiElement::CloseButton);
}

void PlayPopupController::OnOutOfCoins(int64_t price) {
  // With an active row of collections this popup closes before the coins popup opens; otherwise it
  // stays open.
  if (setOfCollectionsAvailable->IsActive()) Close();
  OutOfCoinsPopupController::Open(false, price);
}

}  // namespace rewards
