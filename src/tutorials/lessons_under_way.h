#pragma once

namespace tutorials {

// Unlike the service, this also knows of a lesson that a feature runs itself.
bool IsAnyLessonUnderWay();

}  // namespace tutorials
