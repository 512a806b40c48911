#include "board/cards/card_controller.h"
#include "board/mat/mat_controller.h"
#include "board/mat/mat_part.h"
#include "contracts/audio/audio_events.h"
#include "contracts/economy/item_kinds.h"
#include "engine/animation/tween.h"
#include "engine/core/registry.h"
#include "engine/drawing/camera.h"
#include "engine/drawing/renderer.h"
#include "engine_support/resources/required_resource.h"
#include "features/crown_cards/collections_service.h"
#include "features/crown_cards/crown_card_view.h"
#include "hud/counters/reward_view.h"
#include "rewards/hand_out/collection_targets.h"
#include "rules/cards/regular_card.h"
#include "rules/events/reward_events.h"
#include "rules/events/view_events.h"

namespace crown_cards {
namespace {

using engine::Easing;
using engine::Ref;
using engine::Tweens;
using engine::Vec3;
using rules::CollectionsPackInGameAnimationFinishedEvent;

constexpr float growingSeconds = 0.5f;
constexpr float restingSeconds = 0.6f;
constexpr float flyingSeconds = 0.5f;
constexpr Vec3 lift{0, 1, 0};
constexpr Vec3 centredScale{1.5f, 1, 1.5f};
constexpr Vec3 endScale{0.4f, 1, 0.4f};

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
    const auto card = Mat().TryGetCardController(event.SourceCard);
    const Vec3 start = card ? card->Place().Position() : Vec3();
    const Vec3 end = display ? Mat().ToBoardSpace(display->DestinationWorldPosition()) : start;
    Start(AnimatePack(start + lift, end + lift));
  }

  Vec3 MiddleOfTheScreenAt(float height) const {
    const engine::Camera& camera = Mat().MatCamera();
    const engine::Ray sight = camera.Through(camera.PixelSize() / 2.0f);
    return sight.At((height - sight.origin.y) / sight.direction.y);
  }

  base::Routine AnimatePack(Vec3 start, Vec3 end) {
    const auto pack = engine_support::InstantiateResource<engine::SpriteRenderer>("crown_cards/pack_in_game", &Owner());
    pack->SetSprite(PictureOfTheOfferedPack());
    pack->Place().SetPosition(start);
    audio::AudioEvents::DaradevezPackAppears.Trigger();
    Tweens::Move(pack->Place(), MiddleOfTheScreenAt(end.y), growingSeconds).Ease(Easing::Linear);
    Tweens::Scale(pack->Place(), centredScale, growingSeconds).Ease(Easing::Linear);
    co_yield engine::Wait::Seconds(growingSeconds + restingSeconds);

    audio::AudioEvents::DaradevezPackFliesToTheCounter.Trigger();
    Tweens::Move(pack->Place(), end, flyingSeconds).Ease(Easing::InCubic);
    Tweens::Scale(pack->Place(), endScale, flyingSeconds).Ease(Easing::InCubic);
    co_yield engine::Wait::Seconds(flyingSeconds);

    pack->Owner().Destroy();
    const economy::RewardType type = Services::CollectionsService().GetRarityRewardTypeOfPackOffered();
    if (display) display->SetValue({economy::ToItemType(type), 1}, 1);
    EventBus().Publish(CollectionsPackInGameAnimationFinishedEvent{});
  }

  Ref<hud::CoreUIValueDisplay> display;
};
COMPONENT(CollectionsModuleController);

namespace {

const board::MatModuleHook matModule(50, [](board::MatController& mat) {
  const auto* albums = Services::TryGetService<CollectionsService>();
  if (albums && albums->IsAPackOffered()) mat.AddModule<CollectionsModuleController>();
});

const hud::FeatureCounterHook counter(30, [](hud::CoreUIRewardView& counters, board::MatController& mat) {
  if (const auto pack = mat.GetModule<CollectionsModuleController>()) pack->CountIn(counters);
});

}  // namespace
}  // namespace crown_cards
