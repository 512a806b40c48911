/*
 * Registers the mock as the IEndOfContentService of a tool's game context, through an object built
 * at static initialization.
 */
#include "contracts/devtools/mock_services.h"

#include "features/end_of_content/testing/mock_end_of_content_service.h"

namespace end_of_content {
namespace {

const devtools::MockServices mocks([](framework::GameContext& tool) {
  tool.Add<IEndOfContentService, MockEndOfContentService>();
});

}  // namespace
}  // namespace end_of_content
