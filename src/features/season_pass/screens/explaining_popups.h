#pragma once
// The three popups that explain a season. Each closes when the season's week is over.

#include "features/season_pass/season.h"
#include "kit/views/info_popup.h"

namespace engine {
class Image;
class Label;
class Sprite;
}  // namespace engine
namespace kit {
class RewardView;
}

namespace season_pass {

// Greets a season, and leads to its track.
class SeasonPassIntroPopup final : public kit::Popup {
 public:
  static void Describe(base::Describing<SeasonPassIntroPopup>& type);
  static engine::Ref<SeasonPassIntroPopup> Open();

 private:
  void OnOpened() override;
  void LeadIntoTheSeason();

  engine::Ref<engine::Button> continueButton;
  engine::Ref<engine::Label> greeting;
};

class SeasonPassInfoPopup final : public kit::InfoPopup {
 public:
  static void Describe(base::Describing<SeasonPassInfoPopup>& type);
  static engine::Ref<SeasonPassInfoPopup> Open();

 private:
  void OnOpened() override;

  engine::OptionalRef<engine::Button> seeAllButton;
};

// Rewards summed up: all coins as one amount, and each other item once.
class SeasonPassRewardsBox final : public ui::UiControl {
 public:
  static void Describe(base::Describing<SeasonPassRewardsBox>& type);
  void Show(const Items& rewards);

 private:
  engine::Ref<engine::Label> coins;
  engine::Ref<engine::SceneObject> items;
  engine::Ref<kit::RewardView> item;
};

// All that a season pays, without the pass and with it.
class SeasonPassInfoRewardsPopup final : public kit::Popup {
 public:
  static void Describe(base::Describing<SeasonPassInfoRewardsPopup>& type);
  static engine::Ref<SeasonPassInfoRewardsPopup> Open();

 private:
  void OnOpened() override;

  engine::Ref<SeasonPassRewardsBox> freeBox;
  engine::Ref<SeasonPassRewardsBox> premiumBox;
  engine::OptionalRef<engine::Image> cardBackPartImageReward;
};

// For a picture that a template may lack, and a season too. Without a sprite its node is switched off.
void ShowIfThere(const engine::Ref<engine::Image>& image, const engine::Ref<engine::Sprite>& sprite);

}  // namespace season_pass
