#include "engine/testing/gallery.h"

#include <fmt/core.h>

#include <cmath>
#include <cstdlib>

#include "engine/canvas/canvas.h"
#include "engine/core/loop.h"
#include "engine/core/transform.h"
#include "engine/drawing/camera.h"
#include "engine/drawing/screen.h"
#include "engine/widgets/label.h"
#include "engine/widgets/picture_mask.h"
#include "engine/widgets/scroll_view.h"

namespace engine {
namespace {

struct Shape {
  const char* name;
  int width;
  int height;
};

constexpr Shape shapes[] = {{"4x3", 1200, 900}, {"16x9", 1440, 810}, {"21x9", 1680, 720}};
constexpr std::string_view locales[] = {"en-US", "de-DE"};

struct ShownText {
  Ref<Label> label;
  Rect box;
  // Texts on different sheets may cover each other: a popup and the screen below it, a list and its surroundings.
  const SceneObject* sheet;
  bool isClipped;
};

bool IsSeen(const Label& label) {
  float alpha = label.Alpha();
  for (Ref<SceneObject> node = &label.Owner(); node; node = node->Parent()) {
    if (const Ref<CanvasGroup> group = node->Get<CanvasGroup>()) alpha *= group->Alpha();
  }
  return label.IsEffective() && label.DrawnOn() && !label.Text().empty() && alpha > 0.5f;
}

bool Clips(const SceneObject& node) {
  return node.Get<ScrollView>() || node.Get<Mask>() || node.Get<PictureMask>();
}

const SceneObject* SheetOf(const SceneObject& node) {
  const bool isSheet = !node.Parent() || Clips(node) || node.Get<Canvas>() || node.Get<CanvasGroup>();
  return isSheet ? &node : SheetOf(*node.Parent());
}

bool IsClipped(const SceneObject& node) {
  return Clips(node) || (node.Parent() && IsClipped(*node.Parent()));
}

ShownText Measure(const Ref<Label>& label) {
  const Rect words = label->TextBox();
  // A line is higher than its letters.
  const Vec2 air(1, std::min(label->FontSize() * 0.25f, words.height / 4));
  const Ref<Camera> eye = label->DrawnOn()->Eye();
  const auto onScreen = [&](Vec2 local) {
    const Vec3 point = label->Place().ToWorld(Vec3(local, 0));
    return Vec2(eye ? eye->WorldToScreen(point) : point);
  };
  const Vec2 a = onScreen(words.Min() + air);
  const Vec2 b = onScreen(words.Max() - air);
  return {label, Rect::Between(glm::min(a, b), glm::max(a, b)), SheetOf(label->Owner()), IsClipped(label->Owner())};
}

// What waits wholly outside, to slide in, is no fault.
bool CrossesTheEdge(const Rect& box) {
  const Rect screen = Rect::Between({0, 0}, Screen::Size());
  return screen.Overlaps(box) && !(screen.Contains(box.Min()) && screen.Contains(box.Max()));
}

// Several processes share the entries as they would share tests.
bool IsInThisShard(int entry) {
  const char* shards = std::getenv("GTEST_TOTAL_SHARDS");
  const char* index = std::getenv("GTEST_SHARD_INDEX");
  return !shards || !index || entry % std::stoi(shards) == std::stoi(index);
}

std::string Quote(const Label& label) {
  return fmt::format("\"{}\" ({})", label.Text(), label.Owner().Path());
}

}  // namespace

Problems CheckTexts() {
  Problems problems;
  std::vector<ShownText> earlier;
  for (const Ref<Label>& label : SceneObject::FindAll<Label>()) {
    if (!IsSeen(*label)) continue;
    const ShownText text = Measure(label);
    if (label->IsCutOff()) problems.push_back(Quote(*label) + " is cut off");
    if (!text.isClipped && CrossesTheEdge(text.box)) problems.push_back(Quote(*label) + " leaves the screen");
    for (const ShownText& other : earlier) {
      if (other.sheet == text.sheet && other.box.Overlaps(text.box)) {
        problems.push_back(Quote(*label) + " runs into " + Quote(*other.label));
      }
    }
    earlier.push_back(text);
  }
  return problems;
}

std::vector<Gallery::Named>& Gallery::Entries() {
  static std::vector<Named> entries;
  return entries;
}

void Gallery::Show(TestWorld& world, const std::function<void()>& stage, const Shoot& shoot) {
  Guarded(stage);
  TestWorld::Run(1);
  shoot(world);
}

void Gallery::Visit(const Shoot& shoot) {
  for (const Named& entry : Entries()) entry.run(shoot);
}

int Gallery::Run(const std::filesystem::path& folder, std::string_view filter) {
  if (!folder.empty()) std::filesystem::create_directories(folder);
  bool isClean = true;
  const auto take = [&](const Named& entry, std::string_view locale, const Shape& shape) {
    const std::string picture = fmt::format("{}.{}.{}", entry.name, locale.substr(0, 2), shape.name);
    if (picture.find(filter) == std::string::npos) return;
    TestWorld::machine = {std::string(locale), shape.width, shape.height};
    entry.run([&](TestWorld& world) {
      if (!folder.empty()) Screen::SaveSnapshot(folder / (picture + ".png"));
      for (const Problems& problems : {CheckTexts(), world.TakeErrors()}) {
        for (const std::string& problem : problems) fmt::print(stderr, "{}: {}\n", picture, problem);
        isClean = isClean && problems.empty();
      }
    });
  };
  int count = 0;
  for (const Named& entry : Entries()) {
    if (!IsInThisShard(count++)) continue;
    for (const std::string_view locale : locales) {
      for (const Shape& shape : shapes) take(entry, locale, shape);
    }
  }
  return isClean ? 0 : 1;
}

}  // namespace engine
