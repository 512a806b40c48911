/*
 * Keeps small typed values in a sorted map and mirrors them in a text file, one line to a value.
 * The first access finds the file and loads it; after that, reads are served from memory. A change
 * rewrites the whole file before the call returns. If that fails, the map keeps the change and a
 * flag stays up until a later write succeeds.
 */
#include "engine/platform/preferences.h"

#include <fmt/core.h>

#include <cmath>
#include <map>

#include "base/errors.h"
#include "engine/core/loop.h"
#include "engine/platform/files.h"
#include "engine/templates/text.h"

namespace engine {
namespace {

using Values = std::map<std::string, Preferences::Value, std::less<>>;

struct Store {
  std::filesystem::path file;
  Values values;
  // Set while the file lags behind the values in memory.
  bool isRefused = false;
};

Store store;

const ResetHook forgetPreferences([] { store = {}; });

// A line break becomes a backslash and an n, so an entry stays on one line, which Load relies on
// when it cuts the text.
std::string Quote(std::string_view text) {
  std::string quoted = "\"";
  for (char letter : text) {
    if (letter == '"' || letter == '\\' || letter == '\n') {
      quoted += '\\';
    }
    quoted += letter == '\n' ? 'n' : letter;
  }
  return quoted + '"';
}

// A line is the key, the kind and the value.
std::string LineOf(const std::string& key, const Preferences::Value& value) {
  if (const int* whole = std::get_if<int>(&value)) {
    return fmt::format("{} int {}\n", Quote(key), *whole);
  }
  if (const float* number = std::get_if<float>(&value)) {
    // A nan or an infinity is written as 0; memory keeps the real value until the next load.
    return fmt::format("{} float {}\n", Quote(key), std::isfinite(*number) ? *number : 0);
  }
  return fmt::format("{} text {}\n", Quote(key), Quote(std::get<std::string>(value)));
}

Preferences::Value ValueOf(const Line& line) {
  // Asking for the third item first makes sure that the second exists before its kind is read.
  const Item& value = line.At(2, "a key, a kind and a value");
  if (line.items[1].IsWord("int")) {
    return value.AsInt();
  }
  if (line.items[1].IsWord("float")) {
    return value.AsFloat();
  }
  return value.AsText();
}

// A broken line costs only its own value.
void Load() {
  std::string text = Files::Read(store.file).value_or("");
  for (size_t start = 0, number = 0; start < text.size(); ++number) {
    size_t end = std::min(text.find('\n', start), text.size());
    Guarded([&] {
      std::string alone = std::string(number, '\n') + text.substr(start, end - start);
      for (const Line& line : ParseLines(alone, store.file.string())) {
        // The right side is evaluated first, so a value that throws leaves no entry for its key.
        store.values[line.items[0].text] = ValueOf(line);
      }
    });
    start = end + 1;
  }
}

Values& Current() {
  // An empty path means not loaded yet. It is set before loading, so a failed load is not repeated
  // at each access.
  if (store.file.empty()) {
    store.file = Files::Data() / "preferences.txt";
    Guarded(&Load);
  }
  return store.values;
}

void Write() {
  std::string text;
  for (const auto& [key, value] : store.values) {
    text += LineOf(key, value);
  }
  // Raised before the attempt, so an exception from Replace leaves it up.
  store.isRefused = true;
  Files::Replace(store.file, text);
  store.isRefused = false;
}

void Save() {
  Guarded(&Write);
}

template <class T>
T Read(std::string_view key, T fallback) {
  auto found = Current().find(key);
  const T* value = found == Current().end() ? nullptr : std::get_if<T>(&found->second);
  return value == nullptr ? fallback : *value;
}

}  // namespace

int Preferences::Int(std::string_view key, int fallback) {
  return Read(key, fallback);
}

float Preferences::Float(std::string_view key, float fallback) {
  return Read(key, fallback);
}

std::string Preferences::Text(std::string_view key, std::string_view fallback) {
  return Read(key, std::string(fallback));
}

bool Preferences::Has(std::string_view key) {
  return Current().contains(key);
}

void Preferences::Set(std::string_view key, Value value) {
  // Passes a copy, as `value` is still needed for the comparison. Setting an equal value again
  // writes nothing.
  auto [entry, isNew] = Current().try_emplace(std::string(key), value);
  if (isNew || entry->second != value) {
    entry->second = std::move(value);
    Save();
  }
}

void Preferences::Delete(std::string_view key) {
  if (Current().erase(std::string(key)) > 0) {
    Save();
  }
}

void Preferences::DeleteAll() {
  Current().clear();
  Save();
}

bool Preferences::IsAnyRefused() {
  return store.isRefused;
}

void Preferences::TryAgain() {
  if (!store.isRefused) {
    return;
  }
  try {
    Write();
  } catch (const base::Error&) {
    // It was reported when it was refused first.
  }
}

}  // namespace engine
