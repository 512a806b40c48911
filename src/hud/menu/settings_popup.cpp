/*
 * Runs the settings popup and the button that opens it. On creation the rows are wired to their
 * services, optional ones being switched off when theirs is absent, and on enabling the panel is
 * sized to the rows that remain. Volumes go from switch to slider to audio service, and the last
 * audible value of a channel is kept outside the popup, so that it survives closing. The opening
 * button hides the rest of the UI and the popup's closing shows it again.
 */
#include "hud/menu/settings_popup.h"

#include <algorithm>
#include <map>

#include "audio/middleware_audio_service.h"
#include "contracts/audio/audio_events.h"
#include "contracts/audio/audio_service.h"
#include "contracts/device/haptics_events.h"
#include "contracts/hud/destinations.h"
#include "contracts/hud/ui_visibility_events.h"
#include "contracts/player_data/application_settings.h"
#include "contracts/session/control_events.h"
#include "engine/canvas/layout.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/loop.h"
#include "engine/core/registry.h"
#include "engine/core/time.h"
#include "engine/templates/template.h"
#include "engine/widgets/button.h"
#include "engine/widgets/label.h"
#include "framework/logging.h"
#include "hud/menu/settings_button.h"
#include "hud/menu/volume_slider.h"
#include "rules/events/simulator_events.h"
#include "scenes/scene_manager.h"
#include "telemetry/gui_tracking.h"
#include "ui/controls/input_blocker.h"
#include "ui/localization/localization.h"
#include "ui/tooltips/tooltip.h"

namespace hud {

using namespace engine;
using namespace telemetry;
using Audio = audio::IOstrelAudioService;
using framework::Log;

// Member pointers let one SetUpVolume serve music, effects and voice. Handlers hold a channel by
// reference and the remembered volumes are keyed by its address, so a channel has to be a lasting
// object; a copy would find nothing remembered.
struct VolumeChannel {
  float (Audio::*volume)() const;
  void (Audio::*setVolume)(float);
  void (*track)(ITrackingService&, GuiPlace, GuiElement, float);
  GuiElement on;
  GuiElement off;
};

namespace {

constexpr VolumeChannel music{&Audio::MusicVolume, &Audio::SetMusicVolume, TrackMusicSliderChanged,
                              GuiElement::MusicOnButton, GuiElement::MusicOffButton};
constexpr VolumeChannel effects{&Audio::SoundFxVolume, &Audio::SetSoundFxVolume, TrackSoundFXSliderChanged,
                                GuiElement::SoundOnButton, GuiElement::SoundOffButton};
constexpr VolumeChannel voice{&Audio::VoVolume, &Audio::SetVoVolume, TrackVoSliderChanged,
                              GuiElement::VoiceOverOnButton, GuiElement::VoiceOverOffButton};

// A slider at 0.015 sets the service to 0, one at exactly 0.02 still sets 0.02.
constexpr float cutoffToZeroValue = 0.02f;
constexpr float heightAroundRows = 270;
constexpr std::string_view trackSuffix = "_PLAY";

// What a switch turns on again. A game that was silent when it ended starts from the usual volume.
std::map<const VolumeChannel*, float> lastHeardVolumes;
const engine::ResetHook forgetVolumes([] { lastHeardVolumes.clear(); });

float VolumeOf(const VolumeChannel& channel) {
  return (Services::Audio().*channel.volume)();
}

// Zero never replaces a remembered volume. Called on setup and on release but not during a drag:
// pulling from 0.7 down to 0 may pass 0.02 on the way, yet 0.7 is what the switch brings back.
void RememberIfHeard(const VolumeChannel& channel) {
  if (const float volume = VolumeOf(channel); volume > 0) lastHeardVolumes[&channel] = volume;
}

float LastHeardVolume(const VolumeChannel& channel) {
  const auto last = lastHeardVolumes.find(&channel);
  return last != lastHeardVolumes.end() ? last->second : audio::AudioServiceUserData::DefaultVolume;
}

template <class Service>
bool Has() {
  return Services::TryGetService<Service>() != nullptr;
}

bool IsInLevel() {
  return Has<scenes::OSceneManager>() && scenes::OSceneManager::GetCurrentScene() == scenes::OstrelScene::Core;
}

}  // namespace

DESCRIBE(SettingsPopup) {
  type.From<ui::InternetDependentPopup>().FIELD(panel).FIELD(rows).FIELD(hapticsRow).FIELD(featureButtons);
  type.FIELD(nameRow).FIELD(playerNameButton).FIELD(playerNameText);
  type.FIELD(musicToggle).FIELD(soundFxToggle).FIELD(voToggle).FIELD(musicSlider).FIELD(soundFxSlider).FIELD(voSlider);
  type.FIELD(backButton).FIELD(forwardButton).FIELD(trackName).FIELD(loopToggle).FIELD(hapticsToggle);
  type.FIELD(forumButton).FIELD(helpButton).FIELD(accountButton).FIELD(rtbfButton);
}
COMPONENT(SettingsPopup);

Ref<SettingsPopup> SettingsPopup::Open() {
  return ui::PopupManager::Instance().Open<SettingsPopup>(ui::PopupSettings::Default().WithAutoCloseOnBackground());
}

GuiPlace SettingsPopup::TrackingPlace() {
  return IsInLevel() ? GuiPlace::SettingsInGamePopup : GuiPlace::SettingsPopup;
}

void SettingsPopup::OnCreated() {
  SetUpVolume(music, *musicToggle, *musicSlider);
  SetUpVolume(effects, *soundFxToggle, *soundFxSlider);
  SetUpVolume(voice, *voToggle, *voSlider);
  SetUpTracks();
  SetUpHaptics();
  SetUpName();
  SetUpHelp();
  AddFeatureButtons();
  accountButton->Owner().SetActive(Has<IAccountEntrance>());
  OnClick(accountButton, [this] { OnAccountPressed(); });
}

void SettingsPopup::AddFeatureButtons() {
  for (const SettingsButton* button : SettingsButton::All()) {
    engine::Guarded([&] { engine::Instantiate(Load<engine::SceneObject>(button->templet), featureButtons); });
  }
  // Counts the children built, not the buttons registered, so the row vanishes whenever it would
  // be blank.
  featureButtons->SetActive(!featureButtons->Children().empty());
}

void SettingsPopup::OnEnabled() {
  // The layout has to be rebuilt before its height is read, as rows may have been switched off.
  // Rows 600 high then give a panel of 870; the width stays.
  LayoutGroup::RebuildBelow(rows->Owner());
  panel->SetSize({panel->Size().x, rows->Size().y + heightAroundRows});
  Services::EventBus().Publish(session::SettingsPopupEnabledEvent{true});
}

void SettingsPopup::OnDisabled() {
  if (Has<Audio>()) Services::EventBus().Publish(session::SettingsPopupEnabledEvent{false});
}

void SettingsPopup::OnClosing(bool /*isCloseButtonClicked*/) {
  // Answers the HideUIEvent that SettingsButtonView publishes before opening the popup.
  Services::EventBus().Publish(ShowUIEvent{});
  TrackSceneSpecificGuiInteraction(Services::Tracking(), TrackingPlace(), GuiElement::CloseButton);
  // A slider may still be held when the popup closes; for the others the call does nothing.
  for (const Ref<VolumeSlider>& slider : {musicSlider, soundFxSlider, voSlider}) slider->EndSoundLoop();
}

void SettingsPopup::SetUpVolume(const VolumeChannel& channel, Toggle& toggle, VolumeSlider& slider) {
  RememberIfHeard(channel);
  const float volume = VolumeOf(channel);
  toggle.Set(volume > 0, false);
  slider.SetValue(volume, false);
  Own(slider.Changed.Subscribe([&channel, &toggle](float value) {
    const bool isHeard = value >= cutoffToZeroValue;
    (Services::Audio().*channel.setVolume)(isHeard ? value : 0);
    // Set quietly, or the switch's own handler would throw the slider back to the last heard
    // volume in mid-drag.
    if (isHeard) toggle.Set(true, false);
  }));
  Own(toggle.Changed.Subscribe([&channel, &slider](bool isOn) {
    slider.SetInteractable(isOn);
    // The slider's Changed handler carries this value to the audio service, so saving comes after
    // it. Switching off sends 0, switching on the last heard volume.
    slider.SetValue(isOn ? LastHeardVolume(channel) : 0);
    Services::Audio().SaveAudioSettings();
  }));
  Own(slider.Released.Subscribe([&channel] {
    RememberIfHeard(channel);
    Services::Audio().SaveAudioSettings();
    // Read back from the service, after the cutoff: a slider let go at 0.01 is reported as 0,
    // under the channel's off element.
    const float chosen = VolumeOf(channel);
    channel.track(Services::Tracking(), TrackingPlace(), chosen < cutoffToZeroValue ? channel.off : channel.on, chosen);
  }));
}

void SettingsPopup::SetUpTracks() {
  const auto play = [this](audio::MusicTrackSelect track) {
    // A newly chosen track starts unlooped. The name is shown last because it is read from what is
    // playing.
    SetLooping(false);
    Services::Audio().PlayTrack(track);
    ShowTrackName();
  };
  OnClick(forwardButton, [play] { play(audio::MusicTrackSelect::Next); });
  OnClick(backButton, [play] { play(audio::MusicTrackSelect::Previous); });
  Own(loopToggle->Changed.Subscribe([this](bool loops) { SetLooping(loops); }));
  SetLooping(Services::Audio().LoopCurrentTrack());
  ShowTrackName();
}

void SettingsPopup::SetLooping(bool loops) {
  // Compared before the service is told, so the sound marks a real change only; the call in
  // SetUpTracks passes the service's own value and stays silent.
  if (loops != Services::Audio().LoopCurrentTrack()) audio::AudioEvents::LoopButtonOnOff.Trigger();
  loopToggle->Set(loops, false);
  Services::Audio().SetLoopCurrentTrack(loops);
}

void SettingsPopup::ShowTrackName() {
  std::string name = Services::Audio().CurrentlyPlaying().startEvent.Name();
  // The suffix goes first, while its underscore is still there: ROZAZ_HOUR_PLAY becomes
  // ROZAZ_HOUR, then ROZAZ HOUR, and is shown as LANTERN HOUR.
  if (name.ends_with(trackSuffix)) name.resize(name.size() - trackSuffix.size());
  std::ranges::replace(name, '_', ' ');
  // No player knows the word in that event's name.
  trackName->SetText(name == "ROZAZ HOUR" ? "LANTERN HOUR" : name);
}

void SettingsPopup::SetUpHaptics() {
  auto* haptics = Services::TryGetService<IHapticsSwitch>();
  hapticsRow->SetActive(haptics != nullptr);
  if (!haptics) return;
  hapticsToggle->Set(haptics->Enabled(), false);
  Own(hapticsToggle->Changed.Subscribe([haptics](bool isOn) {
    if (isOn == haptics->Enabled()) return;
    haptics->SetEnabled(isOn);
    audio::AudioEvents::LoopButtonOnOff.Trigger();
    // Asked for after the switch, so the new setting already applies to it.
    device::HapticsEvents::Light.Trigger();
  }));
}

void SettingsPopup::SetUpName() {
  nameRow->SetActive(Has<IPlayerNameEditor>());
  if (!nameRow->IsActive()) return;
  ShowPlayerName();
  OnClick(playerNameButton, [this] {
    // The editor may answer after the popup has gone, hence a Ref that is tested instead of a bare
    // this.
    Services::GetService<IPlayerNameEditor>().EditPlayerName([self = Ref(this)] {
      if (self) self->ShowPlayerName();
    });
  });
}

void SettingsPopup::ShowPlayerName() {
  const std::string name = Services::GetService<IPlayerNameEditor>().GetPlayerName();
  playerNameText->SetText(name.empty() ? ui::Localization::Get("General.Player.Nameless").Value : name);
}

void SettingsPopup::SetUpHelp() {
  auto* pages = Services::TryGetService<IHelpPages>();
  // The click handlers below use pages unchecked and rely on these buttons being switched off when
  // there are none.
  for (const Ref<Button>& button : {helpButton, rtbfButton}) button->Owner().SetActive(pages != nullptr);
  forumButton->Owner().SetActive(pages && pages->HasCommunity());
  OnClick(helpButton, [this, pages] {
    Log::Info("[SettingsPopup] Help button pressed");
    pages->ShowMainPage(LockUntilCalled(helpButton));
  });
  OnClick(forumButton, [pages] {
    Log::Info("[SettingsPopup] Forum button pressed");
    pages->ShowCommunity();
  });
  OnClick(rtbfButton, [this, pages] {
    Log::Info("[SettingsPopup] RTBF button pressed");
    pages->TriggerRTBF(LockUntilCalled(rtbfButton));
  });
}

// Locks the button at once, while the argument is being built and so before the page is asked for,
// and returns the function that unlocks it. Until that is called the button stays locked; the Ref
// is tested because the button may be gone by then.
std::function<void()> SettingsPopup::LockUntilCalled(const Ref<Button>& button) {
  button->SetInteractable(false);
  return [button] {
    if (button) button->SetInteractable(true);
  };
}

void SettingsPopup::OnAccountPressed() {
  if (!IsInLevel()) {
    Start(OpenAccountOnceSynced());
    return;
  }
  ShowAccountTooltip("AccountDisabled", "General.Tooltip.AccountDisabled.Title",
                     "General.Tooltip.AccountDisabled.Desc");
}

// What has not been sent would be lost with a change of account.
base::Routine SettingsPopup::OpenAccountOnceSynced() {
  IAccountEntrance& account = Services::GetService<IAccountEntrance>();
  // The blocker lives as long as the routine and ends with it on either way out.
  const ui::InputBlocker blocker;
  // Real time, in seconds: begun at 100 with a timeout of 10, the wait is given up in the first
  // frame at or past 110, or ends sooner once nothing is left to send.
  const float deadline =
      Time::RealNow() + static_cast<float>(Settings::Application().SendToBackendWorkerTimeoutInSeconds);
  while (account.IsAnythingDirty() && Time::RealNow() < deadline) co_yield base::nextFrame;
  // The loop ends for two reasons, so the state is asked once more; only unsent data counts as
  // failure, not a passed deadline.
  if (account.IsAnythingDirty()) {
    ShowAccountTooltip("AccountNotAvailable", "General.NoInternet.Title", "General.NoInternet.Description");
    co_return;
  }
  Log::Info(std::string("[SettingsPopup] Account button — ") +
            (account.IsStrongAccount() ? "logging out" : "logging in"));
  account.ShowAccount();
  Close();
}

void SettingsPopup::ShowAccountTooltip(std::string_view source, std::string_view title, std::string_view description) {
  ui::TooltipBuilder(accountButton->Place().Position())
      .AsInfo()
      .WithClickSource(source)
      .WithTitle(title)
      .WithDescription(description)
      .Show();
}

DESCRIBE(SettingsButtonView) {
  type.FIELD(button);
}
COMPONENT(SettingsButtonView);

void SettingsButtonView::OnCreated() {
  OnClick(button, [this] { OnPressed(); });
  using StateChanged = rules::SimulatorStateChangedEvent;
  Own(Services::EventBus().Listen<StateChanged>([this](const StateChanged& event) {
    // A win hides the button only inside a level, and nothing in this class shows it again.
    if (event.NewState == rules::SimulatorState::Won && IsInLevel()) Owner().SetActive(false);
  }));
}

void SettingsButtonView::OnPressed() {
  ITrackingService& tracking = Services::Tracking();
  if (IsInLevel()) {
    TrackCoreGuiInteraction(tracking, GuiPlace::CoreScreen, GuiElement::SettingsButton);
  } else {
    TrackMetaGuiInteraction(tracking, GuiPlace::MetaScreen, GuiElement::SettingsButton);
  }
  Services::EventBus().Publish(HideUIEvent{});
  SettingsPopup::Open();
  TrackSceneSpecificGuiShown(tracking, SettingsPopup::TrackingPlace());
}

void SettingsButtonView::ActivateTooltip() {
  ui::TooltipBuilder(Place().Position())
      .AsWaitForCoins()
      .WithClickSource("WaitForCoins")
      .WithDescription("General.Tooltip.MusicTracker.Desc")
      .WithOrientation(ui::ToolTipOrientation::Horizontal)
      .Show();
}

}  // namespace hud
