#pragma once
// The pictures that tools/gallery draws. In a *_gallery.cpp file of any folder:
//
//   GALLERY(ui::UiWorld, quit_popup) {
//     QuitPopup::Open(12);
//   }
//
// The first argument is a TestWorld of any kind, whose members the body may use. The body runs in a fresh one for each
// language and shape of the window; what stands a second after its end is the picture. Without drawing, the entries are
// also a test: no error may be logged, and CheckTexts finds nothing.

#include <functional>
#include <string>
#include <vector>

#include "engine/testing/test_world.h"

#define GALLERY(World, name)                                                          \
  struct Gallery_##name : World {                                                     \
    void Stage();                                                                     \
    void TestBody() {}                                                                \
  };                                                                                  \
  static const bool inGallery_##name = ::engine::Gallery::Add<Gallery_##name>(#name); \
  void Gallery_##name::Stage()

namespace engine {

class Gallery {
 public:
  // Runs the entries whose names contain the filter, and prints what is wrong. Without a folder it draws nothing.
  // Answers the program's exit code.
  static int Run(const std::filesystem::path& folder, std::string_view filter);

  template <class Entry>
  static bool Add(std::string name) {
    Entries().push_back({std::move(name), [](const Shoot& shoot) {
                           const auto entry = std::make_unique<Entry>();
                           Show(*entry, [&] { entry->Stage(); }, shoot);
                         }});
    return true;
  }

 private:
  using Shoot = std::function<void(TestWorld&)>;

  struct Named {
    std::string name;
    void (*run)(const Shoot&);
  };

  static std::vector<Named>& Entries();
  static void Show(TestWorld& world, const std::function<void()>& stage, const Shoot& shoot);
};

// The texts on the canvases that are cut off, leave the screen, run into each other or are too small to read, and the
// ribbons, panels and buttons that the window cuts off, as things stand.
Problems CheckTexts();

}  // namespace engine
