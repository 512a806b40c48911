/*
 * Plays a scripted player into the season pass states that the gallery shows, and leaves each
 * scene standing there. The scenes differ in what the player has before the track or a popup
 * opens. Those about a season's end join first and then come back a week later, so that the
 * service itself notices the end.
 */
#include "engine/testing/gallery.h"
#include "features/season_pass/screens/end_popups.h"
#include "features/season_pass/testing/fairgoer.h"
#include "rewards/popup/rewards_popup.h"

namespace season_pass {
namespace {

using Fairgoer = FairVisit<app::ScriptedPlayer>;

// Nothing is joined or opened by hand here: the season has to start and its intro come by
// themselves.
GALLERY(Fairgoer, season_intro) {
  StartAtHome(42, {.features = {"season_pass"}, .date = plainTuesday});
  WaitForPopup<SeasonPassIntroPopup>();
}

GALLERY(Fairgoer, season_button_of_the_skin) {
  Join();
  Pass().ClaimTier(1, false);
  ComeBackNextWeek();
  Tap("SeasonIntroPopup/CloseButton");
  Pass().AddPoints(2);
  Run(1.5f);
}

// With all four states of a card.
GALLERY(Fairgoer, season_track) {
  Join(6);
  for (const int32_t tier : {1, 2, 3}) Pass().ClaimTier(tier, false);
  OpenTheTrack();
}

GALLERY(Fairgoer, season_tooltip) {
  Join(6);
  OpenTheTrack();
  Tap("Tier5/PremiumCard/Plate");
}

GALLERY(Fairgoer, season_bank_locked) {
  Join(60);
  OpenTheTrack();
}

GALLERY(Fairgoer, season_bank_unlocked) {
  Join(58, true);
  OpenTheTrack();
}

GALLERY(Fairgoer, season_bank_accumulating) {
  Join(84, true);
  OpenTheTrack();
}

GALLERY(Fairgoer, season_bank_full) {
  Join(130, true);
  OpenTheTrack();
}

GALLERY(Fairgoer, season_info) {
  Join();
  OpenTheTrack();
  Tap("InfoButton");
}

GALLERY(Fairgoer, season_rewards) {
  Join();
  SeasonPassInfoRewardsPopup::Open();
}

GALLERY(Fairgoer, season_purchase) {
  Join();
  OpenTheTrack();
  Tap("BuyPremiumButton");
}

GALLERY(Fairgoer, season_purchase_at_the_bank) {
  Join(60);
  OpenTheTrack();
  Tap("BuyPremiumButton");
}

// IsFinishDue holds the finish back while the bank is claimable, so this popup comes before the
// rewards.
GALLERY(Fairgoer, season_bank_opening) {
  Join(84, true);
  ComeBackNextWeek();
  WaitForPopup<SeasonPassBonusRewardOpeningPopup>();
}

GALLERY(Fairgoer, season_end) {
  Join(20);
  ComeBackNextWeek();
  WaitForPopup<rewards::RewardsPopup>();
  Run(2);
}

GALLERY(Fairgoer, season_last_chance) {
  Join();
  Give(rules::ItemType::CardBackPart9, 4);
  // Claimed within its week, this card is not among the rewards that CloseSeason owes.
  Pass().ClaimTier(1, false);
  ComeBackNextWeek();
  WaitForPopup<SeasonPassCardBackSalePopup>();
}

}  // namespace
}  // namespace season_pass
