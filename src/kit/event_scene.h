#pragma once

#include "base/routine.h"
#include "scenes/scene_root.h"

namespace kit {

// Such a scene finds all that it needs in its service.
struct NoSceneData {};

// The root of an event's own scene. Fields: screenCanvas, header, collectionPoint.
class EventScene : public scenes::SceneRoot<NoSceneData> {
 public:
  static void Describe(base::Describing<EventScene>& type);

  engine::Ref<engine::Canvas> ScreenCanvas() const final { return screenCanvas; }
  engine::Ref<ui::HeaderController> Header() const final { return header; }
  engine::Ref<ui::CollectionPointController> CollectionPoint() const final { return collectionPoint; }

 protected:
  // Once the scene is loaded. If it fails, the game returns home.
  virtual void OnOpened() = 0;

  // For whatever holds the input: if it fails, the error is logged and the game returns home.
  engine::RoutineHandle StartOrLeave(base::Routine steps);
  // Does nothing while a scene is loading.
  static void GoHome();

 private:
  base::Task<> Initialize(std::shared_ptr<NoSceneData> data, scenes::OstrelScene oldScene) final;

  engine::Ref<engine::Canvas> screenCanvas;
  engine::Ref<ui::HeaderController> header;
  engine::Ref<ui::CollectionPointController> collectionPoint;
};

}  // namespace kit
