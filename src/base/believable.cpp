/*
 * Judges whether the numbers and lists of a described record are plausible. Limits declared beside
 * the records gather in one table; a number is held against its limit there, or else against a
 * bound that follows from its type and its member's name. RequireBelievable walks a whole record,
 * down through lists, maps and nested records, and throws at the first doubt.
 */
#include "base/believable.h"

#include <fmt/core.h>

#include <algorithm>
#include <cctype>
#include <cmath>
#include <unordered_map>

#include "base/errors.h"
#include "base/text.h"
#include "base/time.h"

namespace base {
namespace {

using Kind = Type::Kind;

constexpr double greatestOrdinal = 2e9;
// Doubles don't hold such tick counts exactly. The number to compare is cast the same way, so the
// greatest date itself still passes.
constexpr auto greatestTicks = static_cast<double>(DateTime::Max().ticks);
constexpr double greatestMilliseconds = (DateTime::Max().ticks - unixEpoch.ticks) / ticksPerMillisecond;

// By the member's name.
std::unordered_multimap<std::string_view, std::pair<TypeGetter, Limit>>& Limits() {
  // Limits are added while other files' statics are being initialized, so the table has to come
  // into being at its first use.
  static std::unordered_multimap<std::string_view, std::pair<TypeGetter, Limit>> limits;
  return limits;
}

const Limit* FindLimit(const Type& record, const Field& member) {
  for (auto [each, end] = Limits().equal_range(member.name); each != end; ++each) {
    // Records may share a member name, so the record decides. A limit set for a base also holds in
    // what derives from it.
    if (record.DerivesFrom(each->second.first())) return &each->second.second;
  }
  return nullptr;
}

// "ABTestIds" has "abtest" and "ids".
bool HasWord(std::string_view name, std::initializer_list<std::string_view> wanted) {
  std::string spaced;
  for (size_t i = 0; i < name.size(); ++i) {
    // A capital starts a word only after something that isn't one: "eventID" gives "event" and
    // "id". Whole words are compared, so "idleCount" has no "id".
    if (i > 0 && std::isupper(name[i]) && !std::isupper(name[i - 1])) spaced += '_';
    spaced += name[i];
  }
  return std::ranges::any_of(Split(ToLower(spaced), '_'),
                             [&](const std::string& word) { return std::ranges::count(wanted, word) > 0; });
}

double GreatestByName(std::string_view name, const Type& number) {
  // Doubt asks only about numbers beyond greatestAmount, so for a fraction this answer is a
  // refusal.
  if (number.kind != Kind::Integer) return greatestAmount;
  if (!number.isSigned || HasWord(name, {"id", "ids", "seed", "bits"})) return INFINITY;
  if (number.size < 8) return HasWord(name, {"level", "ordinal"}) ? greatestOrdinal : greatestAmount;
  return HasWord(name, {"second", "seconds", "ms", "millis"}) ? greatestMilliseconds : greatestTicks;
}

std::optional<std::string> DoubtOutside(double least, double greatest, double number) {
  // NaN fails both comparisons and so is doubted as well.
  if (number >= least && number <= greatest) return std::nullopt;
  return fmt::format("a number from {} to {}", least, greatest);
}

double NumberIn(const Type& type, const void* value) {
  if (type.kind == Kind::Integer) return static_cast<double>(type.LoadInteger(value));
  return type.kind == Kind::Float ? *static_cast<const float*>(value) : *static_cast<const double*>(value);
}

// The member stays the same on the way down through lists, maps and pointers, which is how a
// list's limit reaches each value. A nested record starts over with its own members.
void Require(const Type& record, const Field& member, const Type& type, const void* value) {
  if (type.kind == Kind::Integer || type.kind == Kind::Float || type.kind == Kind::Double) {
    const auto expected = Doubt(record, member, type, NumberIn(type, value));
    if (expected) throw InvalidDataError(fmt::format("expected {} in {}", *expected, member.name));
  } else if (type.kind == Kind::List || type.kind == Kind::Optional) {
    // An optional counts as a list of none or one. Maps are not asked whether they are empty.
    if (type.count(value) == 0 && !MayBeEmpty(record, member)) {
      throw InvalidDataError(fmt::format("expected something in {}", member.name));
    }
    for (size_t i = 0; i < type.count(value); ++i) Require(record, member, type.element(), type.at(value, i));
  } else if (type.kind == Kind::Map) {
    type.forEach(value, [&](const void*, const void* each) { Require(record, member, type.element(), each); });
  } else if (type.kind == Kind::Shared && type.count(value) > 0) {
    const TypedPointer own = type.pointee(value);
    Require(record, member, *own.type, own.object);
  } else if (type.kind == Kind::Record) {
    RequireBelievable(type, value);
  }
}

}  // namespace

bool AddLimits(TypeGetter record, std::initializer_list<Limit> limits) {
  // The table keeps a view of the name, so the text must live as long as the program, as a literal
  // does.
  for (const Limit& limit : limits) Limits().emplace(limit.member, std::pair(record, limit));
  // The result only gives the LIMITS macro something to initialize its static with.
  return true;
}

std::vector<std::pair<const Type*, Limit>> AllLimits() {
  std::vector<std::pair<const Type*, Limit>> all;
  for (const auto& [member, entry] : Limits()) all.emplace_back(&entry.first(), entry.second);
  return all;
}

std::optional<std::string> Doubt(const Type& record, const Field& member, const Type& numberType, double number) {
  // A declared limit is the last word, whether it is narrower or wider than the name would allow.
  if (const Limit* limit = FindLimit(record, member)) return DoubtOutside(limit->least, limit->greatest, number);
  // Ordinary amounts pass here without the name being split into words.
  if (std::abs(number) <= greatestAmount) return std::nullopt;
  const double greatest = GreatestByName(member.name, numberType);
  return DoubtOutside(-greatest, greatest, number);
}

bool MayBeEmpty(const Type& record, const Field& list) {
  const Limit* limit = FindLimit(record, list);
  // A limit that gives only a range leaves mayBeEmpty true, so the list may still be empty.
  return !limit || limit->mayBeEmpty;
}

void RequireBelievable(const Type& type, const void* value) {
  for (const Field& field : type.fields) {
    if (!field.IsWriteOnly()) Require(type, field, field.type(), field.In(value));
  }
}

}  // namespace base
