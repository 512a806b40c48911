/*
 * Builds trees of UI nodes through chained calls. Each factory makes a node and wraps it in a
 * PanelElement; the setters change that node in place and return another handle to it, so the
 * result of a chain may be kept or dropped. Padding and alignment live in the PanelLayout that
 * Group adds, so those methods need a node that Group made.
 */
#include "engine_support/panels/panel_elements.h"

#include "base/errors.h"
#include "engine/canvas/layout.h"
#include "engine/canvas/ui_transform.h"
#include "engine/widgets/label.h"

namespace engine_support {
namespace {

using engine::Vec2;

constexpr float gap = 5;
constexpr float boxSize = 48;

// The engine pads both sides alike, so this pads by their mean and shifts the content.
class PanelLayout final : public engine::LineLayout {
 public:
  explicit PanelLayout(Orientation orientation) : LineLayout(orientation == Orientation::Horizontal ? 0 : 1) {
    align = orientation == Orientation::Horizontal ? engine::Align::Left : engine::Align::TopLeft;
    spacing = gap;
  }

  const TopRightBottomLeft& Paddings() const { return paddings; }
  void SetPaddings(TopRightBottomLeft value) {
    paddings = value;
    // Left 50 and right 10 make 30 on each side: the sum is right, but the content then sits 20
    // too far left until Arrange shifts it.
    SetPadding(Vec2(value.Left + value.Right, value.Bottom + value.Top) / 2.0f);
  }

 private:
  Vec2 Arrange(std::vector<Slot>& slots, Vec2 room) override {
    const Vec2 content = LineLayout::Arrange(slots, room);
    for (Slot& slot : slots) {
      // With left 50 and right 10 this adds the missing 20. On the other axis y grows upwards, so
      // a larger bottom padding lifts the content.
      slot.box.x += (paddings.Left - paddings.Right) / 2;
      slot.box.y += (paddings.Bottom - paddings.Top) / 2;
    }
    return content;
  }

  TopRightBottomLeft paddings;
};

// WithSize relies on the UiTransform that is added here.
PanelElement Rectangle(std::string_view name) {
  const auto node = engine::SceneObject::Create(name);
  node->Add<engine::UiTransform>();
  return PanelElement(node);
}

PanelElement Words(std::string_view name, std::string_view text, float size) {
  const PanelElement words = Rectangle(name);
  const auto label = words.Node().Add<engine::Label>();
  label->SetText(text);
  label->SetFontSize(size);
  label->SetAlign(engine::Align::Left);
  return words;
}

}  // namespace

PanelElement PanelElement::Add(const PanelElement& child) const {
  child.node->SetParent(node, engine::Keep::Local);
  // The layer is copied once, from the parent as it is at this moment.
  child.node->SetLayer(node->GetLayer(), true);
  return *this;
}

PanelElement PanelElement::AddRange(const std::vector<PanelElement>& children) const {
  for (const PanelElement& child : children) Add(child);
  return *this;
}

PanelElement PanelElement::WithSize(float width, float height) const {
  engine::UiTransform::Of(*node).SetSizeDelta({width, height});
  return *this;
}

PanelElement PanelElement::WithFlex(float weight) const {
  // GetOrAdd lets a second call replace the weight instead of adding another LayoutElement.
  node->GetOrAdd<engine::LayoutElement>()->SetFlexible(weight);
  return *this;
}

PanelElement PanelElement::SetVisibility(bool value) const {
  node->SetActive(value);
  return *this;
}

TopRightBottomLeft PanelElement::Paddings() const {
  return node->Get<PanelLayout>()->Paddings();
}

PanelElement PanelElement::WithPadding(TopRightBottomLeft paddings) const {
  node->Get<PanelLayout>()->SetPaddings(paddings);
  return *this;
}

PanelElement PanelElement::WithHorizontalPadding(float padding) const {
  // The order is top, right, bottom, left. The other two sides are read back and kept, so
  // WithPadding(16) followed by WithHorizontalPadding(4) gives 16, 4, 16, 4.
  return WithPadding({Paddings().Top, padding, Paddings().Bottom, padding});
}

PanelElement PanelElement::WithVerticalPadding(float padding) const {
  return WithPadding({padding, Paddings().Right, padding, Paddings().Left});
}

PanelElement PanelElement::WithLeftPadding(float padding) const {
  return WithPadding({Paddings().Top, Paddings().Right, Paddings().Bottom, padding});
}

PanelElement PanelElement::PushChildrenToTheRight() const {
  // Children have to be added before this call, as it looks at those that the node has now.
  if (node->Children().empty()) throw base::InvalidOperationError("The group has no children to push.");
  // Replaces the alignment that the layout's constructor chose for the orientation.
  node->Get<PanelLayout>()->SetAlign(engine::Align::Right);
  return *this;
}

PanelElement H1(std::string_view text) {
  return Words("H1", text, 56);
}

PanelElement H2(std::string_view text) {
  return Words("H2", text, 46);
}

PanelElement H3(std::string_view text) {
  return Words("H3", text, 38);
}

PanelElement LeftToggle(std::string_view text) {
  const PanelElement box = Rectangle("Box").WithSize(boxSize, boxSize);
  const auto picture = box.Node().Add<engine::Image>();
  const auto show = [picture](bool isOn) {
    picture->SetSpriteNamed(isOn ? "interface/checkbox-on" : "interface/checkbox");
  };
  // The subscription below reports only changes, so the box gets its first picture here.
  show(false);
  const PanelElement toggle = HGroup({box, Words("Words", text, 34)});
  // The toggle belongs to the row, not to the box, so callers find it on the returned node. That
  // node also takes the subscription, which would otherwise end with this function.
  toggle.Node().Own(toggle.Node().Add<engine::Toggle>()->Changed.Subscribe(show));
  return toggle;
}

PanelElement Group(Orientation orientation, const std::vector<PanelElement>& children) {
  const PanelElement group = Rectangle("Group");
  group.Node().Add<PanelLayout>(orientation);
  return group.AddRange(children);
}

// Between two children it takes the spare room and so drives them to opposite ends of a group.
PanelElement FlexibleSpace() {
  return Rectangle("Space").WithFlex(1);
}

}  // namespace engine_support
