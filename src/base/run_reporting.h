#pragma once

#include "base/errors.h"

namespace base {

// For one of several actions that don't depend on each other: its error is logged, and the caller goes on.
template <class Action>
void RunReporting(const Action& action) {
  try {
    action();
  } catch (...) {
    ReportError(std::current_exception());
  }
}

}  // namespace base
