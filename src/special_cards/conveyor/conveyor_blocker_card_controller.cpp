/*
 * Shows a conveyor card: arrows that run along its belt, and a rank that rolls on with each
 * trigger and back with each undo. Triggers reach Roll, which works out the next rank at once and
 * queues the animation; ScrollRoutine then feeds the two faces to the rolling rank frame by frame.
 * When nothing is queued or held, FollowRules sets belt, face and rank from the card itself. The
 * arrows run apart from all this, in OnUpdate.
 */
#include <fmt/core.h>

#include <algorithm>
#include <cmath>

#include "contracts/audio/audio_events.h"
#include "engine/animation/curve.h"
#include "engine/core/registry.h"
#include "engine/core/rest.h"
#include "engine/core/time.h"
#include "engine_support/resources/required_resource.h"
#include "player_data/settings/special_card_settings.h"
#include "rules/simulator/duvedodoz_simulator.h"
#include "rules/special/conveyor/conveyor_blocker_card.h"
#include "special_cards/common/blocker_card_controller.h"
#include "special_cards/conveyor/rolling_rank.h"

namespace special_cards {

using namespace engine;
using namespace rules;
namespace AudioEvents = audio::AudioEvents;

// Arrows run along the belt all the time, and with each trigger the rank rolls on in their direction.
class ConveyorBlockerCardController final : public BlockerCardControllerOf<ConveyorBlockerCard> {
 public:
  static void Describe(base::Describing<ConveyorBlockerCardController>& type);

  void TriggerBlockerOnce(const CardPtr& /*triggerCard*/) override { Roll(IsScrollingDown()); }
  void UndoTriggerBlockerOnce() override { Roll(!IsScrollingDown()); }

  // Takes the place of the base's answer altogether: the card explains itself whether its blocker
  // is active or not.
  void TriggerCannotPlayACard() override {
    AudioEvents::ConveyorBeltTap.Trigger();
    PlayAnimation(board::CardAnimationId::CantMove);
    const auto& details = Settings::SpecialCardSettings().SpecialCardDetails.At(ToSpecialCard(Card()->Type()));
    ShowToolTip(WithDirection(details.Name), WithDirection(details.Description));
  }

 private:
  // In steps a second, and in card units.
  static constexpr float arrowScrollVelocity = 0.5f;
  static constexpr float arrowStep = 36;

  void OnActivate() override {
    // A red card that counts down gets "conveyor-down-red".
    const std::string picture =
        fmt::format("conveyor-{}-{}", IsScrollingDown() ? "down" : "up", IsRed(Card()->Suit()) ? "red" : "black");
    for (const Ref<SpriteRenderer>& arrow : arrows) arrow->SetSprite(engine_support::Resource<Sprite>(picture));
    lastRank = Card()->Rank();
    FollowRules();
    PlaceArrows();
  }

  void OnIntroAnimationFinished() override {
    // Cards that are dealt before the game has started come in without the sound.
    if (Simulator().HasStarted()) AudioEvents::ConveyorBeltAppears.Trigger();
  }

  void FollowRules() override {
    belt->SetActive(IsOnTableauOrLeaving());
    MakeRoomOnFace(belt->IsActive());
    // Brings the start of the next roll back to the rank in the rules, whatever was queued or
    // skipped before.
    lastRank = Card()->Rank();
    ShowRank(lastRank);
  }

  void OnUpdate(float seconds) override {
    if (!IsActivated()) return;
    // The phase stays below 1 and takes 2 seconds for a round. When it wraps, each arrow falls
    // back by one step to where its neighbour was, and as they all look alike the jump can't be
    // seen.
    scrollPhaseValue = std::fmod(scrollPhaseValue + seconds * arrowScrollVelocity, 1.0f);
    PlaceArrows();
  }

  // They fade in at one end of the belt and out at the other.
  void PlaceArrows() {
    // With 4 arrows and a phase of 0.5, reach is 2 and the steps are -1.5, -0.5, 0.5 and 1.5, so
    // the arrows stand at -54, -18, 18 and 54.
    const float reach = static_cast<float>(arrows.size()) / 2;
    float step = scrollPhaseValue - reach;
    for (const Ref<SpriteRenderer>& arrow : arrows) {
      arrow->Place().SetLocalPosition({0, 0, (IsScrollingDown() ? -step : step) * arrowStep});
      // Zero at the very end of the belt and full from a third of a step inwards, so an arrow is
      // invisible when it changes ends.
      arrow->SetAlpha(std::min(1.0f, (reach - std::abs(step)) * 3));
      ++step;
    }
  }

  void Roll(bool downwards) {
    const CardRank next = downwards ? GetPredecessor(lastRank) : GetSuccessor(lastRank);
    // The rank moves on when the roll is queued, not when it is played. Two quick triggers on a 7
    // that counts down thus queue 7 to 6 and then 6 to 5.
    const CardRank before = std::exchange(lastRank, next);
    // The routine neither sets the final face nor hides the rolling rank, and its last frame may
    // fall short of the curve's end. ShowRank does the rest.
    EnqueueAnimation(ScrollRoutine(before, next, downwards), [this, next] { ShowRank(next); });
  }

  base::Routine ScrollRoutine(CardRank from, CardRank to, bool downwards) {
    // Away from the tableau there is no belt to roll on, so the routine ends without sound or
    // movement.
    if (!IsOnTableau()) co_return;
    AudioEvents::ConveyorBeltMoves.Trigger();
    // An offset of 0 shows the upper face and 1 the lower. From 7 down to 6, the 6 is the upper
    // one and the offset falls from 1 to 0, so it comes in from above; upwards the new rank is the
    // lower one and the offset rises.
    const Ref<Sprite> upper = FaceOf(downwards ? to : from);
    const Ref<Sprite> lower = FaceOf(downwards ? from : to);
    for (float elapsed = 0; elapsed <= curve.End(); elapsed += Time::Delta()) {
      Rest::Disturb();
      rollingRank->Show(upper, lower, downwards ? 1 - curve.At(elapsed) : curve.At(elapsed));
      co_yield base::nextFrame;
    }
  }

  void ShowRank(CardRank rank) {
    View().ShowFace({rank, Card()->Suit()});
    rollingRank->Hide();
  }

  Ref<Sprite> FaceOf(CardRank rank) const { return board::CardFaces::Of({rank, Card()->Suit()}, {.suitWidth = 0}); }
  bool IsScrollingDown() const { return Card()->ConveyorType() == ConveyorType::RankDown; }
  std::string WithDirection(const std::string& key) const {
    // The pattern is known only at run time, so fmt can't check it while compiling and has to be
    // told so.
    return fmt::format(fmt::runtime(key), IsScrollingDown() ? "Down" : "Up");
  }

  Ref<SceneObject> belt;
  std::vector<Ref<SpriteRenderer>> arrows;
  Ref<RollingRank> rollingRank;
  // The share of a roll, over seconds.
  Curve curve;

  // Where the last queued roll ends.
  CardRank lastRank{};
  float scrollPhaseValue = 0.5f;
};

DESCRIBE(ConveyorBlockerCardController) {
  type.From<BlockerCardController>().FIELD(belt).FIELD(arrows).FIELD(rollingRank).FIELD(curve);
}
COMPONENT(ConveyorBlockerCardController);

}  // namespace special_cards
