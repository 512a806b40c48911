#pragma once

#include <string>
#include <string_view>
#include <variant>

namespace engine {

// Small values by key, in one file of the data folder. A change is stored inside the call.
// A key that is absent, or holds another kind, reads as the fallback.
struct Preferences {
  using Value = std::variant<int, float, std::string>;

  static int Int(std::string_view key, int fallback = 0);
  static float Float(std::string_view key, float fallback = 0);
  static std::string Text(std::string_view key, std::string_view fallback = {});
  static bool Has(std::string_view key);

  static void Set(std::string_view key, Value value);
  static void Delete(std::string_view key);
  static void DeleteAll();

  // A change that the disk refuses is stored with the next one, or when there is room again.
  static bool IsAnyRefused();
  static void TryAgain();
};

}  // namespace engine
