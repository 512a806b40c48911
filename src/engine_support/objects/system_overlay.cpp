#include "engine_support/objects/system_overlay.h"

#include "engine/core/registry.h"

namespace engine_support {

COMPONENT(SystemOverlay);

}  // namespace engine_support
