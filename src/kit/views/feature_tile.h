#pragma once

#include "ui/controls/ui_control.h"

namespace engine {
class Label;
class Slider;
}  // namespace engine

namespace kit {

class TimeTag;

// A feature beside the play popup. Template: kit/feature_tile. In `PlayFeature::OnOpened`:
//   const auto tile = kit::FeatureTile::Add("picnic/tile", *popup->EventsRoot());
//   tile->SetProgress(3, 5);
//   tile->Time().CountDownTo(end);
class FeatureTile : public ui::UiControl {
 public:
  static void Describe(base::Describing<FeatureTile>& type);
  static engine::Ref<FeatureTile> Add(std::string_view templet, engine::SceneObject& place);

  void SetWords(std::string_view text);
  // As a bar that reads "3/5".
  void SetProgress(int64_t done, int64_t goal);
  TimeTag& Time() const;

 private:
  engine::Ref<engine::Label> words;
  engine::Ref<engine::Slider> bar;
  engine::Ref<engine::Label> count;
  engine::Ref<TimeTag> timeTag;
};

}  // namespace kit
