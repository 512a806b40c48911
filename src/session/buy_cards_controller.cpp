/*
 * Shows and hides the offer of more cards as the level goes on. OnLevelSetUp has to run first: it
 * takes the logic, looks up the menu and the ad view, and subscribes to the game events. Those
 * lead to UpdateBuyButtonState, which works the offer out anew from the simulator instead of
 * tracking changes. A win sets gameEnded, which keeps the offer hidden from then on. Clicks and ad
 * rewards are published together with a callback, through which the receiver can have the button
 * refreshed.
 */
#include "contracts/audio/audio_events.h"
#include "contracts/economy/inventory_service.h"
#include "contracts/session/control_events.h"
#include "contracts/session/level_events.h"
#include "contracts/session/level_views.h"
#include "contracts/tutorials/tutorial_service.h"
#include "economy/inventory/transaction_contexts.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"
#include "engine/widgets/button.h"
#include "engine/widgets/label.h"
#include "engine_support/coroutines/waits.h"
#include "engine_support/highlights/highlight_steps.h"
#include "engine_support/screen/ui_rects.h"
#include "levels/ftue_service.h"
#include "player_data/settings/gameplay_settings.h"
#include "rules/events/events.h"
#include "rules/simulator/duvedodoz_simulator.h"
#include "session/duvedodoz_logic.h"
#include "ui/controls/ui_control.h"
#include "ui/formatting/item_format.h"
#include "ui/hints/text_hint.h"
#include "ui/localization/localization.h"

namespace session {

using namespace rules;
using engine::Ref;
using engine::SceneObject;

// Offers more cards while the stock is empty and the tableau is not. It buys nothing itself.
class BuyCardsController final : public ui::UiControl, public ILevelView {
 public:
  static void Describe(base::Describing<BuyCardsController>& type);

  void OnLevelSetUp(IRunningLevel& level) override;

 private:
  // Expands to one subscription per listed event type, each handed to Own. The handler ignores the
  // event's contents, so several events from one move merely repeat the same check.
  template <class... Events>
  void UpdateOn() {
    (Own(Services::EventBus().Listen<Events>([this] { UpdateBuyButtonState(); })), ...);
  }
  void ListenToTheGame();
  void ListenToThePlayer();
  std::function<void()> UpdateAction();

  void SetCost(int64_t amount);
  void UpdateBuyButtonState();
  void HideBuyCardButton();
  void ActivateBuyCardsButton();
  bool IsStuck() const;
  void UpdateHighlights();
  bool HasClearableCardsInTableau() const { return !Simulator().GetAllCardsThatCanBeActivated().empty(); }
  base::Routine ShowEgpTutorial();
  DuvedodozSimulator& Simulator() const { return logic->Simulator(); }

  Ref<SceneObject> buyCardsButtonRoot;
  Ref<engine::Button> buyCardsButton;
  Ref<engine::Label> buyCardsCost;
  Ref<SceneObject> buyCardsHighlight;

  // Null until OnLevelSetUp. Simulator() dereferences it without a check, so nothing that reads
  // the game may run earlier.
  DuvedodozLogic* logic = nullptr;
  // The menu and the ad view may both be absent from the scene, so they are tested before use.
  Ref<ILevelMenu> menu;
  Ref<IMoreCardsAdView> adView;
  bool gameEnded = false;
};

DESCRIBE(BuyCardsController) {
  type.FIELD(buyCardsButtonRoot).FIELD(buyCardsButton).FIELD(buyCardsCost).FIELD(buyCardsHighlight);
}
COMPONENT(BuyCardsController);

void BuyCardsController::OnLevelSetUp(IRunningLevel& level) {
  // The reference form of dynamic_cast throws std::bad_cast for any other kind of level, so the
  // pointer is not null afterwards.
  logic = &dynamic_cast<DuvedodozLogic&>(level);
  menu = SceneObject::FindFirst<ILevelMenu>(engine::Which::All);
  adView = SceneObject::FindFirst<IMoreCardsAdView>(engine::Which::All);
  ListenToTheGame();
  ListenToThePlayer();
  SetCost(Simulator().BuyNewCardsCost().Currency().Amount());
  // Starting hidden lets the first ActivateBuyCardsButton find the root inactive and treat it as a
  // fresh appearance.
  HideBuyCardButton();
}

void BuyCardsController::ListenToTheGame() {
  framework::IEventBus& bus = Services::EventBus();
  UpdateOn<CardsAddedToStockPileEvent, CardsRemovedFromStockPileEvent, PlusCardClearedEvent, BlockerTriggeredEvent,
           CardHeldEvent>();
  UpdateOn<Undo<CardsBoughtEvent>, Undo<CardDrawnEvent>, Undo<CardsAddedToStockPileEvent>,
           Undo<PlusCardClearedEvent>>();
  // Those of an undo come while the table is only half restored.
  UpdateOn<SimulatorActionExecutedEvent>();
  Own(Simulator().DiscardPile().CountChanged.Subscribe([this] { UpdateBuyButtonState(); }));
  Own(bus.Listen<BuyNewCardsCostChangedEvent>(
      [this](const BuyNewCardsCostChangedEvent& event) { SetCost(event.NewAmount); }));
  Own(bus.Listen<SimulatorStateChangedEvent>([this](const SimulatorStateChangedEvent& event) {
    if (event.NewState != SimulatorState::Won) return;
    gameEnded = true;
    HideBuyCardButton();
  }));
  Own(bus.Listen<Undo<CardsAddedEvent>>([this] {
    if (adView && !gameEnded) adView->ReinitializeAds();
  }));
}

void BuyCardsController::ListenToThePlayer() {
  OnClick(buyCardsButton, [this] {
    if (!gameEnded) Services::EventBus().Publish(BuyMoreCardsClickedEvent{UpdateAction()});
  });
  // The click is wired before this return, so the button works without an ad view too.
  if (!adView) return;
  Own(adView->OnPostAdRewarded.Subscribe([this](int32_t amount) {
    if (!gameEnded) Services::EventBus().Publish(PostAdRewardEvent{amount, UpdateAction()});
  }));
}

std::function<void()> BuyCardsController::UpdateAction() {
  // Holds a Ref, not a plain this: the receiver may call back after the controller is gone, and
  // then nothing happens.
  return [self = Ref<BuyCardsController>(this)] {
    if (self) self->UpdateBuyButtonState();
  };
}

void BuyCardsController::SetCost(int64_t amount) {
  buyCardsCost->SetText(ui::Format(ItemType::Coins, amount, ui::ItemFormat::ThousandsK));
}

void BuyCardsController::UpdateBuyButtonState() {
  const DuvedodozSimulator& game = Simulator();
  // All four must hold. With an empty stock and five cards in the tableau the offer shows; one
  // card back in the stock, say after an undo, hides it again.
  if (!gameEnded && game.LevelData().IsBuyMoreCardsAllowed() && game.StockPile().IsEmpty() &&
      !game.Tableau().IsEmpty()) {
    ActivateBuyCardsButton();
  } else {
    HideBuyCardButton();
  }
}

void BuyCardsController::HideBuyCardButton() {
  if (menu) menu->DeActivateBuyCardsMode();
  buyCardsButtonRoot->SetActive(false);
  if (adView) adView->ShowOffer(false);
}

void BuyCardsController::ActivateBuyCardsButton() {
  // While some card can still be activated the button and the ad offer show, but the menu stays
  // out of its buy mode.
  if (menu && HasClearableCardsInTableau()) {
    menu->DeActivateBuyCardsMode();
  } else if (menu) {
    menu->ActivateBuyCardsMode();
  }
  // Read before SetActive, because this method runs again at each refresh. The event, the sound
  // and the tutorial thus come once per appearance; hiding and showing again counts as a new one.
  const bool wasShown = buyCardsButtonRoot->IsActive();
  buyCardsButtonRoot->SetActive(true);
  if (adView) adView->ShowOffer(true);
  if (!wasShown) {
    Services::EventBus().Publish(OutOfCardsEvent{logic->BuildEndgameData(FinishedGameReasonType::Quit)});
    audio::AudioEvents::BuyMoreCardsButtonShownEvent.Trigger();
    Start(ShowEgpTutorial());
  }
  // Outside the block above, since later moves can change whether the player is stuck while the
  // button stays visible.
  if (Settings::Gameplay().PreQuitBoosterHighlightsEnabled) UpdateHighlights();
}

bool BuyCardsController::IsStuck() const {
  // Having no move is not enough: if the cards left over need not be cleared for the win, the
  // player does not count as stuck.
  return !Simulator().OnlyCardsThatDoesNotNeedToBeClearedForTheWin() && !Simulator().HavePossibleMoves();
}

void BuyCardsController::UpdateHighlights() {
  const bool isStuck = IsStuck();
  buyCardsHighlight->SetActive(isStuck);
  if (adView) adView->SetHighlighted(isStuck);
}

// It begins when no move is left, which may be long after the last card was drawn.
base::Routine BuyCardsController::ShowEgpTutorial() {
  constexpr int32_t freePurchases = 3;
  constexpr float highlightSize = 2.3f;
  tutorials::ITutorialService& tutorials = Services::Tutorials();
  if (tutorials.HasFreeNewCardsBeenReceived() || Services::Ftue().Flags().HideFreeEGPCards) co_return;
  // Looks once per frame, and gives up when the game ends or the offer is hidden, since the next
  // appearance starts the routine anew.
  while (!IsStuck()) {
    co_yield base::nextFrame;
    if (gameEnded || !buyCardsButtonRoot->IsActive()) co_return;
  }

  IInventoryItem& extraCards = Services::Inventory().Item(ItemType::ExtraCards);
  // A player who owns some already gets the lesson without the gift. This also keeps a lesson that
  // was broken off from giving three more while the first are unspent.
  if (!extraCards.HasAny()) {
    extraCards.Add(freePurchases,
                   economy::TransactionContext::CreateContext(economy::GameFeature::BoosterPurchase, "Tutorial"));
  }
  // The button itself may still be growing.
  const Ref<engine::UiTransform> place = buyCardsButtonRoot->Get<engine::UiTransform>();
  ui::TextHint hint(ui::Localization::Get("Tutorials.Gameplay.EgpTutorial"), ui::TextHint::ScreenPos::NextToHost);
  hint.Show();
  hint.KeepClearOf({engine_support::GetUiRect(place).Expand(highlightSize)}, 0);
  co_yield engine_support::WaitForAny(engine_support::HighlightUiRect(place, highlightSize),
                                      engine_support::WaitForButtonClick(buyCardsButton));
  // Recorded after the wait, so a lesson that is stopped earlier is still due next time.
  tutorials.SetFreeNewCardsReceived();
}

}  // namespace session
