#pragma once
// One player's life with everything running, from the first levels through a fortnight of events to the rounds after
// the last level. It is lived once, and any moment of it can then be lived again.

#include <filesystem>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "features/whole_game/testing/file_watch.h"
#include "features/whole_game/testing/hasty_player.h"

namespace whole_game {

// Below the assets: all but what is drawn, heard, read by the player or dealt.
std::vector<std::string> SettingsFiles();

ENUM(Deed, Arrive, WinALevel, LookInto, RunAnErrand)

// What the player was about to do, and what came of it.
struct Moment {
  static void Describe(base::Describing<Moment>& type);
  // The data folder as it was before.
  std::filesystem::path Folder() const;
  // Whether its deed has read that settings file, or read or written the save of that name.
  bool Uses(const std::string& file) const;

  int32_t number = 0;
  base::DateTime time;
  Deed deed = Deed::Arrive;
  // The name of the place or of the errand.
  std::string object;

  // For each button of the home screen, by its place: that, its name and the classes of its components.
  std::map<std::string, std::string> buttons;
  // The longest answer of each method that was called.
  std::map<std::string, std::string> answers;
  // Those of `SettingsFiles` and of the saves.
  std::vector<std::string> filesRead;
  std::vector<std::string> savesWritten;
  int32_t taps = 0;
};

class Life : public HastyPlayer {
 public:
  // Beside the program. Whoever finds it older than the program lives it anew, and other processes wait for that.
  static std::filesystem::path Archive();

 protected:
  std::vector<Moment> Moments();
  // Data folder and clock, for a game that doesn't run.
  void ReturnTo(const Moment& moment);
  // For the next launch of a forked process: the game reads the settings files from a copy, which may be damaged.
  void ShipACopy();
  // Answers the number of taps, where they are counted.
  int Do(Deed deed, const std::string& object = {});

 private:
  void Live();
  void BeginDay(base::DateTime noon);
  void SpendDay(base::DateTime noon);
  void JumpTo(int32_t levelOrdinal);
  void Note(Deed deed, const std::string& object = {});

  std::vector<Moment> moments;
  std::optional<FileWatch> watch;
  std::map<kit::HomePlace, int> daysInARow;
};

}  // namespace whole_game
