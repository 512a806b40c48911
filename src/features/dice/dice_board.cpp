/*
 * Builds the dice board and moves the pawn over it. The board makes its tiles from a template and
 * sets each one a step from the last, in the direction that GetPawnDirection gives; the pawn picks
 * its picture from the same table, so it faces the way the tiles run. The board's Init has to come
 * before the pawn's, which looks up its tile there. Each tile holds its own rewards and derives
 * its picture, number and tooltip from them.
 */
#include "features/dice/dice_board.h"

#include <fmt/core.h>

#include "contracts/audio/audio_events.h"
#include "contracts/economy/rewards_service.h"
#include "economy/settings/economy_settings.h"
#include "engine/animation/animator.h"
#include "engine/animation/tween.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"
#include "engine/templates/template.h"
#include "engine/widgets/button.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "features/dice/dice_service.h"
#include "ui/tooltips/tooltip.h"

namespace dice {
namespace {

using economy::RewardType;
using economy::SingleReward;

constexpr audio::AudioCue lastStepSound{"PLAY_DICE_TILE_PRESS_FINAL"};

// The middle part of a tile's sprite name. Several types share one look, None is the goal, and a
// type without a case looks like an empty tile.
std::string LookOf(RewardType type) {
  using enum RewardType;
  switch (type) {
    case Coins:
    case ScaledCoins:
    case ColorBombPreGameBoosterTLB1:
    case ColorBombPreGameBoosterTLB2:
    case ColorBombPreGameBoosterTLB3:
      return "coins";
    case WildCards:
      return "wildcard";
    case Undo:
      return "undo";
    case ExtraCards:
      return "extra-cards";
    case FreeEntry:
    case FreeEntryTLB1:
    case FreeEntryTLB2:
    case FreeEntryTLB3:
      return "ticket";
    case ColorBombPreGameBooster:
      return "colour-bomb";
    case UfoPreGameBooster:
    case UfoPreGameBoosterTLB1:
    case UfoPreGameBoosterTLB2:
    case UfoPreGameBoosterTLB3:
      return "ufo";
    case Lollipops:
      return "lollipop";
    case Dices:
      return "dice";
    case None:
      return "goal";
    case DicesRewardDoubler:
      return "x2";
    default:
      return "blank";
  }
}

engine::Vec2 StepOf(DiceRollPawnDirection direction) {
  // Indexed by the value of the direction, so the order must stay Up, Right, Down, Left.
  static constexpr engine::Vec2 steps[] = {{0, 1}, {1, 0}, {0, -1}, {-1, 0}};
  return steps[static_cast<size_t>(direction)];
}

}  // namespace

DiceRollPawnDirection GetPawnDirection(int32_t tile) {
  using enum DiceRollPawnDirection;
  // Entry 0 belongs to tile 1. The steps must cancel out for the ring to close: here 8 go right
  // and 8 left, 4 down and 4 up, and the last one leads from tile 24 back to tile 1.
  static constexpr std::array<DiceRollPawnDirection, numTiles> way{
      Right, Right, Right, Right, Right, Right, Down, Right, Down, Down, Left,  Down,
      Left,  Left,  Left,  Left,  Left,  Left,  Up,   Left,  Up,   Up,   Right, Up};
  if (tile < 1 || tile > numTiles) throw base::ArgumentError("tile", fmt::format("Unknown tile: {0}", tile));
  return way[static_cast<size_t>(tile - 1)];
}

std::vector<SingleReward> ResolveToDisplay(std::vector<SingleReward> rewards) {
  for (SingleReward& reward : rewards) reward = Services::Rewards().ResolveToDisplay(reward);
  return rewards;
}

DESCRIBE(DiceRollSquareController) {
  type.FIELD(picture).FIELD(amount).FIELD(doubleIcon).FIELD(animator);
}
COMPONENT(DiceRollSquareController);

void DiceRollSquareController::Initialize(int32_t newIndex, std::vector<SingleReward> newRewards) {
  index = newIndex;
  rewards = std::move(newRewards);
  Owner().SetName("Tile" + std::to_string(index));
  // A tile without rewards keeps the kind None, which is also that of the goal. Where the two must
  // differ, the code asks whether rewards is empty.
  if (!rewards.empty()) kind = rewards.front().type;
  const bool isCounted = kind == RewardType::Coins || kind == RewardType::ScaledCoins || kind == RewardType::Dices;
  // There is a first reward whenever isCounted holds, because an empty list leaves the kind at
  // None. The number is the amount after scaled coins are converted.
  amount->SetText(isCounted ? std::to_string(ResolveToDisplay(rewards).front().amount) : "");
  SetPressed(false);
  OnClick(Get<engine::Button>(), [this] { ShowTooltip(); });
}

void DiceRollSquareController::SetDoubleIconVisibility(bool isVisible) {
  // The test for None also keeps the icon off tiles without rewards.
  doubleIcon->SetActive(isVisible && kind != RewardType::None && kind != RewardType::DicesRewardDoubler);
}

void DiceRollSquareController::SetPressed(bool isPressed) {
  // A pressed tile with coins gives "dice-tile-coins-pressed".
  picture->SetSpriteNamed("dice-tile-" + (rewards.empty() ? "blank" : LookOf(kind)) + (isPressed ? "-pressed" : ""));
}

void DiceRollSquareController::Push(bool stop) {
  // The pressed picture stays only where the pawn stops; a tile that is passed goes back to its
  // normal one.
  SetPressed(stop);
  animator->Play(stop ? "tile_land" : "tile_push");
  (stop ? lastStepSound : audio::AudioEvents::DiceTilePress).Trigger();
}

void DiceRollSquareController::ShowTooltip() const {
  if (rewards.empty()) return;
  ui::TooltipBuilder tooltip(Place().Position());
  tooltip.InWorldSpace().WithClickSource("DiceRollSquareController").WithOrientation(ui::ToolTipOrientation::Vertical);
  if (kind == RewardType::None) {
    tooltip.AsInfo().WithDescription("Meta.DiceRoll.StartTile").Show();
    return;
  }
  std::vector<SingleReward> shown = rewards;
  // The doubler comes first, as it has no amount to double and is shown as a single piece of its
  // kind.
  if (kind == RewardType::DicesRewardDoubler) {
    shown = {{kind, 1}};
    tooltip.WithDescription("Meta.DiceRoll.X2Tooltip");
  } else if (doubleIcon->IsActive()) {
    // Changes the copy, so the tile's own rewards stay as they are however often it is tapped. A
    // reward of 50 is passed on as 100 while the icon is on, and converted for display after that.
    for (SingleReward& reward : shown) reward.amount *= 2;
  }
  tooltip.WithDetails(fmt::format("[{0}] Tile {1}", index, base::TextOf(economy::ToItemType(kind))));
  tooltip.AsReward().WithRewards(ResolveToDisplay(shown)).Show();
}

DESCRIBE(DiceRollBoardController) {
  type.FIELD(tileTemplet).FIELD(firstTile).FIELD(pitch).FIELD(doubler);
}
COMPONENT(DiceRollBoardController);

void DiceRollBoardController::Init() {
  engine::Vec2 place = firstTile;
  for (int32_t tile = 1; tile <= numTiles; ++tile) {
    // Tiles are appended, and Tile finds number n at index n - 1, so Init must run just once for a
    // board.
    tiles.push_back(engine::Instantiate(tileTemplet, &Owner()));
    tiles.back()->Initialize(tile, Settings::Economy().GetDiceRollTileReward(tile));
    engine::UiTransform::Of(*tiles.back()).SetAnchoredPosition(place);
    // Moves on to the place of the next tile. Tile 1 stands at firstTile and is left to the right,
    // so with a pitch of 190 tile 2 stands 190 further right.
    place += pitch * StepOf(GetPawnDirection(tile));
  }
  // Comes after the loop, since it reaches only tiles that exist already.
  SetTilesDoubleIcon(Services::DiceRoll().RewardDoublerActive());
}

void DiceRollBoardController::SetTilesDoubleIcon(bool isVisible) {
  doubler->SetActive(isVisible);
  for (const auto& tile : tiles) tile->SetDoubleIconVisibility(isVisible);
}

DESCRIBE(DiceRollPawnController) {
  type.FIELD(board).FIELD(title).FIELD(animator).FIELD(figure);
}
COMPONENT(DiceRollPawnController);

void DiceRollPawnController::Init(int32_t tile) {
  // Sets the picture directly instead of calling Push, so the board opens without a landing sound
  // or animation.
  board->Tile(tile).SetPressed(true);
  Place().SetLocalPosition(board->Tile(tile).Place().LocalPosition());
  MakeRoomAt(Place().LocalPosition());
  Face(tile);
}

// The figure is higher than its tile, and would stand in front of the title.
void DiceRollPawnController::MakeRoomAt(engine::Vec3 place) const {
  const engine::Vec2 distance = glm::abs(engine::Vec2(place - title->Place().LocalPosition()));
  // Two rectangles overlap if their centres are closer than half the sum of their sizes, both
  // across and up. With widths of 400 and 100 the reach is 250, so a distance of 240 hides the
  // title if the heights overlap too, and 260 shows it.
  const engine::Vec2 reach = (engine::UiTransform::Of(*title).Size() + engine::UiTransform::Of(*figure).Size()) / 2.0f;
  const bool isHidden = distance.x < reach.x && distance.y < reach.y;
  engine::Tweens::Fade(*title, isHidden ? 0.0f : 1, 0.2f);
}

base::Routine DiceRollPawnController::Jump(int32_t tile, std::string clip) {
  const engine::Vec3 goal = board->Tile(tile).Place().LocalPosition();
  // Uses the goal and not the present place, so the title starts to fade as the pawn takes off.
  MakeRoomAt(goal);
  animator->Play(clip);
  // A clip longer than JumpDuration stretches the move to its own length, so the pawn doesn't
  // arrive before the clip is over. A clip of one second gives one second, one of half a second
  // gives two thirds.
  const float seconds = std::max(JumpDuration, animator->ClipLength());
  co_yield engine::Tweens::MoveLocal(Place(), goal, seconds).Ease(engine::Easing::InSine).Done();
  // Turns only after the landing: in the air the pawn still faces the way it left the last tile.
  Face(tile);
}

base::Routine DiceRollPawnController::Play(std::string clip) {
  animator->Play(clip);
  // Normalized time is 1 at the end of the clip, whatever its length in seconds.
  co_yield engine::Wait::Until([this] { return animator->NormalizedTime() >= 1; });
}

void DiceRollPawnController::Face(int32_t tile) {
  // The direction is that of the next hop, so the pawn on tile 7 already looks down. A tile
  // outside the ring ends in the argument error of GetPawnDirection.
  figure->SetSpriteNamed("dice-pawn-" + base::TextOf(GetPawnDirection(tile)));
}

}  // namespace dice
