/*
 * Teaches the crown cards in three lessons, written as coroutines that wait for the player between
 * steps. The first explains a pack found during a level, the second leads from home to the albums,
 * and the third shows the special album while its event runs. The two home lessons share a base
 * class with the waits and the way to the albums button. They differ in when they count as
 * completed, the second at its start and the third at its end.
 */
#include "features/card_backs/collections/collections_popup.h"
#include "features/crown_cards/albums/albums_popup.h"
#include "features/crown_cards/collections_service.h"
#include "features/crown_cards/collections_tracking.h"
#include "rewards/hand_out/collection_targets.h"
#include "rules/events/view_events.h"
#include "tutorials/core_tutorial.h"
#include "tutorials/meta_tutorial.h"

namespace crown_cards {
namespace {

using base::Routine;
using card_backs::CollectionsPopup;
using telemetry::FunnelSteps::Level28CollectionsHintHidden;
using telemetry::FunnelSteps::Level28CollectionsHintShown;
using telemetry::FunnelSteps::Level29CollectionsTutorialHidden;
using telemetry::FunnelSteps::Level29CollectionsTutorialShown;

class CoreCollectionsTutorial final : public tutorials::CoreTutorial {
  Routine Flow() override {
    co_yield WaitForTheGameToStart();
    // Speaks only once the pack's flight has ended, since the hint points at the counter.
    co_yield engine_support::WaitForEvent<rules::CollectionsPackInGameAnimationFinishedEvent>();
    const auto counter = engine::SceneObject::FindFirst<rewards::AlbumsCollectionTarget>();
    // Without a counter there is nothing to point at, so the lesson ends with neither a hint nor
    // its two funnel steps.
    if (!counter) co_return;
    Level28CollectionsHintShown.Track();
    co_yield Say("Tutorials.Gameplay.DaradEvezs", Right).WithConfirm().At(counter, 2, 4).UntilTap();
    Level28CollectionsHintHidden.Track();
  }
};

// The way to the albums, which both lessons of the home screen show.
class AlbumsTutorial : public tutorials::MetaTutorial {
 protected:
  static constexpr float tileScale = 1.4f;

  void OnTutorialStarted() override { FtueFlags().HasMetaTutorial = LevelWon(); }

  // Checks for popups twice, because one may open during the 1.05 seconds in which input is
  // blocked.
  static Routine WaitForAPause() {
    co_yield WaitForNoPopup();
    co_yield BlockInputFor(1.05f);
    co_yield WaitForNoPopup();
  }

  Routine WaitForTheCollections() {
    co_yield ExpectPopup<CollectionsPopup>();
    // Leaves the popup one more frame before the caller asks it for the albums button.
    co_yield base::nextFrame;
  }

  // Must be called after the popup has opened, as it gives null without one. The flows therefore
  // call it within the step that follows the wait.
  static engine::Ref<engine::Button> AlbumsButton() {
    const auto popup = Popup<CollectionsPopup>();
    return popup ? popup->ButtonOf(card_backs::CollectionKind::Albums) : nullptr;
  }
};

class MetaCollectionsTutorial final : public AlbumsTutorial {
  Routine Flow() override {
    // Comes before the first wait, so a lesson cut off halfway is already marked and the special
    // lesson, which asks for it, is not held up.
    MarkAsCompleted();
    co_yield WaitOutWinCelebration();
    co_yield WaitForAPause();
    Level29CollectionsTutorialShown.Track();
    co_yield ButtonStep("Tutorials.Meta.DaradEvezs", NextToHost, HomeButton(HomePlace::Collections));
    co_yield WaitForTheCollections();
    co_yield ButtonStep("Tutorials.Meta.Albums", NextToHost, AlbumsButton(), tileScale);
    Level29CollectionsTutorialHidden.Track();
  }
};

class MetaSpecialCollectionsTutorial final : public AlbumsTutorial {
 public:
  // Needs the earlier lesson finished, so the player has been shown the way to the albums before.
  static bool ShouldRun() {
    const CollectionsService& albums = Services::CollectionsService();
    return albums.IsUnlocked() && albums.IsSpecialCollectionActive() &&
           Services::Tutorials().HasFinishedTutorial("MetaCollectionsTutorial");
  }

 private:
  static void Track(int32_t step, std::string_view name) {
    base::JsonObjectBuilder details;
    details.Add("tutorial_name", "SpecialCollectionsMetaTutorial").Add("step_id", step).Add("step_name", name);
    TrackShown(telemetry::GuiPlace::MyProfileScreen, details);
  }

  // Takes the first set whose special collection is active. Tiles are named from one, so set 2 is
  // looked up as "Set3"; without the albums popup the result is null.
  static engine::Ref<engine::SceneObject> TheSpecialAlbum() {
    const auto popup = Popup<AlbumsPopup>();
    int32_t set = 0;
    while (set < Albums().GetSetsCount() && !Albums().IsSpecialCollectionSetActive(set)) ++set;
    return popup ? popup->Owner().Find("Set" + std::to_string(set + 1)) : nullptr;
  }

  Routine Flow() override {
    co_yield WaitForAPause();
    Track(1, "Special Collection Tutorial widget");
    // The host is pointed at the button and the step ends with a click on it, which opens the
    // popup awaited next.
    co_yield Say("Tutorials.Meta.Albums.ZozuZozav2", NextToHost)
        .Reskinned()
        .At(HomeButton(HomePlace::Collections))
        .UntilClick();
    co_yield WaitForTheCollections();
    // A tap beside the tile would leave the lesson, and with it the action queue, waiting for the albums.
    co_yield Say("Tutorials.Meta.Albums", NextToHost).Reskinned().At(AlbumsButton(), tileScale).UntilClick();
    // The tile of the special album can be found only once this popup is there, so both later
    // hints depend on this wait.
    co_yield ExpectPopup<AlbumsPopup>();
    Track(2, "Special Collection Tutorial opened collection 1");
    co_yield Say("Tutorials.Meta.Albums.ZozuZozav4", Right)
        .Naming(TheSpecialAlbum())
        .WithConfirm()
        .Reskinned()
        .UntilBlockedTap();
    Track(3, "Special Collection Tutorial opened collection 2");
    co_yield Say("Tutorials.Meta.Albums.ZozuZozav5", Left)
        .Naming(TheSpecialAlbum())
        .WithConfirm()
        .Reskinned()
        .UntilBlockedTap();
    // Marked only after the last hint, so leaving earlier does not count as having finished.
    MarkAsCompleted();
  }
};

// One object for each lesson, which the tutorials know by class name, as ShouldRun does when it
// asks for "MetaCollectionsTutorial".
const tutorials::Lesson<CoreCollectionsTutorial> inTheLevel;
const tutorials::Lesson<MetaCollectionsTutorial> albums;
const tutorials::Lesson<MetaSpecialCollectionsTutorial> specialSet;

}  // namespace
}  // namespace crown_cards
