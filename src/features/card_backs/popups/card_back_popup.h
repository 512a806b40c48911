/*
 * Declares the popup that lists card backs by category, and the shelf component that it clones for
 * each one. Init fills the two maps, sections by category and views by back, and the scrolling and
 * event handlers then work from them. A glide and the player's drag both move the same scroll
 * view, so OnScrolled has to tell them apart.
 */
#pragma once

#include <map>

#include "engine/animation/tween.h"
#include "features/card_backs/card_back_view.h"
#include "kit/popup.h"

namespace engine {
class ScrollView;
}

namespace card_backs {

struct CardBackEquippedEvent;

// The shelf of one category.
class CardBackCategoryContainer final : public engine::Component {
 public:
  static void Describe(base::Describing<CardBackCategoryContainer>& type);
  // Clones the prototype under cardsContainer and leaves its Init to the caller.
  engine::Ref<CardBackView> AddCard(const engine::Ref<CardBackView>& prototype) const;

 private:
  engine::Ref<engine::SceneObject> cardsContainer;
};

// All backs on shelves that stand side by side, with a tab for each.
class CardBackPopup final : public kit::Popup {
 public:
  static void Describe(base::Describing<CardBackPopup>& type);
  static engine::Ref<CardBackPopup> Open();

  // Absent for a back that is not listed.
  engine::Ref<CardBackView> ViewOf(CardBackType cardBack) const;
  // Null if that back is not listed.
  engine::Ref<engine::Button> CardBack2Button() const;
  void SetScrollEnabled(bool isEnabled);
  void ScrollToCategory(CardBackCategory category);

 private:
  struct Section {
    engine::Ref<CardBackCategoryContainer> shelf;
    engine::Ref<ui::StateRoot> tab;
  };

  void Init();
  void OnClosing(bool isCloseButtonClicked) override;
  // Builds the shelf and the tab on first use, and later returns the same section.
  Section& SectionOf(CardBackCategory category);
  float ScrollPositionOf(const Section& section) const;
  void LightTab(CardBackCategory category) const;
  void OnScrolled();
  void OnInspected(const CardBackInspectEvent& event);
  void OnEquipped(const CardBackEquippedEvent& event);

  engine::Ref<CardBackView> cardBackViewTemplet;
  engine::Ref<CardBackCategoryContainer> cardBackCategoryContainerTemplet;
  engine::Ref<engine::Button> categoryTagTemplet;
  engine::Ref<engine::SceneObject> navigationContainer;
  engine::Ref<engine::ScrollView> scrollRect;

  // Ordered, so the first entry is the category whose tab is lit at the start.
  std::map<CardBackCategory, Section> sections;
  std::map<CardBackType, engine::Ref<CardBackView>> cardBackViews;
  engine::Tween glide;
  bool scrollTracked = false;
};

}  // namespace card_backs
