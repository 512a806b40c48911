// The three boosters of the play popup. Each lesson gives some, and has the player take one into the next level.

#include "contracts/levels/level_progression_service.h"
#include "economy/grants/grant_services.h"
#include "levels/data/level_data.h"
#include "player_data/settings/gameplay_settings.h"
#include "rewards/boosters/booster_button.h"
#include "rewards/boosters/booster_levels.h"
#include "rewards/play/play_popup_controller.h"
#include "tutorials/meta_tutorial.h"

namespace tutorials {
namespace {

using base::Routine;
using rewards::PlayPopupController;
using rules::ItemType;

struct Booster {
  ItemType item;
  std::string_view textKey;
  engine::Ref<rewards::BoosterButton> (PlayPopupController::*button)() const;
};

constexpr Booster colorBomb{ItemType::ColorBombPreGameBooster, "Tutorials.Gameplay.ColorBomb",
                            &PlayPopupController::ColorBomb};
constexpr Booster ufo{ItemType::UfoPreGameBooster, "General.PrelevelPopup.Booster01Text", &PlayPopupController::Ufo};
constexpr Booster plus2{ItemType::Plus2PreGameBooster, "Gameplay.Tutorial.ExtraCards", &PlayPopupController::Plus2};

class BoosterTutorial : public MetaTutorial {
 protected:
  explicit BoosterTutorial(const Booster& booster) : booster(booster) {}

  void OnTutorialStarted() override {
    MetaTutorial::OnTutorialStarted();
    FtueFlags().HasMetaTutorialInPlayPopup = true;
    AddBoosterAmount(booster.item, 3, /*amountIsMax=*/true);
  }

  Routine Flow() override {
    co_yield WaitOutWinCelebration();
    co_yield WaitForPopup<PlayPopupController>();
    const auto button = std::invoke(booster.button, *Popup<PlayPopupController>());
    co_yield Say(booster.textKey, Left).At(WithItsName(*button)).UntilClick(button->Button());
    button->ForceSelect();
    Services::Ftue().SetForcedBoosterSelection(booster.item, Services::LevelProgression().LevelOrdinal());
    MarkAsCompleted();
  }

 private:
  static Spot WithItsName(const rewards::BoosterButton& button) {
    constexpr float scale = 1.4f;
    Spot spot = Spot::Around(&button.Owner(), engine::Vec2(scale));
    spot.things = [plate = spot.things, name = Spot::Around(button.Owner().Find("Name"), {}).things] {
      std::vector<engine_support::UiRect> things = plate();
      for (const engine_support::UiRect& below : name()) things.push_back(below);
      return things;
    };
    return spot;
  }

  const Booster& booster;
};

class ColorBombIntroTutorial final : public BoosterTutorial {
 public:
  ColorBombIntroTutorial() : BoosterTutorial(colorBomb) {}

 private:
  void Dispose() override { Services::PreRegistration().TryTriggerRewardUnlockNotification(colorBomb.item); }
};

class UfoIntroTutorial final : public BoosterTutorial {
 public:
  UfoIntroTutorial() : BoosterTutorial(ufo) {}
};

// It ends at once, so that it holds up nothing else. Its guide waits for the play popup until the visit is over.
class Plus2IntroTutorial final : public BoosterTutorial {
 public:
  Plus2IntroTutorial() : BoosterTutorial(plus2) {}

  static bool ShouldRun() {
    levels::ILevelProgressionService& progression = Services::LevelProgression();
    if (FtueFlags().HasMetaTutorial) return false;
    if (progression.LevelOrdinal() < Settings::Gameplay().BoosterAvailableAtLevel(plus2.item)) return false;
    if (progression.HasReachedEndOfContent()) return true;
    const auto level = progression.LevelData();
    return level->Type == rules::LevelType::Regular && !rewards::HasCoreTutorial(*level);
  }

 private:
  class Guide final : public BoosterTutorial {
   public:
    Guide() : BoosterTutorial(plus2) {}
    std::string TutorialId() const override { return base::NameOf<Plus2IntroTutorial>(); }

   private:
    void OnTutorialStarted() override {}
  };

  Routine Flow() override {
    // A popup may ask for a lesson again during the same visit.
    static std::weak_ptr<Guide> waiting;
    if (!waiting.expired() || !Home()) return {};
    const auto guide = std::make_shared<Guide>();
    waiting = guide;
    Home()->Run(Run(guide));
    return {};
  }
};

const Lesson<ColorBombIntroTutorial> colorBombLesson;
const Lesson<UfoIntroTutorial> ufoLesson;
const Lesson<Plus2IntroTutorial> plus2Lesson;

}  // namespace
}  // namespace tutorials
