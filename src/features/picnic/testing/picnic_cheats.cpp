/*
 * Adds a console group for the home screen that shows the number of sweets and adds one at a
 * press.
 */
#include "features/picnic/testing/picnic_service.h"
#include "framework/console/command_set.h"

namespace picnic {
namespace {

const framework::CommandSet cheats("PicnicCheats", framework::CommandScope::Home, [](framework::Declarations& add) {
  add.Group("Picnic");
  add.Label("Sweets", [] { return std::to_string(Services::Picnic().Sweets()); });
  add.Button("Add A Sweet", [] { Services::Picnic().AddSweets(1); });
});

}  // namespace
}  // namespace picnic
