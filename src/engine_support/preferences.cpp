/*
 * Keeps typed settings in the engine's preferences. The store itself handles integers, floats and
 * text; the other types are converted to these in IPrefStore, so another store gets them for free.
 * Dates and time spans pass through their ticks and GetLong, whose errors therefore reach their
 * callers too.
 */
#include "engine_support/preferences.h"

#include <charconv>

#include "base/errors.h"
#include "engine/platform/preferences.h"

namespace engine_support {
namespace {

using engine::Preferences;

class BelgorPrefStore final : public IPrefStore {
 public:
  bool HasKey(std::string_view key) const override { return Preferences::Has(key); }
  void DeleteKey(std::string_view key) override { Preferences::Delete(key); }

  std::optional<int32_t> GetInt(std::string_view key) const override {
    // The key is checked first so that an absent one reads as no value instead of a number.
    return HasKey(key) ? std::optional(Preferences::Int(key)) : std::nullopt;
  }
  std::optional<float> GetFloat(std::string_view key) const override {
    return HasKey(key) ? std::optional(Preferences::Float(key)) : std::nullopt;
  }
  std::string GetString(std::string_view key) const override { return Preferences::Text(key); }

  void SetInt(std::string_view key, std::optional<int32_t> value) override { Store(key, value); }
  void SetFloat(std::string_view key, std::optional<float> value) override { Store(key, value); }
  void SetString(std::string_view key, std::optional<std::string> value) override { Store(key, value); }

 private:
  // The setters meet here: an optional of each type converts to an optional Value, and an empty
  // one stays empty.
  static void Store(std::string_view key, const std::optional<Preferences::Value>& value) {
    value ? Preferences::Set(key, *value) : Preferences::Delete(key);
  }
};

}  // namespace

IPrefStore& OPrefStore::Instance() {
  // Created at the first call and shared by all later ones.
  static BelgorPrefStore store;
  return store;
}

std::optional<bool> IPrefStore::GetBool(std::string_view key) const {
  const auto number = GetInt(key);
  // Only 1 is true; a stored 2 reads as false, and an absent key stays without a value.
  return number ? std::optional(*number == 1) : std::nullopt;
}

void IPrefStore::SetBool(std::string_view key, std::optional<bool> value) {
  SetInt(key, value ? std::optional(*value ? 1 : 0) : std::nullopt);
}

std::optional<int64_t> IPrefStore::GetLong(std::string_view key) const {
  // Without this check an absent key would give the empty text, which fails below as no integer.
  if (!HasKey(key)) return std::nullopt;
  const std::string text = GetString(key);
  int64_t number = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  // Has to come before the next check, which would report a number that is too large, such as
  // 9223372036854775808, as a malformed one.
  if (error == std::errc::result_out_of_range) throw base::OverflowError(text + " does not fit into 64 bits.");
  // from_chars stops at the first character that doesn't fit and still succeeds: "12x" gives 12
  // with the end at the x. Comparing the end rejects such text.
  if (error != std::errc{} || end != text.data() + text.size())
    throw base::FormatError("'" + text + "' is no integer.");
  return number;
}

void IPrefStore::SetLong(std::string_view key, std::optional<int64_t> value) {
  value ? SetString(key, std::to_string(*value)) : DeleteKey(key);
}

std::optional<base::DateTime> IPrefStore::GetDateTime(std::string_view key) const {
  const auto sinceTheYearOne = GetTimeSpan(key);
  // The stored ticks count from DateTime::Min, so a date is read as a time span and added to it.
  return sinceTheYearOne ? std::optional(base::DateTime::Min() + *sinceTheYearOne) : std::nullopt;
}

void IPrefStore::SetDateTime(std::string_view key, std::optional<base::DateTime> value) {
  SetLong(key, value ? std::optional(value->ticks) : std::nullopt);
}

std::optional<base::TimeSpan> IPrefStore::GetTimeSpan(std::string_view key) const {
  const auto ticks = GetLong(key);
  return ticks ? std::optional(base::TimeSpan{*ticks}) : std::nullopt;
}

void IPrefStore::SetTimeSpan(std::string_view key, std::optional<base::TimeSpan> value) {
  SetLong(key, value ? std::optional(value->ticks) : std::nullopt);
}

}  // namespace engine_support
