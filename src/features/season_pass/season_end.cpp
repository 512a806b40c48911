/*
 * Makes the two flows for the end of a season: one shows the bank's popup, the other winds the
 * season up. The second closes the season, claims what is owed, may offer the missing parts of the
 * card back, and then announces the end. Each popup is awaited before the next step, so they
 * appear one after the other. The offer is built from the previous and the next season, which is
 * why closing comes first.
 */
#include "features/season_pass/season_end.h"

#include "contracts/economy/game_feature.h"
#include "contracts/economy/shop_service.h"
#include "features/card_backs/card_back_view.h"
#include "features/season_pass/screens/end_popups.h"
#include "features/season_pass/season_pass_service.h"
#include "framework/logging.h"
#include "rewards/popup/claim_and_show.h"
#include "ui/localization/localization.h"

namespace season_pass {
namespace {

// Looks through the premium side only.
std::optional<rules::ItemType> CardBackPartOf(const SeasonPassSeason& season) {
  const std::optional<rules::InventoryItem> part = card_backs::GetCardBackPart(season.AllRewards(true));
  return part ? std::optional(part->Type) : std::nullopt;
}

// Compares just the first item of each product, and the amount must match exactly. The result
// points into the shop's own list; it is null if the group is absent or nothing fits.
const economy::Product* ProductOfSoManyParts(int32_t parts) {
  const auto* products = Services::Shop().GetProducts(economy::CatalogGroupId::PQXStoreSeasonPassCardBackSaleGroup);
  if (!products) return nullptr;
  for (const economy::Product& product : *products) {
    const std::vector<economy::CatalogItem>* items = product.GetDeliverables();
    if (items && !items->empty() && items->front().amount == parts) return &product;
  }
  return nullptr;
}

// For who has some of the parts, unless the next season offers the same back, or the date is before this one's.
std::optional<CardBackSale> LastChance(const SeasonPassService& pass) {
  const SeasonPassSeason season = pass.PreviousSeason();
  // The season's id is compared as a Unix time in seconds.
  if (season.Id() > Services::TimeProvider().GetUnixTimeInSeconds()) return {};
  const std::optional<rules::ItemType> part = CardBackPartOf(season);
  // If the next season has no card back part, the two differ and the offer stands.
  if (!part || part == CardBackPartOf(pass.NextSeason())) return {};

  const card_backs::ICardBackService& backs = Services::CardBacks();
  if (backs.Status(backs.CardBackFromPart(*part)) != card_backs::CardBackStatus::InProgress) return {};
  // With 10 parts needed and 7 collected, 3 are missing, and only a product of exactly 3 is
  // offered. If there is none, there is no offer.
  const auto missing = static_cast<int32_t>(backs.PartsNeeded(*part) - backs.CardBackPartsCollected(*part));
  const economy::Product* product = ProductOfSoManyParts(missing);
  if (missing <= 0 || !product) return {};
  return CardBackSale{.product = *product, .part = *part, .amount = missing, .seasonId = season.Id()};
}

rewards::RewardsPopupOptions LookOfTheEnd(const SeasonPassService& pass) {
  const std::string name = NameOfSeason(pass.GetPersistedSeasonName());
  return {.customTitleKey = "Meta.SeasonPass.EndPopup.RewardsPopupTitle",
          .rewardDescription =
              ui::Localization::Get("Meta.SeasonPass.EndPopup.Subtitle").WithReplacedPlaceholders(name).Value};
}

class SeasonPassFinishFlow final : public framework::ActionFlow {
 private:
  // Both popups are optional: with nothing owed and nothing to offer, the flow goes straight from
  // closing the season to the event.
  base::Task<> Execute(base::CancelToken token) override {
    SeasonPassService& pass = Services::SeasonPass();
    pass.CloseSeason();
    if (const std::optional<economy::OwedReward> owed = economy::FindOwed(owedAtTheEnd)) {
      const rewards::ShownReward shown =
          rewards::ClaimAndShow(economy::GameFeature::SeasonPass, *owed, economy::noMark, LookOfTheEnd(pass));
      co_await shown.Closed().WithCancellation(token);
    }
    // Asked only after the claim above, so that the missing parts are counted as they stand then.
    if (const std::optional<CardBackSale> sale = LastChance(pass)) {
      co_await SeasonPassCardBackSalePopup::Open(*sale)->HideCompletion().WithCancellation(token);
    }
    Services::EventBus().PublishToAll(SeasonPassSeasonEndedEvent{});
  }
};

}  // namespace

std::shared_ptr<framework::ActionFlow> MakeBankOpenFlow() {
  framework::Log::Info("Season Pass begin phase SeasonPassBonusBankOpenPhase");
  return std::make_shared<kit::PopupFlow>(SeasonPassBonusRewardOpeningPopup::Open);
}

// The phase is logged when the flow is made; the season is closed only when it runs.
std::shared_ptr<framework::ActionFlow> MakeFinishFlow() {
  framework::Log::Info("Season Pass begin phase SeasonPassSeasonEndedPhase");
  return std::make_shared<SeasonPassFinishFlow>();
}

}  // namespace season_pass
