/*
 * Describes each kind of burst in one table and answers questions from it: the effect's template,
 * the sounds, and the kind that belongs to an item. Lookups go through the rows from the front and
 * fall back on a neutral answer where none fits, so a type without a row gives no error but has no
 * template name and no sounds.
 */
#include "ui/bursts/burst_type.h"

#include <algorithm>

#include "contracts/audio/audio_settings.h"

namespace ui {
namespace {

using Audio = audio::AudioSettings;
using Item = rules::ItemType;

// The sounds are pointers to members and not the events themselves, so the table can be constant
// while the settings are read at the time of the call. A row names both sounds or neither, since
// SoundsOf tests only the first.
struct Kind {
  BurstType type;
  std::string_view templateName;
  // Empty where no item leads to the kind, as for coins, stars and energy.
  std::optional<Item> boosterItem;
  audio::SoundEventReference Audio::* startSound = nullptr;
  audio::SoundEventReference Audio::* arrivalSound = nullptr;
};

// No type and no item occurs twice, so the order of the rows doesn't affect a lookup; a second row
// for either would never be found by it. Sounds may be shared: the card quests and the free entry
// use the same pair, and so do the tug-of-war kinds among themselves. Booster, WildCard and
// StickerTokens have none.
constexpr Kind kinds[] = {
    {BurstType::Coins, "CoinBurstEffect", {}, &Audio::CoinBurstStartedEvent, &Audio::CoinBurstEndedEvent},
    {BurstType::Stars, "StarBurstEffect", {}, &Audio::StarBurstStartedEvent, &Audio::StarBurstEndedEvent},
    {BurstType::Energy, "EnergyBurstEffect", {}, &Audio::EnergyBurstStartedEvent, &Audio::EnergyBurstEndedEvent},
    {BurstType::Booster, "BoosterBurstEffect", {}},
    {BurstType::WildCard, "WildCardBurstEffect", Item::WildCard},
    {BurstType::AnyCardQuest, "AnyCardBurstEffect", Item::QuestProgressionAnyCard, &Audio::CardBurstStartedEvent,
     &Audio::CardBurstEndedEvent},
    {BurstType::RedCardsQuest, "RedCardBurstEffect", Item::QuestProgressionRedCards, &Audio::CardBurstStartedEvent,
     &Audio::CardBurstEndedEvent},
    {BurstType::BlackCardsQuest, "BlackCardBurstEffect", Item::QuestProgressionBlackCards,
     &Audio::CardBurstStartedEvent, &Audio::CardBurstEndedEvent},
    {BurstType::StreaksQUest, "StreaksBurstEffect", Item::QuestProgressionStreaks, &Audio::CardBurstStartedEvent,
     &Audio::CardBurstEndedEvent},
    {BurstType::SeasonPassPoints, "SeasonPassBaseBurstEffect", Item::SeasonPassPoints,
     &Audio::SeasonPassPointBurstStartedEvent, &Audio::SeasonPassPointBurstEndedEvent},
    {BurstType::TugOfWarJacks, "TugOfWarJacksBurstEffect", Item::TugOfWarJacks, &Audio::TugOfWarStartedEvent,
     &Audio::TugOfWarEndedEvent},
    {BurstType::TugOfWarQueens, "TugOfWarQueensBurstEffect", Item::TugOfWarQueens, &Audio::TugOfWarStartedEvent,
     &Audio::TugOfWarEndedEvent},
    {BurstType::TugOfWarKings, "TugOfWarKingsBurstEffect", Item::TugOfWarKings, &Audio::TugOfWarStartedEvent,
     &Audio::TugOfWarEndedEvent},
    {BurstType::EndOfContentCrowns, "EndOfContentCrownsBurstEffect", Item::EndOfContentCrowns,
     &Audio::EndOfContentCrownsStartedEvent, &Audio::EndOfContentCrownsEndedEvent},
    {BurstType::DiggingSpoon, "DiggingBurstEffect", Item::DiggingSpoon, &Audio::DiggingEventStartedEvent,
     &Audio::DiggingEventEndedEvent},
    {BurstType::Bubblegum, "BubblegumBurstEffect", Item::Bubblegum, &Audio::BubblegumStartedEvent,
     &Audio::BubblegumEndedEvent},
    {BurstType::Dices, "DiceRollBurstEffect", Item::Dices, &Audio::DiceRollStartedEvent, &Audio::DiceRollEndedEvent},
    {BurstType::VuDaZuzuroTokens, "VuDaZuzuroTokensBurstEffect", Item::VuDaZuzuroTokens,
     &Audio::VuDaZuzuroTokensStartedEvent, &Audio::VuDaZuzuroTokensEndEvent},
    {BurstType::Passport, "PassportBurstEffect", Item::Passport, &Audio::GlobeTrottingStartedEvent,
     &Audio::GlobeTrottingEndedEvent},
    {BurstType::StickerTokens, "FallbackBurstEffect", Item::StickerToken},
    {BurstType::RavUriroTournamentToken, "RavUriroTournamentTokenBurstEffect", Item::RavUriroTournamentToken,
     &Audio::RavUriroTournamentTokenBurstStartedEvent, &Audio::RavUriroTournamentTokenBurstEndedEvent},
    {BurstType::DailyTasksTokens,
     "DailyTasksTokenBurstEffect",
     {},
     &Audio::DailyTasksTokenBurstStartedEvent,
     &Audio::DailyTasksTokenBurstEndedEvent},
    {BurstType::ZuradiZorodJigsawToken, "ZuradiZorodJigsawTokenBurstEffect", Item::ZuradiZorodJigsawToken,
     &Audio::RavUriroTournamentTokenBurstStartedEvent, &Audio::RavUriroTournamentTokenBurstEndedEvent},
    {BurstType::TreatTrailTokens,
     "TreatTrailTokenBurstEffect",
     {},
     &Audio::TreatTrailTokenBurstStartedEvent,
     &Audio::TreatTrailTokenBurstEndedEvent},
    {BurstType::FreeEntry, "FreeEntryBurstEffect", {}, &Audio::CardBurstStartedEvent, &Audio::CardBurstEndedEvent},
};

const Kind* KindOf(BurstType type) {
  const Kind* found = std::ranges::find(kinds, type, &Kind::type);
  // Turns the end of the table into null, so that callers needn't know the table to test the
  // result.
  return found != std::end(kinds) ? found : nullptr;
}

}  // namespace

std::string_view ShippedTemplateOf(BurstType type) {
  const Kind* kind = KindOf(type);
  // The names are literals, so the view stays valid after the call.
  return kind ? kind->templateName : "";
}

std::string_view ShippedTemplateOf(ParticleBurstType type) {
  // This enumeration has a single type with a template here, so it needs no table.
  return type == ParticleBurstType::StockPileCardReward ? "StockPileCardRewardEffect" : "";
}

bool CanBeRegistered(BurstType type) {
  using enum BurstType;
  // A list of its own, apart from the table: a new row doesn't make its type one that can be
  // registered.
  return type == StickerTokens || type == RavUriroTournamentToken || type == DailyTasksTokens ||
         type == TreatTrailTokens;
}

std::optional<BurstSounds> SoundsOf(BurstType type) {
  const Kind* kind = KindOf(type);
  // Two cases give nothing: a type without a row, and a row without sounds such as Booster. The
  // test must come before the settings are read through the pointers, as a null member pointer
  // can't be followed.
  if (!kind || !kind->startSound) return {};
  const Audio& sounds = Settings::AudioSettings();
  // The arrow binds more tightly than the member-pointer operator, so the row yields the pointer
  // first and the settings then yield the event.
  return BurstSounds{sounds.*kind->startSound, sounds.*kind->arrivalSound};
}

// Goes through the table the other way, from item to type. A row without an item never equals the
// one asked for, so coins or stars can't be the answer. Item::Dices gives BurstType::Dices; an
// item that no row names gives the general Booster.
BurstType GetBoosterBurstType(Item itemType) {
  const Kind* found =
      std::ranges::find_if(kinds, [itemType](const Kind& kind) { return kind.boosterItem == itemType; });
  return found != std::end(kinds) ? found->type : BurstType::Booster;
}

}  // namespace ui
