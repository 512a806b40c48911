#pragma once

#include "engine/core/component.h"

namespace areas {

class AreaView;

// Shows one area's postcard as the player's progress has it: finished, under way, or locked. Field: areaHolder.
class AreaProgressionController final : public engine::Component {
 public:
  static void Describe(base::Describing<AreaProgressionController>& type);
  // The home screen's own. Absent elsewhere.
  static engine::Ref<AreaProgressionController> AtHome();

  // With `checkEndOfContent`, the last postcard stands in once there is nothing more to build. For an area that is out
  // of reach, the postcard that was there is hidden.
  void InitFromArea(int32_t areaIndex, bool checkEndOfContent, bool showTitle);
  // The player's own area, without its title.
  void Refresh(bool checkEndOfContent);
  // Absent while none is shown.
  engine::Ref<AreaView> CurrentArea() const;
  void ShowTitle(bool isShown) const;

 private:
  void InstantiateAreaView(int32_t areaIndex, bool checkEndOfContent);

  engine::Ref<engine::SceneObject> areaHolder;
  engine::Ref<AreaView> currentArea;
};

}  // namespace areas
