#include "contracts/economy/inventory_service.h"
#include "contracts/session/level_session.h"
#include "features/on_fire/on_fire_service.h"
#include "features/on_fire/on_fire_views.h"
#include "features/stake/betup_play_widget.h"
#include "features/stake/betup_service.h"
#include "features/stake/stake_lesson.h"
#include "kit/home/next_level.h"
#include "levels/data/level_data.h"
#include "rewards/play/play_popup_controller.h"
#include "telemetry/gui_ids.h"
#include "tutorials/meta_tutorial.h"

namespace on_fire {
namespace {

using rewards::PlayPopupController;

bool IsNextLevelGentle() {
  const auto level = kit::TryGetNextLevel();
  return level && !IsNextLevelABonusOrALesson() && level->Difficulty <= levels::LevelDifficulty::Medium;
}

// At the top stake. A free entry pays for one of its fees.
bool CanAffordEntry() {
  const levels::Admittance admittance = Services::AdmittanceCalculator().Determine();
  const bool isOneFree =
      admittance == levels::Admittance::FreeEntryTicket || admittance == levels::Admittance::TimeLimitedFreeEntry;
  const int32_t fees = Settings::Betup().tiers.back().multiplier - (isOneFree ? 1 : 0);
  const rules::Currency price = Services::CurrentLevelProgression().LevelEntryFee() * fees;
  return fees <= 0 || Services::Inventory().CanAfford(price);
}

// So that the player's own tap reaches the top.
void ChooseTheSecondHighestStake() {
  stake::BetupService& stake = Services::Betup();
  stake.Reset();
  for (int32_t tier = 0; tier < stake.TiersCount() - 2; ++tier) stake.Betup();
}

}  // namespace

class OnFireMetaButtonTutorial final : public tutorials::MetaTutorial {
 public:
  static bool ShouldRun() {
    const OnFireSettings& settings = Settings::OnFire();
    if (!settings.enabled || Services::LevelProgression().LevelOrdinal() < settings.availableFromLevel) return false;
    if (!Services::OnFire().Schedule().IsActiveNow() || kit::IsWaitingForMoreLevels()) return false;
    if (!Services::Betup().IsFeatureActive() || Services::Betup().TiersCount() < 2) return false;
    return Services::Tutorials().HasFinishedTutorial(stake::betupTutorialId) && IsNextLevelGentle() && CanAffordEntry();
  }

 private:
  base::Routine Flow() override {
    Services::OnFire().ForceShowDuringTutorial(true);
    AtTheEnd([] {
      if (auto* onFire = Services::TryGetService<OnFireService>()) onFire->ForceShowDuringTutorial(false);
    });
    TrackStep(GuiPlace::OnFireTutorial, 1, "Intro");
    co_yield WaitForAQuietHome();
    co_yield ButtonStep("Tutorials.Meta.OnFireBetup.Text1", NextToHost, PlayButton());
    co_yield WaitForPopup<PlayPopupController>();

    TrackStep(GuiPlace::OnFireTutorial, 2, "OnFire");
    const auto oven = Popup<PlayPopupController>()->EventsRoot()->FirstBelow<OnFirePrePlayLevelPopupWidget>();
    co_yield BlockInputFor(stake::entranceSeconds);
    co_yield Say("Tutorials.Meta.OnFireBetup.Text2", Right).WithConfirm().At(oven, 1.2f).UntilUnguardedTap();

    TrackStep(GuiPlace::OnFireTutorial, 3, "InfoPopup");
    OnFireInfoPopup::Open();
    co_yield WaitUntilClosed<OnFireInfoPopup>();
    MarkAsCompleted();

    TrackStep(GuiPlace::OnFireTutorial, 4, "OnFireBetup");
    const auto widget = stake::BetupPlayWidget::Find();
    if (!widget) co_return;
    ChooseTheSecondHighestStake();
    widget->FollowTheService();
    co_yield Say("Tutorials.Meta.OnFireBetup.Text3", Left)
        .At(widget->BetupButton(), 1.25f)
        .Naming(oven ? &oven->Owner() : nullptr)
        .UntilClick();
  }
};

const tutorials::Lesson<OnFireMetaButtonTutorial> lesson;

}  // namespace on_fire
