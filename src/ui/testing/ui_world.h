#pragma once

#include <string>

#include "base/clock.h"
#include "engine/testing/test_world.h"
#include "engine_support/testing/game_fixture.h"
#include "telemetry/testing/test_tracking.h"

namespace ui {

// Adds to a context what screens ask of it: the texts in the machine's language, tracking and the game's speed.
telemetry::TestTracking& AddUiServices(framework::GameContext& context);

// For gallery entries.
class UiWorld : public engine::TestWorld {
 public:
  ~UiWorld() override { Close(); }

  // The street, behind whatever is opened. Answers its canvas.
  static engine::Ref<engine::SceneObject> ShowTown();

  base::ScopedClock clock{base::DateTime::Utc(2025, 6, 4, 12)};
  engine_support::EngineContext context;
  telemetry::TestTracking& tracking = AddUiServices(context);
};

// For tests of screens.
class UiTest : public engine_support::GameTest {
 public:
  // Taps the node of that name, wherever it is, with a finger.
  static void Tap(std::string_view name);
  // Of the first label on or below the node of that name.
  static std::string TextOf(std::string_view name);

  telemetry::TestTracking& tracking = AddUiServices(context);
};

}  // namespace ui
