/*
 * Shows the town with a sample popup and the waiting node on top, which is instantiated directly
 * so that the picture needs no call to a server.
 */
#include "engine/templates/template.h"
#include "engine/testing/gallery.h"
#include "engine_support/resources/required_resource.h"
#include "ui/popups/ostrel_popup_controller.h"
#include "ui/testing/ui_world.h"

namespace kit {
namespace {

GALLERY(ui::UiWorld, popup_waiting_for_the_server) {
  ShowTown();
  const auto popup = ui::PopupManager::Instance().Open<ui::OstrelPopupController>("samples/kit_prizes");
  engine_support::Resource<engine::Template>("kit/waiting")->Instantiate(&popup->Owner())->SetActive(true);
}

}  // namespace
}  // namespace kit
