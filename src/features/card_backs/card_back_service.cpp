/*
 * Answers which backs the player owns and which one is equipped, from the settings and the
 * balances in the inventory. Ownership is not stored: IsUnlocked derives it, Status builds on
 * that, and Owns and OwnedCardBacks build on Status. Only the equipped back and the list of backs
 * already seen are kept as data. At the start the service waits for the player, grants the backs
 * whose parts are complete, and then checks the equipped one.
 */
#include "features/card_backs/card_back_service.h"

#include <algorithm>

#include "contracts/economy/inventory_service.h"
#include "contracts/levels/level_progression_service.h"
#include "economy/inventory/transaction_contexts.h"
#include "economy/payments/payments.h"
#include "economy/settings/economy_settings.h"
#include "kit/achievements.h"
#include "kit/waits.h"
#include "player_data/saves/player_data_service.h"

namespace card_backs {
namespace {

uint32_t BalanceOf(CardBackType type) {
  const rules::IInventoryItem* item = Services::Inventory().GetItem(type);
  // An item that the inventory does not know counts as 0, so callers need not tell the two apart.
  return item ? item->RealBalance() : 0;
}

framework::Persisted<CardBackPopupUserData> SeenRecord() {
  return Services::PlayerData().GetPersistedData<CardBackPopupUserData>();
}

}  // namespace

DESCRIBE(CardBackUserData) {
  type.FIELD(EquippedCardBack);
}

DESCRIBE(CardBackPopupUserData) {
  type.FIELD(SeenCardBacks);
}

CardBackType ICardBackService::CardBackFromPart(CardBackType type) const {
  const CardBackSetting* setting = Settings().CardBackSetting(type);
  return setting ? setting->Id : type;
}

uint32_t ICardBackService::PartsNeeded(CardBackType type) const {
  const CardBackSetting* setting = Settings().CardBackSetting(type);
  return setting ? setting->Parts : 0;
}

bool ICardBackService::ComesInParts(CardBackType type) const {
  const CardBackSetting* setting = Settings().CardBackSetting(type);
  if (!setting) return false;
  // Parts already collected count as well, so a back that is neither drawn nor seasonal comes in
  // parts as soon as the player holds one of them.
  const bool isGivenInParts = setting->RandomlyRewardable || setting->Category == CardBackCategory::Seasonal;
  return isGivenInParts || CardBackPartsCollected(type) > 0;
}

bool ICardBackService::Owns(CardBackType cardBack) const {
  const CardBackStatus status = Status(cardBack);
  return status == CardBackStatus::Unlocked || status == CardBackStatus::Equipped;
}

std::vector<CardBackType> ICardBackService::OwnedCardBacks() const {
  std::vector<CardBackType> owned;
  for (const CardBackSetting& setting : Settings().cardBacksSettings) {
    if (Owns(setting.Id)) owned.push_back(setting.Id);
  }
  return owned;
}

int32_t NewCardBacksCount() {
  // Compares the sizes and not the backs themselves: 4 owned and 3 seen give 1. Both sizes are
  // signed, so a loss gives a negative number instead of wrapping round.
  return static_cast<int32_t>(std::ssize(Services::CardBacks().OwnedCardBacks()) -
                              std::ssize(SeenRecord().Value().SeenCardBacks));
}

void MarkCardBacksAsSeen() {
  SeenRecord().Modify([](CardBackPopupUserData& data) { data.SeenCardBacks = Services::CardBacks().OwnedCardBacks(); });
}

base::Routine CardBackService::Start() {
  co_yield kit::WaitForThePlayer();
  ConvertCompletedParts();
  // Comes after the conversion, so that a back granted there already counts as unlocked.
  if (!IsUnlocked(Data().EquippedCardBack)) Data().ResetCardBack();
}

// A back is granted in the popup that announces it, which a player may never have reached.
void CardBackService::ConvertCompletedParts() const {
  economy::RewardBundle::Items due;
  for (const CardBackType type : base::ValuesOf<CardBackType>()) {
    const CardBackSetting* setting = settings.CardBackSetting(type);
    // What a kill has left unpaid arrives only at the end of the start.
    if (!setting || economy::BalanceAfterPayments(type) != 0) continue;
    // A back of 5 parts is due at a balance of 5 or more. The parts are not taken away; it is the
    // balance of the back itself, tested above, that keeps it from being granted again at the next
    // start.
    if (economy::BalanceAfterPayments(setting->PartsId) >= setting->Parts) due.push_back({type, 1});
  }
  if (due.empty()) return;
  const auto context =
      economy::TransactionContext::CreateContext(economy::GameFeature::Collections, "CardBackPartConversion");
  // Not a Grant: the resolver would exchange the backs that need no parts.
  economy::Deposit(due, context, economy::noMark);
  // No popup shows these backs arriving, so the visualized balance is brought level with the real
  // one here.
  for (const rules::InventoryItem& item : due) Services::Inventory().Item(item.Type).SyncRealAndVisualizedBalance();
}

bool CardBackService::Unlocked() const {
  return Services::LevelProgression().LevelOrdinal() >= settings.unlockLevel;
}

CardBackType CardBackService::EquippedCardBack() const {
  // A saved back that no longer has a setting is answered with the default, and the record stays
  // as it is.
  const CardBackSetting* setting = settings.CardBackSetting(Data().EquippedCardBack);
  return setting ? setting->Id : CardBackUserData::DefaultCardBack;
}

void CardBackService::Equip(CardBackType cardBack) {
  // Ownership is not tested here, so the caller has to offer only backs that the player has.
  ModifyData([cardBack](CardBackUserData& data) { data.EquippedCardBack = cardBack; });
  Services::PlayerData().SetPlayerSelectedCardBackId(static_cast<int32_t>(cardBack));
  kit::GooglePlayGamesAchievements::Unlock(kit::Achievement::NewDeckWhodis);
}

bool CardBackService::IsUnlocked(CardBackType cardBack) const {
  const CardBackSetting* setting = settings.CardBackSetting(cardBack);
  // A back that needs no parts is open to everyone, whatever the inventory holds. Any other needs
  // a balance of the back itself.
  return setting && (setting->Parts == 0 || BalanceOf(setting->Id) != 0);
}

CardBackStatus CardBackService::Status(CardBackType cardBack) const {
  if (IsUnlocked(cardBack)) return cardBack == EquippedCardBack() ? CardBackStatus::Equipped : CardBackStatus::Unlocked;
  // A full set of parts is still InProgress until the back has been granted.
  return CardBackPartsCollected(cardBack) > 0 ? CardBackStatus::InProgress : CardBackStatus::Locked;
}

uint32_t CardBackService::CardBackPartsCollected(CardBackType type) const {
  const CardBackSetting* setting = settings.CardBackSetting(type);
  // Capped, so 7 parts of a back that needs 5 are reported as 5 and progress never passes the
  // whole.
  return setting ? std::min(BalanceOf(setting->PartsId), setting->Parts) : 0;
}

economy::SingleReward CardBackService::CardBackReplacementReward() const {
  return ::Settings::Economy().cardBackReplacementReward;
}

economy::SingleReward CardBackService::CardBackPartReplacementReward() const {
  return ::Settings::Economy().cardBackPartReplacementReward;
}

}  // namespace card_backs
