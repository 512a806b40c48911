/*
 * Writes outlines as path data in which a line of 0.0005 comes before each closing.
 * WithQuickClosings puts it into a path that is given, while RoundOutline reads a shape's
 * attributes and has OutlineOf draw four sides and four curved corners. An empty answer says that
 * the shape can't be put that way.
 */
#include "engine/raster/outlines.h"

#include <fmt/core.h>

#include <algorithm>

#include "base/text.h"

namespace engine {
namespace {

constexpr std::string_view closing = "l.0005 0Z";
constexpr double shortest = 0.0005;
// How far a quarter of a circle's handles reach towards its corner.
constexpr double reach = 0.5522847;

struct Box {
  double x;
  double y;
  double width;
  double height;
};

std::string OutlineOf(const Box& box, double radiusX, double radiusY) {
  // A circle has no straight sides, but a side of 0 would again be a line of no length. Four
  // decimals are just enough to write 0.0005.
  const double across = std::max(box.width - 2 * radiusX, shortest);
  const double down = std::max(box.height - 2 * radiusY, shortest);
  // From a side to the handle of a corner, and from there to the corner.
  const double handleX = radiusX * reach;
  const double handleY = radiusY * reach;
  const double restX = radiusX - handleX;
  const double restY = radiusY - handleY;
  return fmt::format(
      "M{:.4f} {:.4f}"
      "h{:.4f}c{:.4f} 0 {:.4f} {:.4f} {:.4f} {:.4f}"
      "v{:.4f}c0 {:.4f} {:.4f} {:.4f} {:.4f} {:.4f}"
      "h{:.4f}c{:.4f} 0 {:.4f} {:.4f} {:.4f} {:.4f}"
      "v{:.4f}c0 {:.4f} {:.4f} {:.4f} {:.4f} {:.4f}{}",
      box.x + radiusX, box.y,                                   //
      across, handleX, radiusX, restY, radiusX, radiusY,        //
      down, handleY, -restX, radiusY, -radiusX, radiusY,        //
      -across, -handleX, -radiusX, -restY, -radiusX, -radiusY,  //
      -down, -handleY, restX, -radiusY, radiusX, -radiusY, closing);
}

}  // namespace

std::string WithQuickClosings(std::string_view path) {
  std::string quick;
  for (size_t close = path.find_first_of("Zz"); close != path.npos; close = path.find_first_of("Zz")) {
    // "M0 0h9v9z" becomes "M0 0h9v9l.0005 0Z". What follows isn't moved, as a closing leads back
    // to the start of its part.
    quick.append(path.substr(0, close)).append(closing);
    path.remove_prefix(close + 1);
  }
  return quick.append(path);
}

std::string RoundOutline(std::string_view element, const std::map<std::string_view, std::string_view>& attributes) {
  // Dashes are counted along the outline, so added lengths would move them.
  bool isPlain = !attributes.contains("stroke-dasharray");
  const auto number = [&](std::string_view name, double otherwise) {
    const auto given = attributes.find(name);
    if (given == attributes.end()) return otherwise;
    const std::optional<double> value = base::ParseDouble(given->second);
    // One unreadable number spoils the whole answer, so isPlain counts only after the last call.
    isPlain = isPlain && value;
    return value.value_or(0);
  };
  Box box{};
  double radiusX = 0;
  double radiusY = 0;
  if (element == "circle" || element == "ellipse") {
    radiusX = number(element == "circle" ? "r" : "rx", 0);
    radiusY = number(element == "circle" ? "r" : "ry", 0);
    box = {number("cx", 0) - radiusX, number("cy", 0) - radiusY, radiusX * 2, radiusY * 2};
  } else if (element == "rect") {
    box = {number("x", 0), number("y", 0), number("width", 0), number("height", 0)};
    // An absent radius takes the other's value, and then each is held to half a side: with only an
    // rx of 8, a rect of 10 by 6 gets 5 and 3.
    radiusX = std::min(number("rx", number("ry", 0)), box.width / 2);
    radiusY = std::min(number("ry", number("rx", 0)), box.height / 2);
  }
  return isPlain && radiusX > 0 && radiusY > 0 ? OutlineOf(box, radiusX, radiusY) : "";
}

}  // namespace engine
