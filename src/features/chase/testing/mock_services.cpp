/*
 * Offers the mock chase service to developer tools, under the interface their code asks for.
 */
#include "contracts/devtools/mock_services.h"

#include "features/chase/testing/chase_mock.h"

namespace chase {
namespace {

const devtools::MockServices mocks([](framework::GameContext& tool) {
  tool.Add<IEpisodeChaseService, MockEpisodeChaseService>();
});

}  // namespace
}  // namespace chase
