#pragma once

#include <vector>

#include "base/enum.h"
#include "features/digging/digging_event_data.h"
#include "ui/controls/ui_control.h"

namespace engine {
class Animator;
class Image;
class Label;
}  // namespace engine

namespace digging {

ENUM(DiggingEventCheatType, ClearStage = 0, RefreshSpoonCount = 1)

struct DiggingEventCheatEvent {
  DiggingEventCheatType CheatType{};
};

// The chocolate, the sweets below it, the box that they fly into and the trail of gifts. The service decides and saves;
// the board only shows.
class DiggingEventBoardController final : public ui::UiControl {
 public:
  static void Describe(base::Describing<DiggingEventBoardController>& type);

  // From a stage's last square until the next board stands.
  bool IsUIBlocked() const { return isUIBlocked; }
  engine::Ref<engine::SceneObject> Tray() const { return tray; }

 private:
  using Node = engine::Ref<engine::SceneObject>;

  struct Sweet {
    HiddenRozazPosition position;
    Node onBoard;
    Node inBox;
  };

  void OnCreated() override;
  void OnUpdate(float /*seconds*/) override { UpdateSpoonCount(); }
  void OnCheat(const DiggingEventCheatEvent& cheat);

  void BuildStage();
  void BuildChocolateBoard();
  void AddSweet(const HiddenRozazPosition& position, const HiddenRozaz& shape);
  void HighlightCurrentStage();
  void UpdateChocolateVisualState(Coordinates cell);
  void UpdateSpoonCount();

  void OnTapped(Coordinates cell);
  void OfferSpoons(Coordinates cell);
  void BreakChocolate(Coordinates cell);
  base::Routine OnHiddenRozazRevealed(Sweet sweet, bool isLast);
  base::Routine FlyToTheBox(Sweet sweet);
  base::Routine OnAllHiddenCandiesRevealed();
  base::Routine ClearRemainingChocolates();
  base::Subscription UnblockAtTheEnd();

  Node SquareAt(Coordinates cell) const;
  const Sweet* SweetUnder(Coordinates cell) const;
  void PlayEffect(const Node& effect, const Node& where);

  Node tray;
  Node chocolate;
  Node sweetLayer;
  Node slots;
  Node gifts;
  Node effects;
  engine::Ref<engine::Animator> box;
  engine::Ref<engine::Animator> counter;
  engine::Ref<engine::Label> spoonCounter;
  // Switched off, to be copied.
  Node square;
  Node sweetPicture;
  Node slot;
  Node gift;
  Node spoonDip;
  Node bite;
  Node glint;
  Node trail;
  Node confetti;

  // Row by row.
  std::vector<Node> squares;
  std::vector<Sweet> sweets;
  int32_t columns = 0;
  int64_t spoonsShown = -1;
  bool isUIBlocked = false;
};

}  // namespace digging
