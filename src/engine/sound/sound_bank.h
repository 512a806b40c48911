#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/sound/recipe.h"

namespace engine {

struct SoundAction {
  enum class Kind { Play, Stop, Duck };

  Kind kind = Kind::Play;
  std::string target;  // a recipe to play, the event whose sounds stop, or a bus
  float pitch = 0;
  float level = 0;  // decibels
  float fadeSeconds = 0.05f;
};

struct SoundEvent {
  std::string name;
  std::vector<SoundAction> actions;
};

// All that the .sounds files say.
struct SoundBank {
  // Reads the folder's files in the order of their names. A fault is a base::FormatError with file and line.
  static SoundBank Load(const std::filesystem::path& folder);
  void Read(std::string_view text, const std::string& fileName);

  std::map<std::string, Instrument, std::less<>> instruments;
  std::map<std::string, Recipe, std::less<>> recipes;
  std::map<std::string, std::string, std::less<>> volumeParameterByBus;
  std::map<uint32_t, SoundEvent> events;
};

}  // namespace engine
