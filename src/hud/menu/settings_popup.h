#pragma once

#include "telemetry/gui_ids_fwd.h"
#include "ui/popups/internet_dependent.h"

namespace engine {
class Label;
class Toggle;
class UiTransform;
}  // namespace engine

namespace hud {

class VolumeSlider;
struct VolumeChannel;

// Volumes, the music's track, the player's name, and the ways to the account and to help. What has no service behind it
// (contracts/hud/destinations.h) is left out, and the panel is as high as the rest.
class SettingsPopup final : public ui::InternetDependentPopup {
 public:
  static void Describe(base::Describing<SettingsPopup>& type);

  static engine::Ref<SettingsPopup> Open();
  static telemetry::GuiPlace TrackingPlace();

 private:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnClosing(bool isCloseButtonClicked) override;

  void SetUpVolume(const VolumeChannel& channel, engine::Toggle& toggle, VolumeSlider& slider);
  void SetUpTracks();
  void SetUpHaptics();
  void SetUpName();
  void SetUpHelp();
  void AddFeatureButtons();
  void SetLooping(bool loops);
  void ShowTrackName();
  void ShowPlayerName();
  std::function<void()> LockUntilCalled(const engine::Ref<engine::Button>& button);
  void OnAccountPressed();
  base::Routine OpenAccountOnceSynced();
  void ShowAccountTooltip(std::string_view source, std::string_view title, std::string_view description);

  engine::Ref<engine::UiTransform> panel;
  engine::Ref<engine::UiTransform> rows;
  engine::Ref<engine::SceneObject> nameRow;
  engine::Ref<engine::Button> playerNameButton;
  engine::Ref<engine::Label> playerNameText;
  engine::Ref<engine::Toggle> musicToggle;
  engine::Ref<engine::Toggle> soundFxToggle;
  engine::Ref<engine::Toggle> voToggle;
  engine::Ref<VolumeSlider> musicSlider;
  engine::Ref<VolumeSlider> soundFxSlider;
  engine::Ref<VolumeSlider> voSlider;
  engine::Ref<engine::Button> backButton;
  engine::Ref<engine::Button> forwardButton;
  engine::Ref<engine::Label> trackName;
  engine::Ref<engine::Toggle> loopToggle;
  engine::Ref<engine::SceneObject> hapticsRow;
  engine::Ref<engine::SceneObject> featureButtons;
  engine::Ref<engine::Toggle> hapticsToggle;
  engine::Ref<engine::Button> forumButton;
  engine::Ref<engine::Button> helpButton;
  engine::Ref<engine::Button> accountButton;
  engine::Ref<engine::Button> rtbfButton;
};

// Opens the settings, at home and in a level. Template: hud/settings_button.
class SettingsButtonView final : public ui::UiControl {
 public:
  static void Describe(base::Describing<SettingsButtonView>& type);

  // Tells the player that the music can be chosen here.
  void ActivateTooltip();

 private:
  void OnCreated() override;
  void OnPressed();

  engine::Ref<engine::Button> button;
};

}  // namespace hud
