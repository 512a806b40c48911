/*
 * Renders a template's children into a small target and logs how long each stage takes. OnStarted
 * goes on to InitializeWarmUp at once if the device's tier is known, or else when it is detected.
 * There the stored version is compared with the present one, and if they differ the WarmUp routine
 * starts. Prepare sets up the instance and the target, and the end of WarmUp takes both away.
 */
#include <fmt/core.h>

#include <chrono>

#include "contracts/player_data/application_settings.h"
#include "device/quality/profile_manager.h"
#include "engine/core/registry.h"
#include "engine/drawing/camera.h"
#include "engine/drawing/sprite.h"
#include "engine/platform/app.h"
#include "engine/platform/preferences.h"
#include "engine/templates/template.h"
#include "engine_support/resources/required_resource.h"
#include "framework/logging.h"

namespace board {

using namespace engine;
using framework::Log;

// At the first start of a version, draws the children of a template off the screen, one a frame, so that the graphics
// driver has prepared for them before the player meets them. Fields: prewarmCamera, prewarmAssets.
class ShaderPrewarmer final : public Component {
 public:
  static void Describe(base::Describing<ShaderPrewarmer>& type);

 private:
  using Stopwatch = std::chrono::steady_clock;

  // The preference that holds the version for which a warm-up was last begun.
  static constexpr std::string_view versionKey = "AppVersion";
  static constexpr int targetSize = 256;

  static void SetChildrenActive(const SceneObject& parent, bool isActive) {
    // Goes through a copy, so that a change to the list of children during the switching cannot
    // upset the loop.
    for (const Ref<SceneObject>& child : std::vector(parent.Children())) child->SetActive(isActive);
  }

  static int64_t MillisecondsSince(Stopwatch::time_point start) {
    return std::chrono::duration_cast<std::chrono::milliseconds>(Stopwatch::now() - start).count();
  }

  // Nothing below this object should run or be drawn until Prepare switches it on.
  void OnCreated() override { SetChildrenActive(Owner(), false); }

  // The tier decides how things are drawn.
  void OnStarted() override {
    // Returns before the version is stored, so a later start with the setting on still warms up.
    if (!Settings::Application().ShaderWarmupEnabled)
      return Log::Warning("ShaderPrewarmer: Shader warm-up is disabled.");
    if (device::ProfileManager::Instance().DeviceTier() != device::Tier::None) return InitializeWarmUp();
    waiting =
        device::DeviceTierProvider::OnTierDetected.Subscribe([this](device::DetectedTier) { InitializeWarmUp(); });
  }

  // The waiting lambda holds `this`, so it must not outlive the component.
  void OnDestroyed() override { waiting = {}; }

  void InitializeWarmUp() {
    // One detection is enough, and a further one must not start a second run.
    waiting = {};
    const std::string lastVersion = Preferences::Text(versionKey);
    if (lastVersion == App::Version())
      return Log::Info("ShaderPrewarmer: App version has not changed, skipping warm up.");
    Log::Info(lastVersion.empty() ? "ShaderPrewarmer: First run, proceeding with warm up."
                                  : "ShaderPrewarmer: App version has changed, proceeding with warm up.");
    // Stored before the routine begins, so a run that is broken off is not repeated for this
    // version.
    Preferences::Set(versionKey, App::Version());
    Start(WarmUp());
  }

  base::Routine WarmUp() {
    const Stopwatch::time_point start = Stopwatch::now();
    // MeasureTime counts from this mark, and Prepare already calls it.
    lastTimeMeasured = start;
    const Ref<SceneObject> instance = Prepare();
    int childIndex = 0;
    // Other code runs between the yields, so the loop keeps its own copy of the list.
    for (const Ref<SceneObject>& child : std::vector(instance->Children())) {
      // One child at a time is active, so that each render prepares for that child and not again
      // for its siblings.
      child->SetActive(true);
      prewarmCamera->RenderOnce();
      child->SetActive(false);
      // The time counts from the mark before the last yield, so from the second child on it
      // includes the wait for the frame.
      MeasureTime(fmt::format("Rendering {} completed", childIndex++));
      co_yield base::nextFrame;
    }

    prewarmCamera->SetTarget({});
    MeasureTime("RenderTexture released");
    SetChildrenActive(Owner(), false);
    instance->Destroy();
    Log::Info(fmt::format("ShaderPrewarmer: Total time was {} ms.", MillisecondsSince(start)));
  }

  Ref<SceneObject> Prepare() {
    const Ref<Template> objects = engine_support::Resource<Template>(prewarmAssets);
    MeasureTime("Loaded prewarm assets");
    const Ref<SceneObject> instance = objects->Instantiate(&Owner());
    MeasureTime("Instantiated prewarm assets");
    // The instance is by now a child of the owner and is switched on as well. Its own children are
    // switched off again before the first render.
    SetChildrenActive(Owner(), true);
    SetChildrenActive(*instance, false);
    prewarmCamera->SetTarget(Sprite::Target(targetSize, targetSize));
    MeasureTime("Render texture setup");
    return instance;
  }

  void MeasureTime(std::string_view description) {
    Log::Info(fmt::format("ShaderPrewarmer: {} in {} miliseconds.", description, MillisecondsSince(lastTimeMeasured)));
    // The mark is taken after logging, so the cost of the log line is not charged to the next
    // stage.
    lastTimeMeasured = Stopwatch::now();
  }

  Ref<Camera> prewarmCamera;
  std::string prewarmAssets;
  Stopwatch::time_point lastTimeMeasured;
  base::Subscription waiting;
};

DESCRIBE(ShaderPrewarmer) {
  type.FIELD(prewarmCamera).FIELD(prewarmAssets);
}
COMPONENT(ShaderPrewarmer);

}  // namespace board
