#pragma once

#include <filesystem>
#include <system_error>

namespace framework {

// Two megabytes of the disk that the game holds for itself. The first write that is refused for lack of room gives them
// up, so that the level in play can be saved to its end. Until they can be taken again, the disk counts as full.
struct DiskReserve {
  // Takes them in this folder, which must be there. Answers what keeps the game from writing to it, if anything does.
  static std::error_code KeepIn(const std::filesystem::path& folder);
  static bool IsLackOfRoom(std::error_code error);
  // The program ends. The file stays.
  static void Leave();

  // For whoever was refused a write, in a file or in a database: true if that was for lack of room and there is some
  // now, so that it is worth another try.
  static bool MakeRoom();
  static bool IsDiskFull();
  // Looks whether there is room again.
  static void TryToTakeBack();
};

}  // namespace framework
