#pragma once

#include <filesystem>
#include <functional>
#include <mutex>
#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/platform/console.h"

namespace engine {

// An empty world with a data folder of its own, no network and a quiet console, for as long as this lives.
// Set OSTREL_LOG=1 to see the console.
class TestWorld {
 public:
  static constexpr float frameSeconds = 1.0f / 60;

  // What the next world is made with. The gallery goes through several.
  struct Machine {
    std::string locale;
    int screenWidth;
    int screenHeight;
  };
  static Machine machine;

  TestWorld();
  TestWorld(const TestWorld&) = delete;
  virtual ~TestWorld();

  static void Step(int frames = 1);
  static void Run(float seconds);
  // Answers whether the condition came true in time.
  static bool RunUntil(const std::function<bool()>& condition, float atMostSeconds = 30);

  // Instantiates a template that is given as text.
  static Ref<SceneObject> Build(std::string_view text, Ref<SceneObject> parent = {});
  // Makes a file known to `Assets`, in front of the shipped ones: AddAsset("row.templet", "Row size=100,20").
  void AddAsset(std::string_view name, std::string_view content);
  // Removed at the end; the data folder is inside it.
  const std::filesystem::path& Folder() const { return folder; }

  // What was logged since the last call. An exception's stack follows its text.
  std::vector<std::string> TakeErrors();
  std::vector<std::string> TakeWarnings();

 protected:
  // Destroys all that is in the world; for a fixture whose members must outlive that.
  void Close();
  // After a reset of the loop: the data folder, the screen and the missing network again.
  void SetUpMachine();

 private:
  void Note(const LogLine& line);

  std::filesystem::path folder;
  std::mutex mutex;
  std::vector<std::string> errors;
  std::vector<std::string> warnings;
  base::Subscription listening;
};

// Loads every template and data asset under a label, or all of them, and answers what is wrong with them.
Problems CheckAssets(std::string_view label = {});

}  // namespace engine
