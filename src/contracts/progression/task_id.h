#pragma once

#include <compare>
#include <string>

namespace progression {

// Names one task of an area.
struct TaskId {
  auto operator<=>(const TaskId&) const = default;

  std::string Id;
};

// A row of the task list sends this up to its popup.
struct CompleteTaskRequest {
  progression::TaskId TaskId;
};

}  // namespace progression
