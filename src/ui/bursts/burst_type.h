/*
 * Names the kinds of reward that can fly across the screen or burst in place, and declares the
 * lookups that give a kind its template and sounds. Booster items reach a kind through
 * GetBoosterBurstType, after which they are handled like other kinds.
 */
#pragma once

#include <optional>
#include <string_view>

#include "base/enum.h"
#include "contracts/audio/audio_event_id.h"
#include "rules/economy/item_type.h"

namespace ui {

ENUM(BurstType, Coins = 0, Stars, Energy, Booster, WildCard, AnyCardQuest, RedCardsQuest, BlackCardsQuest, StreaksQUest,
     SeasonPassPoints, TugOfWarJacks, TugOfWarQueens, TugOfWarKings, EndOfContentCrowns, DiggingSpoon, Bubblegum, Dices,
     VuDaZuzuroTokens, Passport, StickerTokens, RavUriroTournamentToken, DailyTasksTokens, ZuradiZorodJigsawToken,
     TreatTrailTokens, FreeEntry);

ENUM(ParticleBurstType, StockPileCardReward = 0, EpisodeFinishedCoinReward = 1);

struct BurstSounds {
  audio::SoundEventReference start;
  audio::SoundEventReference arrival;
};

// Empty for a kind without a template.
std::string_view ShippedTemplateOf(BurstType type);
std::string_view ShippedTemplateOf(ParticleBurstType type);
// Whether a feature may bring a template of its own.
bool CanBeRegistered(BurstType type);
// Empty for a kind that flies silently, in which case neither a start nor an arrival cue is
// played.
std::optional<BurstSounds> SoundsOf(BurstType type);
BurstType GetBoosterBurstType(rules::ItemType itemType);

}  // namespace ui
