#include "features/whole_game/testing/damage.h"

#include <fmt/core.h>

#include <algorithm>
#include <cctype>

#include "base/believable.h"
#include "base/text.h"
#include "base/time.h"

namespace whole_game {
namespace {

bool IsInAWord(char letter) {
  return std::isalnum(static_cast<unsigned char>(letter)) || base::Contains("_-.+", {&letter, 1});
}

bool IsAnAmount(std::string_view key) {
  constexpr std::string_view endings[] = {"id", "ids", "status", "state", "type", "version", "generation", "item"};
  constexpr std::string_view parts[] = {"unlock",   "fromlevel", "activates", "availablefrom", "requirement",
                                        "startday", "endday",    "weekday",   "dayofweek",     "timestamp"};
  const std::string lower = base::ToLower(key);
  return std::ranges::none_of(endings, [&](auto ending) { return lower.ends_with(ending); }) &&
         std::ranges::none_of(parts, [&](auto part) { return base::Contains(lower, part); });
}

// Of all members of that name. One value that the reader refuses would hide all the others.
std::optional<base::Limit> TightestLimit(std::string_view key) {
  static const auto limits = base::AllLimits();
  std::optional<base::Limit> tightest;
  for (const auto& [record, limit] : limits) {
    if (!base::EqualsAnyCase(limit.member, key)) continue;
    const base::Limit other = tightest.value_or(limit);
    tightest = {key, std::max(limit.least, other.least), std::min(limit.greatest, other.greatest),
                limit.mayBeEmpty && other.mayBeEmpty};
  }
  return tightest;
}

std::string Extreme(bool isWide, bool isGreatest) {
  const int64_t greatest = isWide ? INT64_MAX : INT32_MAX;
  return std::to_string(isGreatest ? greatest : -greatest - 1);
}

// A number near today's seconds, milliseconds or ticks is taken for a moment.
std::string Late(std::string_view digits, std::string_view key) {
  const base::DateTime today = base::DateTime::Utc(2026, 1, 1);
  const base::DateTime late = base::DateTime::Utc(9999, 12, 31, 23, 59, 59);
  const std::pair<int64_t, int64_t> units[] = {{today.ToUnixSeconds(), late.ToUnixSeconds()},
                                               {today.ToUnixMilliseconds(), late.ToUnixMilliseconds()},
                                               {today.ticks, late.ticks}};
  const int64_t number = base::Contains(base::ToLower(key), "seed") ? 0 : base::ParseInt64(digits).value_or(0);
  for (const auto& [now, then] : units) {
    if (number > now - now / 20 && number < now + now / 20) return std::to_string(then);
  }
  return std::string(digits);
}

// Copies a text piece by piece, and damages the values among them.
class Vandal {
 public:
  Vandal(std::string_view text, Damage damage) : rest(text), damage(damage) {}

  std::string Work() {
    while (!rest.empty()) {
      if (rest.starts_with("//") || rest.starts_with('#')) {
        done += Take(rest.find('\n'));
      } else if (rest.starts_with('"')) {
        CopyText();
      } else if (IsInAWord(rest.front())) {
        CopyWord();
      } else {
        CopySign();
      }
    }
    return done;
  }

 private:
  std::string_view Take(size_t length) {
    const std::string_view piece = rest.substr(0, length);
    rest.remove_prefix(piece.size());
    return piece;
  }

  void CopyText() {
    size_t end = 1;
    while (end < rest.size() && rest[end] != '"') end += rest[end] == '\\' ? 2 : 1;
    const std::string_view quoted = Take(end + 1);
    const std::string_view text = quoted.substr(1, end - 1);
    if (base::Trim(rest).starts_with(':')) {
      key = text;
      done += quoted;
    } else if (text.starts_with("{\\\"")) {
      // JSON inside JSON, as the settings' overrides are.
      const std::string inner = Vandal(base::ReplaceAll(text, "\\\"", "\""), damage).Work();
      done += '"' + base::ReplaceAll(inner, "\"", "\\\"") + '"';
    } else {
      done += damage == Damage::WrongTypes ? "7" : quoted;
    }
  }

  void CopyWord() {
    const std::string_view word = Take(std::ranges::find_if_not(rest, IsInAWord) - rest.begin());
    const std::optional<double> number = base::ParseDouble(word);
    if (damage == Damage::WrongTypes && (number || word == "true" || word == "false")) {
      done += "\"many\"";
    } else if (number) {
      done += InPlaceOf(word, std::abs(*number));
      ++numbersMet;
    } else {
      // The catalog's "item NAME NUMBER" is known by its first word.
      if (key != "item" || done.ends_with('\n')) key = word;
      done += word;
    }
  }

  std::string InPlaceOf(std::string_view digits, double size) const {
    if (damage == Damage::Huge) return Extreme(size > INT32_MAX, numbersMet % 2 == 0);
    if (damage == Damage::Late) return Late(digits, key);
    if (size > base::greatestAmount || !IsAnAmount(key)) return std::string(digits);
    if (damage == Damage::Large) return fmt::format("{}", Limit().greatest);
    return fmt::format("{}", std::max(Limit().least, damage == Damage::Negative ? -7.0 : 0.0));
  }

  base::Limit Limit() const { return TightestLimit(key).value_or(base::Limit{key}); }

  void CopySign() {
    if (rest.front() == '[') innermostList = Limit().mayBeEmpty ? std::optional(done.size() + 1) : std::nullopt;
    if (rest.front() == ']' && damage == Damage::Hollow && innermostList) done.resize(*innermostList);
    if (rest.front() == ']') innermostList.reset();
    done += Take(1);
  }

  std::string_view rest;
  Damage damage;
  std::string done;
  std::string_view key;
  int numbersMet = 0;
  std::optional<size_t> innermostList;
};

}  // namespace

std::string Damaged(std::string_view text, Damage damage) {
  if (damage == Damage::CutShort) return std::string(text.substr(0, text.size() * 2 / 3));
  if (damage == Damage::Emptied) return "";
  return Vandal(text, damage).Work();
}

bool KeepsTheShape(Damage damage) {
  return damage >= Damage::Huge;
}

}  // namespace whole_game
