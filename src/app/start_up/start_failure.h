#pragma once

#include <exception>
#include <optional>
#include <string>

namespace app {

// A start that can't succeed, because a file is damaged or locked, say, or the disk full.
struct StartFailure {
  // Before anything is read or written: ends the game if it could not save, and answers whether it does.
  static bool EndsTheGameThatCannotSave();
  // Ends the game with an exit code above 0.
  static void EndTheGame(const std::exception_ptr& error);
  // The error's first line.
  static const std::string& Reason();
  // For the player; none after a sound start.
  static const std::optional<std::string>& Text();
  // Once the program has ended: puts the text on a screen of its own, which needs the engine only.
  static void Show();
};

}  // namespace app
