/*
 * Turns a league's bot profiles and a seed into a time line of stars for its opponents.
 * GenerateLeagueEntries makes one random source from the seed and hands it first to SelectBots,
 * then to GenerateBotEntries for one bot after another. For each bot the week's stars are drawn,
 * then its active days, then the stars of each day, and these are spread over the hours of play.
 * The draws share one stream, so an added, dropped or moved draw changes what comes after it.
 */
#include "features/tournaments/leagues/league_bots.h"

#include <cmath>
#include <numeric>

#include "base/text.h"
#include "framework/logging.h"

namespace tournaments {
namespace {

using Numbers = std::vector<int32_t>;

constexpr int32_t secondsPerDay = 86400;
// The most by which a star comes early or late. Stars that are 60 seconds apart or less get no
// shift.
constexpr int32_t jitterSeconds = 30;

// A part of a day counts as a whole one: half a week with 3 active days gives 1.5, so 2.
int32_t RoundedUp(double value) {
  return static_cast<int32_t>(std::ceil(value));
}

// From 10:00 to 11:30 gives 90. The end must lie on the same day, as a window over midnight would
// count below zero.
int32_t MinutesOf(const PlayTimeSpan& window) {
  return (window.endHour - window.startHour) * 60 + window.endMinute - window.startMinute;
}

// In ascending order.
Numbers SelectActiveDays(int32_t wanted, int32_t dayCount, base::IRandom& random) {
  Numbers left(static_cast<size_t>(dayCount));
  std::iota(left.begin(), left.end(), 0);
  // Takes no draw when the bot plays every day.
  if (wanted >= dayCount) return left;
  Numbers chosen;
  while (std::ssize(chosen) < wanted) {
    // The upper bound of Next is excluded, so it can be the size. A day is erased once drawn and
    // can't come twice.
    const auto day = left.begin() + random.Next(0, static_cast<int32_t>(left.size()));
    chosen.push_back(*day);
    left.erase(day);
  }
  // The stars are counted up in the order of the days, so these must ascend.
  std::ranges::sort(chosen);
  return chosen;
}

// Each day gets as many as let the later ones keep within their bounds. What fits into no day is dropped.
Numbers DistributeStarsAcrossActiveDays(int32_t stars, size_t dayCount, const LeagueBotSetting& profile,
                                        base::IRandom& random) {
  const int32_t least = profile.starsPerDayMin;
  const int32_t most = profile.starsPerDayMax;
  Numbers shares(dayCount);
  for (size_t day = 0; day < dayCount && stars > 0; ++day) {
    const auto laterDays = static_cast<int32_t>(dayCount - day - 1);
    // With 20 stars, 3 days and 5 to 10 a day, the first day draws from 5 to 10. If it gets 10,
    // the second must take 5 to leave 5 for the third; if the first two get 5 each, the third must
    // take 10. The clamps keep low <= high <= stars, so fewer stars than the least all go to the
    // first day.
    const int32_t low = std::clamp(std::max(least, stars - most * laterDays), 0, stars);
    const int32_t high = std::clamp(std::min(most, stars - least * laterDays), low, stars);
    shares[day] = random.Next(low, high + 1);
    stars -= shares[day];
  }
  for (size_t day = 0; day < dayCount && stars > 0; ++day) {
    const int32_t more = std::min(most - shares[day], stars);
    shares[day] += more;
    stars -= more;
  }
  return shares;
}

// By their lengths; the longest gets the remainder. None if there is no time to play.
Numbers DistributeStarsAcrossWindows(int32_t stars, const std::vector<PlayTimeSpan>& windows) {
  int32_t allMinutes = 0;
  for (const PlayTimeSpan& window : windows) allMinutes += MinutesOf(window);
  // An empty result gives MomentsOfADay nothing to loop over. It also keeps the division below
  // from a zero.
  if (stars <= 0 || allMinutes <= 0) return {};
  Numbers shares;
  for (const PlayTimeSpan& window : windows) {
    const float part = static_cast<float>(MinutesOf(window)) / static_cast<float>(allMinutes);
    // Cuts off the fraction: 4 stars over 120 and 60 minutes give 2 and 1. The star left over goes
    // to the longest window below, which makes it 3 and 1. Of equally long windows the first gets
    // it.
    shares.push_back(static_cast<int32_t>(part * static_cast<float>(stars)));
  }
  const auto longest = static_cast<size_t>(std::ranges::max_element(windows, {}, MinutesOf) - windows.begin());
  shares[longest] += std::max(0, stars - std::accumulate(shares.begin(), shares.end(), 0));
  return shares;
}

// The seconds at which the stars of one day come.
Numbers MomentsOfADay(int32_t day, int32_t stars, const std::vector<PlayTimeSpan>& windows, base::IRandom& random) {
  const Numbers shares = DistributeStarsAcrossWindows(stars, windows);
  Numbers moments;
  for (size_t index = 0; index < shares.size(); ++index) {
    const PlayTimeSpan& window = windows[index];
    const int32_t start = day * secondsPerDay + window.startHour * 3600 + window.startMinute * 60;
    for (int32_t star = 0; star < shares[index]; ++star) {
      // Two stars in 90 minutes are 2700 seconds apart, the first at the window's start.
      const int32_t spacing = MinutesOf(window) * 60 / shares[index];
      // As the spacing is more than twice the jitter, two neighbours can't change places. At 61
      // seconds the first comes at 30 at the latest and the second at 31 at the earliest.
      const int32_t jitter = spacing > 2 * jitterSeconds ? random.Next(-jitterSeconds, jitterSeconds + 1) : 0;
      // The first star may be shifted back, but not to before the window opens.
      moments.push_back(start + std::max(0, star * spacing + jitter));
    }
  }
  return moments;
}

}  // namespace

std::vector<LeagueBotSetting> SelectBots(const LeagueConfiguration& league, base::IRandom& random) {
  std::vector<LeagueBotSetting> bots;
  // A profile without a count, or a count without a profile, is left out.
  for (size_t index = 0; index < std::min(league.botProfiles.size(), league.botDistribution.size()); ++index) {
    for (int32_t bot = 0; bot < league.botDistribution[index]; ++bot) bots.push_back(league.botProfiles[index]);
  }
  base::ShuffleForward(bots, random);
  return bots;
}

kit::BotEntries GenerateBotEntries(int64_t id, const LeagueBotSetting& profile, base::TimeSpan length,
                                   base::IRandom& random) {
  // The entry with no stars at second 0 is there even for a bot that earns none, and the running
  // count below starts from it.
  kit::BotEntries entries{{id, 0, 0}};
  const double days = length.TotalDays();
  if (days <= 0) {
    framework::Log::Error("Invalid tournament length: " + base::TextOf(days) + " days");
    return entries;
  }
  const int32_t weeklyStars = random.Next(profile.weeklyStarsMin, profile.weeklyStarsMax + 1);
  // The profile speaks of a week, so days and stars are scaled to the length. In 3.5 days a bot
  // with 3 active days and 20 stars plays on 2 of 4 days and gets 10 stars.
  const Numbers activeDays = SelectActiveDays(RoundedUp(days / 7 * profile.activeDays), RoundedUp(days), random);
  const Numbers stars =
      DistributeStarsAcrossActiveDays(RoundedUp(days / 7 * weeklyStars), activeDays.size(), profile, random);
  for (size_t index = 0; index < activeDays.size(); ++index) {
    for (const int32_t second : MomentsOfADay(activeDays[index], stars[index], profile.playTimes, random)) {
      // An entry holds the total so far, not the gain, so it adds one to the entry before.
      entries.push_back({id, entries.back().data + 1, second});
    }
  }
  return entries;
}

kit::BotEntries GenerateLeagueEntries(const LeagueConfiguration& league, base::TimeSpan length, int32_t seed) {
  base::Random random(seed);
  const std::vector<LeagueBotSetting> profiles = SelectBots(league, random);
  kit::BotEntries entries;
  for (int32_t bot = 0; bot < league.TotalBots() && !profiles.empty(); ++bot) {
    // TotalBots adds up the counts without a profile too, so the profiles may run out and are then
    // used again. With three profiles and counts of 2, 2, 2, 2 and 1 there are 6 for 9 bots, and
    // the seventh bot gets the first one.
    const LeagueBotSetting& profile = profiles[static_cast<size_t>(bot) % profiles.size()];
    std::ranges::copy(GenerateBotEntries(bot + 1, profile, length, random), std::back_inserter(entries));
  }
  return entries;
}

}  // namespace tournaments
