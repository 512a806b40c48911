#pragma once
// The jigsaw's screens. They decide nothing: the flow opens them, and asks what the player has chosen.

#include <memory>
#include <vector>

#include "features/jigsaw/jigsaw_model.h"
#include "kit/views/info_popup.h"
#include "ui/localization/localized.h"

namespace engine {
class Image;
class Label;
class Slider;
}  // namespace engine

namespace kit {
class BundleView;
class RewardView;
class TimeTag;
}  // namespace kit

namespace ui {
class CoreUINotificationController;
class StateRoot;
}  // namespace ui

namespace jigsaw {

using Model = std::shared_ptr<ZuradiZorodModel>;

struct Choice {
  enum class Kind { Close, Claim, Piece, Puzzle, AllPuzzles, Continue };

  Kind kind = Kind::Close;
  // Of the piece or the puzzle.
  int32_t index = 0;
};

class ChoicePopup : public kit::Popup {
 public:
  // What is tapped while nobody asks is ignored. It is cancelled if the popup is taken away without being closed.
  base::Task<Choice> NextChoice();
  void Choose(Choice choice);

 protected:
  void OnClosing(bool isCloseButtonClicked) override;
  void OnDestroyed() override { answer.TrySetCancelled(); }

 private:
  base::TaskSource<Choice> answer;
};

class ZuradiZorodEventBeginsPopup final : public ChoicePopup {
 public:
  static void Describe(base::Describing<ZuradiZorodEventBeginsPopup>& type);
  static engine::Ref<ZuradiZorodEventBeginsPopup> Open(const Model& model);

 private:
  engine::Ref<kit::RewardView> rewardIcon;
  engine::Ref<engine::Button> claimButton;
  engine::Ref<kit::TimeTag> timeTag;
};

class ZuradiZorodInfoPopup final : public kit::InfoPopup {
 public:
  static void Describe(base::Describing<ZuradiZorodInfoPopup>& type);
  static engine::Ref<ZuradiZorodInfoPopup> Open(const Model& model);

 private:
  void OnClosing(bool isCloseButtonClicked) override;

  engine::Ref<engine::Label> tokensPerWin;
};

// The grand prize, and how many puzzles are complete.
class ZuradiZorodGrandPrizeBillboard final : public ui::UiControl {
 public:
  static void Describe(base::Describing<ZuradiZorodGrandPrizeBillboard>& type);
  void Init(const ZuradiZorodModel& model);

 private:
  engine::Ref<kit::BundleView> prizes;
  engine::Ref<engine::Slider> progressBar;
  engine::Ref<engine::Label> progressText;
  engine::Ref<engine::SceneObject> won;
};

// What the two full screens share: the tokens, the time, the grand prize and the rules.
class JigsawScreen : public ChoicePopup, public ui::IFullScreenPopup {
 public:
  static void Describe(base::Describing<JigsawScreen>& type);

 protected:
  void InitScreen(Model shown, telemetry::GuiPlace place);
  void OnUpdate(float seconds) override;
  void OnClosing(bool isCloseButtonClicked) override;

  Model model;
  engine::Ref<ZuradiZorodGrandPrizeBillboard> billboard;

 private:
  engine::Ref<engine::Label> tokenCountText;
  engine::Ref<ui::CoreUINotificationController> notifications;
  engine::Ref<kit::TimeTag> timeTag;
  engine::Ref<engine::Button> infoButton;
  telemetry::GuiPlace trackedAs{};
  int32_t tokensShown = 0;
};

// All puzzles side by side.
class ZuradiZorodMainPopup final : public JigsawScreen {
 public:
  static void Describe(base::Describing<ZuradiZorodMainPopup>& type);
  static engine::Ref<ZuradiZorodMainPopup> Open(const Model& model);

  void ExplainLock(int32_t puzzle);

 private:
  void AddIcon(int32_t puzzle);

  engine::Ref<engine::SceneObject> icons;
  engine::Ref<engine::SceneObject> iconTemplet;
  engine::Ref<ui::Localized> advice;
};

// One puzzle.
class ZuradiZorodJigsawPopup final : public JigsawScreen {
 public:
  static void Describe(base::Describing<ZuradiZorodJigsawPopup>& type);
  static engine::Ref<ZuradiZorodJigsawPopup> Open(const Model& model, int32_t puzzle);

  int32_t PuzzleIndex() const { return puzzle; }
  engine::Ref<engine::SceneObject> PieceGridUiRect() const { return grid; }

  void ExplainPrice(int32_t piece);
  // Ends when the next piece may be tapped; the cover is then still on its way.
  base::Task<> PlayUnlockAnimationAsync(int32_t piece);
  // From here on it has no way out but the flow's.
  base::Task<> PlayRevealAnimationAsync();
  void ShowTapToContinue();

  // Scales the wait between two pieces.
  float CheatSpeedMultiplier = 1;

 private:
  void Init(int32_t shown);
  void BuildPieces();
  void AddPiece(int32_t piece, ZuradiZorodJigsawGrid layout, float side);
  void RefreshState();

  engine::Ref<engine::SceneObject> easel;
  engine::Ref<engine::SceneObject> grid;
  engine::Ref<engine::SceneObject> pieceTemplet;
  engine::Ref<engine::Image> picture;
  engine::Ref<kit::BundleView> puzzlePrizes;
  engine::Ref<ui::Localized> puzzleNumber;
  engine::Ref<engine::Button> allPuzzlesButton;
  engine::Ref<engine::Button> tapToContinue;
  engine::Ref<ui::StateRoot> stateRoot;
  // Absent where one was uncovered from the start.
  std::vector<engine::Ref<engine::SceneObject>> pieces;
  int32_t puzzle = 0;
};

}  // namespace jigsaw
