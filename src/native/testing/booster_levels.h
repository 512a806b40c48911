#pragma once

namespace native {

// From which level on boosters can be used. The test of the server's catalog lets none be sold earlier, and one of the
// whole game compares these with its settings.
struct BoosterLevels {
  static constexpr int wildcard = 7;
  static constexpr int colourBomb = 26;
  static constexpr int ufo = 45;
  static constexpr int plusTwo = 70;
};

}  // namespace native
