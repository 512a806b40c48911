#pragma once
// Small settings that outlive a restart but are no part of the player's data. Writing no value deletes the key.

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "base/object.h"
#include "base/time.h"

namespace engine_support {

class IPrefStore : public virtual base::Object {
 public:
  virtual bool HasKey(std::string_view key) const = 0;
  virtual void DeleteKey(std::string_view key) = 0;
  virtual std::optional<int32_t> GetInt(std::string_view key) const = 0;
  virtual void SetInt(std::string_view key, std::optional<int32_t> value) = 0;
  virtual std::optional<float> GetFloat(std::string_view key) const = 0;
  virtual void SetFloat(std::string_view key, std::optional<float> value) = 0;
  // An absent key reads as the empty text.
  virtual std::string GetString(std::string_view key) const = 0;
  virtual void SetString(std::string_view key, std::optional<std::string> value) = 0;

  // Stored as the integer 1 or 0.
  std::optional<bool> GetBool(std::string_view key) const;
  void SetBool(std::string_view key, std::optional<bool> value);
  // These are stored as decimal text; a date loses its kind.
  std::optional<int64_t> GetLong(std::string_view key) const;
  void SetLong(std::string_view key, std::optional<int64_t> value);
  std::optional<base::DateTime> GetDateTime(std::string_view key) const;
  void SetDateTime(std::string_view key, std::optional<base::DateTime> value);
  std::optional<base::TimeSpan> GetTimeSpan(std::string_view key) const;
  void SetTimeSpan(std::string_view key, std::optional<base::TimeSpan> value);
};

struct OPrefStore {
  // The engine's preferences.
  static IPrefStore& Instance();
};

// One key of a store; without a store, of OPrefStore::Instance.
template <class T, auto Get, auto Set>
class PrefVariable {
 public:
  explicit PrefVariable(std::string key, IPrefStore* store = nullptr) : key(std::move(key)), prefStore(store) {}

  const std::string& Key() const { return key; }
  bool HasValue() const { return Prefs().HasKey(key); }
  void Clear() const { Prefs().DeleteKey(key); }
  auto Value() const { return (Prefs().*Get)(key); }
  void SetValue(std::optional<T> value) const { (Prefs().*Set)(key, std::move(value)); }

  // Stores the value, or what the function answers, if there is none yet. A text always has one: the empty text.
  template <class Initial>
  T GetValueOrInitWith(Initial initial) const {
    if (const std::optional<T> stored = Value()) return *stored;
    if constexpr (std::is_invocable_v<Initial>) {
      return GetValueOrInitWith(initial());
    } else {
      SetValue(initial);
      return initial;
    }
  }

 private:
  IPrefStore& Prefs() const { return prefStore ? *prefStore : OPrefStore::Instance(); }

  std::string key;
  IPrefStore* prefStore;
};

using BoolPrefVariable = PrefVariable<bool, &IPrefStore::GetBool, &IPrefStore::SetBool>;
using IntPrefVariable = PrefVariable<int32_t, &IPrefStore::GetInt, &IPrefStore::SetInt>;
using StringPrefVariable = PrefVariable<std::string, &IPrefStore::GetString, &IPrefStore::SetString>;
using DateTimePrefVariable = PrefVariable<base::DateTime, &IPrefStore::GetDateTime, &IPrefStore::SetDateTime>;

}  // namespace engine_support
