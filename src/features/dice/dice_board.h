#pragma once
// The ring of tiles, and the pawn that hops round it. Both stand on the board's canvas, in the x-z plane.

#include "contracts/economy/single_reward.h"
#include "ui/controls/ui_control.h"

namespace engine {
class Animator;
class CanvasGroup;
class Image;
class Label;
}  // namespace engine

namespace dice {

ENUM(DiceRollPawnDirection, Up = 0, Right = 1, Down = 2, Left = 3)

// Of the hop that leaves the tile. An argument error for a tile that isn't there.
DiceRollPawnDirection GetPawnDirection(int32_t tile);
// With scaled coins converted.
std::vector<economy::SingleReward> ResolveToDisplay(std::vector<economy::SingleReward> rewards);

// One tile, which tells its prize at a tap. Template: dice/tile.
class DiceRollSquareController final : public ui::UiControl {
 public:
  static void Describe(base::Describing<DiceRollSquareController>& type);

  void Initialize(int32_t newIndex, std::vector<economy::SingleReward> newRewards);
  // The goal and the doubler never show it.
  void SetDoubleIconVisibility(bool isVisible);
  void SetPressed(bool isPressed);
  // The pawn comes down on it. Unless it stops there, the tile springs back.
  void Push(bool stop);

 private:
  void ShowTooltip() const;

  engine::Ref<engine::Image> picture;
  engine::Ref<engine::Label> amount;
  engine::Ref<engine::SceneObject> doubleIcon;
  engine::Ref<engine::Animator> animator;
  int32_t index = 0;
  std::vector<economy::SingleReward> rewards;
  economy::RewardType kind = economy::RewardType::None;
};

// Lays the tiles out along the pawn's way. Fields: tileTemplet, firstTile (its place), pitch, doubler.
class DiceRollBoardController final : public engine::Component {
 public:
  static void Describe(base::Describing<DiceRollBoardController>& type);

  void Init();
  DiceRollSquareController& Tile(int32_t tile) const { return *tiles.at(static_cast<size_t>(tile - 1)); }
  void SetTilesDoubleIcon(bool isVisible);

 private:
  engine::Ref<DiceRollSquareController> tileTemplet;
  engine::Vec2 firstTile{};
  float pitch = 190;
  engine::Ref<engine::SceneObject> doubler;
  std::vector<engine::Ref<DiceRollSquareController>> tiles;
};

// Each routine ends with its motion.
class DiceRollPawnController final : public engine::Component {
 public:
  static constexpr float JumpDuration = 2.0f / 3;
  static void Describe(base::Describing<DiceRollPawnController>& type);

  void Init(int32_t tile);
  base::Routine StartJump() { return Play("jump_start"); }
  base::Routine HopTo(int32_t tile) { return Jump(tile, "jump"); }
  base::Routine EndJump() { return Play("jump_end"); }
  // From the goal to the start, with a somersault.
  base::Routine MilestoneJump() { return Jump(1, "milestone_jump"); }

 private:
  base::Routine Jump(int32_t tile, std::string clip);
  base::Routine Play(std::string clip);
  void Face(int32_t tile);
  void MakeRoomAt(engine::Vec3 place) const;

  engine::Ref<DiceRollBoardController> board;
  engine::Ref<engine::CanvasGroup> title;
  engine::Ref<engine::Animator> animator;
  engine::Ref<engine::Image> figure;
};

}  // namespace dice
