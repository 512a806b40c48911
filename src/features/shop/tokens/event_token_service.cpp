/*
 * Sells token packs to players who have run out, and turns leftover tokens into another reward. An
 * offer passes the config's switch, then a saved wait for its type, then the search for the pack,
 * and only then opens the popup. The replacement flow counts the tokens as it starts, asks the
 * service what they are worth, and claims that together with its mark. Both halves share the
 * service, but only the offers use its saved data.
 */
#include "features/shop/tokens/event_token_service.h"

#include <fmt/core.h>

#include "base/clock.h"
#include "base/lists.h"
#include "base/type.h"
#include "contracts/devtools/play_mode.h"
#include "contracts/economy/shop_service.h"
#include "economy/inventory/transaction_contexts.h"
#include "economy/settings/economy_settings.h"
#include "features/shop/tokens/tokens_upsell_popup.h"
#include "framework/calendar/wait.h"
#include "framework/context/registration.h"
#include "player_data/settings/features/recovery_and_upsell_settings.h"
#include "rewards/popup/claim_and_show.h"
#include "ui/localization/localization.h"

namespace shop {
namespace {

using framework::Log;
using rules::InventoryItem;
using rules::ItemType;

const framework::ServiceGroup services("shop/tokens", [](framework::Registration& game) {
  game.Add<IEventTokenService, EventTokenService>(game.Saved<EventTokenUserData>());
});

// The switch is static and read when a flow executes, so it also reaches flows that are already
// queued.
const devtools::PlayModeSwitch preset(260, [](const devtools::CustomPlayModeSettings& settings) {
  EventTokenReplacementFlow::DisableEventTokenReplacementFlow = settings.disableEventTokenReplacementFlow;
});

// Null if the group has no list or the list lacks the id. The result points into the shop's list,
// so it isn't ours to keep.
const economy::Product* FindPack(const std::string& id) {
  const auto* packs = Services::Shop().GetProducts(economy::CatalogGroupId::PQXStoreTokensUpsell);
  return packs ? base::FindBy(*packs, &economy::Product::Id, id) : nullptr;
}

// The settings give the price of a single token. A new kind of token needs its own case here, or
// its exchange throws.
economy::SingleReward RewardForOne(ItemType token) {
  const economy::EconomySettings& settings = Settings::Economy();
  switch (token) {
    case ItemType::DiggingSpoon:
      return settings.diggingEventTokenReplacementReward;
    case ItemType::Dices:
      return settings.diceRollTokenReplacementReward;
    case ItemType::VuDaZuzuroTokens:
      return settings.hiLoTokenReplacementReward;
    case ItemType::ZuradiZorodJigsawToken:
      return settings.zuradiZorodTokenReplacementReward;
    default:
      throw base::InvalidOperationError("Unsupported token type: " + base::TextOf(token));
  }
}

}  // namespace

DESCRIBE(TokenUpsellFeature) {
  type.FIELD(tokensUpsellType).FIELD(prevUpsellReset);
}

DESCRIBE(EventTokenUserData) {
  type.FIELD(tokenUpsellFeatures);
}

bool EventTokenService::TryTokenUpsell(const player_data::TokensUpsellConfig& config, TokensUpsellType type,
                                       Action beforeTransaction, Action abortTransaction) {
  // The order matters: a disabled upsell must not start the wait. The wait does start before the
  // pack is looked up, so a missing pack uses up the turn as well.
  if (!config.upsellEnabled || !TryBeginBackOff(type, config.backoffTimerSeconds)) return false;
  const economy::Product* pack = FindPack(config.tokenProductId);
  if (!pack) {
    Log::Info(fmt::format("Product {} in group PQXStoreTokensUpsell not found for token upsell type {}. Maybe offline?",
                          config.tokenProductId, base::TextOf(type)));
    return false;
  }
  const engine::Ref<TokensUpsellPopup> popup = TokensUpsellPopup::Open(type, *pack);
  // A purchase closes the popup too, so closing alone doesn't mean refusal; the close button has
  // to have been clicked.
  popup->Closing.AddListener([&opened = *popup, abortTransaction] {
    if (abortTransaction && opened.IsCloseButtonClicked()) abortTransaction();
  });
  if (beforeTransaction) beforeTransaction();
  return true;
}

// Answers whether the type's wait is over, and if so starts the next one at once. With 3600
// seconds, a yes at 12:00 means no until 13:00.
bool EventTokenService::TryBeginBackOff(TokensUpsellType type, int32_t seconds) {
  std::vector<TokenUpsellFeature>& upsells = Data().tokenUpsellFeatures;
  TokenUpsellFeature* upsell = base::FindBy(upsells, &TokenUpsellFeature::tokensUpsellType, type);
  // Taken after the entry is added, since growing the vector may move its elements. Nothing is
  // added afterwards, so the pointer holds for the rest of the call.
  if (!upsell) upsell = &upsells.emplace_back(TokenUpsellFeature{type});
  // Shared by the wait, which gets it as its way to write a moment back, and by the new start
  // below.
  const auto save = [&](base::DateTime moment) {
    upsell->prevUpsellReset = moment;
    SavePersistedData();
  };
  const base::DateTime now = Services::TimeProvider().UtcNow();
  if (!framework::Wait(upsell->prevUpsellReset, base::TimeSpan::FromSeconds(seconds), now, save).IsOver()) return false;
  save(now);
  return true;
}

// Multiplies the count by the reward for one: 7 tokens at 50 coins each become a single item of
// 350 coins.
std::vector<InventoryItem> EventTokenService::ResolveTokenReplacement(const InventoryItem& tokens) const {
  const economy::SingleReward each = RewardForOne(tokens.Type);
  return {{economy::ToItemType(each.type), tokens.Amount * each.amount}};
}

base::Task<> EventTokenReplacementFlow::Execute(base::CancelToken token) {
  // Switched off, the flow pays nothing but still marks, so the event isn't left waiting for it.
  if (DisableEventTokenReplacementFlow) co_return mark();
  // Counted once, so that the payment and the popup speak of the same number.
  const InventoryItem tokens{tokenType, countTokens()};
  if (tokens.Amount == 0) {
    Log::Warning(
        fmt::format("[EventTokenReplacementFlow] tokenCount is 0 for tokenType {}, this should have been "
                    "checked before creating the flow.",
                    base::TextOf(tokenType)));
    co_return mark();
  }
  const auto replacement =
      economy::RewardBundle::CreateItemBundle(Services::EventTokens().ResolveTokenReplacement(tokens));
  const auto context = economy::TransactionContext::CreateContext(feature, "StageCompleted", "Event token replacement");
  rewards::RewardsPopupOptions options;
  options.customTitleKey = "Meta.EventsTokenUpsell.ConvertPopup.Title";
  options.rewardDescription = ui::Localization::Get("Meta.EventsTokenUpsell.ConvertPopup.Subtitle");
  options.eventTokenItem = tokens;
  // The mark goes along with the claim instead of being called here, which would part it from the
  // payment.
  const rewards::ShownReward shown = rewards::ClaimAndShow(feature, replacement, context, mark, std::move(options));
  // Keeps the flow running until the popup is closed.
  co_await shown.Closed().WithCancellation(token);
}

}  // namespace shop
