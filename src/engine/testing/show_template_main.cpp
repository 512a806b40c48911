// Shows a template to whoever is writing it.
//   show_template TEMPLATE                       in a window
//   show_template TEMPLATE OUT.png [WIDTH HEIGHT]   as a picture
// It knows the engine's components only.

#include <fmt/core.h>

#include "engine/assets/assets.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/ui_transform.h"
#include "engine/drawing/screen.h"
#include "engine/templates/template.h"
#include "engine/testing/test_world.h"
#include "engine/window/window.h"

namespace engine {
namespace {

int Show(const std::vector<std::string>& arguments) {
  const TestWorld world;
  Console::SetPrinting(Console::Printing::Everything);
  const Ref<Template> shown = Assets::Get<Template>(arguments[0]);
  const bool needsCanvas = UiTransform::TryOf(*shown->Prototype()) != nullptr && !shown->Prototype()->Get<Canvas>();
  shown->Instantiate(needsCanvas ? TestWorld::Build("Screen +Canvas") : nullptr);
  if (arguments.size() == 1) {
    return Window(arguments[0]).Run();
  }
  if (arguments.size() == 4) {
    Screen::SetSize(std::stoi(arguments[2]), std::stoi(arguments[3]));
  }
  TestWorld::Run(1);
  Screen::SaveSnapshot(arguments[1]);
  return 0;
}

}  // namespace
}  // namespace engine

int main(int count, char** arguments) try {
  if (count < 2) {
    fmt::print(stderr, "usage: show_template TEMPLATE [OUT.png [WIDTH HEIGHT]]\n");
    return 2;
  }
  return engine::Show({arguments + 1, arguments + count});
} catch (const std::exception& error) {
  fmt::print(stderr, "{}\n", error.what());
  return 1;
}
