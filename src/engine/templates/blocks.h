#pragma once

#include <functional>
#include <string_view>

#include "engine/core/scene_object.h"
#include "engine/templates/text.h"

namespace engine {

// Runs for every instance of the node that a block stands under: the tree is complete and bound,
// and no hook has run. Components that it adds get their hooks with all the others.
using BlockAction = std::function<void(SceneObject& node)>;

// Teaches templates a block: a line that begins with `word`, and the lines below it.
// `read` runs once, when the template is loaded; constants are already filled in.
// At namespace level: `const BlockKind clips("clip", &ReadClip);`
struct BlockKind {
  BlockKind(std::string_view word, BlockAction (*read)(const Line& block));
};

}  // namespace engine
