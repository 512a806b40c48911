#pragma once

#include <string>
#include <vector>

#include "engine/math/vectors.h"
#include "features/crown_cards/collections_data.h"
#include "ui/controls/ui_control.h"

namespace engine {
class Image;
class Label;
}  // namespace engine

namespace crown_cards {

// Pictures by the stars of a card or the rarity of a pack. The number may come from the server, so any is allowed.
std::string PackPicture(int32_t rarity);
std::string FramePicture(int32_t stars);
std::string StarPicture(int32_t stars);
// Shows so many of the node's children.
void ShowStars(const engine::SceneObject& row, int32_t stars);

// One crown card. Its picture is a template whose children are the layers, from back to front; one that has a layer
// CHARACTER is rare. Template: crown_cards/card.
class CollectionsDaradEvez final : public ui::UiControl {
 public:
  static void Describe(base::Describing<CollectionsDaradEvez>& type);

  // Once.
  void PopulateDaradEvez(const CollectionsCardsData& card);
  bool IsCardPsdRare() const { return isCardRare; }
  // Only a rare card has one.
  void ShowRareCardGlimmer();
  // Draws the layers of a rare card further apart.
  void SetShowcased(bool isShowcased);

  // How much further from the vantage point each layer lies than the one before,
  float MaxDepth = 0.02f;
  // how much of that it grows by,
  float DepthScale = -1;
  // and how much of it goes as the card turns away.
  float DepthFadeAmount = 0;

 private:
  struct Layer {
    engine::Ref<engine::Transform> place;
    engine::Vec3 position{};
    engine::Vec3 scale{1};
    bool keepsItsPlace = false;
  };

  void OnLateUpdate(float /*seconds*/) override { DrawCardParallax(); }
  void DrawCardParallax() const;
  float CardToCameraAngle() const;

  engine::Ref<engine::SceneObject> cardParent;
  engine::Ref<engine::Transform> vantagePoint;
  engine::Ref<engine::Image> frame;
  engine::Ref<engine::SceneObject> stars;
  engine::Ref<engine::SceneObject> glimmer;
  engine::Ref<engine::Label> location;
  engine::Ref<engine::Label> cardIndex;
  float depthFadeStartAngle = 0;
  float depthFadeEndAngle = 90;

  std::vector<Layer> layers;
  bool isCardRare = false;
};

}  // namespace crown_cards
