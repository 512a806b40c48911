/*
 * Turns bot timelines into standings at a given moment. Text or a generator gives one flat list of
 * entries; the provider splits it into a timeline for each bot and, when asked, takes from each
 * the entry reached by then, with a name from the seeded shuffle. The generated provider wraps
 * that one and rebuilds it when the seed differs. PlayerAndBotParticipants puts the player in
 * front of the bots.
 */
#include "kit/competition/bots.h"

#include <fmt/core.h>

#include <set>

#include "base/random.h"
#include "base/text.h"
#include "base/type.h"
#include "framework/logging.h"
#include "player_data/saves/player_data_service.h"
#include "player_data/settings/ftue_settings.h"
#include "sdk/host/device_info_service.h"

namespace kit {
namespace {

using Entry = PredefinedTournamentParticipantEntry;

std::optional<int64_t> SecondOfDay(const std::string& time) {
  const std::vector<std::string> parts = base::Split(time, ':');
  const auto hour = base::ParseInt32(parts.front());
  const auto minute = base::ParseInt32(parts.back());
  // 10:30 gives 36000 + 1800 = 37800. Text without a colon, or with two, is refused even if its
  // first and last parts are numbers.
  if (parts.size() == 2 && hour && minute) return int64_t{*hour} * 3600 + int64_t{*minute} * 60;
  framework::Log::Error("Invalid time format: " + time);
  return std::nullopt;
}

std::optional<Entry> ParseLine(const std::string& line) {
  const std::vector<std::string> fields = base::Split(line, ',');
  if (fields.size() != 4) return std::nullopt;
  const auto id = base::ParseInt64(fields[0]);
  const auto value = base::ParseInt32(fields[1]);
  const auto day = base::ParseInt32(fields[2]);
  if (!id || !value || !day) return std::nullopt;
  const auto second = SecondOfDay(fields[3]);
  if (!second) return std::nullopt;
  // Days count from 1: day 2 at 1:30 is 86400 + 5400 = 91800.
  return Entry{*id, *value, static_cast<int32_t>((int64_t{*day} - 1) * 86400 + *second)};
}

// The last one in the list that has been reached; null before the start.
const Entry* EntryAt(const BotEntries& timeline, base::TimeSpan elapsed) {
  // Elapsed time is added to the first entry's second, so the timeline must not be empty. One that
  // starts on day 3 at 10:00, second 208800, reaches its 12:00 entry, second 216000, when 7200
  // have elapsed.
  const double second = timeline.front().realSecond + elapsed.TotalSeconds();
  const auto found = std::find_if(timeline.rbegin(), timeline.rend(),
                                  [second](const Entry& entry) { return entry.realSecond <= second; });
  return found == timeline.rend() ? nullptr : &*found;
}

}  // namespace

DESCRIBE(PredefinedTournamentParticipantEntry) {
  type.FIELD(id).FIELD(data).FIELD(realSecond);
}

BotEntries ParseBotData(std::string_view text) {
  std::vector<std::string> lines = base::Split(text, '\n');
  // Empty lines go before the count, so the line number in an error counts just the others.
  std::erase(lines, "");
  BotEntries entries;
  std::set<std::pair<int64_t, int32_t>> moments;
  for (size_t index = 1; index < lines.size(); ++index) {
    const std::optional<Entry> entry = ParseLine(lines[index]);
    if (!entry) {
      framework::Log::Error(fmt::format("Invalid data format on line {}: {}", index + 1, lines[index]));
    } else if (moments.emplace(entry->id, entry->realSecond).second) {
      entries.push_back(*entry);
    }
  }
  return entries;
}

DuvedodozPlayerNameGenerator::DuvedodozPlayerNameGenerator(int32_t seed)
    : DuvedodozPlayerNameGenerator(seed, Settings::Ftue().FakePlayerNames) {}

DuvedodozPlayerNameGenerator::DuvedodozPlayerNameGenerator(int32_t seed, std::vector<std::string> names)
    : shuffledNames(std::move(names)) {
  base::Random random(seed);
  base::ShuffleAnywhere(shuffledNames, random);
}

std::string DuvedodozPlayerNameGenerator::GetNameForIndex(size_t index) const {
  return shuffledNames.empty() ? "" : shuffledNames[index % shuffledNames.size()];
}

PredefinedTournamentParticipantsProvider::PredefinedTournamentParticipantsProvider(BotEntries entries,
                                                                                   DuvedodozPlayerNameGenerator names)
    : entries(std::move(entries)), names(std::move(names)) {
  // The parameter of the same name has been moved from, so the loop reads the member.
  for (const Entry& entry : this->entries) {
    const auto timeline = std::ranges::find(timelines, entry.id, [](const BotEntries& own) { return own.front().id; });
    (timeline == timelines.end() ? timelines.emplace_back() : *timeline).push_back(entry);
  }
}

const Standings& PredefinedTournamentParticipantsProvider::GetParticipantsAtTime(base::TimeSpan elapsed) const {
  const auto second = static_cast<int64_t>(elapsed.TotalSeconds());
  // The empty check makes the very first call compute, as cachedSecond starts at 0. An empty
  // answer is worked out again each time.
  if (second == cachedSecond && !cached.empty()) return cached;
  cachedSecond = second;
  cached.clear();
  for (const BotEntries& timeline : timelines) {
    if (const Entry* entry = EntryAt(timeline, elapsed)) {
      // The name goes by the place in the answer. From zero elapsed on, each bot has reached its
      // first entry, so none is missing and the names stay put.
      cached.push_back({entry->id, names.GetNameForIndex(cached.size()), entry->data + baseValue});
    }
  }
  return cached;
}

const Standings& GeneratedParticipantsProvider::GetParticipantsAtTime(base::TimeSpan elapsed) const {
  return Current().GetParticipantsAtTime(elapsed);
}

const PredefinedTournamentParticipantsProvider& GeneratedParticipantsProvider::Current() const {
  if (!current || currentSeed != seed()) {
    currentSeed = seed();
    // Dropped before generateEntries runs: if that throws, old timelines would otherwise pass for
    // those of the new seed.
    current.reset();
    current.emplace(generateEntries(), DuvedodozPlayerNameGenerator(currentSeed));
  }
  return *current;
}

Standings PlayerAndBotParticipants::Gather() const {
  Standings all{CurrentPlayerAsParticipant()};
  // With ShowBots the connection is not asked about.
  if (offline == Offline::ShowBots || Services::DeviceInfoService().GetHasInternetAccess()) {
    std::ranges::copy(bots.GetParticipantsAtTime(time.Elapsed()), std::back_inserter(all));
  }
  return all;
}

TournamentParticipant PlayerAndBotParticipants::CurrentPlayerAsParticipant() const {
  return {playerId, Services::PlayerData().GetPlayerName(), playerValue()};
}

}  // namespace kit
