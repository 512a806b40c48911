#pragma once
// The pieces from which every screen shows a card back. The template `card_backs/card` is the usual one.

#include <optional>
#include <string>
#include <vector>

#include "features/card_backs/card_back_service.h"
#include "ui/controls/ui_control.h"
#include "ui/localization/localized.h"

namespace engine {
class Image;
class Slider;
class Sprite;
}  // namespace engine
namespace ui {
class StateRoot;
}

namespace card_backs {

// The player has tapped a CardBackView.
struct CardBackInspectEvent {
  player_data::CardBackType CardBackType{};
};

// Of a back or its part. Without a setting, the default back's.
engine::Ref<engine::Sprite> PictureOf(CardBackType type);

// Which back a season is about, from its premium rewards in the order of the tiers: that of the first part among them.
std::optional<rules::InventoryItem> GetCardBackPart(const std::vector<rules::InventoryItem>& premiumRewards);
// Both are absent without such a part.
engine::Ref<engine::Sprite> GetSeasonCardBackSprite(const std::vector<rules::InventoryItem>& premiumRewards);
engine::Ref<engine::Sprite> GetSeasonCardBackPartSprite(const std::vector<rules::InventoryItem>& premiumRewards);

// Tell the text or the bar on their node what it is about.
struct CardBackTypeComponent final : engine::Component {
  player_data::CardBackType CardBackType = CardBackUserData::DefaultCardBack;
};
struct CardBackCategoryComponent final : engine::Component {
  player_data::CardBackCategory CardBackCategory{};
};

// Sets every such mark below the node, and refreshes the texts and bars there.
void MarkAllBelow(const engine::SceneObject& root, CardBackType cardBack);
void MarkAllBelow(const engine::SceneObject& root, CardBackCategory category);

ENUM(LocKey, CardBackTitle, MetaIcon, CardBackPopupEquip, CardBackPopupEquipped, CardBackPopupLocked,
     CardBackPartProgress, CardBackPartProgressDetailed, RewardPopupNewPartTitle, RewardPopupNewPartSubTitle,
     RewardPopupNewCardBackTitle, RewardPopupNewCardBackSubTitle, CardBackPopupCategoryRegular,
     CardBackPopupCategorySeasonal, CardBackPopupCategoryClassic, CardBackInfoTitle, CardBackInfoDescription,
     CardBackInfoHint, InfoComingSoon, CardBackCategory)

//   Name  +Label  +CardBackTypeComponent  +CardBackLocalization cardBackKey=CardBackInfoTitle
class CardBackLocalization final : public ui::Localized {
 public:
  static void Describe(base::Describing<CardBackLocalization>& type);

  LocKey CardBackKey() const;
  void SetCardBackKey(LocKey key);
  void Refresh();

 private:
  void OnCreated() override { Refresh(); }
  void OnStarted() override { Refresh(); }
  void OnFieldsChanged() override { Refresh(); }
  void OnCheck(engine::Problems& problems) const override;

  std::string cardBackKey = "CardBackTitle";
};

// Goes on a `kit/bar`, beside a CardBackTypeComponent. It hides where the back doesn't come in parts.
class CardBackProgressBar final : public engine::Component {
 public:
  static void Describe(base::Describing<CardBackProgressBar>& type);
  void Refresh();

 private:
  engine::Ref<engine::Slider> bar;
};

// The picture alone. Field: image.
class CardBackIcon final : public engine::Component {
 public:
  static void Describe(base::Describing<CardBackIcon>& type);
  // One without a setting leaves the picture as it is.
  void Init(CardBackType cardBack);

 private:
  engine::Ref<engine::Image> image;
};

// A back in one of the states that CardBackStatus names.
class CardBackView final : public ui::UiControl {
 public:
  static void Describe(base::Describing<CardBackView>& type);

  struct Options {
    bool buttonInteractable = true;
    // For another player's back.
    bool showAsUnlocked = false;
  };

  void Init(CardBackType cardBack) { Init(cardBack, Options()); }
  void Init(CardBackType cardBack, Options options);
  void SetCardBack(CardBackType cardBack);
  void SetState(CardBackStatus status);
  engine::Ref<engine::Button> Button() const;

 private:
  void OnCreated() override;

  engine::Ref<ui::StateRoot> root;
  engine::Ref<engine::Image> cardBackImage;
  engine::OptionalRef<engine::Image> cardBackImage2;
  engine::OptionalRef<engine::Button> button;
  CardBackType shown = CardBackUserData::DefaultCardBack;
};

}  // namespace card_backs
