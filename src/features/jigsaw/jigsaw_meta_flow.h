#pragma once

#include <optional>

#include "features/jigsaw/jigsaw_popups.h"
#include "framework/flows/action_flow.h"

namespace jigsaw {

// A visit to the jigsaw, from its first screen until the player is back home. Each phase answers the next. However the
// visit ends, its screen closes and the queue moves on.
class ZuradiZorodMetaFlow final : public framework::ActionFlow {
 public:
  static constexpr char Priority[] = "ZuradiZorodMetaFlow";

 private:
  enum class Phase { EventBegins, Main, Jigsaw, Reveal, Display, AllJigsawsCompleted, Exit };

  struct Step {
    Phase phase = Phase::Exit;
    int32_t puzzle = 0;
  };

  base::Task<> Execute(base::CancelToken token) override;
  Step FirstStep() const;
  base::Task<Step> Begin(Step step);

  base::Task<Step> OfferTheFreeGift();
  base::Task<Step> ShowAllPuzzles();
  base::Task<Step> PlayPuzzle(int32_t puzzle);
  base::Task<Step> RevealPuzzle(int32_t puzzle);
  base::Task<Step> DisplayPuzzle(int32_t puzzle);
  base::Task<Step> HandOutTheGrandPrize();

  base::Task<> ClaimPrize(int32_t puzzle);
  base::Task<Choice> NextChoice() { return screen->NextChoice().WithCancellation(life); }
  // The one that is open, if it shows this puzzle.
  engine::Ref<ZuradiZorodJigsawPopup> ShowPuzzle(int32_t puzzle);
  void CloseScreen();

  Model model;
  base::CancelToken life;
  engine::Ref<ChoicePopup> screen;
  // Where closing the overview leads, if it was opened from a puzzle.
  std::optional<Step> returnStep;
  // A finished puzzle that was reached through such an overview closes to the home screen.
  bool skipMainOnClose = false;
};

}  // namespace jigsaw
