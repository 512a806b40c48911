#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/core/component.h"
#include "engine/math/shapes.h"

namespace engine {

class Painter;
class Staging;

// A component that has a say in what is seen or touched.
class Visual : public Component {
 public:
  virtual void Draw(Painter& /*painter*/) {}
  // The local box in which it catches touches, if it does.
  virtual std::optional<Rect> TouchBox() const { return std::nullopt; }
  // For groups, masks and canvases: says what holds for its node and all below it.
  virtual void Enclose(Staging& /*staging*/) {}
  virtual bool HidesTreeWhenOff() const { return false; }

  // In the world, things are drawn by sorting layer, then order, then from far to near. On a canvas
  // only the place in the tree counts. "Default" is the lowest layer and "HUD" the highest; any
  // other lies between them, in the order of the names.
  const std::string& SortingLayer() const { return sortingLayer; }
  void SetSortingLayer(std::string_view name) { sortingLayer = name; }
  int Order() const { return order; }
  void SetOrder(int newOrder) { order = newOrder; }

  // Fields: sortingLayer, order.
  static void Describe(base::Describing<Visual>& type);

 private:
  std::string sortingLayer = "Default";
  int order = 0;
};

// Everything below it is sorted among itself, and as one thing among the rest: a card.
// Fields: sortingLayer, order, alpha.
class SortingGroup : public Visual {
 public:
  static void Describe(base::Describing<SortingGroup>& type);

  float Alpha() const { return alpha; }
  void SetAlpha(float value) { alpha = value; }
  void Enclose(Staging& staging) override;

 private:
  float alpha = 1;
};

}  // namespace engine
