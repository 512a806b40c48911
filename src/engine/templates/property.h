#pragma once

#include <functional>
#include <memory>
#include <string_view>

#include "engine/core/component.h"
#include "engine/math/vectors.h"

namespace engine {

struct Item;

// A described field of a living object, as clips and states name it:
//   scale               of this node's transform      Icon:position.y    one part of a vector
//   Panel/Icon:active   the node's own flag           Icon:Image.color.a a component's field
//   :CanvasGroup.alpha  a component on this node      Icon:Image.enabled
// Writing calls the component's `OnFieldsChanged`. A destroyed target is left alone.
class Property {
 public:
  // Throws an invalid-data error that says which step of the address leads nowhere.
  static Property Find(SceneObject& from, std::string_view address);

  // How many numbers it holds: 1 for a number or a flag, 2 to 4 for a vector or a colour,
  // 0 for what can't be blended, such as a text or a picture.
  int Width() const;
  // Zero for a field that can only be written.
  Vec4 Get() const;
  // A flag is on from 0.5; a whole number is rounded.
  void Set(Vec4 value) const;
  // Any kind of field, written as in a template.
  void Set(const Item& value) const;
  // The numbers that `value` means for this field: "1.2", "10,20", "#fff8", "true".
  Vec4 Read(const Item& value) const;
  bool CanBeRead() const;
  // Answers what puts the present value back. Throws for a field that can only be written.
  std::function<void()> Remember() const;

 private:
  struct Target;
  std::shared_ptr<const Target> target;
};

// Whether a component of the node has registered this method.
bool HasMethod(const SceneObject& node, std::string_view method);
// Calls it on each that has; an error is logged. Answers whether there was one.
bool CallMethod(SceneObject& node, std::string_view method, std::string_view argument = {});

}  // namespace engine
