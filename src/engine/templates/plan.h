#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/templates/blocks.h"
#include "engine/templates/text.h"

// A template as it is kept in memory: its bases, styles and parameters are all worked in.
namespace engine {

struct ObjectClass;

struct ComponentPlan {
  const ObjectClass* type = nullptr;
  // Each has a name, and they are written in this order.
  std::vector<Item> fields;
  bool enabled = true;
  Location where;
};

struct BlockPlan {
  // "clip Open": a variant's block of the same title takes this one's place.
  std::string title;
  BlockAction action;
  Location where;
};

struct NodePlan {
  std::string name;
  bool active = true;
  bool abstract = false;
  std::optional<Layer> layer;
  // Without a type the transform is of the same kind as the parent's.
  ComponentPlan place;
  std::vector<ComponentPlan> components;
  std::vector<BlockPlan> blocks;
  std::vector<NodePlan> children;
  // The addresses that each parameter stands for.
  std::map<std::string, std::vector<std::string>, std::less<>> parameters;
};

// The steps of "Node:Component.field".
struct Address {
  static Address Split(std::string_view address);

  std::string_view node;
  // Empty for the node itself and its transform.
  std::string_view component;
  std::string_view field;
};

NodePlan ReadPlan(std::string_view text, std::string_view file);

// The kind of transform that the nodes of screens have.
const ObjectClass* RectangleClass();
const ObjectClass* PlainTransformClass();

}  // namespace engine
