#pragma once

// The prices of the boosters that are tapped on the board, and the offers of an empty stock.

#include <vector>

#include "contracts/session/level_views.h"
#include "rules/events/reward_events.h"
#include "ui/controls/ui_control.h"

namespace engine {
class Image;
class Label;
class Sprite;
class Timeline;
}  // namespace engine
namespace rules {
class WildcardSlot;
}
namespace ui {
class IAdsButton;
}

namespace hud {

class BoosterCostView;

// The badge on a booster's spot, which is there only while the card is. It learns the price when the level is set up:
// the news of the game's start may have to wait for a show. Fields: costAmountLabel, container.
class BoosterButtonView : public ui::UiControl, public session::ILevelView {
 public:
  static void Describe(base::Describing<BoosterButtonView>& type);

 protected:
  template <class CostChanged, class InPlace, class OfferUndone>
  void Follow();
  void OnCreated() override { container->SetActive(false); }

  engine::Ref<engine::Label> costAmountLabel;
  engine::Ref<engine::SceneObject> container;
  engine::Ref<BoosterCostView> boosterCostView;
};

// A fish leaps over the wildcard when that would complete the streak. Field: fishLeapVfx, with a timeline.
class CoreUIWildcardButtonView final : public BoosterButtonView {
 public:
  static void Describe(base::Describing<CoreUIWildcardButtonView>& type);

 private:
  void OnCreated() override;
  void OnLevelSetUp(session::IRunningLevel& level) override;
  void OnOpportunity(const rules::StreakOpportunityChangedEvent& event);
  bool IsFreeToUse() const;
  bool IsWildcardInPlay() const;
  void SetHighlighting(bool isWanted);

  engine::Ref<engine::Timeline> fishLeapVfx;
  std::weak_ptr<rules::WildcardSlot> wildcardSlot;
  bool isHighlighting = false;
};

class CoreUILollipopButtonView final : public BoosterButtonView {
 private:
  void OnCreated() override;
  void OnLevelSetUp(session::IRunningLevel& level) override;
};

// Marks the button that sells more cards, for tooltips to point at.
class CoreUIMoreCardsButtonView final : public engine::Component {};

// More cards for an ad. It stays hidden in a game without ads.
// Fields: moreCardsImage, moreCardsSprites (for one card, for two...), amountLabel, highlight, adsButton.
class AdsMoreCardsView final : public engine::Component, public session::IMoreCardsAdView {
 public:
  static void Describe(base::Describing<AdsMoreCardsView>& type);

  void ShowOffer(bool isShown) override;
  void SetHighlighted(bool isHighlighted) override { highlight->SetActive(isHighlighted); }
  void ReinitializeAds() override;

 private:
  void OnCreated() override;
  void OnCheck(engine::Problems& problems) const override;
  void OnAdRewarded();
  void ChooseImage();

  engine::Ref<engine::Image> moreCardsImage;
  std::vector<engine::Ref<engine::Sprite>> moreCardsSprites;
  engine::Ref<engine::Label> amountLabel;
  engine::Ref<engine::SceneObject> highlight;
  engine::Ref<ui::IAdsButton> adsButton;
};

}  // namespace hud
