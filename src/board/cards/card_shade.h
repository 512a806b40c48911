#pragma once

namespace board {

// A card's brightness: the more cards cover it, the darker it is.
struct CardShade {
  static constexpr float TopLevel = 1.0f;
  static constexpr float Level1 = 0.9f;
  static constexpr float Level2 = 0.8f;
  static constexpr float Level3 = 0.75f;

  static constexpr CardShade TopLevelShade() { return {TopLevel}; }

  constexpr CardShade NextDarkerShade() const {
    if (shade == TopLevel) return {Level1};
    return {shade == Level1 ? Level2 : Level3};
  }
  // Or equally dark.
  constexpr bool IsDarkerThan(CardShade other) const { return shade <= other.shade; }
  bool operator==(const CardShade&) const = default;

  float shade = TopLevel;
};

}  // namespace board
