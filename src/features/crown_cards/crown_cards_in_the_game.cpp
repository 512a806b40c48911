/*
 * Connects the crown cards to the game: registers their services and lets the home screen react
 * when an opening or the albums take it over. The start event plays a sound and may clear the home
 * buttons away; the end event plays the opposite sound and lets go of them. The hold on the
 * buttons lives in one subscription, which several events reset.
 */
#include "contracts/audio/audio_events.h"
#include "economy/settings/economy_settings.h"
#include "features/crown_cards/collections_reward_service.h"
#include "features/crown_cards/collections_service.h"
#include "features/crown_cards/level/pack_in_level.h"
#include "framework/context/registration.h"
#include "framework/disposables.h"
#include "kit/home/home_feature.h"

namespace crown_cards {
namespace {

// The home screen's answer when the albums or an opening take the screen over. Those keep touches away themselves.
class CollectionsMetaPopupController final : public virtual base::Object, public kit::HomeFeature {
 public:
  explicit CollectionsMetaPopupController(framework::IEventBus& bus) : HomeFeature(kit::HomePlace::Collections) {
    subscriptions += bus.Listen<&CollectionsMetaPopupController::OnTaken>(this);
    subscriptions += bus.Listen<&CollectionsMetaPopupController::OnGivenBack>(this);
    // The area carousel ends the hold as well, without waiting for the end event.
    subscriptions += bus.Listen<kit::OpenAreaCarouselEvent>([this] { clearedButtons = {}; });
  }

 private:
  void OnHomeShown(Home /*home*/) override { clearedButtons = {}; }

  void OnTaken(const StartCollectionPackAnimation& event) {
    const Home home = kit::HomeScreen::Current();
    // With no home screen, as during a level, there is neither a sound nor a button to clear.
    if (!home) return;
    audio::AudioEvents::PostcardMenuExtends.Trigger();
    if (event.PlayMetaAnimation) clearedButtons = home->ClearButtonsAway();
  }

  void OnGivenBack(const EndCollectionPackAnimation& /*event*/) {
    if (kit::HomeScreen::Current()) audio::AudioEvents::PostcardMenuDetracts.Trigger();
    // Stands outside the check for a home screen, so the hold is dropped even if home has gone in
    // the meantime.
    clearedButtons = {};
  }

  base::Subscription clearedButtons;
  // Declared last and so destroyed first, while clearedButtons, which the handlers write to, still
  // exists.
  framework::CompositeDisposable subscriptions;
};

const framework::ServiceGroup services("crown_cards", [](framework::Registration& game) {
  // The service gets its two saved records, the settings and the bus from here rather than looking
  // them up.
  game.Add<CollectionsService>(game.Saved<CollectionsUserData>(), game.Saved<CollectionsDrawnPacksData>(),
                               Settings::Economy(), Settings::DaradEvezsSpecialEvent(), game.bus);
  game.Add<CollectionsRewardService>(game.bus);
  game.Add<PackInLevel>();
  game.Add<CollectionsMetaPopupController>(game.bus);
});

}  // namespace
}  // namespace crown_cards
