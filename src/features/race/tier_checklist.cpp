/*
 * Works out a mark for each tier and shows the marks as a list of buttons, some with a chest and a
 * target. A race's status is first translated into counts of won and lost tiers, and the counts
 * into marks, so callers who know the counts can begin there. Each button then draws itself from
 * its mark and its place in the list alone, together with the settings for that tier.
 */
#include "features/race/tier_checklist.h"

#include "contracts/economy/rewards_service.h"
#include "engine/animation/animator.h"
#include "engine/core/registry.h"
#include "engine/widgets/label.h"
#include "kit/views/reward_views.h"
#include "ui/controls/state_root.h"
#include "ui/localization/localized.h"

namespace race {

using Outcome = TierMark::Outcome;

// With 3 tiers, tier 2 selected, 1 won and 1 lost, the marks are Completed, Failed and Open, and
// the second is also the current one.
std::vector<TierMark> MarksByCounts(int32_t tiers, int32_t selectedTier, int32_t numWon, int32_t numLost,
                                    bool animate) {
  std::vector<TierMark> marks;
  for (int32_t tier = 1; tier <= tiers; ++tier) {
    // Tiers begin at 1, so with nothing won or lost no mark animates.
    TierMark mark{.isCurrent = tier == selectedTier, .animates = animate && tier == numWon + numLost};
    if (tier <= numWon + numLost) mark.outcome = tier <= numWon ? Outcome::Completed : Outcome::Failed;
    marks.push_back(mark);
  }
  return marks;
}

// After a win at tier 1 of 3, tier 1 is completed and tier 2 is already current. After the last
// win all are completed, and the last stays current. Otherwise the tiers below are completed, and
// the race's own tier is failed if lost, or else open: a loss at 2 gives Completed, Failed, Open.
std::vector<TierMark> MarksByStatus(int32_t tiers, int32_t tier, EpisodeRacePopupStatus status) {
  using enum EpisodeRacePopupStatus;
  if (status == RaceWonNotLastTier) return MarksByCounts(tiers, tier + 1, tier, 0, false);
  if (status == RaceWonLastTier) return MarksByCounts(tiers, tier, tiers, 0, false);
  return MarksByCounts(tiers, tier, tier - 1, status == RaceLost ? 1 : 0, false);
}

void ShowChestOfTier(kit::RewardView& view, int32_t tier, bool isOpen) {
  economy::RewardBundle chest = Services::Rewards().ResolveToDisplay(ChestOfTier(tier), std::nullopt, true);
  // Set before the visual settings are looked up, because the lookup reads it from the bundle.
  chest.ChestType = GetChestTypeForTier(tier);
  view.Show(chest);
  view.SetTooltipTracking({"EpisodeRaceInfo", "Race" + std::to_string(tier)});
  // A chest type without visual settings keeps the picture that Show has given it.
  if (const auto* looks = Settings::EpisodeRaceVisualSettings().GetVisualSettingsFor(*chest.ChestType)) {
    view.SetPicture((isOpen ? looks->openChestTexture : looks->closedChestTexture).Path());
  }
}

// Its states are Next, Current, Completed and Failed, and its clip Stamp shows the last change.
class EpisodeRaceTierButton final : public ui::ListItemOf<TierMark> {
 public:
  static void Describe(base::Describing<EpisodeRaceTierButton>& type);

 private:
  void OnDataChanged() override {
    const TierMark& mark = Data();
    // The list counts from 0, the tiers from 1.
    const int32_t tier = ListIndex() + 1;
    Get<ui::StateRoot>()->SetState(StateOf(mark));
    number->SetText(std::to_string(tier));
    if (mark.animates) Get<engine::Animator>()->Play("Stamp");
    if (chest) ShowChest(tier);
    const auto* row = Settings::EpisodeRaceTournament().GetSettingsForTier(tier);
    // The text is left alone if the row has no such label or the settings don't know the tier.
    if (target && row) target->Localize("Meta.EpisodeRace.WinsNeeded", row->levelsWinStreak);
  }

  void ShowChest(int32_t tier) {
    const TierMark& mark = Data();
    // The chest being played for is shown open from tier 2 on. That of tier 1 stays closed until
    // it is won.
    const bool isOnOffer = mark.isCurrent && mark.outcome == Outcome::Open && tier > 1;
    ShowChestOfTier(*chest, tier, mark.outcome == Outcome::Completed || isOnOffer);
    if (mark.isCurrent) Get<engine::Animator>()->Play("Tempt");
  }

  // The outcome goes before isCurrent, so a current tier that was lost shows as Failed.
  static std::string_view StateOf(const TierMark& mark) {
    if (mark.outcome == Outcome::Open) return mark.isCurrent ? "Current" : "Next";
    return mark.outcome == Outcome::Completed ? "Completed" : "Failed";
  }

  engine::Ref<engine::Label> number;
  engine::OptionalRef<kit::RewardView> chest;
  engine::OptionalRef<ui::Localized> target;
};

DESCRIBE(EpisodeRaceTierButton) {
  type.FIELD(number).FIELD(chest).FIELD(target);
}
COMPONENT(EpisodeRaceTierButton);

void EpisodeRaceTierChecklist::Show(const IEpisodeRaceTournament& race) {
  Show(MarksByStatus(race.NumberOfTiers(), race.TierSettings().tier, StatusOf(race)));
}
COMPONENT(EpisodeRaceTierChecklist);

}  // namespace race
