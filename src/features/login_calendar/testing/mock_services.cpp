/*
 * Gives tools a mocked calendar service under the interface that other code asks for.
 */
#include "contracts/devtools/mock_services.h"

#include "features/login_calendar/testing/mocked_calendar_service.h"

namespace login_calendar {
namespace {

const devtools::MockServices mocks([](framework::GameContext& tool) {
  tool.Add<IDailyLoginCalendarService, MockedDailyLoginCalendarService>();
});

}  // namespace
}  // namespace login_calendar
