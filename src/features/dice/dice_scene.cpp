/*
 * Runs the dice board as a set of routines that share a few flags. A press, or the auto-roll loop,
 * goes through TryStartRoll, which pays a die and sets isRolling; Roll then throws, moves the pawn
 * and clears the flag. Move splits a roll that reaches a milestone into a walk to the goal, the
 * milestone and the remaining hops. The info popup and the way out first stop auto-rolling and
 * then wait for isRolling to clear. Game speed follows from the flags, so UpdateSpeed has to be
 * called after they change.
 */
#include "features/dice/dice_scene.h"

#include <fmt/core.h>

#include "base/random.h"
#include "contracts/audio/audio_events.h"
#include "contracts/economy/game_feature.h"
#include "contracts/economy/inventory_service.h"
#include "contracts/features/feature_events.h"
#include "engine/animation/animator.h"
#include "engine/core/registry.h"
#include "engine/widgets/button.h"
#include "engine/widgets/label.h"
#include "features/crown_cards/collections_service.h"
#include "features/dice/dice_service.h"
#include "features/dice/dice_tracking.h"
#include "features/shop/tokens/event_token_service.h"
#include "kit/celebration/celebration_popup.h"
#include "kit/views/time_tag.h"
#include "rewards/popup/claim_and_show.h"
#include "rewards/widgets/tap_buttons.h"
#include "scenes/scene_manager.h"
#include "ui/animation/game_speed_service.h"
#include "ui/controls/fade_component.h"
#include "ui/controls/state_root.h"
#include "ui/header/collection_points.h"
#include "ui/tooltips/tooltip.h"

namespace dice {
namespace {

using economy::RewardType;
using engine::Wait;
using telemetry::GuiElement;
using tracking::TrackGameplayEvent;
using tracking::TrackPress;

// A balance of 99 is shown as "99", and 100 or more as "+99".
constexpr uint32_t largestCount = 99;
constexpr float widgetFadeSeconds = 0.2f;
// The time between the start of the lid's animation and the popup that follows it.
constexpr float secondsToOpenTheGift = 0.7f;

DiceRollService& Game() {
  return Services::DiceRoll();
}

// With the lap that the pawn is on. 0 past the last milestone.
int32_t LapsToTheNextMilestone() {
  const int32_t laps = Game().Laps();
  // With 3 laps done and the next milestone at 5 this gives 2. Without a next one the laps are
  // subtracted from themselves.
  return Settings::DiceRollSettings().NextMilestone(laps).value_or(laps) - laps;
}

// Whether a pack that waits to be shown has a card that is new, or one that isn't.
bool IsACardRewarded(bool isNew) {
  for (const crown_cards::CollectionsCardPack& pack : Services::CollectionsService().RewardedPacks()) {
    if (std::ranges::count(pack.cardsPack, isNew, &crown_cards::CollectionsCardsData::isNew) > 0) return true;
  }
  return false;
}

Wait UntilClosing(engine::Ref<ui::OstrelPopupController> popup) {
  // Ends as soon as the popup begins to close, so what follows overlaps with its way out. A popup
  // that is null or already gone ends the wait at once.
  return Wait::Until([popup] { return !popup || popup->IsClosingInProgress(); });
}

}  // namespace

// Sends collected dice to this scene's own counter and leaves the other item types to the base
// class.
class DiceRollCollectionPointController final : public ui::CollectionPointController {
 public:
  static void Describe(base::Describing<DiceRollCollectionPointController>& type);

  engine::Vec3 GetCollectionPoint(rules::ItemType type) const override {
    return type == rules::ItemType::Dices ? diceWidget->Position()
                                          : CollectionPointController::GetCollectionPoint(type);
  }

 private:
  engine::Ref<engine::Transform> diceWidget;
};

DESCRIBE(DiceRollCollectionPointController) {
  type.From<ui::CollectionPointController>().FIELD(diceWidget);
}
COMPONENT(DiceRollCollectionPointController);

COMPONENT(DiceRollInfoPopup);

// Every way of closing it counts as its close button, which the base tracks.
void DiceRollInfoPopup::OnClosing(bool isCloseButtonClicked) {
  if (!isCloseButtonClicked) Popup::TrackPress(GuiElement::CloseButton);
}

DESCRIBE(DiceRollSceneRoot) {
  type.From<kit::EventScene>().FIELD(tiles).FIELD(pawn).FIELD(die).FIELD(progressBar).FIELD(progressWidget);
  type.FIELD(giftBox).FIELD(tileReward).FIELD(lapComplete).FIELD(lapSign).FIELD(rollButton).FIELD(autoRollButton);
  type.FIELD(infoButton).FIELD(exitButton).FIELD(controls).FIELD(diceCount).FIELD(tapToContinue).FIELD(timeTag);
  type.FIELD(coinsWidget).FIELD(albumsWidget).FIELD(dusk);
}
COMPONENT(DiceRollSceneRoot);

engine::Ref<DiceRollSceneRoot> DiceRollSceneRoot::Current() {
  return scenes::OSceneManager::GetCurrentSceneRoot().As<DiceRollSceneRoot>();
}

void DiceRollSceneRoot::OnOpened() {
  giftBox->ShowNextGiftBox();
  tiles->Init();
  progressWidget->UpdateProgress(Game().Tile());
  pawn->Init(Game().Tile());
  progressBar->Init();
  timeTag->Follow([] { return Game().TimeLeft(); });
  BindButtons();
  tracking::TrackLifecycleEvent("event_enter", "Running");
  // Covers a reward that is still owed when the scene opens. ShowMilestoneReward makes the same
  // call during play.
  DiceRollService::ShowOwedMilestone();
  // The exchange clears the flag as it reads it, so the rules don't open again by themselves on
  // the next visit.
  if (std::exchange(Game().ShowInfoWhenOpeningPopup, false)) infoFlow = StartOrLeave(ShowInfo());
}

void DiceRollSceneRoot::BindButtons() {
  Own(rollButton->Clicked.Subscribe([this] {
    // TryStartRoll sets isRolling before the routine starts, so a second press finds the roll
    // under way and is refused.
    if (const std::optional<int32_t> number = TryStartRoll()) StartOrLeave(Roll(*number));
  }));
  Own(autoRollButton->Clicked.Subscribe([this] { ToggleAutoRoll(); }));
  Own(infoButton->Clicked.Subscribe([this] {
    if (!infoFlow.IsRunning()) infoFlow = StartOrLeave(ShowInfo());
  }));
  Own(exitButton->Clicked.Subscribe([this] {
    if (!isClosingInProgress) StartOrLeave(Close());
  }));
  Own(Services::EventBus().Listen<rewards::TapToContinueEvent>([this] {
    // A tap speeds up just the roll under way. Between rolls isRolling is false, so the tap leaves
    // nothing behind for the next one.
    isTapToSpeedActive = isRolling;
    UpdateSpeed();
  }));
}

void DiceRollSceneRoot::OnUpdate(float /*seconds*/) {
  const uint32_t shown = Services::Inventory().Item(rules::ItemType::Dices).VisualizedBalance();
  const std::string count = shown > largestCount ? fmt::format("+{}", largestCount) : std::to_string(shown);
  // Runs each frame, so the label is touched just when its text differs.
  if (diceCount->Text() != count) diceCount->SetText(count);

  const bool hasPopups = ui::PopupManager::Instance().HasActivePopups();
  // Compared with the state of the last frame, so each fade starts once, when the popups come or
  // go.
  if (hasPopups && !isUnderAPopup) dusk->FadeIn(widgetFadeSeconds);
  if (!hasPopups && isUnderAPopup) dusk->FadeOut(widgetFadeSeconds);
  isUnderAPopup = hasPopups;
}

void DiceRollSceneRoot::OnDisabled() {
  // The speed belongs to the whole game and would otherwise stay fast in the next scene. The
  // service may already be gone when the scene is torn down.
  if (auto* speed = Services::TryGetService<ui::IGameSpeedService>()) speed->ResetGameSpeed();
}

std::optional<int32_t> DiceRollSceneRoot::TryStartRoll() {
  if (isRolling || isClosingInProgress) return {};
  TrackPress(GuiElement::DiceRollButton);
  // The die is paid before the number is drawn. If that fails, isRolling stays false and the
  // player can press again.
  if (!DiceRollService::SpendADie()) {
    OfferDice();
    return {};
  }
  isRolling = true;
  return base::SharedRandom().Next(1, 7);
}

// The offer covers the buttons, so they need no lock that a purchase would have to lift.
void DiceRollSceneRoot::OfferDice() const {
  const auto& offer = Settings::DiceRollSettings().tokensUpsellConfig;
  // The tooltip is the fallback when there is no event or the upsell has nothing to show.
  if (Game().EventId() > 0 && Services::EventTokens().TryTokenUpsell(offer, shop::TokensUpsellType::DiceRoll)) return;
  ui::TooltipHelper::Explain(rollButton->Place(), "Meta.DiceRoll.NoDiceTooltip", "DiceRollButtonRollView");
}

base::Routine DiceRollSceneRoot::Roll(int32_t number) {
  UpdateSpeed();
  co_yield die->Play(number);
  co_yield Move(number);
  progressBar->UpdateProgress();
  if (Game().FinishedCurrentEvent()) {
    // From here TryStartRoll refuses and the auto-roll loop ends, so no roll begins while the
    // scene is on its way out.
    isClosingInProgress = true;
    DiceRollService::AnnounceTheFinish();
    ShowAllDice();
    GoHome();
  }
  while (!isAutoRolling && tileReward->IsPlaying()) co_yield base::nextFrame;
  // A manual roll lasts until the prize has finished its animation. Auto-rolling skips that wait,
  // and ShowReward then completes the old prize before it shows the next.
  isRolling = false;
  isTapToSpeedActive = false;
  UpdateSpeed();
}

base::Routine DiceRollSceneRoot::Move(int32_t number) {
  const int32_t hopsToTheGoal = numTiles - Game().Tile();
  // Landing exactly on the last tile doesn't complete a lap; one more pip does. On a board of 24
  // tiles, a pawn on 22 has 2 hops to the goal, so a 3 completes the lap and a 2 doesn't.
  const bool completesALap = number > hopsToTheGoal;
  // The simple case: the pawn walks all its hops in one go unless this lap is the one that reaches
  // a milestone.
  if (!completesALap || LapsToTheNextMilestone() != 1) {
    co_yield MovePawn(number, true);
    TrackGameplayEvent("dice_roll", number);
    if (completesALap) TrackGameplayEvent("dice_loop", number);
    co_return;
  }

  // The milestone's jump takes one of the pips.
  const int32_t hopsLeft = number - hopsToTheGoal - 1;
  // A pawn already on the last tile goes straight to the milestone's jump.
  if (hopsToTheGoal > 0) {
    co_yield MovePawn(hopsToTheGoal, false);
    if (hopsLeft == 0) TrackGameplayEvent("dice_roll", number);
  }
  co_yield PassMilestone(number);
  // The pawn stays on tile 1 if the jump used the last pip. Once the event is finished, remaining
  // pips are dropped.
  if (hopsLeft == 0 || Game().FinishedCurrentEvent()) co_return;
  co_yield MovePawn(hopsLeft, true);
  TrackGameplayEvent("dice_roll", number);
}

base::Routine DiceRollSceneRoot::MovePawn(int32_t hops, bool stops) {
  int32_t tile = Game().Tile();
  tiles->Tile(tile).SetPressed(false);
  co_yield pawn->StartJump();
  for (int32_t hop = 1; hop <= hops; ++hop) {
    // Wraps around the board: the last tile gives a remainder of 0 and so leads to 1, while tile 5
    // leads to 6.
    tile = tile % numTiles + 1;
    // The lap is counted before the widget and the lap sign are updated, as both read it from the
    // service.
    if (tile == 1) Game().FinishLap();
    co_yield pawn->HopTo(tile);
    tiles->Tile(tile).Push(stops && hop == hops);
    progressWidget->UpdateProgress(tile);
    if (tile == 1) AnnounceLap();
  }
  co_yield pawn->EndJump();
  // A walk that stops takes the prize of its tile. One that pauses on the goal just stores the
  // tile, and PassMilestone carries on from there.
  if (stops) {
    LandOn(tile);
  } else {
    Game().SetTile(tile);
  }
}

void DiceRollSceneRoot::AnnounceLap() {
  // FinishLap has already run, so after lap 3 with a milestone at 5 the sign reads "2+".
  lapSign->SetText(fmt::format("{0}+", LapsToTheNextMilestone()));
  lapComplete->Play("Show");
}

void DiceRollSceneRoot::LandOn(int32_t tile) {
  const economy::SingleReward prize = Game().LandOn(tile);
  // Read after LandOn, so the icons show the state that the landing left behind.
  tiles->SetTilesDoubleIcon(Game().RewardDoublerActive());
  if (prize.type == RewardType::None) return;
  using namespace audio::AudioEvents;
  (prize.type == RewardType::Dices ? DiceTilePressAndStars : DiceTileReward).Trigger();
  tileReward->ShowReward(tiles->Tile(tile).Place().Position(), prize);
}

base::Routine DiceRollSceneRoot::PassMilestone(int32_t number) {
  // Holds the game at normal speed and hides the tap prompt until the reward has been closed, even
  // during auto-rolling.
  isAtAMilestone = true;
  UpdateSpeed();
  tiles->Tile(numTiles).SetPressed(false);
  co_yield pawn->MilestoneJump();
  tiles->Tile(1).Push(true);
  // Must come before the updates below, which read the new laps and milestones. The gift box still
  // shows the milestone just reached and moves on after its reward.
  Game().FinishLap();
  progressWidget->UpdateProgress(1);
  progressBar->UpdateProgress();
  giftBox->OpenGiftBox();
  co_yield Wait::Seconds(secondsToOpenTheGift);

  // The last milestone gets its celebration first. The routine then goes on to the reward as for
  // the others.
  if (Game().FinishedCurrentEvent()) {
    TrackGameplayEvent("dice_roll", number);
    co_yield UntilClosing(kit::CelebrationPopup::Open(economy::GameFeature::DiceRoll));
  }
  TrackGameplayEvent("dice_mile", number);
  co_yield ShowMilestoneReward();
  giftBox->ShowNextGiftBox();
  isAtAMilestone = false;
  UpdateSpeed();
}

// New crown cards fly to the albums, and duplicates turn into coins.
base::Routine DiceRollSceneRoot::ShowMilestoneReward() {
  const rewards::ShownReward shown = DiceRollService::ShowOwedMilestone();
  if (IsACardRewarded(true)) albumsWidget->FadeIn(widgetFadeSeconds);
  if (IsACardRewarded(false)) coinsWidget->FadeIn(widgetFadeSeconds);
  // The header widgets stay up while the reward is open and leave as it starts to close.
  co_yield UntilClosing(shown.popup);
  albumsWidget->FadeOut(widgetFadeSeconds);
  coinsWidget->FadeOut(widgetFadeSeconds);
}

void DiceRollSceneRoot::UpdateSpeed() const {
  // A milestone overrides both reasons to be fast. The prompt below is shown just while a roll
  // runs at normal speed, when a tap would make a difference.
  const bool isFast = !isAtAMilestone && (isAutoRolling || isTapToSpeedActive);
  Services::GameSpeedService().SetGameSpeed(isFast ? ui::GameSpeed::FAST : ui::GameSpeed::NORMAL);
  tapToContinue->SetActive(isRolling && !isFast && !isAtAMilestone);
}

void DiceRollSceneRoot::ToggleAutoRoll() {
  TrackPress(isAutoRolling ? GuiElement::DiceStopAutoRollButton : GuiElement::DiceAutoRollButton);
  // Checked before the guards below, so auto-rolling can be stopped even when it couldn't be
  // started.
  if (isAutoRolling) return StopAutoRoll("user_stop");
  if (isClosingInProgress || infoFlow.IsRunning()) return;
  SetAutoRolling(true);
  tracking::TrackAutoRollStart();
  // If the player stops and restarts within one roll, the old loop is still waiting for that roll
  // and simply carries on. A second loop would compete with it.
  if (!autoRollLoop.IsRunning()) autoRollLoop = StartOrLeave(AutoRoll());
}

void DiceRollSceneRoot::StopAutoRoll(std::string_view reason) {
  // Lets callers stop without asking first, and keeps an end from being tracked without a start.
  if (!isAutoRolling) return;
  // The roll that is under way keeps its pace.
  isTapToSpeedActive = isRolling;
  SetAutoRolling(false);
  tracking::TrackAutoRollEnd(reason);
}

void DiceRollSceneRoot::SetAutoRolling(bool isOn) {
  isAutoRolling = isOn;
  controls->SetState(isOn ? "Auto" : "Manual");
  UpdateSpeed();
}

base::Routine DiceRollSceneRoot::AutoRoll() {
  while (isRolling) co_yield base::nextFrame;
  // The flags are checked between rolls, so stopping lets the current roll finish.
  while (isAutoRolling && !isClosingInProgress) {
    if (const std::optional<int32_t> number = TryStartRoll()) {
      co_yield Roll(*number);
    } else {
      // The loop has already ruled out a roll under way and a closing scene, so a missing number
      // is put down to a lack of dice.
      StopAutoRoll("out_of_dice");
    }
  }
}

base::Routine DiceRollSceneRoot::ShowInfo() {
  TrackPress(GuiElement::InfoButton);
  // Stopped before the wait, so that no new roll follows the one being waited for.
  StopAutoRoll("user_stop");
  while (isRolling) co_yield base::nextFrame;
  // The roll that was waited for may have finished the event, or the player may have pressed exit
  // meanwhile.
  if (isClosingInProgress) co_return;
  ui::PopupManager::Instance().Open<DiceRollInfoPopup>("dice/dice_info_popup",
                                                       ui::PopupSettings::Default().WithNoAnimateOut());
}

base::Routine DiceRollSceneRoot::Close() {
  // Set before the wait, so further exit presses are ignored and no new roll can start.
  isClosingInProgress = true;
  TrackPress(GuiElement::CloseButton);
  StopAutoRoll("user_stop");
  while (isRolling) co_yield base::nextFrame;
  // Brings the visible balance up to date before the scene goes, for dice whose flight hasn't
  // ended.
  ShowAllDice();
  GoHome();
}

}  // namespace dice
