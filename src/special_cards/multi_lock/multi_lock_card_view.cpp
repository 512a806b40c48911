/*
 * Lays a multi-lock's requisites out on its card as suit or rank signs, and shows a tick on those
 * that are met. SetupFromICard makes one clone of a template object for each requisite, sets it to
 * the requisite's sign, and then subscribes to the rules' event, at which all the ticks are read
 * again from the card. The controller further down shares no state with the view: it explains the
 * lock in a tooltip when the card can't be played, and shows an effect when the card leaves the
 * mat opened.
 */
#include "board/cards/card_controller.h"
#include "board/mat/mat_controller.h"
#include "engine/core/registry.h"
#include "engine/drawing/renderer.h"
#include "engine/widgets/label.h"
#include "rules/events/special_card_events.h"
#include "rules/special/multi_lock/multi_lock_card.h"
#include "special_cards/common/card_effects.h"

namespace special_cards {

using namespace engine;
using rules::MultiLockRequisiteType;

// One of the places on a multi-lock: the suit or rank that it asks for, or a tick.
class MultiLockRequisiteView final : public Component {
 public:
  static void Describe(base::Describing<MultiLockRequisiteView>& type);

  void Ask(MultiLockRequisiteType requisite) {
    if (!base::IsDefined(requisite)) throw base::ArgumentOutOfRangeError("requisite");
    const int number = static_cast<int>(requisite);
    const int firstRank = static_cast<int>(MultiLockRequisiteType::A);
    // Requisites from A upwards are ranks and those below are suits, both told apart by number
    // alone. A itself gives rank value 0 and the one after it 1, while requisite 0 gives Hearts.
    // This holds only as long as the enums keep the same order.
    if (number >= firstRank) {
      rank->SetText(board::CardFaces::RankText(static_cast<rules::CardRank>(number - firstRank)));
    } else {
      const int firstSuit = static_cast<int>(rules::CardSuit::Hearts);
      suit->SetSprite(board::CardFaces::SuitSign(static_cast<rules::CardSuit>(firstSuit + number)));
    }
  }

  void SetMet(bool isMet) { met->SetActive(isMet); }

 private:
  Ref<SpriteRenderer> suit;
  Ref<Label> rank;
  Ref<SceneObject> met;
};

DESCRIBE(MultiLockRequisiteView) {
  type.FIELD(suit).FIELD(rank).FIELD(met);
}
COMPONENT(MultiLockRequisiteView);

// Lays a multi-lock's requisites out on its padlock, and ticks them off.
class MultiLockCardView final : public board::CardView {
 public:
  static void Describe(base::Describing<MultiLockCardView>& type);

  void SetupFromICard(const rules::ICard& card) override {
    CardView::SetupFromICard(card);
    // The listener below reads the card long after this call, so the view keeps a share in its
    // ownership.
    multiLockCard = std::static_pointer_cast<const rules::MultiLockCard>(card.shared_from_this());
    const auto count = static_cast<int>(multiLockCard->CardRequisites().size());
    for (int index = 0; index < count; ++index) {
      const Ref<SceneObject> place = requisite->Clone(requisite->Parent());
      LayOut(place->Place(), index, count);
      place->SetActive(true);
      // Views are added in the order of CardRequisites, since ShowRequisites matches the two by
      // index.
      requisiteViews.push_back(place->Get<MultiLockRequisiteView>());
      requisiteViews.back()->Ask(multiLockCard->CardRequisites()[index].CardType);
    }
    ShowRequisites();
    Own(Services::EventBus().Listen<rules::MultiLockCardRequisiteChanged>([this] { ShowRequisites(); }));
  }

 private:
  // In rows of two, or of three when there are more than four; in card units.
  static void LayOut(Transform& place, int index, int count) {
    constexpr float rowHeight = 70;
    // With five requisites there are 3 columns and (5 + 2) / 3 = 2 rows. Index 4 falls in row 1,
    // which holds only two, so its x is 48 * (1 - 0.5) = 24 and its z is 70 * (0.5 - 1) = -35. A
    // short last row is thus centred.
    const int columns = count > 4 ? 3 : 2;
    const int rows = (count + columns - 1) / columns;
    const int row = index / columns;
    const int inThisRow = std::min(columns, count - row * columns);
    const float columnWidth = columns == 3 ? 48 : 74;
    // From three rows on the gap shrinks to fit: three rows lie 2 * 70 / 3, or about 47, apart
    // instead of 70.
    const float rowGap = rows > 2 ? 2 * rowHeight / static_cast<float>(rows) : rowHeight;
    place.SetLocalPosition({columnWidth * (static_cast<float>(index % columns) - static_cast<float>(inThisRow - 1) / 2),
                            0, rowGap * (static_cast<float>(rows - 1) / 2 - static_cast<float>(row))});
    place.SetLocalScale(count == 1 ? 1.4f : columns == 3 ? 0.72f : 1);
  }

  void ShowRequisites() {
    for (size_t index = 0; index < requisiteViews.size(); ++index) {
      // Each tick is set on or off from the card's present state, so it doesn't matter which
      // requisite the event was about.
      requisiteViews[index]->SetMet(multiLockCard->CardRequisites()[index].RequisiteMet);
    }
  }

  Ref<SceneObject> requisite;
  std::vector<Ref<MultiLockRequisiteView>> requisiteViews;
  std::shared_ptr<const rules::MultiLockCard> multiLockCard;
};

DESCRIBE(MultiLockCardView) {
  type.From<board::CardView>().FIELD(requisite);
}
COMPONENT(MultiLockCardView);

// Also for the multi-lock without a bomb.
class MultiLockWithBombCardController final : public board::CardControllerOf<rules::MultiLockCard> {
 public:
  static void Describe(base::Describing<MultiLockWithBombCardController>& type);

  void TriggerCannotPlayACard() override {
    // The cast gives null for a lock of the plain type, hence the check before Bomb() is asked. A
    // lock of the bomb type that has no bomb gets the plain description too.
    const auto* withBomb = rules::As<rules::MultiLockCardWithBomb>(*Card());
    ShowToolTip("SpecialCards.MultiLockCard.Name", withBomb && withBomb->Bomb()
                                                       ? "SpecialCards.MultiLockCardWithBomb.Description"
                                                       : "SpecialCards.MultiLockCard.Description");
    CardController::TriggerCannotPlayACard();
  }

 private:
  // It goes as it opens. The end of the scene deactivates it too.
  void OnDeactivate() override {
    if (Mat().IsEffective() && Card()->AreAllRequisitesMet()) ShowEffectOn(*this, openVfxTemplet);
  }

  std::string openVfxTemplet;
};

DESCRIBE(MultiLockWithBombCardController) {
  type.From<board::CardController>().FIELD(openVfxTemplet);
}
COMPONENT(MultiLockWithBombCardController);

}  // namespace special_cards
