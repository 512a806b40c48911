/*
 * Registers OnFireServiceMock as the IOnFireService of a devtools context, through a static
 * object.
 */
#include "contracts/devtools/mock_services.h"

#include "features/on_fire/testing/on_fire_mocks.h"

namespace on_fire {
namespace {

const devtools::MockServices mocks([](framework::GameContext& tool) { tool.Add<IOnFireService, OnFireServiceMock>(); });

}  // namespace
}  // namespace on_fire
