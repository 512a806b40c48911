/*
 * Reports an unanswered question by its feature and the file and line where its fallback was
 * given.
 */
#include "base/question.h"

#include <fmt/core.h>

#include "base/errors.h"

namespace base {

void FailUnanswered(std::string_view feature, const std::source_location& question) {
  throw InvalidOperationError(fmt::format("The feature {} does not answer the question at {}:{}.", feature,
                                          question.file_name(), question.line()));
}

}  // namespace base
