#pragma once

#include "base/cancellation.h"
#include "base/task.h"

namespace kit {

// What is new stays in sight for a moment before the next thing covers it. A tap ends that, also under an InputBlocker.
base::Task<> TimeToLook(base::CancelToken token = {});

}  // namespace kit
