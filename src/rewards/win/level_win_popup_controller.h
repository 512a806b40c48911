#pragma once

#include <memory>
#include <string>

#include "contracts/audio/audio_event_id.h"
#include "contracts/session/end_game_data.h"
#include "rewards/hand_out/reward_handler.h"
#include "rewards/win/win_rewards.h"

namespace engine {
class Particles;
}  // namespace engine
namespace ui {
class CoreUIAnimatedTextNotificationView;
class TransientAnimatedText;
}  // namespace ui

namespace rewards {

class RewardTray;
class TapToCollectController;

// Celebrates a win and shows what it has paid. The level opens it, the home screen ends it:
//
//   level:  Show, PlayAnimationPart1, ShowCompletedInfo, Collect
//   home:   HideCompletedInfo, PlayAnimationPart3, PopupManager::Close
//
// Features join in through `WinFeature`.
class LevelWinPopupController : public ui::UiControl {
 public:
  using Outcome = std::shared_ptr<session::EndGameData>;

  static void Describe(base::Describing<LevelWinPopupController>& type);

  static engine::Ref<LevelWinPopupController> Show(Outcome data, WinRewards ofFeatures = {});
  static std::string GetWinPopupPath(const session::EndGameData& data);

  // The fanfare, and the sum that the stock pile pays; the panel stays hidden.
  void PlayAnimationPart1(int32_t stockPileCoinReward, engine::Vec3 stockPilePosition);
  void TriggerPopupShownOrHiddenAudioEvent(bool isShown) const;
  framework::IAsync<> ShowCompletedInfo();
  // Finishes when the player has pressed the button, which may have been before.
  framework::IAsync<> Collect() const { return collected; }

  // Leaves only the tiles.
  framework::IAsync<> HideCompletedInfo();
  // Hands the rewards out and fades. It comes to its end even if a reward's show fails.
  base::Routine PlayAnimationPart3(std::function<void()> onRewardsAdded = {});
  framework::IAsync<> PlayFadeOutAnimation();

  // For an ad that was watched: grants so many percent more coins at once, and flies them from there to their tile.
  void AddAdReward(int32_t percentage, engine::Vec3 from);

  const Outcome& EndGameData() const { return data; }
  int32_t Multiplier() const;
  const RewardEntries& Rewards() const { return entries; }
  // For the buttons and stamps of features.
  engine::Ref<engine::SceneObject> PanelContainer() const { return panelContainer; }
  // A row, centred below the panel, from right to left.
  engine::Ref<engine::SceneObject> Buttons() const { return buttons; }

 private:
  void OnCreated() override;
  void OnCollectPressed();
  framework::IAsync<> PlayClip(const std::string& name);
  std::string LevelInfoText() const;

  void InitRewardsIfNeeded();
  void AddLevelRewards();
  RewardController& AddReward(RewardTray& tray, const WinReward& won, ui::ItemFormat format);
  void ShowOnTile(RewardController& tile, const WinReward& won, ui::ItemFormat format) const;
  void OnAdCoinsArrived(int32_t extra);
  base::Routine HandOut(economy::RewardType type);
  base::Routine RunApart(base::Routine routine);

  engine::Ref<engine::ClipPlayer> animationPlayer;
  engine::Ref<engine::SceneObject> panelContainer;
  engine::Ref<engine::SceneObject> buttons;
  engine::Ref<engine::Label> levelInfo;
  engine::Ref<RewardTray> levelRewards;
  engine::Ref<RewardTray> extraRewards;
  engine::Ref<TapToCollectController> tapToCollectController;
  engine::Ref<ui::TransientAnimatedText> stockPileCoinText;
  engine::Ref<ui::CoreUIAnimatedTextNotificationView> coinsNotification;
  engine::Ref<engine::SceneObject> coinsVFX;
  engine::Ref<engine::Particles> coinRainVFX;
  engine::Ref<engine::Particles> celebration;
  audio::SoundEventReference overridePopupShownEvent;
  audio::SoundEventReference overridePopupHiddenEvent;
  bool noAudio = false;

  Outcome data;
  WinRewards ofFeatures;
  RewardEntries entries;
  framework::Async<> collected;
};

}  // namespace rewards
