#include "contracts/audio/audio_events.h"
#include "engine/assets/assets.h"
#include "engine/core/registry.h"
#include "engine/drawing/renderer.h"
#include "player_data/settings/special_card_settings.h"
#include "rules/special/moving_lock/moving_lock_blocker_card.h"
#include "special_cards/common/blocker_card_controller.h"

namespace special_cards {

using namespace engine;
namespace AudioEvents = audio::AudioEvents;

// A card on which its group's lock may come to stand has jelly of that colour at its foot.
class MovingLockCardController final : public BlockerCardControllerOf<rules::MovingLockBlockerCard> {
 public:
  static void Describe(base::Describing<MovingLockCardController>& type);

  void TriggerCannotPlayACard() override {
    if (IsBlockerActive()) {
      AudioEvents::MovingLockBearTap.Trigger();
    } else if (Card()->IsPedestalActive()) {
      AudioEvents::SlimeCardTap.Trigger();
    }
    BlockerCardController::TriggerCannotPlayACard();
  }

 private:
  static constexpr int jellySplatterCount = 5;

  // Neighbours get different splatters.
  void OnActivate() override {
    const int jellyIndex = Card()->Id().value % jellySplatterCount;
    jelly->SetSprite(
        Assets::Get<Sprite>(movingLockSettings.GetJellySplatterTempletAsset(Card()->GroupId(), jellyIndex).Path()));
    FollowRules();
  }

  void FollowRules() override {
    jelly->Owner().SetActive(Card()->IsPedestalActive());
    if (IsBlockerActive()) return View().SetFaceLayout({.suitWidth = 0});
    MakeRoomOnFace(Card()->IsPedestalActive());
  }

  Ref<SpriteRenderer> jelly;
  player_data::MovingLockSettings movingLockSettings;
};

DESCRIBE(MovingLockCardController) {
  type.From<BlockerCardController>().FIELD(jelly).FIELD(movingLockSettings);
}
COMPONENT(MovingLockCardController);

}  // namespace special_cards
