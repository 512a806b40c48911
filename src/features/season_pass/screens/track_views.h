#pragma once
// The pieces of the season's track. They show what they are handed, and change nothing.

#include "base/signal.h"
#include "features/season_pass/season.h"
#include "ui/controls/ui_control.h"

namespace engine {
class Image;
class Label;
class Slider;
}  // namespace engine
namespace ui {
class Localized;
class StateRoot;
}  // namespace ui

namespace season_pass {

// From the tooltip of a locked card.
struct SeasonPassBuyPremiumButtonPressedEvent {};

// One side of a tier. Its states are named as in TierCardStatus.
class SeasonPassTierCard final : public ui::UiControl {
 public:
  static void Describe(base::Describing<SeasonPassTierCard>& type);

  base::Signal<> ClaimPressed;

  void Show(const SeasonPassSeason& season, const SeasonPassTier& tier, bool premium);
  engine::Ref<engine::Button> ClaimButton() const { return claimButton; }

 private:
  void OnCreated() override;
  // A finger that stops a flying track means no card.
  bool IsTrackMoving() const;
  void ShowReward();
  void ShowTooltip() const;

  engine::Ref<ui::StateRoot> states;
  engine::Ref<engine::Image> rewardIcon;
  engine::Ref<engine::Label> amountText;
  engine::Ref<engine::SceneObject> backgroundLight;
  engine::Ref<engine::Button> claimButton;
  engine::Ref<engine::Button> tooltipTriggerButton;

  int32_t tierId = 0;
  TierCardStatus status{};
  // As the player would get them.
  Items rewards;
};

// A medal with a tier's number. States: Lit, Unlit.
class SeasonPassTierIcon final : public ui::UiControl {
 public:
  static void Describe(base::Describing<SeasonPassTierIcon>& type);
  void Init(int32_t tierId, bool isLit);

 private:
  engine::Ref<ui::StateRoot> states;
  engine::Ref<engine::Label> number;
};

// A tier's two cards, and between them the piece of the bar that leads to its medal.
class SeasonPassTierColumn final : public ui::UiControl {
 public:
  static void Describe(base::Describing<SeasonPassTierColumn>& type);

  void Show(const SeasonPassSeason& season, const SeasonPassTier& tier);
  SeasonPassTierCard& Card(bool premium) const { return premium ? *premiumCard : *freeCard; }

 private:
  engine::Ref<SeasonPassTierCard> premiumCard;
  engine::Ref<SeasonPassTierCard> freeCard;
  engine::Ref<SeasonPassTierIcon> tierIcon;
  engine::Ref<engine::Slider> slider;
};

// The way to the next tier, or to the bank's next step. Its states are named as in SeasonPassProgressionMode.
class SeasonPassTierProgressBar final : public ui::UiControl {
 public:
  static void Describe(base::Describing<SeasonPassTierProgressBar>& type);
  void Show(const SeasonPassSeason& season);

 private:
  engine::Ref<ui::StateRoot> states;
  engine::Ref<SeasonPassTierIcon> tierIcon;
  engine::Ref<engine::Slider> slider;
  engine::Ref<engine::Label> meter;
  engine::Ref<engine::Label> collectingAmount;
};

// The bank at the track's end. States: Locked, Unlocked, Accumulating, Full.
class SeasonPassRewardBonusCard final : public ui::UiControl {
 public:
  static void Describe(base::Describing<SeasonPassRewardBonusCard>& type);
  void Show(const SeasonPassSeason& season);

 private:
  engine::Ref<ui::StateRoot> states;
  engine::Ref<ui::Localized> maximum;
  engine::Ref<ui::Localized> unlockTier;
  engine::Ref<engine::Label> currentAmount;
  engine::Ref<engine::Slider> slider;
};

// "4,000", in the player's language.
std::string CoinsText(int64_t coins);

}  // namespace season_pass
