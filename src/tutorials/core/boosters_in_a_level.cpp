// The wildcard and the lollipop hammer.

#include "contracts/audio/audio_events.h"
#include "contracts/session/control_events.h"
#include "economy/grants/grant_services.h"
#include "engine/animation/tween.h"
#include "hud/buttons/booster_buttons.h"
#include "hud/hints/idle_hints.h"
#include "hud/spots/mat_lollipop_controller.h"
#include "hud/spots/mat_wildcard_controller.h"
#include "rules/cards/lollipop_card.h"
#include "rules/cards/wildcard.h"
#include "rules/special/lock_and_key/lock_and_key_cards.h"
#include "tutorials/core_tutorial.h"

namespace tutorials {
namespace {

using base::Routine;
using engine::Ref;
using rules::ItemType;
namespace FunnelSteps = telemetry::FunnelSteps;

// How many of its booster each of the two lessons gives.
constexpr int32_t gift = 3;

// Keeps the wildcard out of sight until an ace lies on the discard pile, then gives the boosters,
// brings the card in and has it played and covered. Dispose brings it in as well, for a lesson
// that ends before that point.
class Level7CoreWildcardTutorial final : public CoreTutorial {
  Routine Flow() override {
    spot = Mat().Find<hud::MatWildcardController>();
    badge = engine::SceneObject::FindFirst<hud::CoreUIWildcardButtonView>(engine::Which::All);
    // Leaves before anything is hidden, so BringInTheWildcard has nothing to undo later.
    if (!spot || !badge || !Simulator().LevelData().IsWildcardAllowed()) co_return;
    // Done before the wait, so that the wildcard is already gone when play begins.
    HideTheWildcard();
    co_yield WaitForTheGameToStart();
    FunnelSteps::Level7GameStarted.Track();
    Locks().ShutStock(true);
    co_yield base::Until([this] { return CardInDiscardPileHasRank(rules::CardRank::A); });

    // First, so that its badge shows the gift and no price.
    AddBoosterAmount(ItemType::WildCard, gift, [this] { MarkAsCompleted(); });
    BringInTheWildcard();
    audio::AudioEvents::FirstWildcardReadyToBePlayedEvent.Trigger();
    co_yield ExplainTheWildcard();
    Locks().ShutStock(false);
    co_yield WaitForTheWinWithUndoContextualChecks();
  }

  // It has been in its slot since the first card.
  void HideTheWildcard() {
    isHidden = true;
    badge->Owner().SetActive(false);
    spot->EnableContainer(false);
  }

  void BringInTheWildcard() {
    // Both Flow and Dispose call this, and the exchange lets only the first call after hiding go
    // on. The spot is checked again because the board may be gone by the time of Dispose.
    if (!std::exchange(isHidden, false) || !spot) return;
    badge->Owner().SetActive(true);
    spot->EnableContainer(true);
    const Ref<board::CardController> card = spot->CurrentCard();
    if (!card) return;
    // A tween still running on the card could move it away again from the position set next.
    engine::Tweens::KillOf(card->Place());
    card->Place().SetPosition(spot->TargetPosition());
    card->SetMatLayer(0);
    card->PlayAnimation(board::CardAnimationId::CardIntro);
    Services::EventBus().Publish(session::WildCardInPlaceEvent{});
  }

  Routine ExplainTheWildcard() {
    const Ref<board::CardController> card = spot->CurrentCard();
    board::CardHighlight glow(card);
    glow.Highlight();
    FunnelSteps::Level7WildcardExplanationShown.Track();
    // Two waits follow each other: this one ends when a wildcard tops the discard pile, the next
    // when it no longer does.
    const std::function<bool()> isPlayed = [this] { return CardInDiscardPileIsWildcard(); };
    co_yield Say("Tutorials.Gameplay.FishForStreak", NextToHost).At(Only(Location::WildcardSpot)).Until(isPlayed);
    FunnelSteps::Level7WildcardExplanationHidden.Track();

    const std::function<bool()> isUsed = [this] { return !CardInDiscardPileIsWildcard(); };
    // Only a jack of hearts that lies on top is pointed at. Without one there is no pointer, and
    // the wait below stands alone.
    if (const auto jack = FirstOnTop<rules::IRegularCard>(&IsTheJackOfHearts)) {
      co_yield Point().At(Card(jack)).Until(isUsed);
    }
    co_yield base::Until(isUsed);
  }

  static bool IsTheJackOfHearts(const rules::IRegularCard& card) {
    return card.Rank() == rules::CardRank::J && card.Suit() == rules::CardSuit::Hearts;
  }
  bool CardInDiscardPileIsWildcard() const { return rules::Is<rules::Wildcard>(LastDiscardedCard()); }

  void Dispose() override {
    BringInTheWildcard();
    FunnelSteps::Level7GameEnded.Track();
    Services::PreRegistration().TryTriggerRewardUnlockNotification(ItemType::WildCard);
  }

  Ref<hud::MatWildcardController> spot;
  Ref<hud::CoreUIWildcardButtonView> badge;
  // True from HideTheWildcard until the first BringInTheWildcard.
  bool isHidden = false;
};

// Gives the boosters at the start and then explains them in up to four texts. Where the level has
// no place for the lollipop, only the second is shown.
class LollipopIntroductionTutorial final : public CoreTutorial {
  void OnTutorialStarted() override {
    // Completion hangs on the gift's callback, not on the end of Flow, so a player who leaves the
    // level during the texts can still have completed the lesson.
    AddBoosterAmount(ItemType::Lollipop, gift, [this] { MarkAsCompleted(); });
  }

  Routine Flow() override {
    co_yield WaitForTheGameToStart();
    SwitchOffTheIdleHint();
    // Null when the level forbids lollipops or the mat has no such controller. The steps that need
    // the spot are then left out.
    const auto spot = Simulator().LevelData().IsLollipopAllowed() ? Mat().Find<hud::MatLollipopController>() : nullptr;
    if (spot) {
      co_yield Say("Tutorials.Gameplay.LollipopHammer1", NextToHost)
          .WithConfirm()
          .At(Place(Location::LollipopSpot))
          .UntilBlockedTap();
    }
    co_yield Say("Tutorials.Gameplay.LollipopHammer2", NextToHost).WithConfirm().UntilBlockedTap();
    if (!spot) co_return;
    const std::function<bool()> isPicked = [this] { return rules::Is<rules::LollipopCard>(LastDiscardedCard()); };
    co_yield Say("Tutorials.Gameplay.LollipopHammer3", NextToHost).At(Only(Location::LollipopSpot)).Until(isPicked);
    co_yield DestroyLock(spot);
  }

  void SwitchOffTheIdleHint() {
    const auto hint = Mat().Find<hud::TableauClearableCardsHint>();
    if (hint) hint->SetActive(false);
    AtTheEnd([hint] {
      // Asked again, since the hint may have been destroyed together with the board in the
      // meantime.
      if (hint) hint->SetActive(true);
    });
  }

  Routine DestroyLock(Ref<hud::MatLollipopController> spot) {
    const auto locks = Simulator().Tableau().GetCardsOfType<rules::LockCard>();
    // Without a lock in the tableau there is nothing to aim at, and the lesson ends with the
    // lollipop picked.
    if (locks.empty()) co_return;
    // Changed only once a lock has been found, and paired with the AtTheEnd below, which sets it
    // back to true.
    spot->AllowEmptyClickUndo = false;
    AtTheEnd([spot] { spot->AllowEmptyClickUndo = true; });
    const rules::CardPtr lock = locks.front();
    // Its key may get there first.
    const std::function<bool()> isGone = [this, lock] { return !Simulator().Tableau().Contains(lock); };
    // Waits for the lock to leave the tableau and not for a use of the lollipop, so either way of
    // removing it ends the text.
    co_yield Say("Tutorials.Gameplay.LollipopHammer4", NextToHost).At(Card(lock)).Until(isGone);
  }
};

const Lesson<Level7CoreWildcardTutorial> wildcard;
const Lesson<LollipopIntroductionTutorial> lollipop;

}  // namespace
}  // namespace tutorials
