#include <vector>

#include "engine/core/registry.h"
#include "engine/core/transform.h"
#include "engine/drawing/camera.h"

namespace scenes {

struct ViewportEntry {
  static void Describe(base::Describing<ViewportEntry>& type);

  engine::OptionalRef<engine::Transform> target;
  // 0 to 10 spans the view.
  engine::Vec2 viewportCoord{};
};

DESCRIBE(ViewportEntry) {
  type.FIELD(target).FIELD(viewportCoord);
}

// In the first frame, lays objects on the mat under fixed points of the camera's view.
class PlaceObjectsAtViewport : public engine::Component {
 public:
  static void Describe(base::Describing<PlaceObjectsAtViewport>& type);

 protected:
  void OnStarted() override {
    const float depth = mainCamera->Place().Position().y - offsetFromMat;
    for (const ViewportEntry& entry : objectsToPlace) {
      if (entry.target) entry.target->SetPosition(mainCamera->ViewToWorld({entry.viewportCoord / 10.0f, depth}));
    }
  }

 private:
  engine::Ref<engine::Camera> mainCamera;
  float offsetFromMat = 0.1f;
  std::vector<ViewportEntry> objectsToPlace;
};

DESCRIBE(PlaceObjectsAtViewport) {
  type.FIELD(mainCamera).FIELD(offsetFromMat).FIELD(objectsToPlace);
}
COMPONENT(PlaceObjectsAtViewport);

}  // namespace scenes
