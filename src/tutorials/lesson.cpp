#include "tutorials/lesson.h"

namespace tutorials {

const LessonEntry* LessonEntry::Find(std::string_view id) {
  for (const LessonEntry* entry : All()) {
    if (entry->id == id) return entry;
  }
  return nullptr;
}

engine::Ref<engine::SceneObject> TutorialTarget::Find(std::string_view name) {
  for (const TutorialTarget* target : All()) {
    if (target->name != name) continue;
    if (const auto found = target->find()) return found;
  }
  return {};
}

}  // namespace tutorials
