/*
 * Keeps the update policy in a variable of this file and signals when a setter call changes it.
 */
#include "contracts/device/postcard_settings.h"

#include <utility>

#include "engine/core/loop.h"

namespace device {
namespace {

UpdatePolicySettings updatePolicy = UpdatePolicySettings::Always;

// Assigns the variable directly, so a reset emits no signal.
const engine::ResetHook forgetChoices([] {
  updatePolicy = UpdatePolicySettings::Always;
  PostcardSettings::Resolution = ResolutionSettings::FullRes;
});

}  // namespace

UpdatePolicySettings PostcardSettings::UpdatePolicy() {
  return updatePolicy;
}

void PostcardSettings::SetUpdatePolicy(UpdatePolicySettings policy) {
  // The new policy is stored before the signal, so listeners already read it.
  if (std::exchange(updatePolicy, policy) != policy) UpdatePolicyChanged.Emit();
}

}  // namespace device
