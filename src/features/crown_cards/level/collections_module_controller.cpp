/*
 * Puts the level's offered pack on the board and gives it a counter. The mat hook adds the module
 * only while a pack is offered, and the counter hook then finds that module and lets it create its
 * display. When the pack is found, a routine flies its picture to the display, sets the count to
 * one and publishes that the animation has finished. The display is the link between both halves:
 * CountIn has to run before the pack is found, or the event is ignored.
 */
#include "board/mat/mat_controller.h"
#include "board/mat/mat_part.h"
#include "contracts/economy/item_kinds.h"
#include "engine/core/registry.h"
#include "engine/drawing/renderer.h"
#include "engine_support/resources/required_resource.h"
#include "features/crown_cards/collections_service.h"
#include "features/crown_cards/crown_card_view.h"
#include "hud/counters/reward_view.h"
#include "kit/found_pack.h"
#include "rewards/hand_out/collection_targets.h"
#include "rules/cards/regular_card.h"
#include "rules/events/reward_events.h"
#include "rules/events/view_events.h"

namespace crown_cards {
namespace {

using engine::Ref;
using rules::CollectionsPackInGameAnimationFinishedEvent;

Ref<engine::Sprite> PictureOfTheOfferedPack() {
  return engine_support::Resource<engine::Sprite>(PackPicture(Services::CollectionsService().OfferedPack().rarity));
}

}  // namespace

// Shows the pack that a cleared card has hidden: it grows to the middle of the board, rests, and flies to its counter.
class CollectionsModuleController final : public board::ModuleController {
 public:
  void OnInitialized() override { Listen<&CollectionsModuleController::OnCollectionsPackFoundEvent>(this); }

  void CountIn(hud::CoreUIRewardView& counters) {
    display = counters.AddFeatureDisplay(PictureOfTheOfferedPack());
    display->SetMultiplier(1);
    display->Owner().Add<rewards::AlbumsCollectionTarget>();
  }

 private:
  void OnCollectionsPackFoundEvent(const rules::CollectionsPackFoundEvent& event) {
    if (display) Start(AnimatePack(event.SourceCard));
  }

  base::Routine AnimatePack(rules::CardPtr card) {
    const auto pack = engine_support::InstantiateResource<engine::SpriteRenderer>("crown_cards/pack_in_game", &Owner());
    pack->SetSprite(PictureOfTheOfferedPack());
    const kit::FoundPack show{&pack->Owner(), card, display->DestinationWorldPosition()};
    co_yield kit::ShowFoundPack(Mat(), show);
    const economy::RewardType type = Services::CollectionsService().GetRarityRewardTypeOfPackOffered();
    // The counter can be gone by the time the flight ends, so the display is checked again after
    // the wait. The event below goes out either way, and listeners are not left waiting for it.
    if (display) display->SetValue({economy::ToItemType(type), 1}, 1);
    EventBus().Publish(CollectionsPackInGameAnimationFinishedEvent{});
  }

  Ref<hud::CoreUIValueDisplay> display;
};
COMPONENT(CollectionsModuleController);

namespace {

const board::MatModuleHook matModule(50, [](board::MatController& mat) {
  // Asks with TryGetService because a board can be set up without a collections service, and then
  // gets no module.
  const auto* albums = Services::TryGetService<CollectionsService>();
  if (albums && albums->IsAPackOffered()) mat.AddModule<CollectionsModuleController>();
});

const hud::FeatureCounterHook counter(30, [](hud::CoreUIRewardView& counters, board::MatController& mat) {
  if (const auto pack = mat.GetModule<CollectionsModuleController>()) pack->CountIn(counters);
});

}  // namespace
}  // namespace crown_cards
