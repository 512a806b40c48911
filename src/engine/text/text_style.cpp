/*
 * Looks up text styles by name in a data asset that maps names to styles, and describes the
 * style's fields for loading.
 */
#include "engine/text/text_style.h"

#include <fmt/core.h>

#include <map>

#include "base/errors.h"
#include "engine/assets/assets.h"
#include "engine/core/registry.h"

namespace engine {
namespace {

struct TextStyles : DataAsset {
  static void Describe(base::Describing<TextStyles>& type) { type.Add<&TextStyles::looks>("looks"); }

  std::map<std::string, TextStyle> looks;
};

DATA_ASSET(TextStyles);

}  // namespace

DESCRIBE(TextStyle) {
  type.FIELD(font).FIELD(size).FIELD(color).FIELD(shade).FIELD(fat).FIELD(edge).FIELD(edgeColor).FIELD(drop).FIELD(
      lineHeight);
}

const TextStyle& TextStyle::Named(std::string_view look) {
  const auto& looks = Assets::Data<TextStyles>()->looks;
  const auto found = looks.find(std::string(look));
  if (found == looks.end()) {
    throw base::KeyNotFoundError(fmt::format("expected a look of text_styles.asset, not \"{}\"", look));
  }
  // The reference points into the asset's own map, so it is good only as long as that data stays
  // loaded.
  return found->second;
}

}  // namespace engine
