/*
 * Measures how long a journal takes to go to JSON and back through its description, as a multiple
 * of the time that code written by hand for Boost.JSON takes. Both ways handle the same journal,
 * and each must give back an equal one before it is timed. The figure is the first time divided by
 * the second, so 2 means that the described way takes twice as long.
 */
#include <algorithm>
#include <boost/json.hpp>

#include "base/errors.h"
#include "base/figure.h"
#include "base/json.h"

namespace base {
namespace {

struct Round {
  static void Describe(Describing<Round>& type);
  bool operator==(const Round&) const = default;

  int64_t roundId = 0;
  int32_t levelId = 0;
  bool won = false;
  double share = 0;
  std::string title;
  std::vector<int32_t> boosters;
};

struct Journal {
  static void Describe(Describing<Journal>& type);
  bool operator==(const Journal&) const = default;

  std::string player;
  std::vector<Round> rounds;
};

DESCRIBE(Round) {
  type.FIELD(roundId).FIELD(levelId).FIELD(won).FIELD(share).FIELD(title).FIELD(boosters);
}

DESCRIBE(Journal) {
  type.FIELD(player).FIELD(rounds);
}

// Must write each member that ReadByHand asks for by name, as `at` throws on a missing one.
std::string WriteByHand(const Journal& journal) {
  boost::json::array rounds;
  for (const Round& round : journal.rounds) {
    boost::json::object object;
    object["roundId"] = round.roundId;
    object["levelId"] = round.levelId;
    object["won"] = round.won;
    object["share"] = round.share;
    object["title"] = round.title;
    object["boosters"] = boost::json::array(round.boosters.begin(), round.boosters.end());
    rounds.push_back(std::move(object));
  }
  boost::json::object root;
  root["player"] = journal.player;
  root["rounds"] = std::move(rounds);
  return boost::json::serialize(root);
}

Journal ReadByHand(const std::string& text) {
  const boost::json::value root = boost::json::parse(text);
  Journal journal;
  journal.player = root.at("player").as_string();
  for (const boost::json::value& value : root.at("rounds").as_array()) {
    Round& round = journal.rounds.emplace_back();
    round.roundId = value.at("roundId").as_int64();
    // Boost.JSON holds integers in 64 bits; to_number throws when one doesn't fit into 32.
    round.levelId = value.at("levelId").to_number<int32_t>();
    round.won = value.at("won").as_bool();
    round.share = value.at("share").to_number<double>();
    round.title = value.at("title").as_string();
    for (const auto& booster : value.at("boosters").as_array()) round.boosters.push_back(booster.to_number<int32_t>());
  }
  return journal;
}

// The best of several, which the machine's other work disturbs least.
template <class RoundTrip>
double SecondsForRoundTrips(const Journal& journal, RoundTrip roundTrip) {
  // The comparison is exact, doubles included. It runs once, outside the timing.
  if (roundTrip(journal) != journal) throw InvalidDataError("The journal did not survive its round trip.");
  // Any real time is below this, so the first attempt sets the best.
  double best = INFINITY;
  for (int attempt = 0; attempt < 30; ++attempt) {
    best = std::min(best, SecondsFor([&] {
                      for (int i = 0; i < 50; ++i) roundTrip(journal);
                    }));
  }
  return best;
}

}  // namespace

FIGURE(json_ratio) {
  Journal journal{"Ada", {}};
  for (int i = 0; i < 100; ++i) {
    // The round ids need more than 32 bits, and eighths such as 3 / 8.0 = 0.375 are exact in
    // binary, so they can come back unchanged.
    journal.rounds.push_back({1'700'000'000'000 + i, 4'000'000 + i, i % 3 == 0, i / 8.0, "Gingerbread House", {i, 7}});
  }
  const double described = SecondsForRoundTrips(journal, [](const Journal& j) { return FromJson<Journal>(ToJson(j)); });
  return described / SecondsForRoundTrips(journal, [](const Journal& j) { return ReadByHand(WriteByHand(j)); });
}

}  // namespace base
