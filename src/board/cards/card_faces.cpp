/*
 * Builds card fronts out of picture and text layers and keeps each finished sprite in one map, so
 * that equal requests share it. Of and OfHash each hand Composed a key and a function that makes
 * the layers, and that function runs only when the map has no sprite yet. OfHash takes a hash
 * apart into offset and variant, passes the suits on to Of, and finds the type of the others by
 * their offset. The variant then selects a colour, an amount or a rank, in the way CardUtils
 * packed it.
 */
#include "board/cards/card_faces.h"

#include <fmt/core.h>

#include <array>
#include <map>
#include <tuple>

#include "board/cards/card_utils.h"
#include "engine/core/loop.h"
#include "engine/core/registry.h"
#include "engine/drawing/sprite.h"
#include "engine_support/resources/required_resource.h"

namespace board {
namespace {

using namespace engine;
using namespace rules;
using Layers = std::vector<SpriteLayer>;

// The positions and widths of the layers below are written for this size, so they have to change
// along with it.
constexpr Vec2 cardSize{200, 280};
constexpr Vec2 cardMiddle{100, 140};

// Faces are shared, so that each is rasterised once.
using FaceKey = std::tuple<int, float, float, float, bool>;
// The key repeats the fields of FaceLayout. A new field that alters the picture must join it, or
// two layouts would share whichever sprite was composed first.
std::map<FaceKey, Ref<Sprite>> composedFaces;
const ResetHook forgetFaces([] { composedFaces.clear(); });

// References into a std::map stay valid when other entries are added, so face may be held while
// makeLayers runs. If composing throws, the entry stays empty and the next call tries again.
Ref<Sprite> Composed(int hash, const FaceLayout& layout, const std::function<Layers()>& makeLayers) {
  Ref<Sprite>& face = composedFaces[{hash, layout.suitAt.x, layout.suitAt.y, layout.suitWidth, layout.court}];
  if (!face) face = Sprite::Compose(cardSize, makeLayers());
  return face;
}

SpriteLayer Picture(std::string_view name, Vec2 middle = cardMiddle, float width = 0) {
  return SpriteLayer::Picture(engine_support::Resource<Sprite>(name), middle, width);
}

// The two digits of the ten stand closer than the font would set them.
void AddRank(Layers& layers, CardRank rank, const TextStyle& style, Vec2 middle) {
  // The shifts grow with the letters: at size 116 the 1 stands about 20 units left of the middle
  // and the 0 stands 29 to the right.
  if (rank != CardRank::N10) return layers.push_back(SpriteLayer::Words(CardFaces::RankText(rank), style, middle));
  layers.push_back(SpriteLayer::Words("1", style, middle + Vec2(-0.17f * style.size, 0)));
  layers.push_back(SpriteLayer::Words("0", style, middle + Vec2(0.25f * style.size, 0)));
}

Layers RegularLayers(RankAndSuit face, const FaceLayout& layout) {
  static const std::map<CardRank, std::string_view> courts{
      {CardRank::J, "court-jack"}, {CardRank::Q, "court-queen"}, {CardRank::K, "court-king"}};
  const Ref<Sprite> suit = CardFaces::SuitSign(face.Suit);
  Layers layers{Picture("card-front"), SpriteLayer::Picture(suit, {155, 50}, 60)};
  AddRank(layers, face.Rank, CardFaces::RankStyle(face.Suit, 116), {54, 59});
  // A width of 0 ends here, with the front, the small suit in the corner and the rank.
  if (layout.suitWidth <= 0) return layers;

  // Both conditions count: a number card shows the big suit even where court is set, and a king
  // shows it where court is off. At the default width of 122 the portrait is 148 wide, and other
  // widths keep that proportion.
  if (layout.court && courts.contains(face.Rank)) {
    layers.push_back(Picture(courts.at(face.Rank), layout.suitAt + Vec2(2), layout.suitWidth * 148 / 122));
  } else {
    layers.push_back(SpriteLayer::Picture(suit, layout.suitAt, layout.suitWidth));
  }
  return layers;
}

Layers StrictColorLayers(CardRank rank, SuitColor color) {
  const bool isRed = color == SuitColor::Red;
  const std::string_view sign = isRed ? "strict-sign-red" : "strict-sign-black";
  Layers layers{Picture("card-front"), Picture(isRed ? "strict-frame-red" : "strict-frame-black"),
                Picture(sign, {144, 60}, 62), Picture(sign, {104, 186}, 116)};
  // The ten has two digits to fit in, so it is set smaller. A strict card has a colour but no
  // suit, so hearts and spades lend their inks.
  const float size = rank == CardRank::N10 ? 92 : 104;
  AddRank(layers, rank, CardFaces::RankStyle(isRed ? CardSuit::Hearts : CardSuit::Spades, size), {63, 72});
  return layers;
}

Layers PlusCardLayers(int amount) {
  const TextStyle style{.size = 100,
                        .color = Color::White(),
                        .shade = {},
                        .fat = 0.03f,
                        .edge = 0.07f,
                        .edgeColor = Color::Hex(0x154A94),
                        .drop = 0.04f};
  return {Picture("plus-card"), SpriteLayer::Words(fmt::format("+{}", amount), style, {98, 80})};
}

Layers SquatterLayers(int amount) {
  const TextStyle style{.size = 62, .shade = {}, .fat = 0.03f, .edgeColor = {}};
  return {Picture("squatter-card"), SpriteLayer::Words(fmt::format("+{}", amount), style, {56, 48})};
}

// What variant means depends on the type: an index into keyColors for locks and keys, one less
// than the amount for plus and squatter cards, and a rank joined with a colour for strict cards.
// Types that ignore it have a single face.
Layers SpecialLayers(CardType type, int variant) {
  constexpr std::array keyColors{"gold", "blue", "green", "red"};
  const auto colored = [&](std::string_view name) {
    // Only locks and keys get here, and a variant above 3 makes at() throw. Variant 1 of a lock
    // gives "lock-card-blue".
    return Picture(fmt::format("{}-{}", name, keyColors.at(variant)));
  };
  switch (type) {
    case CardType::StrictColorCard:
      // Undoes the packing of CardUtils::GetCardHash, which is rank plus colour times rankCount: a
      // variant of rankCount + 2 gives colour 1 and rank 2.
      return StrictColorLayers(static_cast<CardRank>(variant % rankCount), static_cast<SuitColor>(variant / rankCount));
    case CardType::WildCard:
      return {Picture("wildcard-card"), Picture("wildcard-sign", {100, 137})};
    case CardType::LockCard:
      return {colored("lock-card")};
    case CardType::KeyCard:
      return {colored("key-card")};
    case CardType::PlusCard:
      // The hash of a plus card holds the amount less one, so variant 2 reads "+3".
      return PlusCardLayers(variant + 1);
    case CardType::HoldSlotSquatterCard:
      return SquatterLayers(variant + 1);
    case CardType::CurrencyRewardCard:
      return {Picture("coin-card")};
    case CardType::MultiLockCard:
    case CardType::MultiLockCardWithBomb:
      return {Picture("multilock-card")};
    case CardType::ColorBombCard:
      return {Picture("colour-bomb-card"), Picture("colour-bomb", {104, 134}, 160)};
    case CardType::UfoCard:
      return {Picture("repair-card")};
    case CardType::SuitCard:
      return {Picture(variant == 0 ? "suit-card-red" : "suit-card-black")};
    case CardType::MysteryCard:
      return {Picture("mystery-card"), Picture("mystery-mark", cardMiddle, 156)};
    case CardType::MovingLockCard:
      return {Picture("card-front"), Picture("moving-lock-0", cardMiddle, 168)};
    case CardType::FlyingCard:
    case CardType::LocationCard:
      return {Picture("flying-place", cardMiddle, cardSize.x)};
    case CardType::LollipopCard:
      return {Picture("lollipop-card"), Picture("lollipop-hammer", cardMiddle, 172)};
    case CardType::ShyCard:
      return {Picture("card-front"), Picture("shy-closed")};
    case CardType::StickyHandCard:
      return {Picture("card-front"), Picture("sticky-hand", cardMiddle, 158)};
    case CardType::SodaCannonCard:
      return {Picture("soda-card-red")};
    default:
      // Types without a case of their own, such as HoldSlotGateCard, show a closed gate on the
      // plain front.
      return {Picture("card-front"), Picture("gate-small-red-closed", cardMiddle, 180)};
  }
}

// Of the types that share an offset, the first.
std::optional<CardType> TypeWithOffset(int offset) {
  using enum CardType;
  // GetCardTypeOffset throws for a type missing from its table, so these are skipped before it is
  // asked. A new type needs either an offset there or a place in this list, or the search would
  // throw on reaching it.
  constexpr CardTypes withoutOffset{RegularCard,  LiquoriceCard, EmptySlot, ChocolateCard,
                                    ConveyorCard, LinkedCard,    BombCard,  ShifterCard};
  for (const CardType type : base::ValuesOf<CardType>()) {
    if (!withoutOffset.Has(type) && CardUtils::GetCardTypeOffset(type) == offset) return type;
  }
  return std::nullopt;
}

}  // namespace

DESCRIBE(FaceLayout) {
  type.FIELD(suitAt).FIELD(suitWidth).FIELD(court);
}

Ref<Sprite> CardFaces::Of(RankAndSuit face, const FaceLayout& layout) {
  // The lambda may capture by reference because Composed calls it before returning, or not at all.
  return Composed(CardUtils::GetCardHash(face.Suit, face.Rank), layout, [&] { return RegularLayers(face, layout); });
}

Ref<Sprite> CardFaces::OfHash(int cardHash) {
  // For example 2049 gives offset 8 and variant 1, the blue key.
  const int offset = cardHash / CardUtils::hashStep;
  const int variant = cardHash % CardUtils::hashStep;
  // Offsets 1 to 4 are the suits, and the types start at 6. The check on variant keeps the cast
  // within the ranks; a suit's hash that fails it finds no type either and yields an empty
  // reference.
  if (offset >= 1 && offset <= 4 && variant < rankCount) {
    return Of({static_cast<CardRank>(variant), static_cast<CardSuit>(offset)});
  }
  const std::optional<CardType> type = TypeWithOffset(offset);
  if (!type) return {};
  // Special faces don't depend on a layout, so they are all kept under the default one.
  return Composed(cardHash, {}, [&] { return SpecialLayers(*type, variant); });
}

Ref<Sprite> CardFaces::SuitSign(CardSuit suit) {
  static const std::map<CardSuit, std::string_view> names{{CardSuit::Hearts, "suit-heart"},
                                                          {CardSuit::Clubs, "suit-club"},
                                                          {CardSuit::Spades, "suit-spade"},
                                                          {CardSuit::Diamonds, "suit-diamond"}};
  return engine_support::Resource<Sprite>(names.at(suit));
}

std::string CardFaces::RankText(CardRank rank) {
  const std::string name = ToStringPretty(rank);
  // The other ranks are cut to one letter, "Queen" to "Q", which would spoil the ten.
  return rank == CardRank::N10 ? name : name.substr(0, 1);
}

TextStyle CardFaces::RankStyle(CardSuit suit, float size) {
  // The colours at the head and at the foot of the letters.
  static const std::map<CardSuit, std::pair<uint32_t, uint32_t>> inks{{CardSuit::Hearts, {0xE82D5C, 0xB8174F}},
                                                                      {CardSuit::Diamonds, {0xDB6E00, 0xA84A00}},
                                                                      {CardSuit::Clubs, {0x1D86D6, 0x0F5AA0}},
                                                                      {CardSuit::Spades, {0x4B2F86, 0x24124A}}};
  const Color head = Color::Hex(inks.at(suit).first);
  const Color foot = Color::Hex(inks.at(suit).second);
  // The shade is the foot's share of the head in each channel: the red of hearts falls from 0xE8
  // to 0xB8, about 0.79. Diamonds have no blue at all, and without the check that channel would be
  // 0 divided by 0.
  const auto share = [](float part, float whole) { return whole > 0 ? part / whole : 1; };
  const Color shade{share(foot.r, head.r), share(foot.g, head.g), share(foot.b, head.b)};
  return {.size = size, .color = head, .shade = shade, .fat = 0.03f, .edgeColor = {}};
}

}  // namespace board
