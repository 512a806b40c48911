/*
 * Draws the digging board from the state that the service holds, and turns taps into digs.
 * Building a stage lays out the squares, the sweets beneath them, their slots in the box and the
 * row of gifts. A tap goes to the service first, and the state after it decides whether a square
 * is squashed, broken or answered with an offer of spoons. A found sweet flies to the box, and the
 * last one leads on to breaking the other squares, claiming the gift and building the next stage.
 * During that finish a flag blocks taps, and the routine that set it holds the object that lifts
 * it.
 */
#include "features/digging/digging_event_board.h"

#include <fmt/core.h>

#include <algorithm>

#include "base/lists.h"
#include "contracts/audio/audio_events.h"
#include "contracts/economy/rewards_service.h"
#include "engine/animation/animator.h"
#include "engine/animation/tween.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"
#include "engine/templates/template.h"
#include "engine/widgets/button.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "features/digging/digging_event_popups.h"
#include "features/digging/digging_event_service.h"
#include "features/digging/digging_event_tracking.h"
#include "features/shop/tokens/event_token_service.h"
#include "kit/text_table.h"
#include "kit/views/reward_views.h"
#include "ui/controls/state_root.h"
#include "ui/tooltips/tooltip.h"

namespace digging {
namespace {

using engine::Image;
using engine::Ref;
using engine::SceneObject;
using engine::Tweens;
using engine::UiTransform;
using engine::Vec2;
using engine::Wait;

constexpr audio::AudioCue breakSound{"PLAY_DIGGING_HUNT_CHOC_BREAK"};

constexpr float cellSide = 128;
constexpr float trayRim = 104;
// Smaller boards are enlarged to the first, and larger ones shrunk to the second.
constexpr float leastBoardHeight = 768;
constexpr Vec2 mostBoardSize{1024, 896};
constexpr Vec2 roomInASlot{200, 260};
constexpr float largestCellInTheBox = 88;
constexpr float secondsBeforeFlight = 0.6f;
constexpr float flightSeconds = 1.3f;
constexpr float effectSeconds = 2;

// By the taps that a square takes, and then by those that it has had.
const std::vector<std::vector<int>> picturesOfWear = {{0},          {0, 5},          {0, 3, 5},
                                                      {0, 1, 3, 5}, {0, 1, 2, 3, 5}, {0, 1, 2, 3, 4, 5}};

Vec2 SizeOf(int32_t columns, int32_t rows) {
  return Vec2(static_cast<float>(columns), static_cast<float>(rows)) * cellSide;
}

Vec2 BoardSize() {
  const DiggingEventStage& stage = Digging().CurrentStageSettings();
  return SizeOf(stage.boardSideWidth, stage.boardSideHeight);
}

// From the middle of the board.
Vec2 MiddleOf(Coordinates topLeft, Vec2 size) {
  // Rows count downwards while positions grow upwards, hence the change of sign. On a board of 6
  // by 6 cells, 768 wide, the first cell lies at (128 - 768) / 2 = -320 across and 320 up.
  const Vec2 fromCorner = SizeOf(topLeft.x, topLeft.y) + (size - BoardSize()) / 2.0f;
  return {fromCorner.x, -fromCorner.y};
}

Ref<SceneObject> CopyOf(const Ref<SceneObject>& prototype, const Ref<SceneObject>& parent) {
  const Ref<SceneObject> copy = engine::Instantiate(prototype, parent);
  copy->SetActive(true);
  return copy;
}

std::string PictureOfWhiteSquare(Coordinates cell) {
  // The steps must be 1 to 6, as the table has six rows. With 3 steps the row is {0, 3, 5}, so a
  // square tapped once shows picture 3.
  const std::vector<int>& pictures = picturesOfWear[Digging().HardModeWhiteChocolateStepsRequired() - 1];
  // The clamp keeps a square that has had all its taps on the row's last picture.
  const int32_t taps = std::clamp(Digging().GetChocolateTapCount(cell), 0, static_cast<int32_t>(pictures.size()) - 1);
  return fmt::format("digging-square-white-{}", pictures[taps]);
}

void ShowGift(int32_t stage, const Ref<SceneObject>& gift) {
  // Without a connection the tooltip takes the place of the contents.
  if (ui::TooltipHelper::ShowNoInternetTooltipIfNoInternet({.Target = &gift->Place()})) return;
  const economy::RewardBundle contents = Digging().GiftOf(stage);
  if (contents.Rewards.empty()) return;
  kit::ShowContents(Services::Rewards().ResolveToDisplay(contents, {}, true), *gift,
                    {"DiggingEventReward", fmt::format("Stageindex{}", stage + 1)});
}

}  // namespace

DESCRIBE(DiggingEventBoardController) {
  type.FIELD(tray).FIELD(chocolate).FIELD(sweetLayer).FIELD(slots).FIELD(gifts).FIELD(effects).FIELD(box);
  type.FIELD(counter).FIELD(spoonCounter).FIELD(square).FIELD(sweetPicture).FIELD(slot).FIELD(gift);
  type.FIELD(spoonDip).FIELD(bite).FIELD(glint).FIELD(trail).FIELD(confetti);
}
COMPONENT(DiggingEventBoardController);

void DiggingEventBoardController::OnCreated() {
  Own(Digging().Hold());
  Listen<&DiggingEventBoardController::OnCheat>(this);
  UpdateSpoonCount();
  BuildStage();
}

void DiggingEventBoardController::OnCheat(const DiggingEventCheatEvent& cheat) {
  UpdateSpoonCount();
  // A second finish must not start while one is running, since both would claim and move on to the
  // next stage.
  if (cheat.CheatType == DiggingEventCheatType::ClearStage && !isUIBlocked) Start(OnAllHiddenCandiesRevealed());
}

// Serves both the first stage and every later one, so it also removes what the former stage left.
// The squares are reused, while sweets, slots and gifts are made anew. The sweets vector is
// emptied along with the nodes that it refers to.
void DiggingEventBoardController::BuildStage() {
  Digging().LocateHiddenCandiesPositions();
  BuildChocolateBoard();
  sweets.clear();
  sweetLayer->DestroyAllChildren();
  slots->DestroyAllChildren();
  for (const HiddenRozazPosition& position : Digging().HiddenRozazPositions()) {
    // A sweet of unknown shape has no size or picture and is passed over, so SweetUnder finds
    // nothing for it either.
    const HiddenRozaz* shape = Settings::DiggingEventSettings().GetHiddenRozazById(position.hiddenRozazId);
    if (shape) AddSweet(position, *shape);
  }
  HighlightCurrentStage();
  kit::TableText::RefreshAllBelow(Owner());
}

void DiggingEventBoardController::BuildChocolateBoard() {
  const Vec2 size = BoardSize();
  UiTransform::Of(*tray).SetSize(size + Vec2(trayRim));
  // A board of 4 by 4 is 512 high and grows by 768 / 512 = 1.5, within the limits of 2 and 1.75.
  // One of 8 by 8 is 1024 high and shrinks to 896 / 1024 = 0.875. The rim is not part of this sum.
  const float enlargement = std::max(1.0f, leastBoardHeight / size.y);
  tray->Place().SetLocalScale(std::min({enlargement, mostBoardSize.x / size.x, mostBoardSize.y / size.y}));

  columns = Digging().CurrentStageSettings().boardSideWidth;
  const std::vector<Coordinates> cells = Digging().AllCells();
  // Squares are taken from the end, so those that stay keep the index that their click handler
  // captured.
  for (; squares.size() > cells.size(); squares.pop_back()) squares.back()->Destroy();
  while (squares.size() < cells.size()) {
    const auto index = static_cast<int32_t>(squares.size());
    squares.push_back(CopyOf(square, chocolate));
    // The handler keeps the index and reads the columns when tapped, so it still fits after the
    // board changes width. Index 7 is cell (1, 1) with 6 columns, and (2, 1) with 5.
    OnClick(squares.back()->Get<engine::Button>(), [this, index] { OnTapped({index % columns, index / columns}); });
  }
  for (const Coordinates cell : cells) {
    SquareAt(cell)->SetName(fmt::format("Square{}_{}", cell.x, cell.y));
    UiTransform::Of(*SquareAt(cell)).SetAnchoredPosition(MiddleOf(cell, Vec2(cellSide)));
    // A reused square may have been emptied in the last stage, and becomes whole again here.
    UpdateChocolateVisualState(cell);
  }
}

void DiggingEventBoardController::AddSweet(const HiddenRozazPosition& position, const HiddenRozaz& shape) {
  const std::string picture = shape.templetPath.Path() + (Digging().IsHardMode() ? "-white" : "");
  const Vec2 size = SizeOf(shape.width, shape.height);
  const bool isFound = Digging().RozazRevealed(position);

  const Node onBoard = engine::Instantiate(sweetPicture, sweetLayer);
  onBoard->Get<Image>()->SetSpriteNamed(picture);
  UiTransform::Of(*onBoard).SetSize(size);
  UiTransform::Of(*onBoard).SetAnchoredPosition(MiddleOf(position.topLeftCoordinates, size));
  // One that is wholly covered would shine through a popup that fades.
  onBoard->SetActive(!isFound && Digging().RozazPartlyRevealed(position));

  const Node hollow = CopyOf(slot, slots)->Find("Hollow");
  hollow->Get<Image>()->SetSpriteNamed(fmt::format("digging-hollow-{}x{}", shape.width, shape.height));
  // The tightest limit wins. A sweet of one cell shrinks by 88 / 128 to a side of 88, while one of
  // 3 by 1 is 384 wide and shrinks by 200 / 384 to about 200 by 67.
  const float shrink = std::min({largestCellInTheBox / cellSide, roomInASlot.x / size.x, roomInASlot.y / size.y});
  UiTransform::Of(*hollow).SetSize(size * shrink);
  const Node inBox = hollow->Find("Found");
  inBox->Get<Image>()->SetSpriteNamed(picture);
  inBox->SetActive(isFound);
  sweets.push_back({position, onBoard, inBox});
}

// In hard mode the last gifts stand for the hard stages, which count from 1 again.
void DiggingEventBoardController::HighlightCurrentStage() {
  const int32_t count = Digging().RegularStageCount();
  const int32_t current = Digging().GetStageSourceIndex(Digging().CurrentStage());
  const int32_t hardStages = Digging().IsHardMode() ? DiggingEventService::HardModeStageCount : 0;
  gifts->DestroyAllChildren();
  for (int32_t index = 0; index < count; ++index) {
    // With 8 regular stages and 3 hard ones, places 0 to 4 keep stages 0 to 4, and places 5 to 7
    // stand for stages 8 to 10. The remainder by 8 then labels those 1 to 3.
    const int32_t stage = index < count - hardStages ? index : index + hardStages;
    const Node made = CopyOf(gift, gifts);
    made->SetName(fmt::format("Gift{}", stage + 1));
    // Spreads the gifts evenly from 0 to 1. The lower bound of 1 avoids dividing by zero when
    // there is a single stage.
    UiTransform::Of(*made).SetAnchor({0.5f, static_cast<float>(index) / static_cast<float>(std::max(count - 1, 1))});
    made->FirstBelow<engine::Label>()->SetText(std::to_string(stage % count + 1));
    made->Get<ui::StateRoot>()->SetState(index < current ? "Done" : index == current ? "Current" : "Waiting");
    made->Own(made->Get<engine::Button>()->Clicked.Subscribe([stage, made] { ShowGift(stage, made); }));
  }
}

// An empty square can't be used, but keeps its taps from its neighbours.
void DiggingEventBoardController::UpdateChocolateVisualState(Coordinates cell) {
  const bool isWhole = !Digging().IsChocolateCleared(cell);
  SquareAt(cell)->Get<Image>()->SetEnabled(isWhole);
  SquareAt(cell)->Get<engine::Button>()->SetInteractable(isWhole);
  // Wear is drawn in hard mode only; other squares keep the picture of their prototype.
  if (Digging().IsHardMode()) SquareAt(cell)->Get<Image>()->SetSpriteNamed(PictureOfWhiteSquare(cell));
}

void DiggingEventBoardController::UpdateSpoonCount() {
  // Called every frame, so the label is touched only on a change. The field starts at -1, which
  // lets the first call write the count without a bump.
  const int64_t before = std::exchange(spoonsShown, Digging().Spoons());
  if (before == spoonsShown) return;
  spoonCounter->SetText(std::to_string(spoonsShown));
  if (before >= 0) counter->Play("Bump");
}

void DiggingEventBoardController::OnTapped(Coordinates cell) {
  if (isUIBlocked || Digging().IsChocolateCleared(cell)) return;
  audio::AudioEvents::DiggingEventChocolateTap.Trigger();
  // Dig changes the service's state, and everything below reads the outcome from there. A square
  // that is still whole afterwards has only lost one of its layers.
  if (!Digging().Dig(cell)) return OfferSpoons(cell);
  PlayEffect(spoonDip, SquareAt(cell));
  if (!Digging().IsChocolateCleared(cell)) {
    UpdateChocolateVisualState(cell);
    SquareAt(cell)->Get<engine::Animator>()->Play("Squash");
    return;
  }
  BreakChocolate(cell);
  const Sweet* sweet = SweetUnder(cell);
  const bool isComplete = Digging().AllHiddenCandiesRevealed();
  // The routine of a found sweet finishes the stage itself when that sweet is the last. The finish
  // is started directly only if the square hides no sweet that has just been completed, so it
  // never starts twice from one tap.
  if (sweet && Digging().RozazRevealed(sweet->position)) {
    Start(OnHiddenRozazRevealed(*sweet, isComplete));
  } else if (isComplete) {
    Start(OnAllHiddenCandiesRevealed());
  }
}

void DiggingEventBoardController::OfferSpoons(Coordinates cell) {
  const auto& offer = Settings::DiggingEventSettings().tokensUpsellConfig;
  // The tooltip is the fallback, both when the event isn't running and when the upsell declines.
  if (Digging().IsRunning() && Services::EventTokens().TryTokenUpsell(offer, shop::TokensUpsellType::Spoons)) return;
  ui::TooltipHelper::Explain(SquareAt(cell)->Place(), "Meta.ChocolateHunt.NoSpoonsTooltip", "DiggingEventChocolate");
}

void DiggingEventBoardController::BreakChocolate(Coordinates cell) {
  breakSound.Trigger();
  PlayEffect(bite, SquareAt(cell));
  // Redraws from the service, which must already count the cell as cleared.
  UpdateChocolateVisualState(cell);
  const Sweet* sweet = SweetUnder(cell);
  if (!sweet) return;
  sweet->onBoard->SetActive(true);
  // A sweet that is still partly covered gets one glint on this square; a complete one gets a
  // glint on each cell that it covers.
  if (!Digging().RozazRevealed(sweet->position)) return PlayEffect(glint, SquareAt(cell));
  audio::AudioEvents::DiggingEventHiddenRozazRevealed.Trigger();
  // The punch takes 0.3 seconds and so is over before the flight begins at 0.6.
  Tweens::Punch(sweet->onBoard->Place(), engine::Vec3(0.12f), secondsBeforeFlight / 2);
  for (const Coordinates covered : GetAllCoordinates(Settings::DiggingEventSettings(), sweet->position)) {
    PlayEffect(glint, SquareAt(covered));
  }
  kit::TableText::RefreshAllBelow(Owner());
}

// The sweet is passed by value, because the vector that it comes from may be rebuilt while the
// routine waits.
base::Routine DiggingEventBoardController::OnHiddenRozazRevealed(Sweet sweet, bool isLast) {
  // For the last sweet the block begins before the wait and the flight, not only with the finish
  // that follows them. An earlier sweet gets an empty subscription, and digging goes on during its
  // flight.
  const base::Subscription unblock = isLast ? UnblockAtTheEnd() : base::Subscription();
  DiggingEventTracking::TrackHiddenRozazRevealed();
  co_yield Wait::Seconds(secondsBeforeFlight);
  co_yield FlyToTheBox(sweet);
  if (isLast) co_yield OnAllHiddenCandiesRevealed();
}

base::Routine DiggingEventBoardController::FlyToTheBox(Sweet sweet) {
  // The parent changes first, because the total scales read below depend on it.
  sweet.onBoard->SetParent(effects);
  CopyOf(trail, sweet.onBoard);
  audio::AudioEventId("PLAY_DIGGING_HUNT_ITEM_FLYING").Trigger();
  UiTransform& flier = UiTransform::Of(*sweet.onBoard);
  const UiTransform& target = UiTransform::Of(*sweet.inBox);
  // Compares the widths as they appear on screen. A target 88 wide at scale 1 and a sweet 128 wide
  // at scale 1.5 give 88 / 192, about 0.46.
  const float shrink = target.Size().x * target.TotalScale().x / (flier.Size().x * flier.TotalScale().x);
  const engine::Vec3 lift(0, 2 * cellSide * effects->Place().TotalScale().y, 0);
  Tweens::Scale(flier, flier.LocalScale() * shrink, flightSeconds).Ease(engine::Easing::InOutCubic);
  const engine::Tween flight =
      Tweens::Jump(flier, target.Position(), lift, flightSeconds).Ease(engine::Easing::InOutCubic);
  while (flight.IsPlaying()) co_yield base::nextFrame;
  sweet.onBoard->Destroy();
  // The slot may have been destroyed by a rebuild during the flight.
  if (!sweet.inBox) co_return;
  sweet.inBox->SetActive(true);
  PlayEffect(glint, sweet.inBox);
}

base::Routine DiggingEventBoardController::OnAllHiddenCandiesRevealed() {
  const base::Subscription unblock = UnblockAtTheEnd();
  PlayEffect(confetti, slots);
  box->Play("Cover");
  co_yield ClearRemainingChocolates();
  // The claim is a task while this is a routine, so it is polled once a frame. Its token comes
  // from the board's life.
  const base::Task<> gifted = ClaimRewards(Life());
  while (!gifted.IsDone()) co_yield base::nextFrame;
  // The gift of a mode's last stage makes FinishMode close this popup and deal with the stage, so
  // no new board may be built here.
  if (Get<DiggingEventPopup>()->IsClosingInProgress()) co_return;
  // A failed claim is logged and doesn't hold the player on the finished stage.
  if (const auto error = gifted.Error()) framework::Log::Error("A stage's gift failed: " + base::MessageOf(error));
  // Must come before BuildStage, which reads the current stage.
  Digging().LeaveCompletedStage();
  box->Play("Unveil");
  BuildStage();
  chocolate->Get<engine::Animator>()->Play("Pour");
}

base::Routine DiggingEventBoardController::ClearRemainingChocolates() {
  for (const Coordinates cell : Digging().AllCells()) {
    if (Digging().IsChocolateCleared(cell)) continue;
    // The service is told first, since BreakChocolate draws what the service reports.
    Digging().ChocolateCleared(cell);
    BreakChocolate(cell);
    co_yield Wait::Seconds(0.01f);
  }
  co_yield Wait::Seconds(1.6f);
}

// Also the end of a show that fails.
base::Subscription DiggingEventBoardController::UnblockAtTheEnd() {
  isUIBlocked = true;
  // The flag falls when the subscription is released, however the routine ends. The reference is
  // checked because the board may be gone by then.
  return base::Subscription([board = Ref<DiggingEventBoardController>(this)] {
    if (board) board->isUIBlocked = false;
  });
}

DiggingEventBoardController::Node DiggingEventBoardController::SquareAt(Coordinates cell) const {
  // With 6 columns, cell (2, 3) is square 3 * 6 + 2 = 20.
  return squares.at(cell.y * columns + cell.x);
}

const DiggingEventBoardController::Sweet* DiggingEventBoardController::SweetUnder(Coordinates cell) const {
  const std::optional<HiddenRozazPosition> position = Digging().RozazUnderCoordinates(cell);
  // Null both for a cell without a sweet and for a sweet that AddSweet never received.
  return position ? base::FindBy(sweets, &Sweet::position, *position) : nullptr;
}

void DiggingEventBoardController::PlayEffect(const Node& effect, const Node& where) {
  const Node shown = engine::Instantiate(effect, effects);
  // The position is copied after the effect has its own parent, as the effect and its target hang
  // under different ones.
  shown->Place().SetPosition(where->Place().Position());
  shown->SetActive(true);
  Tweens::After(effectSeconds, [shown] { shown->Destroy(); }).Bind(shown);
}

}  // namespace digging
