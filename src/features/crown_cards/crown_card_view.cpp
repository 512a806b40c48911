/*
 * Builds the picture of a crown card and gives rare cards an illusion of depth. PopulateDaradEvez
 * instantiates the picture's template and notes where each layer rests; from then on every late
 * update places the layers anew from those notes, spread around the vantage point. SetShowcased
 * only changes the numbers that this drawing reads, so it takes effect at the next update.
 */
#include "features/crown_cards/crown_card_view.h"

#include <fmt/core.h>

#include <algorithm>
#include <cmath>

#include "engine/canvas/canvas.h"
#include "engine/core/registry.h"
#include "engine/templates/template.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "features/crown_cards/collections_service.h"
#include "ui/formatting/share_format.h"
#include "ui/localization/localization.h"

namespace crown_cards {
namespace {

using engine::Ref;
using engine::SceneObject;
using engine::Vec3;

constexpr float restingDepth = 0.02f;
constexpr float showcaseDepth = 0.1f;

// Keeps picture names within 1 to 3: 0 and below become 1, and 99 becomes 3.
int32_t Grade(int32_t stars) {
  return std::clamp(stars, 1, 3);
}

}  // namespace

std::string PackPicture(int32_t rarity) {
  return fmt::format("crown-pack-{}", Grade(rarity));
}

std::string FramePicture(int32_t stars) {
  return fmt::format("crown-frame-{}", Grade(stars));
}

std::string StarPicture(int32_t stars) {
  return fmt::format("crown-star-{}", Grade(stars));
}

void ShowStars(const SceneObject& row, int32_t stars) {
  // Goes through a copy of the list, so switching a child cannot disturb the loop. Two stars leave
  // children 0 and 1 on; a number above the count shows them all.
  for (const Ref<SceneObject>& star : std::vector(row.Children())) star->SetActive(star->SiblingIndex() < stars);
}

DESCRIBE(CollectionsDaradEvez) {
  type.FIELD(cardParent).FIELD(vantagePoint).FIELD(frame).FIELD(stars).FIELD(glimmer).FIELD(location).FIELD(cardIndex);
  type.FIELD(MaxDepth).FIELD(DepthScale).FIELD(DepthFadeAmount).FIELD(depthFadeStartAngle).FIELD(depthFadeEndAngle);
}
COMPONENT(CollectionsDaradEvez);

// Layers are appended and the picture is added under cardParent without clearing either, which is
// why a card is filled only once.
void CollectionsDaradEvez::PopulateDaradEvez(const CollectionsCardsData& card) {
  const CollectionsService& albums = Services::CollectionsService();
  const int64_t number = int64_t{card.positionIndex} + 1;
  const std::string path = fmt::format("crowncards_{}_{:02}", albums.GetResourcesSetName(card.setIndex), number);
  const Ref<SceneObject> picture = Load<engine::Template>(path)->Instantiate(cardParent);
  isCardRare = picture->Child("CHARACTER") != nullptr;
  for (const Ref<SceneObject>& layer : picture->Children()) {
    engine::Transform& place = layer->Place();
    const bool keepsItsPlace = layer->Name() == "CHARACTER" || layer->Name() == "FLAG";
    // The resting place and scale are kept because drawing overwrites the live ones. The order of
    // the layers matters too, as the index becomes the exponent of the spread.
    layers.push_back({&place, place.LocalPosition(), place.LocalScale(), keepsItsPlace});
  }

  frame->SetSprite(Load<engine::Sprite>(FramePicture(card.rarity)));
  ShowStars(*stars, card.rarity);
  for (const auto& star : stars->Below<engine::Image>())
    star->SetSprite(Load<engine::Sprite>(StarPicture(card.rarity)));
  location->SetText(ui::Localization::Get(albums.GetSetLocation(card.setIndex)));
  cardIndex->SetText(ui::FormatProgress(number, albums.GetMaxCardsInSet(card.setIndex)));
}

void CollectionsDaradEvez::ShowRareCardGlimmer() {
  glimmer->SetActive(isCardRare);
}

void CollectionsDaradEvez::SetShowcased(bool isShowcased) {
  MaxDepth = isShowcased ? showcaseDepth : restingDepth;
  // At rest the angle has no effect; a showcased card flattens as it turns away.
  DepthFadeAmount = isShowcased ? 1 : 0;
}

void CollectionsDaradEvez::DrawCardParallax() const {
  if (!isCardRare) return;
  const float turnedAway = engine::InverseLerp(depthFadeStartAngle, depthFadeEndAngle, CardToCameraAngle());
  // With the fade at 1 and the card halfway between the two angles, smoothstep gives 0.5, so a
  // MaxDepth of 0.1 becomes 0.05.
  const float depth = MaxDepth * glm::smoothstep(0.0f, 1.0f, 1 - turnedAway * DepthFadeAmount);
  const Vec3 vantage = vantagePoint->LocalPosition();
  for (size_t index = 0; index < layers.size(); ++index) {
    const Layer& layer = layers[index];
    // At a depth of 0.1 the layers 0, 1 and 2 get 1, 1.1 and 1.21. A layer that keeps its place
    // still uses up an index.
    const float distance = layer.keepsItsPlace ? 1 : std::pow(1 + depth, static_cast<float>(index));
    // With DepthScale at -1, a layer spread by 1.21 shrinks to 0.79 of its size.
    layer.place->SetLocalScale(layer.scale * ((distance - 1) * DepthScale + 1));
    layer.place->SetLocalPosition(vantage + (layer.position - vantage) * distance);
  }
}

float CollectionsDaradEvez::CardToCameraAngle() const {
  constexpr Vec3 ahead{0, 0, 1};
  const Ref<engine::Canvas> canvas = Owner().Above<engine::Canvas>();
  const Ref<engine::Camera> eye = canvas ? canvas->Eye() : nullptr;
  // Without a canvas or a camera the card is taken to be looked at straight along the z axis.
  const Vec3 sight = eye ? Place().Position() - eye->Place().Position() : ahead;
  // A camera at the card's own position gives no direction, and normalizing a zero vector would
  // divide by zero.
  if (glm::length(sight) < 1e-5f) return 0;
  const float cosine = glm::dot(Place().Rotation() * ahead, glm::normalize(sight));
  // Rounding can push the cosine slightly past 1, for which acos gives NaN.
  return glm::degrees(std::acos(std::clamp(cosine, -1.0f, 1.0f)));
}

}  // namespace crown_cards
