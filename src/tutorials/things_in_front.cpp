/*
 * Lists the screen rectangles of what the player would miss if it were covered, weighted by
 * repetition. ThingsInFront picks the root of a popup or of the scene, walks the graphics below
 * it, and asks ImportanceOf how often to list each and SeenPartOf how much of it shows. Without a
 * root the list is empty.
 */
#include "tutorials/things_in_front.h"

#include <algorithm>

#include "engine/canvas/canvas.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine/widgets/scroll_view.h"
#include "engine_support/screen/ui_rects.h"
#include "scenes/scene_manager.h"
#include "ui/popups/popup_manager.h"

namespace tutorials {
namespace {

using engine::Ref;
using engine::SceneObject;
using engine_support::UiRect;

Ref<SceneObject> WhatStandsInFront() {
  if (const Ref<SceneObject> popup = ui::PopupManager::Instance().BottomMostPopupRoot()) return popup;
  const Ref<scenes::ISceneRoot> scene = scenes::OSceneManager::GetCurrentSceneRoot();
  return scene && scene->ScreenCanvas() ? &scene->ScreenCanvas()->Owner() : nullptr;
}

// Climbs to the root and judges each group alone, without multiplying: 0.7 inside 0.7 still counts
// as visible, while a single 0.4 hides what is below it.
bool IsFadedOut(const SceneObject& node) {
  const auto group = node.Get<engine::CanvasGroup>();
  return (group && group->Alpha() < 0.5f) || (node.Parent() && IsFadedOut(*node.Parent()));
}

// A player misses words the most. Light, and what only catches touches, hides nothing.
int ImportanceOf(const engine::Graphic& graphic) {
  if (!graphic.IsEffective() || graphic.Alpha() < 0.5f || IsFadedOut(graphic.Owner())) return 0;
  if (const auto* words = dynamic_cast<const engine::Label*>(&graphic)) return words->Text().empty() ? 0 : 2;
  return dynamic_cast<const engine::Image*>(&graphic) && !graphic.IsAdditive() ? 1 : 0;
}

// Rectangles that don't meet give a size of zero, not a negative one: 0 to 100 and 150 to 250
// yield a left edge of 150 and a width of 0.
UiRect Common(const UiRect& a, const UiRect& b) {
  const engine::Vec2 min(std::max(a.X, b.X), std::max(a.Y, b.Y));
  const engine::Vec2 max(std::min(a.X + a.Width, b.X + b.Width), std::min(a.Y + a.Height, b.Y + b.Height));
  return {min.x, min.y, std::max(max.x - min.x, 0.0f), std::max(max.y - min.y, 0.0f)};
}

// A list shows only what lies in its window.
UiRect SeenPartOf(const engine::Graphic& graphic) {
  const UiRect whole = engine_support::GetUiRect(&engine::UiTransform::Of(graphic));
  const auto list = graphic.Owner().Above<engine::ScrollView>();
  return list ? Common(whole, engine_support::GetUiRect(&engine::UiTransform::Of(*list))) : whole;
}

}  // namespace

std::vector<UiRect> ThingsInFront() {
  std::vector<UiRect> things;
  const Ref<SceneObject> front = WhatStandsInFront();
  if (!front) return things;
  for (const Ref<engine::Graphic>& graphic : front->Below<engine::Graphic>()) {
    const int importance = ImportanceOf(*graphic);
    const UiRect seen = SeenPartOf(*graphic);
    // Pictures stacked on the same rectangle count once, or a layered button would outweigh words.
    // Words are added even where that rectangle is already listed.
    const bool isALayerOfAPicture = importance == 1 && std::ranges::count(things, seen) > 0;
    // An importance of 0 inserts nothing, and words go in twice.
    if (!isALayerOfAPicture) things.insert(things.end(), importance, seen);
  }
  return things;
}

}  // namespace tutorials
