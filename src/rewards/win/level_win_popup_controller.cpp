#include "rewards/win/level_win_popup_controller.h"

#include <fmt/core.h>

#include "contracts/audio/audio_events.h"
#include "contracts/audio/audio_service.h"
#include "contracts/audio/audio_settings.h"
#include "engine/animation/clip_player.h"
#include "engine/animation/particles.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine_support/animation/play_animation.h"
#include "rewards/level_end.h"
#include "rewards/widgets/reward_tray.h"
#include "rewards/widgets/tap_buttons.h"
#include "rewards/win/win_feature.h"
#include "ui/animation/animated_texts.h"
#include "ui/bursts/effect_manager.h"
#include "ui/controls/ui_sound.h"
#include "ui/header/notifications.h"
#include "ui/localization/localization.h"
#include "ui/popups/popup_manager.h"

namespace rewards {
namespace {

using engine::Ref;
using framework::IAsync;
using ui::Localization;

constexpr audio::AudioCue winSound{"PLAY_END_GAME_WIN"};
constexpr float firstTileDelay = 0.25f;
constexpr float firstExtraTileDelay = 0.7f;

base::Routine PlayAndFinish(Ref<engine::ClipPlayer> player, Ref<engine::Clip> clip, framework::Async<> played) {
  co_yield engine_support::PlayAnimation(player, clip);
  played.Finish();
}

}  // namespace

DESCRIBE(LevelWinPopupController) {
  type.FIELD(animationPlayer).FIELD(panelContainer).FIELD(buttons).FIELD(levelInfo);
  type.FIELD(levelRewards).FIELD(extraRewards).FIELD(tapToCollectController).FIELD(stockPileCoinText);
  type.FIELD(coinsNotification).FIELD(coinsVFX).FIELD(coinRainVFX).FIELD(celebration);
  type.FIELD(overridePopupShownEvent).FIELD(overridePopupHiddenEvent).FIELD(noAudio);
}
COMPONENT(LevelWinPopupController);

std::string LevelWinPopupController::GetWinPopupPath(const session::EndGameData& data) {
  if (IsEndOfContent()) return DoRoundsEarnCrowns() ? "level_win_end_of_content" : "level_win";
  const std::string kind = data.IsBonusLevel() ? "_bonus" : DifficultySuffix(data);
  return "level_win" + kind + (data.IsSuperSugarRush() ? "_super" : "");
}

Ref<LevelWinPopupController> LevelWinPopupController::Show(Outcome data, WinRewards ofFeatures) {
  Settings::AudioSettings().TryGetGameplayStopSound(data->LevelData->Difficulty).Trigger();
  const auto popup = ui::PopupManager::Instance().Open<LevelWinPopupController>(
      GetWinPopupPath(*data), ui::PopupSettings::WithNoOverlayAndNotAnimated());
  popup->data = std::move(data);
  popup->ofFeatures = std::move(ofFeatures);
  WinFeature::TellEach([&popup](WinFeature& feature) { feature.OnOpened(popup); });
  return popup;
}

void LevelWinPopupController::OnCreated() {
  Own(tapToCollectController->OnTapToCollectClicked.Subscribe([this] { OnCollectPressed(); }));
}

int32_t LevelWinPopupController::Multiplier() const {
  return MultiplierOf(*data);
}

void LevelWinPopupController::PlayAnimationPart1(int32_t stockPileCoinReward, engine::Vec3 stockPilePosition) {
  Services::Audio().SetMusicStateWin();
  winSound.Trigger();
  animationPlayer->Play("WellDone");
  if (stockPileCoinReward < 1) return;
  stockPileCoinText->Place().SetPosition(
      ui::EffectManager::OnPlaneOf(engine::UiTransform::Of(*this), stockPilePosition));
  stockPileCoinText->Show(fmt::format("+{}", stockPileCoinReward / Multiplier()));
}

void LevelWinPopupController::TriggerPopupShownOrHiddenAudioEvent(bool isShown) const {
  if (noAudio) return;
  if (isShown) {
    ui::TriggerAudioEvent(overridePopupShownEvent, &audio::AudioSettings::DefaultOstrelPopupShown);
  } else {
    ui::TriggerAudioEvent(overridePopupHiddenEvent, &audio::AudioSettings::DefaultOstrelPopupHidden);
  }
}

std::string LevelWinPopupController::LevelInfoText() const {
  if (!IsEndOfContent()) {
    return Localization::Get("General.VictoryPopup.Level").WithParameter("currentLevel", data->LevelOrdinal);
  }
  const std::string round = Localization::Get("Meta.EOC.PlayButton");
  return fmt::format("{} {}", round, data->EndOfContentCurrentRound);
}

IAsync<> LevelWinPopupController::ShowCompletedInfo() {
  levelInfo->SetText(LevelInfoText());
  if (Multiplier() > 1) audio::AudioEvents::PostcardWellDone.Trigger();
  const IAsync<> shown = PlayClip("ShowInfo");
  InitRewardsIfNeeded();
  levelRewards->Present(firstTileDelay);
  extraRewards->Present(firstExtraTileDelay);
  return shown.OnSuccess([popup = Ref<LevelWinPopupController>(this)] {
    if (!popup) return;
    if (popup->Multiplier() > 1 && !popup->collected.IsDone()) popup->coinRainVFX->Play();
    WinFeature::TellEach([&popup](WinFeature& feature) { feature.OnCompletedInfoShown(popup); });
  });
}

void LevelWinPopupController::OnCollectPressed() {
  if (collected.IsDone()) return;
  tapToCollectController->SetInteractable(false);
  coinRainVFX->Stop();
  celebration->Stop();
  collected.Finish();
}

IAsync<> LevelWinPopupController::HideCompletedInfo() {
  return PlayClip("HideInfo");
}

IAsync<> LevelWinPopupController::PlayFadeOutAnimation() {
  return PlayClip("FadeOut");
}

// The wait belongs to no object, so whoever waits goes on even if the popup is closed.
IAsync<> LevelWinPopupController::PlayClip(const std::string& name) {
  bool isSpecialEvent = false;
  WinFeature::TellEach([&](WinFeature& feature) { isSpecialEvent |= feature.IsSpecialEvent(); });
  const Ref<engine::Clip> special =
      isSpecialEvent ? animationPlayer->Find(engine::Key(name + "SpecialEvent")) : nullptr;
  const framework::Async<> played;
  engine::StartRoutine(
      PlayAndFinish(animationPlayer, special ? special : animationPlayer->Find(engine::Key(name)), played));
  return played;
}

}  // namespace rewards
