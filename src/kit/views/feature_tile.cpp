/*
 * Makes a tile from a template under a given node and fills in its words, bar and count.
 */
#include "kit/views/feature_tile.h"

#include "engine/core/registry.h"
#include "engine/templates/template.h"
#include "engine/widgets/label.h"
#include "engine/widgets/slider.h"
#include "engine_support/resources/resources.h"
#include "kit/views/time_tag.h"
#include "ui/formatting/share_format.h"

namespace kit {

DESCRIBE(FeatureTile) {
  type.FIELD(words).FIELD(bar).FIELD(count).FIELD(timeTag);
}
COMPONENT(FeatureTile);

engine::Ref<FeatureTile> FeatureTile::Add(std::string_view templet, engine::SceneObject& place) {
  const auto loaded = engine_support::LoadResource<FeatureTile>(framework::AssetPath(std::string(templet)));
  const engine::Ref<FeatureTile> tile = engine::Instantiate(loaded.LoadedAsset(), &place);
  tile->Own(loaded);
  return tile;
}

void FeatureTile::SetWords(std::string_view text) {
  words->SetText(text);
}

// Done 3 of 5 fills 0.6 of the bar, while 7 of 5 fills it and reads as 5 of 5. A goal of 0 is full
// from 0 on, and the divisor is at least 1 for the rest.
void FeatureTile::SetProgress(int64_t done, int64_t goal) {
  bar->SetShare(done >= goal ? 1 : static_cast<float>(done) / static_cast<float>(std::max<int64_t>(goal, 1)));
  count->SetText(ui::FormatProgress(std::min(done, goal), goal));
}

TimeTag& FeatureTile::Time() const {
  return *timeTag;
}

}  // namespace kit
