/*
 * Scores how well a typed pattern fits an identifier, by dynamic programming over the pattern's
 * characters. Match starts from one empty chain of hits; for each retained character, Continued
 * finds the best chain ending at each position of the name, and BestContinuation chooses which
 * earlier chain to extend. The highest score after the last character wins, and no chain left
 * means no match. Search runs Match over a list and sorts what matched.
 */
#include "framework/utilities/camel_humps_fuzzy.h"

#include <fmt/core.h>

#include <algorithm>

#include "base/text.h"
#include "framework/utilities/strings.h"

namespace framework {
namespace {

using Result = CamelHumpsFuzzy::Result;

constexpr double baseHit = 1.0;
constexpr double wordStartBonus = 10.0;
constexpr double namespaceDotBonus = 3.0;
constexpr double adjacencyBonus = 6.0;
constexpr double tokenStartAlignBonus = 4.0;
constexpr double caseExactBonus = 0.5;
constexpr double uppercaseAlignBonus = 1.5;
constexpr double uppercaseWeakPenalty = 0.5;
constexpr double gapPenalty = 1.5;

struct PatternCharacter {
  char character;
  bool startsToken;
};

bool IsUpper(char character) {
  return character >= 'A' && character <= 'Z';
}
bool IsLower(char character) {
  return character >= 'a' && character <= 'z';
}
bool IsDigit(char character) {
  return character >= '0' && character <= '9';
}
int Lowered(char character) {
  return IsUpper(character) ? character - 'A' + 'a' : character;
}

std::vector<PatternCharacter> Retained(std::string_view pattern) {
  std::vector<PatternCharacter> retained;
  bool startsToken = true;
  for (const char character : pattern) {
    const bool isSeparator = CamelHumpsFuzzy::IsPatternSeparator(character);
    if (!isSeparator) retained.push_back({character, startsToken});
    // Separators are dropped but leave this mark on the next character: in "a b" both letters
    // start a token, in "ab" only the a does.
    startsToken = isSeparator;
  }
  return retained;
}

// A word starts at the front, after a separator, at an upper case letter after a lower case one,
// and at a letter after a digit. In a run of capitals only the first can count: "HTTPServer" has
// no start at its S.
bool StartsWord(std::string_view name, size_t position) {
  if (position == 0) return true;
  const char before = name[position - 1];
  const char here = name[position];
  return CamelHumpsFuzzy::IsSeparator(before) || (IsLower(before) && IsUpper(here)) ||
         (IsDigit(before) && (IsLower(here) || IsUpper(here)));
}

double AlignmentBonus(PatternCharacter wanted, std::string_view name, size_t position) {
  return wanted.startsToken && StartsWord(name, position) ? tokenStartAlignBonus : 0;
}

// For the a of "ab" at the front of "ab": 1 for the hit, 4 for the token start, 10 for the word
// start and 0.5 for the same case make 15.5.
double CharacterScore(PatternCharacter wanted, std::string_view name, size_t position) {
  const bool startsWord = StartsWord(name, position);
  double score = baseHit + AlignmentBonus(wanted, name, position);
  if (startsWord) score += wordStartBonus;
  if (position > 0 && name[position - 1] == '.') score += namespaceDotBonus;
  if (wanted.character == name[position]) score += caseExactBonus;
  if (!IsUpper(wanted.character)) return score;
  if (IsUpper(name[position])) return score + uppercaseAlignBonus;
  // A capital typed for a lower case letter costs a little, except at the start of a word.
  return startsWord ? score : score - uppercaseWeakPenalty;
}

// The best of the chains so far, continued with a hit at the position; no match when none ends before it.
Result BestContinuation(const std::vector<Result>& chains, PatternCharacter wanted, std::string_view name,
                        int32_t position) {
  Result best;
  for (const Result& chain : chains) {
    const bool isFirst = chain.Positions.empty();
    // Letters skipped before the first hit count as a gap too. A negative gap means that the chain
    // already ends at or after this position.
    const int32_t gap = isFirst ? position : position - chain.Positions.back() - 1;
    if (gap < 0) continue;
    double score = chain.Score - gapPenalty * gap + CharacterScore(wanted, name, position);
    // The alignment bonus is already in CharacterScore, so after the first hit it counts twice.
    // With "a b" in "ActionBar" the B earns 15 + 4 and loses 7.5 for five skipped letters; with
    // the 15 of the A that makes 26.5.
    if (!isFirst) score += AlignmentBonus(wanted, name, position) + (gap == 0 ? adjacencyBonus : 0);
    // On a tie the earlier chain stays, which is the one whose last hit is further left.
    if (score <= best.Score) continue;
    best = {true, score, chain.Positions};
    best.Positions.push_back(position);
  }
  return best;
}

// The chains come out in ascending order of their last position. Once none is left, the result
// stays empty for the rest of the pattern.
std::vector<Result> Continued(const std::vector<Result>& chains, PatternCharacter wanted, std::string_view name) {
  std::vector<Result> longer;
  for (int32_t position = 0; position < std::ssize(name); ++position) {
    if (!CamelHumpsFuzzy::CharEqualIgnoreCase(wanted.character, name[position])) continue;
    Result chain = BestContinuation(chains, wanted, name, position);
    if (chain.Matched) longer.push_back(std::move(chain));
  }
  return longer;
}

}  // namespace

std::string Result::ToString() const {
  if (!Matched) return "No match";
  const auto text = [](int32_t position) { return std::to_string(position); };
  return fmt::format("Score={}, Hits=[{}]", Score, JoinToString(Positions, text, ","));
}

Result CamelHumpsFuzzy::Match(std::string_view pattern, std::string_view candidate) {
  if (candidate.empty()) return {};
  // The score must start at 0: a default Result has minus infinity, which no bonus could raise.
  std::vector<Result> chains{{true, 0}};
  if (base::IsBlank(pattern)) return chains.front();
  for (const PatternCharacter wanted : Retained(pattern)) chains = Continued(chains, wanted, candidate);
  const auto best = std::ranges::max_element(chains, {}, &Result::Score);
  return best == chains.end() ? Result{} : *best;
}

std::vector<std::pair<std::string, Result>> CamelHumpsFuzzy::Search(const std::vector<std::string>& candidates,
                                                                    std::string_view pattern) {
  std::vector<std::pair<std::string, Result>> found;
  for (const std::string& candidate : candidates) {
    Result result = Match(pattern, candidate);
    if (result.Matched) found.emplace_back(candidate, std::move(result));
  }
  std::sort(found.begin(), found.end(), [](const auto& a, const auto& b) {
    if (a.second.Score != b.second.Score) return a.second.Score > b.second.Score;
    if (a.first.size() != b.first.size()) return a.first.size() < b.first.size();
    return a.first < b.first;
  });
  return found;
}

// The two sets differ: an underscore in a pattern must be found in the name, while a dot is
// skipped.
bool CamelHumpsFuzzy::IsPatternSeparator(char character) {
  return std::string_view(" \t*.").find(character) != std::string_view::npos;
}

bool CamelHumpsFuzzy::IsSeparator(char character) {
  return std::string_view(" \t_-:+/\\.#`").find(character) != std::string_view::npos;
}

bool CamelHumpsFuzzy::CharEqualIgnoreCase(char a, char b) {
  return Lowered(a) == Lowered(b);
}

}  // namespace framework
