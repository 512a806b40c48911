#pragma once

#include <deque>
#include <functional>
#include <map>
#include <vector>

#include "engine/drawing/painter.h"
#include "engine/drawing/visual.h"

namespace engine {

class Camera;
class Canvas;
class Staging;
struct Frame;

// Something that catches touches, under a point of the screen.
struct Touched {
  Visual* visual;
  // The nearest canvas above it.
  const Canvas* canvas;
  // Null on an overlay.
  Camera* camera;
  // In the visual's own space.
  Vec2 point;
};

// Everything that can be seen at one moment, in the order of drawing. It must not outlive a change
// of the world. Cameras draw by depth, each its world and its canvases; overlay canvases come last.
class Stage {
 public:
  using Shape = std::function<void(Painter&)>;

  Stage();

  DrawList Draw(Artwork::Need need) const;
  // The same at the quality's render scale.
  Frame DrawFrame(Artwork::Need need) const;
  // What one camera sees, at the size of its target.
  DrawList DrawFor(Camera& camera) const;
  // On canvases only, the topmost first.
  std::vector<Touched> Under(Vec2 screenPoint) const;

 private:
  friend class Staging;

  struct Clip {
    Matrix toWorld;
    Rect box;
    const Clip* outer;
    // Within the box. None: all of it.
    Shape shape;
  };
  // Of one view.
  using Stencils = std::map<const Clip*, int>;
  struct Group;
  struct Entry {
    Visual* visual;
    Matrix toWorld;
    float alpha;
    const Clip* clip;
    const Canvas* canvas;
    bool touchable;
    // Set if the entry stands for all of these.
    const Group* group;
  };
  struct Group {
    std::vector<Entry> entries;
    bool keepsTreeOrder = false;
  };

  void Gather(const SceneObject& node, Staging staging);
  std::vector<const Entry*> SeenBy(const Camera* camera) const;
  static void Flatten(std::vector<const Entry*> entries, bool sort, Vec3 forward, std::vector<const Entry*>& flat);
  void DrawView(const Camera* camera, Artwork::Need need, DrawList& list) const;
  static PixelBox Within(const Clip* clip, Painter& painter, const DrawList& list);
  static int StencilOf(const Clip* clip, Painter& painter, DrawList& list, Stencils& made);
  static std::vector<Camera*> Views();

  Group world;
  std::deque<Group> groups;
  std::deque<Clip> clips;
  std::vector<Visual*> onNode;
};

// What a node hands down to its later components and to the nodes below it.
class Staging {
 public:
  void Fade(float share) { alpha *= share; }
  void SetTouchable(bool value) { touchable = touchable && value; }
  // With a shape, what follows is seen only where that paints.
  void ClipTo(const Rect& box, Stage::Shape shape = {});
  // What follows is sorted as one thing, where `head` would be.
  void BeginGroup(Visual& head);
  // What follows lies on this canvas; with `sortsItself`, apart from whatever it stands in.
  void BeginCanvas(Canvas& newCanvas, bool sortsItself);

 private:
  friend class Stage;
  explicit Staging(Stage& stage) : stage(&stage), group(&stage.world) {}
  void Add(Visual& visual);

  Stage* stage;
  Stage::Group* group;
  Matrix toWorld{1};
  float alpha = 1;
  const Stage::Clip* clip = nullptr;
  const Canvas* canvas = nullptr;
  bool touchable = true;
};

}  // namespace engine
