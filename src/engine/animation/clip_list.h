#pragma once

#include <vector>

#include "engine/animation/clip.h"
#include "engine/core/component.h"

// What clip players and animators do alike with their clips.
namespace engine {

// A variant's clip takes the place of the one with the same name.
void AddClip(std::vector<Ref<Clip>>& clips, const Ref<Clip>& clip);
Ref<Clip> FindClip(const std::vector<Ref<Clip>>& clips, Key name);
void CheckClips(const std::vector<Ref<Clip>>& clips, SceneObject& node, Problems& problems);

}  // namespace engine
