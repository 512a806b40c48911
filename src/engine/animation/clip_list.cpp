#include "engine/animation/clip_list.h"

#include <algorithm>

#include "engine/animation/performer.h"

namespace engine {

void AddClip(std::vector<Ref<Clip>>& clips, const Ref<Clip>& clip) {
  const auto same = std::ranges::find(clips, clip->key, &Clip::key);
  if (same != clips.end()) {
    *same = clip;
  } else {
    clips.push_back(clip);
  }
}

Ref<Clip> FindClip(const std::vector<Ref<Clip>>& clips, Key name) {
  const auto found = std::ranges::find(clips, name, &Clip::key);
  return found != clips.end() ? *found : nullptr;
}

void CheckClips(const std::vector<Ref<Clip>>& clips, SceneObject& node, Problems& problems) {
  for (const Ref<Clip>& clip : clips) {
    Performer::Check(*clip, node, problems);
    std::vector<std::string> named = clip->enteredFrom;
    if (!clip->next.empty()) named.push_back(clip->next);
    for (const std::string& name : named) {
      if (!FindClip(clips, name)) problems.push_back(clip->where.Text() + ": there is no clip '" + name + "'");
    }
  }
}

}  // namespace engine
