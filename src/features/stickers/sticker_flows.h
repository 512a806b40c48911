#pragma once
// The shows around the model's rules. Each may be cut off anywhere: what it hasn't got to is still due.

#include "base/routine.h"
#include "engine/core/scene_object.h"
#include "features/stickers/sticker_model.h"
#include "framework/flows/action_flow.h"

namespace stickers {

// Opens them one after another, under a rectangle that fills the screen, which `isDimmed` darkens. New stickers fly to
// the album.
base::Routine OpenPacks(Model model, engine::Ref<engine::SceneObject> parent, economy::SingleReward packs,
                        bool isDimmed);

// Pays and celebrates each full set, and then the capstone if all are full.
base::Task<> ClaimRewards(Model model);

// Announces a collection, gives its gift and opens the album. The first time ever, it explains the rules in between.
class StickerCollectionIntroFlow final : public framework::ActionFlow {
 public:
  static constexpr char tutorialId[] = "StickerCollectionTutorialFlow";
  static bool IsDue();

 private:
  base::Task<> Execute(base::CancelToken token) override;
};

// Opens the packs and pays the rewards that were left waiting.
class StickerCollectionClaimFlow final : public framework::ActionFlow {
 public:
  static bool IsDue();

 private:
  base::Task<> Execute(base::CancelToken token) override;
};

class StickerCollectionOutroFlow final : public framework::ActionFlow {
 public:
  static bool IsDue();
  // Lets the ended collection go.
  static void Finish();

 private:
  base::Task<> Execute(base::CancelToken token) override;
};

}  // namespace stickers
