/*
 * Places the camera and the scenery so that the tableau uses the room between the upper and the
 * lower edge. Show measures the slots with ExtentOf and keeps the box. Fit works out the view from
 * the window's aspect, gets zoom and middle from ShotFor, and moves everything to match. It also
 * runs at creation and on each resize, so it relies only on the kept box and the present screen.
 */
#include "board/scenery/board_frame.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "board/cards/card_view.h"
#include "board/space_conversion.h"
#include "engine/core/registry.h"
#include "engine/drawing/camera.h"
#include "engine/drawing/renderer.h"
#include "engine/drawing/screen.h"
#include "rules/simulator/duvedodoz_simulator.h"
#include "rules/special/hold_slot_gate/hold_slot_gate_card.h"

namespace board {
namespace {

using namespace engine;

// Every level is laid out for this view, around this z.
constexpr float canvasUnitsPerBoardUnit = 29.44f;
// About 82.7 by 38.2 board units.
constexpr Vec2 leastView{2436 / canvasUnitsPerBoardUnit, 1125 / canvasUnitsPerBoardUnit};
constexpr float middleOfLevels = 10;

// What an enlarged tableau leaves free, for the controls and for what juts out of special cards.
constexpr float roomAbove = 6;
constexpr float roomBelow = 11.5f;
constexpr float roomBeside = 3.5f;

// So that a shaking camera never looks past the edges.
constexpr float overhang = 1.03f;

Vec2 SizeOf(const rules::SlotDefinition& slot) {
  if (slot.Type != rules::CardType::HoldSlotGateCard) return CardView::size;
  const framework::Size2D size = rules::HoldSlotGateCard::GetHoldSlotGateSize(slot.AdditionalData > 0);
  return {size.Width, size.Height};
}

}  // namespace

DESCRIBE(BoardFrame) {
  type.FIELD(camera).FIELD(rig).FIELD(top).FIELD(bottom).FIELD(ground).FIELD(stretched).FIELD(maxZoom);
}
COMPONENT(BoardFrame);

void BoardFrame::OnCreated() {
  Fit();
  Own(Screen::Resized.Subscribe([this] { Fit(); }));
}

void BoardFrame::Init(rules::DuvedodozSimulator& simulator) {
  Show(simulator.Tableau().Layout());
}

void BoardFrame::Show(const rules::TableauLayout& layout) {
  extent = ExtentOf(layout);
  Fit();
}

Rect BoardFrame::ExtentOf(const rules::TableauLayout& layout) {
  // Without slots the loop would leave the two corners at opposite ends of the float range, the
  // wrong way round.
  if (layout.empty()) return {};
  Vec2 least(std::numeric_limits<float>::max());
  Vec2 most = -least;
  for (const rules::TableauSlot& slot : layout) {
    const Vec2 size = SizeOf(slot.SlotDefinition);
    const float cosine = std::abs(std::cos(slot.Rotation.angleInRadians));
    const float sine = std::abs(std::sin(slot.Rotation.angleInRadians));
    // Half the upright box around a turned card. A 4 by 6 card turned by 90 degrees reaches 3
    // sideways and 2 up, and by 45 degrees about 3.54 both ways.
    const Vec2 reach = Vec2(size.x * cosine + size.y * sine, size.x * sine + size.y * cosine) / 2.0f;
    const Vec2 middle = ToVector2(slot.Position);
    least = glm::min(least, middle - reach);
    most = glm::max(most, middle + reach);
  }
  return Rect::Between(least, most);
}

BoardFrame::Shot BoardFrame::ShotFor(Vec2 view) const {
  const float freeHeight = view.y - roomAbove - roomBelow;
  // A box without height, or one too tall for the free room, gets the plain view that levels are
  // laid out for.
  if (extent.height <= 0 || extent.height > freeHeight) return {1, middleOfLevels};
  // The camera stays at x = 0, so the side that reaches farther counts: a box from -10 to 14 gives
  // 14.
  const float halfWidth = std::max(-extent.x, extent.Max().x);
  // The tighter direction decides. In the least view, a centred box 30 wide and 15 high allows
  // 20.7 / 15 = 1.38 by height and 37.9 / 15 = 2.52 by width, so 1.38 if maxZoom permits. maxZoom
  // must not be below 1, as clamp needs its bounds in order.
  const float zoom =
      std::clamp(std::min(freeHeight / extent.height, (view.x / 2 - roomBeside) / halfWidth), 1.0f, maxZoom);
  // More room is kept below than above, so the camera aims below the box's middle, by 2.75 at zoom
  // 1 and 1.375 at zoom 2.
  return {zoom, extent.Center().y - (roomBelow - roomAbove) / 2 / zoom};
}

void BoardFrame::Fit() {
  // A narrow window gets a taller view instead of a narrower one: at 4:3 the height is 82.7 /
  // 1.33, about 62.1. A wide one keeps 38.2 and sees more at the sides.
  const float height = std::max(leastView.y, leastView.x / Screen::Aspect());
  const Vec2 view(height * Screen::Aspect(), height);
  const Shot shot = ShotFor(view);
  const float halfHeight = view.y / 2 / shot.zoom;
  const float distance = rig->Position().y;

  rig->SetPosition({0, distance, shot.middle});
  // The rig keeps its height, and the zoom comes from a narrower field of view.
  camera->SetFieldOfView(2 * Degrees(std::atan(halfHeight / distance)));
  top->SetPosition({0, 0, shot.middle + halfHeight});
  bottom->SetPosition({0, 0, shot.middle - halfHeight});
  ground->Place().SetPosition({0, 0, shot.middle});
  // Shrinking by the zoom keeps the scenery at the same size on the screen.
  for (Transform* scenery : {top.Get(), bottom.Get(), &ground->Place()}) scenery->SetLocalScale(1 / shot.zoom);

  // Keeps its proportions and grows by the larger ratio, so that it covers both directions. The
  // scale set above already allows for the zoom.
  ground->SetSize(leastView * std::max(view.x / leastView.x, view.y / leastView.y) * overhang);
  for (const Ref<SpriteRenderer>& strip : stretched) strip->SetSize({view.x * overhang, strip->Size().y});
}

}  // namespace board
