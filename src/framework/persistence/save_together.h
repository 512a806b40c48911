#pragma once
// Several saved records changed in one step. For the main thread only.

#include <filesystem>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "base/subscription.h"

namespace framework {

// Whatever `changes` saves reaches the disk whole or not at all, wherever the process ends. In memory each change
// counts at once. Calls may be nested: the outermost writes. An error passes, after what was saved until then is
// written. Preferences and the inventory are no saved records; for items see economy/payments/payments.h.
void SaveTogether(const std::function<void()>& changes);

// Runs at the end of the step under way, or now if there is none. Its error is logged.
void AfterSaving(std::function<void()> action);

// For a store whose records are changed in memory and written later: `saveWhatChanged` is called at the end of every
// step, so that those changes are part of it.
base::Subscription JoinEverySave(std::function<void()> saveWhatChanged);

// The side of those who own the files. What the disk refuses is kept, and becomes part of the next step: nothing later
// reaches the disk without it.
struct SaveSteps {
  using Path = std::filesystem::path;
  // Absent for a file that is deleted.
  using Content = std::optional<std::string>;

  // Steps cover the files of this folder from now on. One that the last run left half written is completed.
  static void Cover(const Path& folder);
  // Joins the step under way, or else makes one.
  static void Save(const Path& file, Content content);
  // The files and what is in them as the last saves left them, whatever has reached the disk.
  static std::vector<Path> List();
  static Content Read(const Path& file);
  // Null unless the file on the disk is older than its last save.
  static const Content* Held(const Path& file);

  // Whether the next start would find all that was saved.
  static bool IsAllOnTheDisk();
  static void TryAgain();
  // Tries for the last time, and forgets what is still refused: the program ends, or the saves are to go.
  static void Leave();
};

}  // namespace framework
