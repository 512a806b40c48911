#pragma once
// How a folder adds to the tutorials. Both stand at namespace level.

#include <functional>
#include <memory>
#include <string>

#include "base/registry.h"
#include "engine/core/scene_object.h"

namespace tutorials {

class Tutorial;

struct LessonEntry : base::Registry<LessonEntry> {
  // With the number that its row passes.
  using Make = std::shared_ptr<Tutorial> (*)(int32_t argument);

  // Null if no folder that runs has that lesson.
  static const LessonEntry* Find(std::string_view id);

  LessonEntry(std::string id, Make make, bool (*shouldRun)(), std::source_location origin)
      : Registry(origin), id(std::move(id)), make(make), shouldRun(shouldRun) {}

  std::string id;
  Make make;
  bool (*shouldRun)();
};

// Gives the rows of that name their script. Their condition is the class's `static bool ShouldRun()`, if it has one.
//
//   const tutorials::Lesson<TugOfWarTutorial> lesson;
template <class Script>
struct Lesson : LessonEntry {
  explicit Lesson(std::source_location origin = std::source_location::current())
      : LessonEntry(base::NameOf<Script>(), &MakeScript, &ShouldRun, origin) {}

 private:
  static std::shared_ptr<Tutorial> MakeScript(int32_t argument) {
    if constexpr (std::is_default_constructible_v<Script>) {
      return std::make_shared<Script>();
    } else {
      return std::make_shared<Script>(argument);
    }
  }
  static bool ShouldRun() {
    if constexpr (requires { Script::ShouldRun(); }) {
      return Script::ShouldRun();
    } else {
      return true;
    }
  }
};

// Lets a lesson point at something of a feature whose headers it may not include.
//
//   const TutorialTarget target("CollectionsPopup.albumsButton", [] { ... });    // where the popup lives
//   co_yield Say(key, Left).At(TutorialTarget::Find("CollectionsPopup.albumsButton")).UntilClick();
struct TutorialTarget : base::Registry<TutorialTarget> {
  using Finder = std::function<engine::Ref<engine::SceneObject>()>;

  // The shop's open popup. The hints of the home screen keep away from it.
  static constexpr std::string_view ShopPopup = "ShopPopup";

  // Absent while it is not on the screen, and in a game without that feature.
  static engine::Ref<engine::SceneObject> Find(std::string_view name);

  TutorialTarget(std::string_view name, Finder find, std::source_location origin = std::source_location::current())
      : Registry(origin), name(name), find(std::move(find)) {}

  std::string name;
  Finder find;
};

}  // namespace tutorials
