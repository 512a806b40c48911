#pragma once
// The opponents that the game makes up. Each has a timeline of scores, and a name; one saved seed fixes both.
//
//   GeneratedParticipantsProvider bots{[this] { return MakeTimelines(Data().seed); }, [this] { return Data().seed; }};
//   PlayerAndBotParticipants participants{bots, time, [this] { return Data().points; }, Offline::ShowBots};

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "framework/calendar/timed_event.h"
#include "kit/competition/standings.h"

namespace kit {

// One point of a bot's timeline.
struct PredefinedTournamentParticipantEntry {
  static void Describe(base::Describing<PredefinedTournamentParticipantEntry>& type);
  bool operator==(const PredefinedTournamentParticipantEntry&) const = default;

  int64_t id = 0;
  // The bot's total so far.
  int32_t data = 0;
  // A timeline counts from its first entry, so begin each with {id, 0, 0}.
  int32_t realSecond = 0;
};

using BotEntries = std::vector<PredefinedTournamentParticipantEntry>;

// A header, then lines of "id,value,day,hour:minute". A bad line is logged and left out; so is, silently, a second
// one for the same bot and minute.
BotEntries ParseBotData(std::string_view text);

// The made-up names in the order that a seed gives them. They repeat when they run out.
class DuvedodozPlayerNameGenerator {
 public:
  // Those of the settings.
  explicit DuvedodozPlayerNameGenerator(int32_t seed);
  DuvedodozPlayerNameGenerator(int32_t seed, std::vector<std::string> names);

  std::string GetNameForIndex(size_t index) const;

 private:
  std::vector<std::string> shuffledNames;
};

class IPredefinedTournamentParticipantsProvider : public virtual base::Object {
 public:
  // In the order of their first entries. The list lasts until the next call.
  virtual const Standings& GetParticipantsAtTime(base::TimeSpan elapsed) const = 0;
  virtual const BotEntries& GetEntries() const = 0;
};

// Reads fixed timelines. It is asked often, so it keeps the answer of the latest second.
class PredefinedTournamentParticipantsProvider final : public IPredefinedTournamentParticipantsProvider {
 public:
  PredefinedTournamentParticipantsProvider(BotEntries entries, DuvedodozPlayerNameGenerator names);

  // Added to every bot's value, from the next second on.
  void SetBaseValue(int32_t value) { baseValue = value; }

  const Standings& GetParticipantsAtTime(base::TimeSpan elapsed) const override;
  const BotEntries& GetEntries() const override { return entries; }

 private:
  BotEntries entries;
  DuvedodozPlayerNameGenerator names;
  // One for each bot.
  std::vector<BotEntries> timelines;
  int32_t baseValue = 0;
  mutable int64_t cachedSecond = 0;
  mutable Standings cached;
};

// Makes the timelines when they are first needed, and anew when the seed has changed.
class GeneratedParticipantsProvider final : public IPredefinedTournamentParticipantsProvider {
 public:
  GeneratedParticipantsProvider(std::function<BotEntries()> generateEntries, std::function<int32_t()> seed)
      : generateEntries(std::move(generateEntries)), seed(std::move(seed)) {}

  // For when something else has changed that the timelines depend on.
  void GenerateParticipants() { current.reset(); }

  const Standings& GetParticipantsAtTime(base::TimeSpan elapsed) const override;
  const BotEntries& GetEntries() const override { return Current().GetEntries(); }

 private:
  const PredefinedTournamentParticipantsProvider& Current() const;

  std::function<BotEntries()> generateEntries;
  std::function<int32_t()> seed;
  mutable std::optional<PredefinedTournamentParticipantsProvider> current;
  mutable int32_t currentSeed = 0;
};

enum class Offline { HideBots, ShowBots };

// The player, by their name, and then the bots at the time that has elapsed.
class PlayerAndBotParticipants final : public ITournamentParticipants {
 public:
  PlayerAndBotParticipants(const IPredefinedTournamentParticipantsProvider& bots, const framework::ITimedEvent& time,
                           std::function<int32_t()> playerValue, Offline offline)
      : bots(bots), time(time), playerValue(std::move(playerValue)), offline(offline) {}

  Standings Gather() const override;
  TournamentParticipant CurrentPlayerAsParticipant() const;

 private:
  const IPredefinedTournamentParticipantsProvider& bots;
  const framework::ITimedEvent& time;
  std::function<int32_t()> playerValue;
  Offline offline;
};

}  // namespace kit
