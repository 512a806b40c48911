/*
 * Gallery scenes that lay out the item icons in a grid over the town; two of them also run a
 * highlight on the last icon.
 */
#include <set>

#include "engine/canvas/ui_transform.h"
#include "engine/testing/gallery.h"
#include "engine/widgets/image.h"
#include "engine_support/highlights/highlight_steps.h"
#include "ui/items/item_icons.h"
#include "ui/testing/ui_world.h"

namespace ui {
namespace {

// Every different icon on a panel. Answers the last.
engine::Ref<engine::UiTransform> ShowIcons() {
  // Eleven cells of 146 with ten gaps of 20 take 1806 of the 2000 width.
  const auto panel = UiWorld::Build("Panel size=2000,1000 +Image sprite=panel +Grid columns=11 cell=146 spacing=20",
                                    UiWorld::ShowTown());
  // The set drops paths that several items share and sorts the rest, so the grid follows the
  // paths, not the table.
  std::set<framework::AssetPath> paths;
  for (const auto& row : Settings::IconPathProviderSettings().itemIconPathByItemType) paths.insert(row.value);
  for (const auto& path : paths)
    UiWorld::Build("Icon +Image", panel)->Get<engine::Image>()->SetSpriteNamed(path.Path());
  // Needs at least one icon in the table.
  return panel->Children().back()->Get<engine::UiTransform>();
}

}  // namespace

GALLERY(UiWorld, item_icons) {
  ShowIcons();
}

GALLERY(UiWorld, highlight_round) {
  engine::StartRoutine(engine_support::HighlightUiRect(ShowIcons(), 1.6f));
}

GALLERY(UiWorld, highlight_square) {
  engine::StartRoutine(engine_support::HighlightUiRect(ShowIcons(), 2.5f, 1.2f, engine_support::HighlightType::Rect));
}

}  // namespace ui
