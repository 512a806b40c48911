/*
 * Shows the on-fire event beside the play popup, and its rules in a popup of their own. Init binds
 * the widget to a service and builds the slots once, then TrySetOnFire picks state, look and sound
 * for the chosen stake, so Init has to come first. What is shown follows from the service's stage,
 * the stage before and the stake. The text table supplies wording that depends on the settings.
 */
#include "features/on_fire/on_fire_views.h"

#include <algorithm>

#include "contracts/audio/audio_event_id.h"
#include "engine/animation/animator.h"
#include "engine/animation/tween.h"
#include "engine/core/registry.h"
#include "engine/widgets/button.h"
#include "engine/widgets/image.h"
#include "features/on_fire/on_fire_service.h"
#include "features/stake/betup_settings.h"
#include "kit/text_table.h"
#include "kit/views/time_tag.h"
#include "ui/controls/state_root.h"
#include "ui/localization/localization.h"

namespace on_fire {
namespace {

using engine::Ref;

constexpr int32_t largestBag = 5;
constexpr float newSlotDelay = 0.6f;
// With the delay, a new slot starts to grow at 0.6 seconds and has its full size at 0.95.
constexpr float newSlotSeconds = 0.35f;
constexpr audio::AudioCue fireStarts{"PLAY_OF_PLASMA"};
constexpr audio::AudioCue fireStops{"STOP_OF_PLASMA"};

std::string WithTheStake(std::string_view key) {
  return ui::Localization::Get(key).WithReplacedPlaceholders(Settings::OnFire().requiredBetupMultiplier);
}

// Entries that need the required stake are functions, so the settings are read when a text is made
// and not when this static is constructed.
const kit::TextTable texts("OnFire",
                           {
                               {"Active", "Meta.OnFire.Active"},
                               {"Unlit", "Meta.OnFire.Unlit"},
                               {"Paused", "Meta.OnFire.Paused"},
                               {"BetupRequired", [] { return WithTheStake("Meta.OnFire.BetupRequired"); }},
                               {"AtRisk", [] { return WithTheStake("Meta.OnFire.AtRisk"); }},
                               {"Stake",
                                [] { return "x" + std::to_string(Settings::OnFire().requiredBetupMultiplier); }},
                               {"HowToStart", [] { return WithTheStake("Meta.OnFire.Info.Text1"); }},
                           });

OnFireViewState StateFor(const IOnFireService& onFire, int32_t multiplier) {
  // The order matters: a pause hides any stake. After that, with 2 required, a stake of 2 is
  // Active, and a stake of 1 is AtRisk at stage 3 but BetupRequired at stage 0.
  if (onFire.Paused()) return OnFireViewState::Paused;
  if (multiplier >= Settings::OnFire().requiredBetupMultiplier) return OnFireViewState::Active;
  return onFire.Stage() > 0 ? OnFireViewState::AtRisk : OnFireViewState::BetupRequired;
}

// At the right stake, but before the first win, there is only a little flame.
std::string LookOf(OnFireViewState state, int32_t stage) {
  return state == OnFireViewState::Active && stage == 0 ? "Unlit" : base::TextOf(state);
}

}  // namespace

std::string BagPictureOf(int32_t stage) {
  // Stage 3 gives sweet-bag-3 and stage 8 gives sweet-bag-5. A negative stage gives sweet-bag-0,
  // so the name always belongs to the range 0 to 5.
  return "sweet-bag-" + std::to_string(std::clamp(stage, 0, largestBag));
}

DESCRIBE(OnFirePrePlayLevelPopupWidget) {
  type.FIELD(content).FIELD(stateRoot).FIELD(animator).FIELD(bag).FIELD(slotTemplate).FIELD(timeTag).FIELD(infoButton);
}
COMPONENT(OnFirePrePlayLevelPopupWidget);

void OnFirePrePlayLevelPopupWidget::Init(const IOnFireService& service, int32_t stageBefore) {
  // Only the address is kept, here and in the time tag's function below, so the service must
  // outlive the widget. It is set first because OnFireEnabled needs it.
  onFire = &service;
  content->SetActive(OnFireEnabled());
  if (!OnFireEnabled()) return;
  bag->SetSprite(Load<engine::Sprite>(BagPictureOf(service.Stage())));
  FillSlots(stageBefore);
  timeTag->Follow([&service] { return service.Remaining(); });
  OnClick(infoButton, [this] { OpenInfo(); });
  // From stage 2 to 3 plays Grow and from 2 to 0 plays GoOut. With no change the animator is left
  // alone.
  if (service.Stage() != stageBefore) animator->Play(service.Stage() > stageBefore ? "Grow" : "GoOut");
}

bool OnFirePrePlayLevelPopupWidget::OnFireEnabled() const {
  // The null check comes first, so this may be asked before Init and then says no.
  return onFire && onFire->Unlocked() && Settings::OnFire().enabled && Settings::Betup().enabled;
}

void OnFirePrePlayLevelPopupWidget::FillSlots(int32_t stageBefore) {
  // Adds one clone for each stage and removes none, so a second call would add a second row.
  for (int32_t stage = 1; stage <= Settings::OnFire().numberOfStages; ++stage) {
    const Ref<engine::SceneObject> slot = slotTemplate->Clone(slotTemplate->Parent());
    slot->SetActive(true);
    const Ref<engine::SceneObject> fill = slot->Child("Fill");
    fill->SetActive(stage <= onFire->Stage());
    // Slots up to the old stage stand at full size at once. With 5 stages, 2 before and 3 now,
    // slots 1 and 2 are simply full and 3 pops in. Slots 4 and 5 are scaled too, but their fill is
    // inactive.
    if (stage <= stageBefore) continue;
    fill->Place().SetLocalScale(0);
    engine::Tweens::Scale(fill->Place(), 1, newSlotSeconds).Ease(engine::Easing::OutBack).Delay(newSlotDelay);
  }
}

void OnFirePrePlayLevelPopupWidget::TrySetOnFire(int32_t multiplier) {
  if (!OnFireEnabled()) return;
  state = StateFor(*onFire, multiplier);
  stateRoot->SetState(LookOf(state, onFire->Stage()));
  // Stops before it starts, so that going from one sufficient stake to another leaves one fire
  // sound running and not two. In the other states the stop is all that is needed.
  fireStops.Trigger();
  if (state == OnFireViewState::Active) fireStarts.Trigger();
}

void OnFirePrePlayLevelPopupWidget::OnUpdate(float /*seconds*/) {
  // Asked again on each update, because the event can lock while the popup is open.
  content->SetActive(OnFireEnabled());
}

void OnFirePrePlayLevelPopupWidget::OnDisabled() {
  // The fire would otherwise burn on after the widget is gone. In the other states TrySetOnFire
  // has already stopped it.
  if (state == OnFireViewState::Active) fireStops.Trigger();
}

void OnFirePrePlayLevelPopupWidget::OpenInfo() {
  // The pointer is set by now, as the button gets its handler in Init, after the check.
  TrackOnFireGuiInteraction(Services::Tracking(), GuiPlace::PlayPopup, GuiElement::OnFireInfoButton,
                            onFire->Standing());
  OnFireInfoPopup::Open();
}

DESCRIBE(OnFireInfoPopup) {
  type.From<InfoPopup>();
}
COMPONENT(OnFireInfoPopup);

Ref<OnFireInfoPopup> OnFireInfoPopup::Open() {
  return ui::PopupManager::Instance().Open<OnFireInfoPopup>(ui::PopupSettings::Default().WithNoAnimateOut());
}

base::OptionalText OnFireInfoPopup::TrackingDetails() const {
  // The popup is opened without a service of its own, so it asks the global one when the details
  // are needed.
  return OnFireTrackingDetails(Services::OnFire().Standing());
}

}  // namespace on_fire
