#include "board/mat/card_shown_event.h"
#include "board/mat/mat_controller.h"
#include "engine/assets/assets.h"
#include "engine/core/registry.h"
#include "engine/drawing/renderer.h"
#include "engine/templates/template.h"
#include "special_cards/addons/card_addons.h"

namespace special_cards {

using namespace engine;

// A level may put a bomb or a padlock on a card of any kind. Links are made by their own cards.
class CardAddonModuleController final : public board::ModuleController {
 public:
  void OnInitialized() override { Listen<&CardAddonModuleController::OnCardShown>(this); }

 private:
  void OnCardShown(const board::CardShownEvent& event) {
    const std::shared_ptr<rules::IAddon>& addon = event.Card->Card()->Addon();
    if (!addon || (addon->Type() != rules::AddonType::Bomb && addon->Type() != rules::AddonType::Locking)) return;
    const Ref<Template> templet = Assets::Get<Template>(CardAddonFactoryController::GetAddonPath(addon->Type()));
    const Ref<SceneObject> front = event.Card->View().Mesh().Owner().Child("Front");
    templet->Instantiate(front)->Get<AddonBaseController>()->Init(addon, *event.Card);
  }
};

COMPONENT(CardAddonModuleController);

}  // namespace special_cards
