/*
 * Turns pictures placed in local space or in the world into textured quads in screen pixels,
 * appended to a DrawList. SetView must come before Begin, because Begin folds the view into
 * localToScreen, and drawing then reads that matrix along with the alpha and the clip. A box is
 * usually tested for being hidden first; BrushFor then picks a raster for its size on screen and a
 * tint, and the box is cut into pieces whose projected corners reach the list through Add. A
 * camera's plain picture takes a shorter way: the quads it already consists of are cropped, moved
 * into the box and added again.
 */
#include "engine/drawing/painter.h"

#include <cmath>
#include <glm/common.hpp>

#include "engine/drawing/sprite.h"

namespace engine {
namespace {

// About half a step of an eight-bit alpha, so what is fainter isn't worth a quad.
constexpr float invisibleAlpha = 1.0f / 512;
// BrushFor refuses sizes from here on, long before they could overflow an int.
constexpr float farthestPixel = 1e6f;
// Along each side, so a leaning piece becomes 16 quads.
constexpr int cellsInPerspective = 4;
// Bounds the stretches along one axis, both caps included, so that a tiny repeat can't flood the
// list.
constexpr size_t mostRepeats = 256;

// Lower left, upper left, upper right, lower right. Callers rely on this order: 0 and 2 are
// opposite corners, and 3 lies beside 0.
std::array<Vec3, 4> CornersOf(const Rect& box) {
  return {Vec3(box.Min(), 0), Vec3(box.x, box.Max().y, 0), Vec3(box.Max(), 0), Vec3(box.Max().x, box.y, 0)};
}

Rect PartOf(const Rect& whole, const Rect& shares) {
  return Rect::Between(whole.Min() + shares.Min() * whole.Size(), whole.Min() + shares.Max() * whole.Size());
}

Rect Grown(const Rect& box, Vec2 margin) {
  return Rect::Between(box.Min() - margin, box.Max() + margin);
}

// Without a raster the size is 1 by 1, which keeps divisions by it valid for plain colours.
Vec2 SizeOf(const std::shared_ptr<Raster>& raster) {
  return raster ? Vec2(raster->width, raster->height) : Vec2(1);
}

// Rasters count rows from the top and have a border; `shares` count from the lower left corner.
Rect SourceOf(const std::shared_ptr<Raster>& raster, const Rect& shares = {0, 0, 1, 1}) {
  // The negative height turns the rows over. A raster of 10 by 20 gives rows 21 to 1, so shares
  // from 0 to 0.5 in y, the lower half, give rows 21 to 11.
  const Vec2 size = SizeOf(raster);
  return PartOf({1, 1 + size.y, size.x, -size.y}, shares);
}

Artwork* ArtOf(const Sprite* sprite) {
  return sprite != nullptr ? &sprite->Art() : nullptr;
}

// A slice along one axis: where it lies, and which shares of the picture it shows.
struct Stretch {
  float start;
  float end;
  float sourceStart;
  float sourceEnd;
};

// Cuts a length into two caps and a middle. `natural` is the picture's own length in the same
// units as `cap`. With a repeat the middle is tiled, without one it is a single stretch.
std::vector<Stretch> Stretches(float start, float length, float natural, float cap, float repeat) {
  const float end = start + length;
  // Taken before the cap is shortened: in a box too short for both caps they are squeezed, each
  // still showing its whole share of the picture.
  const float capShare = cap / natural;
  cap = std::min(cap, length / 2);
  std::vector<Stretch> stretches{{start, start + cap, 0, capShare}, {end - cap, end, 1 - capShare, 1}};
  if (repeat <= 0) {
    stretches.push_back({start + cap, end - cap, capShare, 1 - capShare});
  }
  // The last repeat is cut, not squeezed. With length 90, natural 40, cap 10 and repeat 20 the
  // middle runs from 10 to 80: three full tiles show shares 0.25 to 0.75, and the one from 70 to
  // 80 shows 0.25 to 0.5.
  for (float at = start + cap; repeat > 0 && at < end - cap && stretches.size() < mostRepeats; at += repeat) {
    const float next = std::min(at + repeat, end - cap);
    stretches.push_back({at, next, capShare, capShare + (next - at) / natural});
  }
  return stretches;
}

// Filtering would take in the raster's clear border, and show it between two tiles. A quad that fits isn't filtered.
void KeepOffTheBorder(Quad& quad) {
  const Corner& from = quad.corners[0];
  const Corner& to = quad.corners[2];
  const bool fits =
      std::abs(to.x - from.x) == std::abs(to.u - from.u) && std::abs(to.y - from.y) == std::abs(to.v - from.v);
  if (fits || !quad.raster) return;
  for (Corner& corner : quad.corners) {
    // The picture's pixels start at 1, after the border, so these limits are the centres of its
    // first and last pixel: 1.5 and 10.5 for a width of 10.
    corner.u = std::clamp(corner.u, 1.5f, static_cast<float>(quad.raster->width) + 0.5f);
    corner.v = std::clamp(corner.v, 1.5f, static_cast<float>(quad.raster->height) + 0.5f);
  }
}

// The part of a convex outline on one side of a line: where `sign * (corner.*axis - limit)` is not negative.
std::vector<Corner> Cut(const std::vector<Corner>& outline, float Corner::* axis, float limit, float sign) {
  std::vector<Corner> kept;
  for (size_t i = 0; i < outline.size(); ++i) {
    const Corner& from = outline[i];
    const Corner& to = outline[(i + 1) % outline.size()];
    const float fromDepth = sign * (from.*axis - limit);
    const float toDepth = sign * (to.*axis - limit);
    if (fromDepth >= 0) {
      kept.push_back(from);
    }
    // Strictly below 0, so a corner right on the line is kept once and not doubled by a crossing.
    // Depths of 3 and -1 put the crossing three quarters of the way along, for the place in the
    // raster as well as on the screen.
    if (fromDepth * toDepth < 0) {
      const Vec4 crossing = glm::mix(Vec4(from.x, from.y, from.u, from.v), Vec4(to.x, to.y, to.u, to.v),
                                     fromDepth / (fromDepth - toDepth));
      kept.push_back({crossing.x, crossing.y, crossing.z, crossing.w});
    }
  }
  return kept;
}

// Each of the four cuts can add one corner to a convex outline, so up to eight come back, or none
// if nothing is left.
std::vector<Corner> Cropped(const std::array<Corner, 4>& corners, Vec2 min, Vec2 max) {
  std::vector<Corner> outline(corners.begin(), corners.end());
  outline = Cut(Cut(outline, &Corner::x, min.x, 1), &Corner::x, max.x, -1);
  return Cut(Cut(outline, &Corner::y, min.y, 1), &Corner::y, max.y, -1);
}

// Where a clock's hand leaves the unit square.
Vec2 RimAt(float turns) {
  const Vec2 direction(std::sin(turns * 2 * pi), std::cos(turns * 2 * pi));
  return Vec2(0.5f) + direction * (0.5f / std::max(std::abs(direction.x), std::abs(direction.y)));
}

}  // namespace

// The list is held by reference and must outlive the painter.
Painter::Painter(DrawList& list, Artwork::Need need) : list(list), need(need) {}

void Painter::SetView(const Matrix& worldToScreen, Quat viewRotation) {
  // Screen rows count from the top. The matrix acts before the division by w, so the height is
  // scaled by w too and y comes out as height - y.
  const Matrix downwards = Compose({0, list.height, 0}, noRotation, {1, -1, 1});
  view = downwards * worldToScreen;
  rotation = viewRotation;
}

void Painter::Begin(const Matrix& toWorld, float groupAlpha, const PixelBox& clipBox) {
  localToWorld = toWorld;
  // Computed once here, so a later SetView has no effect until the next Begin.
  localToScreen = view * toWorld;
  alpha = groupAlpha;
  clip = clipBox;
}

void Painter::Apply(const Matrix& change) {
  // Multiplied from the right, the change acts on local places before the transform that was
  // there. Alpha and clip stay as they are.
  Begin(localToWorld * change, alpha, clip);
}

void Painter::LieFlat() {
  // The columns send x to x, y to z and z to minus y. This is a pure turn, so sizes stay, and a
  // negative local z then points up.
  Apply(Matrix({1, 0, 0, 0}, {0, 0, 1, 0}, {0, -1, 0, 0}, {0, 0, 0, 1}));
}

Vec3 Painter::ViewRight() const {
  return rotation * Vec3(1, 0, 0);
}

Vec3 Painter::ViewUp() const {
  return rotation * Vec3(0, 1, 0);
}

// Not a number behind the camera, and such quads are dropped.
Vec4 Painter::Project(Vec3 local) const {
  const Vec4 point = localToScreen * Vec4(local, 1);
  return point.w > 1e-4f ? Vec4(point.x / point.w, point.y / point.w, 0, point.w) : Vec4(NAN);
}

Corner Painter::CornerAt(Vec3 local, Vec2 source) const {
  const Vec4 point = Project(local);
  return {point.x, point.y, source.x, source.y};
}

// The sign of a determinant over x, y and w tells which way round the plane appears, without
// dividing by w. Screen y runs down, so an unturned plane gives a negative value; one seen exactly
// edge-on gives 0 and counts as not facing.
bool Painter::FacesViewer() const {
  const auto planar = [&](int column) {
    return Vec3(localToScreen[column].x, localToScreen[column].y, localToScreen[column].w);
  };
  return glm::dot(glm::cross(planar(0), planar(1)), planar(3)) < 0;
}

Vec2 Painter::PixelsPerUnit(Vec2 at) const {
  const Vec4 point = Project(Vec3(at, 0));
  // The derivative of x / w and y / w along a local axis. Without perspective axis.w is 0, and the
  // plain length of the axis remains. Behind the camera the result is not a number, which BrushFor
  // catches.
  const auto along = [&](const Vec4& axis) { return glm::length(Vec2(axis) - Vec2(point) * axis.w) / point.w; };
  return {along(localToScreen[0]), along(localToScreen[1])};
}

bool Painter::IsUpright(const Rect& box) const {
  const auto [a, b, c, d] = CornersOf(box);
  const Vec4 first = Project(a);
  const Vec4 above = Project(b);
  const Vec4 beside = Project(d);
  // Left and right edges must be vertical and the lower one level, to a twentieth of a pixel in
  // sum. A corner behind the camera makes the comparison false.
  return std::abs(first.x - above.x) + std::abs(first.y - beside.y) + std::abs(Project(c).x - beside.x) < 0.05f;
}

PixelBox Painter::Around(const Rect& box) const {
  engine::Quad quad{.corners = {}, .raster = {}, .clip = clip};
  std::ranges::transform(CornersOf(box), quad.corners.begin(), [&](Vec3 corner) { return CornerAt(corner, {}); });
  return quad.Bounds();
}

bool Painter::IsHidden(const Rect& box, const Paint& paint) const {
  return paint.color.a * alpha < invisibleAlpha || box.width <= 0 || box.height <= 0 || Around(box).IsEmpty();
}

Painter::Brush Painter::BrushFor(Artwork* artwork, Vec2 pixelSize, const Paint& paint) const {
  Brush brush;
  brush.tint = Premultiplied(paint.color.r, paint.color.g, paint.color.b, paint.color.a * alpha);
  if (paint.blend == Blend::Add) {
    // Clears the alpha but leaves the premultiplied colour, which then adds light without covering
    // what is behind it.
    brush.tint &= 0x00FFFFFF;
  }
  // Not a number fails this test as well, so a size measured behind the camera ends in the branch
  // that clears the tint, and Add drops the quads.
  if (artwork != nullptr && pixelSize.x < farthestPixel && pixelSize.y < farthestPixel) {
    // The nudge keeps a size of just a half from rounding now up and now down as the picture moves.
    const glm::ivec2 pixels = glm::round(pixelSize + 0.013f);
    brush.raster = artwork->At(pixels.x, pixels.y, need, paint.filter);
    // Snapping is only for a raster of exactly the size asked for, where one of its pixels can
    // fill one on the screen.
    brush.snaps = brush.raster->width == pixels.x && brush.raster->height == pixels.y;
  } else if (artwork != nullptr) {
    brush.tint = 0;
  }
  return brush;
}

void Painter::Picture(const Sprite* sprite, const Rect& box, const Paint& paint) {
  const DrawList* seen = sprite != nullptr ? sprite->Seen() : nullptr;
  const bool isPlain = paint.color == Color::White() && paint.blend == Blend::Normal && paint.filter == Filter::None;
  // Replay carries over neither stencils nor the paint's colour, blend and filter, so any of these
  // sends the picture through Whole.
  if (seen != nullptr && seen->stencils.empty() && isPlain) {
    Replay(*seen, box, paint);
  } else {
    Whole(ArtOf(sprite), box, paint);
  }
}

// A camera's picture changes in every frame. Its quads go straight into this frame, which costs no pixels of its own
// and lets a rasteriser redraw only what has moved. A group that fades does so for each quad.
void Painter::Replay(const DrawList& seen, const Rect& box, const Paint& paint) {
  if (IsHidden(box, paint)) {
    return;
  }
  const Vec2 size(seen.width, seen.height);
  // The part counts from the lower left and these pixels from the top. The lowest quarter of a
  // picture 400 high is rows 300 to 400.
  const Rect window =
      PartOf({0, 0, size.x, size.y}, {paint.part.x, 1 - paint.part.Max().y, paint.part.width, paint.part.height});
  for (const engine::Quad& quad : seen.quads) {
    const Vec2 min = glm::max(window.Min(), Vec2(quad.clip.left, quad.clip.top));
    const Vec2 max = glm::min(window.Max(), Vec2(quad.clip.right, quad.clip.bottom));
    // The new quad gets this painter's clip, so the old clip has to be cut into the outline
    // itself.
    std::vector<Corner> outline = Cropped(quad.corners, min, max);
    for (Corner& corner : outline) {
      const Vec2 shares(corner.x / size.x, 1 - corner.y / size.y);
      corner = CornerAt(Vec3(box.Min() + shares * box.Size(), 0), {corner.u, corner.v});
    }
    // Full alpha becomes 256 and a half 128.
    const Brush brush{quad.raster, Scaled(quad.tint, static_cast<uint32_t>(alpha * 256))};
    // Fans the outline out from its first corner, two triangles to a quad. Six corners give 0 1 2
    // 3 and 0 3 4 5; with five, the second quad repeats its last corner and is a triangle. Fewer
    // than three give nothing.
    for (size_t i = 1; i + 1 < outline.size(); i += 2) {
      Add(brush, {outline[0], outline[i], outline[i + 1], outline[std::min(i + 2, outline.size() - 1)]});
    }
  }
}

void Painter::Picture(Artwork& artwork, const Rect& box, const Paint& paint) {
  Whole(&artwork, box, paint);
}

void Painter::Whole(Artwork* artwork, const Rect& box, const Paint& paint) {
  if (IsHidden(box, paint)) {
    return;
  }
  Brush brush = BrushFor(artwork, PixelsPerUnit(box.Center()) * box.Size(), paint);
  brush.snaps = brush.snaps && IsUpright(box);
  // A part has to end exactly at its cut edges, and a snapped picture needs no softening, so
  // neither takes in the border.
  if (brush.snaps || !brush.raster || paint.part != Paint().part) {
    Piece(brush, box, SourceOf(brush.raster), PartOf(box, paint.part));
    return;
  }
  // Otherwise the clear border is drawn too, which softens slanted or scaled edges. The box grows
  // by one raster pixel on each side: 0.2 for a box 2 wide and a raster of 10. The source grows by
  // {1, -1} because its height is negative.
  const Rect withBorder = Grown(box, box.Size() / SizeOf(brush.raster));
  Piece(brush, withBorder, Grown(SourceOf(brush.raster), {1, -1}), withBorder);
}

void Painter::Picture(const Sprite* sprite, Vec2 middle, Vec2 size, float degrees, const Paint& paint) {
  Fleeting(sprite, localToWorld * Compose(Vec3(middle, 0), AngleAxis(degrees, {0, 0, 1}), Vec3(size, 1)), paint);
}

void Painter::Quad(const Sprite* sprite, const std::array<Vec3, 4>& corners, const Paint& paint) {
  // Corners 0, 1 and 3 give the axes and 2 only helps to find the middle, so the four must form a
  // parallelogram.
  const Vec3 middle = (corners[0] + corners[2]) / 2.0f;
  Fleeting(sprite, {Vec4(corners[3] - corners[0], 0), Vec4(corners[1] - corners[0], 0), Vec4(0), Vec4(middle, 1)},
           paint);
}

void Painter::Fleeting(const Sprite* sprite, const Matrix& unitSquareToWorld, const Paint& paint) {
  // The copy writes to the same list, while this painter keeps its own transform and need.
  Painter own = *this;
  own.need = need == Artwork::Need::Soon || need == Artwork::Need::Rough ? Artwork::Need::Similar : need;
  own.Begin(unitSquareToWorld, alpha, clip);
  own.Picture(sprite, {-0.5f, -0.5f, 1, 1}, paint);
}

void Painter::Sliced(const Sprite& sprite, const Rect& box, float zoom, const Paint& paint) {
  if (IsHidden(box, paint)) {
    return;
  }
  const Slices& slices = sprite.Slicing();
  // Nine slices: the zoom shrinks until two caps fit each way, so caps of 20 in a box 30 high
  // allow at most 0.75. Without a cap in y the picture fills the height, and the zoom passed in is
  // not used.
  if (slices.cap.y > 0) {
    zoom = std::min({zoom, box.width / (2 * slices.cap.x), box.height / (2 * slices.cap.y)});
  } else {
    zoom = box.height / sprite.Size().y;
  }
  const Vec2 natural = sprite.Size() * zoom;
  Brush brush = BrushFor(&sprite.Art(), PixelsPerUnit(box.Center()) * natural, paint);
  const bool snapsEdges = brush.snaps && IsUpright(box);
  // Cell would round each piece by itself and open gaps between neighbours. SnapEdges moves the
  // shared edges together at the end instead.
  brush.snaps = false;
  // An index, because the vector may move its quads as it grows.
  const size_t first = list.quads.size();
  const auto columns = Stretches(box.x, box.width, natural.x, slices.cap.x * zoom, slices.repeat * zoom);
  for (const Stretch& row : Stretches(box.y, box.height, natural.y, slices.cap.y * zoom, 0)) {
    for (const Stretch& column : columns) {
      const Rect shares = Rect::Between({column.sourceStart, row.sourceStart}, {column.sourceEnd, row.sourceEnd});
      Piece(brush, Rect::Between({column.start, row.start}, {column.end, row.end}), SourceOf(brush.raster, shares),
            PartOf(box, paint.part));
    }
  }
  if (snapsEdges) SnapEdges(first);
}

void Painter::Tiled(const Sprite& sprite, const Rect& box, Vec2 tileSize, const Paint& paint) {
  if (IsHidden(box, paint)) {
    return;
  }
  Brush brush = BrushFor(&sprite.Art(), PixelsPerUnit(box.Center()) * tileSize, paint);
  const bool snapsEdges = brush.snaps && IsUpright(box);
  brush.snaps = false;
  const Rect shown = PartOf(box, paint.part);
  const size_t first = list.quads.size();
  // The steps must be above 0 for the loops to end. Tiles that reach past the box are cut by
  // `shown`.
  for (float y = box.y; y < box.Max().y; y += tileSize.y) {
    for (float x = box.x; x < box.Max().x; x += tileSize.x) {
      Piece(brush, {x, y, tileSize.x, tileSize.y}, SourceOf(brush.raster), shown);
    }
  }
  if (snapsEdges) SnapEdges(first);
  // Has to follow SnapEdges, which rounds places in the raster to whole numbers and would undo the
  // half-pixel inset.
  for (engine::Quad& quad : std::span(list.quads).subspan(first)) KeepOffTheBorder(quad);
}

void Painter::Sector(const Sprite* sprite, const Rect& box, float share, const Paint& paint) {
  if (IsHidden(box, paint)) {
    return;
  }
  const Brush brush = BrushFor(ArtOf(sprite), PixelsPerUnit(box.Center()) * box.Size(), paint);
  const Rect source = SourceOf(brush.raster);
  const auto cornerAt = [&](Vec2 shares) {
    return CornerAt(Vec3(box.Min() + shares * box.Size(), 0), source.Min() + shares * source.Size());
  };
  const float turns = Clamp01(std::abs(share));
  // Wedges of an eighth of a turn, so the square's corners always fall on a wedge's edge and none
  // is cut off. A share of 0.3 gives wedges to 0.125, 0.25 and 0.3; copysign mirrors them for a
  // negative share.
  for (float done = 0; done < turns; done += 0.125f) {
    const Corner end = cornerAt(RimAt(std::copysign(std::min(turns, done + 0.125f), share)));
    Add(brush, {cornerAt(Vec2(0.5f)), cornerAt(RimAt(std::copysign(done, share))), end, end});
  }
}

void Painter::Band(const Sprite* sprite, std::span<const Rung> rungs, const Paint& paint) {
  if (rungs.size() < 2) {
    return;
  }
  const auto pixelsBetween = [&](Vec3 a, Vec3 b) { return glm::distance(Vec2(Project(a)), Vec2(Project(b))); };
  // The height is that of the first rung, the length the sum along the lower ends. With a sprite,
  // one rung behind the camera spoils the sum and hides the whole band.
  Vec2 pixelSize(0, pixelsBetween(rungs[0].lower, rungs[0].upper));
  for (size_t i = 1; i < rungs.size(); ++i) {
    pixelSize.x += pixelsBetween(rungs[i - 1].lower, rungs[i].lower);
  }
  const Brush brush = BrushFor(ArtOf(sprite), pixelSize, paint);
  const float step = 1 / static_cast<float>(rungs.size() - 1);
  for (size_t i = 1; i < rungs.size(); ++i) {
    const Rect shares{step * static_cast<float>(i - 1), 0, step, 1};
    // Takes in the clear border above and below, which softens the long edges. The ends get none.
    const auto source = CornersOf(Grown(SourceOf(brush.raster, shares), {0, -1}));
    Add(brush, {CornerAt(rungs[i - 1].lower, source[0]), CornerAt(rungs[i - 1].upper, source[1]),
                CornerAt(rungs[i].upper, source[2]), CornerAt(rungs[i].lower, source[3])});
  }
}

void Painter::Piece(const Brush& brush, const Rect& box, const Rect& source, const Rect& shown) {
  const Rect kept = Rect::Between(glm::max(box.Min(), shown.Min()), glm::min(box.Max(), shown.Max()));
  if (kept.width <= 0 || kept.height <= 0) {
    return;
  }
  // The source is cut by the same shares as the box: with a box from 0 to 10 shown from 5 on, it
  // keeps 0.5 to 1.
  const Rect keptSource =
      PartOf(source, Rect::Between((kept.Min() - box.Min()) / box.Size(), (kept.Max() - box.Min()) / box.Size()));
  // Quads are filled without regard to depth, so one that leans away is cut into cells.
  const float lean = std::abs(localToScreen[0].w * kept.width) + std::abs(localToScreen[1].w * kept.height);
  if (lean < 0.01f * localToScreen[3].w) {
    Cell(brush, kept, keptSource);
    return;
  }
  constexpr float step = 1.0f / cellsInPerspective;
  for (int cell = 0; cell < cellsInPerspective * cellsInPerspective; ++cell) {
    const Vec2 corner = Vec2(cell % cellsInPerspective, cell / cellsInPerspective) * step;
    const Rect shares = Rect::Between(corner, corner + step);
    Cell({brush.raster, brush.tint, false}, PartOf(kept, shares), PartOf(keptSource, shares));
  }
}

void Painter::Cell(const Brush& brush, const Rect& box, const Rect& source) {
  std::array<Corner, 4> corners;
  std::ranges::transform(CornersOf(box), CornersOf(source), corners.begin(),
                         [&](Vec3 local, Vec3 shown) { return CornerAt(local, shown); });
  if (brush.snaps) {
    // Only the start is rounded; the opposite corner follows from the source's size, so the
    // picture keeps its exact pixels. A start of (10.4, 50.2) and a source of 20 by 30 give (10,
    // 50) to (30, 20), as up on the screen means smaller y.
    const Vec2 start(corners[0].x, corners[0].y);
    const Vec2 from = glm::round(start + 0.013f);
    const Vec2 to = from + glm::sign(Vec2(corners[2].x, corners[2].y) - start) * glm::abs(source.Size());
    std::ranges::transform(CornersOf(Rect::Between(from, to)), corners, corners.begin(),
                           [](Vec3 place, const Corner& old) { return Corner{place.x, place.y, old.u, old.v}; });
  }
  Add(brush, corners);
}

void Painter::SnapEdges(size_t firstQuad) {
  for (engine::Quad& quad : std::span(list.quads).subspan(firstQuad)) {
    for (Corner& corner : quad.corners) {
      // Neighbours hold equal values on a shared edge, so they round alike. Places in the raster
      // are rounded too, to keep its pixels whole.
      const Vec4 whole = glm::round(Vec4(corner.x, corner.y, corner.u, corner.v) + 0.013f);
      corner = {whole.x, whole.y, whole.z, whole.w};
    }
  }
}

void Painter::Add(const Brush& brush, const std::array<Corner, 4>& corners) {
  engine::Quad quad{corners, brush.raster, brush.tint, clip};
  // A tint of 0 neither covers nor adds anything, and BrushFor uses it to call a picture off.
  if (brush.tint != 0 && !quad.Bounds().IsEmpty()) {
    list.quads.push_back(std::move(quad));
  }
}

}  // namespace engine
