/*
 * Plays the one game file named on the command line and prints the outcome to standard output with
 * exit code 0. Any standard exception goes to standard error instead, with exit code 1.
 */
#include <fmt/core.h>

#include "base/errors.h"
#include "devtools/rule_checks/testing/play_case.h"
#include "engine/platform/files.h"

int main(int count, char** arguments) {
  try {
    if (count != 2)
      throw base::FormatError("tools/play_case FILE: plays the game in the file and prints what happened.");
    const auto text = engine::Files::Read(arguments[1]);
    if (!text) throw base::IoError(fmt::format("There is no file {}.", arguments[1]));
    fmt::print("{}\n", devtools::PlayCase(base::JsonValue::Parse(*text, arguments[1])).ToString(true));
    return 0;
  } catch (const std::exception& error) {
    fmt::print(stderr, "{}\n", error.what());
    return 1;
  }
}
