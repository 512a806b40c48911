/*
 * Turns the text of a template into a tree of NodePlans, without making any object. The parsed
 * lines pass through Styles, then PlanReader walks them: a node with a base starts as a copy of
 * the base's plan, and its own lines change that copy. Settings end up in SetField, which chooses
 * between component, parameter, node and transform. Parameters are added after the whole tree is
 * read, since their addresses must name nodes that exist. Block words must have been registered
 * through BlockKind before a text that uses them is read.
 */
#include "engine/templates/plan.h"

#include <fmt/core.h>

#include <algorithm>
#include <cctype>

#include "engine/assets/assets.h"
#include "engine/core/registry.h"
#include "engine/templates/styles.h"
#include "engine/templates/template.h"

namespace engine {
namespace {

// Far above any real screen. They keep a broken text from using up the stack or the day.
constexpr size_t mostNodes = 5'000;
// Bounds both the components of a node and the fields of a component.
constexpr size_t mostOnOneNode = 200;
constexpr int deepestTree = 100;

// Made on first use, so a BlockKind that is constructed during static initialisation finds the map
// ready, whatever the order of the source files.
auto& BlockReaders() {
  static std::map<std::string, BlockAction (*)(const Line&), std::less<>> readers;
  return readers;
}

bool IsCapitalised(std::string_view word) {
  return !word.empty() && std::isupper(static_cast<unsigned char>(word[0])) != 0;
}

bool IsWordAfter(const Item& item, char mark) {
  return item.name.empty() && item.kind == Item::Word && item.text[0] == mark;
}

// Quotes allow a node's name to begin with a small letter, which as a plain word would be read as
// a setting or a block.
bool NamesNode(const Item& item) {
  return item.name.empty() && (item.kind == Item::Quoted || IsCapitalised(item.text));
}

// Looks up the first step alone: for "color.a" it asks whether there is a "color".
bool HasField(const ObjectClass* type, std::string_view path) {
  return type != nullptr && type->fields != nullptr &&
         type->fields().FindField(path.substr(0, path.find('.')), true) != nullptr;
}

size_t CountNodes(const NodePlan& node) {
  size_t count = 1;
  for (const NodePlan& child : node.children) count += CountNodes(child);
  return count;
}

void ExpectShallow(const NodePlan& node, const Location& where, int depth = 0) {
  if (depth > deepestTree) where.Fail(fmt::format("expected at most {} levels of nodes", deepestTree));
  for (const NodePlan& child : node.children) ExpectShallow(child, where, depth + 1);
}

// Searches breadth first, so a child wins over a grandchild of the same name, and among equals the
// earlier one wins. `from` itself is never the result. The queued pointers hold because no
// children are added meanwhile.
NodePlan* NearestBelow(NodePlan& from, std::string_view name) {
  std::vector<NodePlan*> queue{&from};
  for (size_t i = 0; i < queue.size(); ++i) {
    for (NodePlan& child : queue[i]->children) {
      if (child.name == name) return &child;
      queue.push_back(&child);
    }
  }
  return nullptr;
}

// Each step may skip levels: "Panel/Title" takes the nearest Panel at any depth, then the nearest
// Title below that one. An empty path or "." means `from` itself.
NodePlan& FindPlan(NodePlan& from, std::string_view path, const Location& where) {
  if (path.empty() || path == ".") return from;
  const std::string_view name = path.substr(0, path.find('/'));
  NodePlan* found = NearestBelow(from, name);
  if (found == nullptr) where.Fail(fmt::format("expected a node below {}, found \"{}\"", from.name, name));
  // The last step has no slash after it; the minimum then leaves an empty path, which ends the
  // recursion.
  return FindPlan(*found, path.substr(std::min(name.size() + 1, path.size())), where);
}

const ObjectClass& FindClass(std::string_view name, const Location& where) {
  const ObjectClass* type = ObjectClass::Find(name);
  if (type == nullptr || !type->isComponent) {
    where.Fail(fmt::format("expected a registered component, found \"{}\"", name.substr(0, 60)));
  }
  return *type;
}

// A transform goes into `place`, not into `components`, and changes the type there while the
// fields already set stay. The returned reference is good until the node's list of components
// changes.
ComponentPlan& AddComponent(NodePlan& node, const ObjectClass& type, const Location& where) {
  if (type.make == nullptr) where.Fail(fmt::format("expected a component that can be made, found {}", type.name));
  if (node.components.size() == mostOnOneNode) where.Fail("expected fewer components on one node");
  if (!type.isTransform) return node.components.emplace_back(ComponentPlan{&type, {}, true, where});
  node.place.type = &type;
  return node.place;
}

// A component of the type or of one derived from it is reused. Failing that, one of a base type is
// turned into the wanted type and keeps its fields, so a variant can refine what it inherits. A
// new one is added last.
ComponentPlan& FindOrAddComponent(NodePlan& node, const ObjectClass& type, const Location& where) {
  for (ComponentPlan& component : node.components) {
    if (component.type->IsA(type)) return component;
  }
  for (ComponentPlan& component : node.components) {
    if (type.IsA(*component.type)) {
      component.type = &type;
      component.where = where;
      return component;
    }
  }
  return AddComponent(node, type, where);
}

void RemoveComponent(NodePlan& node, const Item& item) {
  const ObjectClass& type = FindClass(std::string_view(item.text).substr(1), item.where);
  // Takes away all components of the type, derived ones included. The transform isn't in this list
  // and can't be removed.
  if (std::erase_if(node.components, [&](const ComponentPlan& each) { return each.type->IsA(type); }) == 0) {
    item.FailExpecting("a component that the node has");
  }
}

void Store(ComponentPlan& component, Item field) {
  // The later value wins and moves to the end, which matters because fields are written in order.
  // Erasing before the size check lets a full component still have a field replaced.
  std::erase_if(component.fields, [&](const Item& earlier) { return earlier.name == field.name; });
  if (component.fields.size() == mostOnOneNode) field.where.Fail("expected fewer fields on one component");
  component.fields.push_back(std::move(field));
}

[[noreturn]] void FailUnknownField(const NodePlan& node, const ComponentPlan* component, const Item& field) {
  const ObjectClass* type = component != nullptr ? component->type : node.place.type;
  if (type == nullptr) type = RectangleClass();
  std::string names;
  for (const auto& [name, addresses] : node.parameters) names += " " + name;
  if (type->fields != nullptr) {
    for (const base::Field& known : type->fields().fields) names += fmt::format(" {}", known.name);
  }
  field.where.Fail(
      fmt::format("expected a field of {}, found \"{}\"; there are:{}", type->name, field.name.substr(0, 60), names));
}

// SetField and SetAddress call each other: a parameter is passed on to its addresses, and each of
// those is set as a field again.
void SetField(NodePlan& node, ComponentPlan* component, const Item& field);

void SetAddress(NodePlan& from, std::string_view text, Item value) {
  const Address address = Address::Split(text);
  // `address` views `text`, so `text` must not be the name of `value`, which is overwritten below.
  // Callers pass a string that outlives the call.
  NodePlan& node = FindPlan(from, address.node, value.where);
  value.name = address.field;
  if (!address.component.empty()) {
    ComponentPlan& component = FindOrAddComponent(node, FindClass(address.component, value.where), value.where);
    // Checked here because SetField would otherwise hand an unknown name on to the node, although
    // the address asked for the component.
    if (value.name != "enabled" && !HasField(component.type, value.name)) FailUnknownField(node, &component, value);
    return SetField(node, &component, value);
  }
  // A parameter whose address leads to a parameter of the same node could call itself without end.
  // Addresses to nodes below may name parameters there, since each such step goes further down the
  // tree.
  if (&node == &from && node.parameters.contains(value.name)) value.where.Fail("expected a parameter to name a field");
  SetField(node, nullptr, value);
}

Layer ReadLayer(const Item& field) {
  try {
    return Layer::Named(field.AsText());
  } catch (const base::InvalidOperationError&) {
    // Adds the place in the text, which the caught error doesn't have.
    field.FailExpecting("one of at most 32 layers");
  }
}

// What the component doesn't have goes to the node.
void SetField(NodePlan& node, ComponentPlan* component, const Item& field) {
  // The order of the cases decides who gets a name that several have: the selected component
  // first, then the node's parameters, then the node's own words, and the transform last.
  const std::string& name = field.name;
  if (component != nullptr && name == "enabled") {
    component->enabled = field.AsBool();
  } else if (component != nullptr && HasField(component->type, name)) {
    Store(*component, field);
  } else if (const auto parameter = node.parameters.find(name); parameter != node.parameters.end()) {
    for (const std::string& address : parameter->second) SetAddress(node, address, field);
  } else if (name == "active" || name == "on" || name == "off") {
    // A bare word arrives as true. So "off" gives true != true, which is inactive, and "off=false"
    // gives an active node.
    node.active = field.AsBool() != (name == "off");
  } else if (name == "world" || name == "rect") {
    node.place.type = name == "rect" ? RectangleClass() : PlainTransformClass();
  } else if (name == "abstract") {
    node.abstract = field.AsBool();
  } else if (name == "layer") {
    // The type may still be unset here, to be taken from the parent later, so the fields of a
    // rectangle are accepted as well.
    node.layer = ReadLayer(field);
  } else if (HasField(node.place.type, name) || HasField(RectangleClass(), name)) {
    Store(node.place, field);
  } else {
    FailUnknownField(node, component, field);
  }
}

void AddBlock(NodePlan& node, const Line& line, BlockAction (*read)(const Line&)) {
  // An item with a name, such as speed=2, isn't part of the title. "clip Open speed=2" has the
  // title "clip Open".
  const bool isNamed = line.items.size() > 1 && line.items[1].name.empty();
  BlockPlan block{line.items[0].text + (isNamed ? " " + line.items[1].text : ""), read(line), line.where};
  const auto inherited = std::ranges::find(node.blocks, block.title, &BlockPlan::title);
  if (inherited == node.blocks.end()) {
    node.blocks.push_back(std::move(block));
  } else if (*inherited->where.file == *line.where.file) {
    line.where.Fail(fmt::format("expected another kind or first name than in line {}, found \"{}\"",
                                inherited->where.line, block.title));
  } else {
    *inherited = std::move(block);
  }
}

// One reader serves a whole tree, so that `nodeCount` covers nested nodes and those copied from
// bases.
class PlanReader {
 public:
  NodePlan ReadNode(const Line& line) {
    NodePlan node;
    size_t next = 1;
    if (line.items.size() > 1 && line.items[1].IsWord(":")) {
      // Copies the base's plan, which is shared and must stay as it is. What the lines below set
      // is then changed in the copy.
      node = *LoadBase(line.At(2, "the path of a template after the colon"))->Plan();
      // A node made from an abstract base isn't abstract unless its own lines say so.
      node.abstract = false;
      next = 3;
    }
    node.name = line.items[0].text;
    node.place.where = line.where;
    if (node.name.ends_with(':')) line.where.Fail("expected a blank before the colon");
    // Counts this node with all that its base brought. Child lines count themselves when they are
    // read: a base of 10 nodes with two plain children makes 12. Checking now stops a text that
    // multiplies bases before more is copied.
    nodeCount += CountNodes(node);
    if (nodeCount > mostNodes) line.where.Fail(fmt::format("expected at most {} nodes", mostNodes));
    Cursor cursor{node};
    ReadLine(cursor, line, next);
    // The parser's limit covers the indentation of one text; bases built on bases can make a tree
    // deeper than that.
    ExpectShallow(node, line.where);
    return node;
  }

 private:
  // The node that lines speak of, and the component that they named last.
  struct Cursor {
    // The component is kept as an index, because adding to the vector may move its elements. With
    // none selected, settings go to the node and its transform.
    NodePlan& node;
    std::optional<size_t> component = {};

    ComponentPlan* Current() const {
      return component && *component < node.components.size() ? &node.components[*component] : nullptr;
    }
    void Select(const ComponentPlan& selected) {
      component.reset();
      // The transform lies outside the vector and has no index, so selecting it leaves the
      // component empty and SetField reaches it by way of the node.
      if (&selected != &node.place) component = static_cast<size_t>(&selected - node.components.data());
    }
  };

  static Ref<Template> LoadBase(const Item& path) {
    const Loaded<Template> base = Assets::Load<Template>(path.AsText());
    if (base.HasFailed()) path.where.Fail(base.Error());
    return base.Asset();
  }

  static void ReadItem(Cursor& cursor, const Item& item) {
    if (IsWordAfter(item, '+')) {
      // "+Type" selects a component that is there or adds it; "++Type" adds another of the same
      // type.
      const bool another = item.text.starts_with("++");
      const ObjectClass& type = FindClass(std::string_view(item.text).substr(another ? 2 : 1), item.where);
      cursor.Select((another ? AddComponent : FindOrAddComponent)(cursor.node, type, item.where));
    } else if (IsWordAfter(item, '-')) {
      RemoveComponent(cursor.node, item);
      // Removal shifts the indexes, so the old one could point at a different component.
      cursor.component.reset();
    } else if (item.name.find(':') != std::string::npos) {
      SetAddress(cursor.node, item.name, item);
    } else if (!item.name.empty()) {
      SetField(cursor.node, cursor.Current(), item);
    } else if (item.kind == Item::Word) {
      SetField(cursor.node, cursor.Current(), {Item::Word, item.text, "true", {}, item.where});
    } else {
      item.FailExpecting("field=value or +Component");
    }
  }

  void ReadLine(Cursor& cursor, const Line& line, size_t firstItem) {
    // The line's own items come first, so that the lines below it start with the component it
    // selected. The cursor is shared: a component named on one child line stays selected for the
    // next.
    for (size_t i = firstItem; i < line.items.size(); ++i) ReadItem(cursor, line.items[i]);
    for (const Line& child : line.children) ReadChild(cursor, child);
  }

  void ReadChild(Cursor& cursor, const Line& line) {
    const Item& head = line.items[0];
    // An item with a name is a setting even if the name is also a block's word.
    const auto block = head.name.empty() ? BlockReaders().find(head.text) : BlockReaders().end();
    if (NamesNode(head)) {
      cursor.node.children.push_back(ReadNode(line));
    } else if (IsWordAfter(head, '@')) {
      // Speaks of an inherited node, with a cursor of its own, so the outer selection is unchanged
      // afterwards.
      Cursor inherited{FindPlan(cursor.node, std::string_view(head.text).substr(1), head.where)};
      ReadLine(inherited, line, 1);
      // The lines may have hung new nodes deep in the inherited part, so the depth is measured
      // again from here.
      if (!line.children.empty()) ExpectShallow(cursor.node, line.where);
    } else if (block != BlockReaders().end()) {
      AddBlock(cursor.node, line, block->second);
    } else {
      ReadLine(cursor, line, 0);
    }
  }

  size_t nodeCount = 0;
};

void AddParameter(NodePlan& root, const Line& line) {
  std::vector<std::string> addresses;
  line.At(2, "param, a name and an address");
  for (size_t i = 2; i < line.items.size(); ++i) {
    const Address address = Address::Split(addresses.emplace_back(line.items[i].AsText()));
    // Checks the node alone. The component and the field are looked up when the parameter is set.
    FindPlan(root, address.node, line.where);
  }
  // Replaces an inherited parameter of the same name, addresses and all.
  root.parameters[line.items[1].AsText()] = std::move(addresses);
}

}  // namespace

// "Panel/Title:Label.color.a" gives node "Panel/Title", component "Label" and field "color.a". In
// "size.x" the small letter shows that no component is meant, so all of it is the field. The parts
// are views and must not outlive `address`.
Address Address::Split(std::string_view address) {
  Address parts{{}, {}, address};
  if (const size_t colon = address.find(':'); colon != std::string_view::npos) {
    parts.node = address.substr(0, colon);
    parts.field = address.substr(colon + 1);
  }
  if (const size_t dot = parts.field.find('.'); dot != std::string_view::npos && IsCapitalised(parts.field)) {
    parts.component = parts.field.substr(0, dot);
    parts.field.remove_prefix(dot + 1);
  }
  return parts;
}

NodePlan ReadPlan(std::string_view text, std::string_view file) {
  const std::vector<Line> lines = New<Styles>()->Apply(ParseLines(text, file));
  std::optional<NodePlan> root;
  for (const Line& line : lines) {
    // Left for the second pass, because a param line may stand before the root that its addresses
    // search.
    if (line.items[0].IsWord("param")) continue;
    if (!NamesNode(line.items[0])) line.items[0].FailExpecting("the root's name, use, let, style or param");
    if (root) line.where.Fail("expected one root only: indent this line");
    root = PlanReader().ReadNode(line);
  }
  if (!root) Location{std::make_shared<std::string>(file), 1}.Fail("expected a root node");
  for (const Line& line : lines) {
    if (line.items[0].IsWord("param")) AddParameter(*root, line);
  }
  // The root has no parent in the plan to take a kind of transform from.
  if (root->place.type == nullptr) root->place.type = RectangleClass();
  return std::move(*root);
}

const ObjectClass* PlainTransformClass() {
  return ObjectClass::Find("Transform");
}

// Falls back to the plain transform where no UiTransform is registered.
const ObjectClass* RectangleClass() {
  const ObjectClass* rectangle = ObjectClass::Find("UiTransform");
  return rectangle != nullptr ? rectangle : PlainTransformClass();
}

BlockKind::BlockKind(std::string_view word, BlockAction (*read)(const Line& block)) {
  // Registering a word again replaces its reader.
  BlockReaders()[std::string(word)] = read;
}

}  // namespace engine
