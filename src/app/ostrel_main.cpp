/*
 * Starts the process: keeps a second copy off the same data folder, then runs the program in a
 * window from StartProgram to EndProgram. An exception that gets as far as main's handler is
 * printed and becomes exit code 1, as does a refused lock.
 */
#include <fmt/core.h>

#include "app/program.h"
#include "app/start_up/start_failure.h"
#include "base/errors.h"
#include "engine/assets/assets.h"
#include "engine/core/loop.h"
#include "engine/drawing/sprite.h"
#include "engine/platform/app.h"
#include "engine/platform/console.h"
#include "engine/platform/files.h"
#include "engine/platform/folder_lock.h"
#include "engine/window/window.h"
#include "framework/context/global_context.h"

namespace {

int RunInAWindow() {
  engine::Window window("Ostrel");
  engine::Guarded([&] { window.SetIcon(*engine::Assets::Get<engine::Sprite>("device-icon-game")); });
  app::StartProgram();
  const int exitCode = window.Run();
  app::EndProgram();
  // Read only after EndProgram. The window object still exists, so the same one runs a second time
  // to show the failure, and the exit code stays that of the first run.
  if (const auto& failure = app::StartFailure::Text()) {
    fmt::print(stderr, "Ostrel cannot start: {}\n", *failure);
    app::StartFailure::Show();
    window.Run();
  }
  return exitCode;
}

}  // namespace

int main(int count, char** arguments) {
  using engine::Console;
  if (framework::GlobalContext::IsReleaseBuild)
    Console::SetPrinting(Console::WishedPrinting(Console::Printing::Errors));
  try {
    engine::App::SetArguments({arguments + 1, arguments + count});
    // One that can't be made is no reason to say nothing: the start does, in the window.
    const engine::Files::Path data = engine::Files::DataPath();
    std::error_code ignored;
    std::filesystem::create_directories(data, ignored);
    // Held until RunInAWindow is over, so the folder stays locked for the whole run.
    const engine::FolderLock lock(data);
    if (lock.IsRefused()) {
      fmt::print(stderr, "Ostrel is running already, on the data folder {}\n", data.string());
      return 1;
    }
    return RunInAWindow();
  } catch (const std::exception& error) {
    fmt::print(stderr, "Ostrel cannot run: {}\n", error.what());
    return 1;
  }
}
