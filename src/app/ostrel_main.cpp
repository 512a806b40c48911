#include <fmt/core.h>

#include "app/program.h"
#include "base/errors.h"
#include "engine/platform/app.h"
#include "engine/platform/files.h"
#include "engine/window/window.h"

int main(int count, char** arguments) {
  try {
    engine::App::SetArguments({arguments + 1, arguments + count});
    // A data folder that can't be had is better said before a window opens.
    engine::Files::Data();
    engine::Window window("Ostrel");
    app::StartProgram();
    const int exitCode = window.Run();
    app::EndProgram();
    return exitCode;
  } catch (const std::exception& error) {
    fmt::print(stderr, "Ostrel cannot run: {}\n", error.what());
    return 1;
  }
}
