/*
 * Marks requisites as met while regular cards are cleared, and destroys the lock card when none is
 * left open. Each met requisite keeps the id of the card that met it, so that an undone clear
 * takes back exactly its own share. A clear that meets nothing goes to a hook, which the variant
 * with a bomb uses for its tick.
 */
#include "rules/special/multi_lock/multi_lock_card.h"

#include "rules/actions/destroy_card_from_tableau_simulator_action.h"

namespace rules {

namespace {

// Requisite values below A stand for suits, counted from Hearts, and those from A on for ranks. A
// value of 1 fits the suit that follows Hearts, and a value of A plus 2 fits the rank with number
// 2.
bool Meets(const IRegularCard& card, MultiLockRequisiteType requisite) {
  if (!base::IsDefined(requisite)) throw base::ArgumentOutOfRangeError("requisite");
  const int number = static_cast<int>(requisite);
  const int firstRank = static_cast<int>(MultiLockRequisiteType::A);
  if (number >= firstRank) return number - firstRank == static_cast<int>(card.Rank());
  return number == static_cast<int>(card.Suit()) - static_cast<int>(CardSuit::Hearts);
}

}  // namespace

bool MultiLockCard::AreAllRequisitesMet() const {
  return std::ranges::all_of(requisites, &MultiLockRequisite::RequisiteMet);
}

void MultiLockCard::Init(DuvedodozSimulator& simulator) {
  // The handlers share ownership of the card, so it can still hear an undo after it has left the
  // tableau.
  const auto self = std::static_pointer_cast<MultiLockCard>(shared_from_this());
  simulator.EventBus().Subscribe<RegularCardClearedEvent>(
      [self, &simulator](const RegularCardClearedEvent& cleared) { self->OnCleared(simulator, *cleared.Card); });
  simulator.EventBus().Subscribe<Undo<RegularCardClearedEvent>>(
      [self, &simulator](const Undo<RegularCardClearedEvent>& undo) {
        self->OnClearUndone(simulator, *undo.Event.Card);
      });
}

void MultiLockCard::OnCleared(DuvedodozSimulator& simulator, const IRegularCard& card) {
  // Once everything is met, further clears change nothing and do not reach the hook either.
  if (!IsFacingUp() || AreAllRequisitesMet()) return;
  bool metAny = false;
  // The loop goes on after a match, so one card can meet several requisites: one for its suit, one
  // for its rank, or two that are the same.
  for (MultiLockRequisite& requisite : requisites) {
    if (requisite.RequisiteMet || !Meets(card, requisite.CardType)) continue;
    requisite = {requisite.CardType, true, card.Id()};
    metAny = true;
  }
  if (!metAny) return OnNoNewRequisitesMet();
  const auto announce = [&simulator] { simulator.EventBus().Publish(MultiLockCardRequisiteChanged{}); };
  // Only the announcement is made undoable here. The flags themselves are taken back in
  // OnClearUndone.
  simulator.ExecuteUndoable(announce, announce);
  // Something else may have blown it off the table.
  if (AreAllRequisitesMet() && simulator.Tableau().Contains(*this)) {
    simulator.Execute(
        simulator.Make<DestroyCardFromTableauSimulatorAction>(shared_from_this(), DestroyCardReason::MultiLockCard));
  }
}

// Also when it lies face down again: the card that met a requisite may be the one that had covered it.
void MultiLockCard::OnClearUndone(DuvedodozSimulator& simulator, const IRegularCard& card) {
  bool lostAny = false;
  for (MultiLockRequisite& requisite : requisites) {
    // If card 7 met the first requisite and card 9 the second, undoing the clear of card 9 reopens
    // only the second. The old id stays behind, but counts only while the flag is set.
    if (!requisite.RequisiteMet || requisite.cardIdWhichMetRequisite != card.Id()) continue;
    requisite.RequisiteMet = false;
    lostAny = true;
  }
  if (lostAny) simulator.EventBus().Publish(MultiLockCardRequisiteChanged{});
}

MultiLockCardWithBomb::MultiLockCardWithBomb(CardId id, int turnsToExplode, int penaltyCards,
                                             std::vector<MultiLockRequisite> requisites)
    : MultiLockCard(id, std::move(requisites), CardType::MultiLockCardWithBomb) {
  // The addon gets the penalty first and the turns second, the reverse of this constructor's
  // order.
  SetAddon(std::make_shared<BombAddon>(penaltyCards, turnsToExplode));
}

// Reached only from OnCleared, so the bomb stands still while the card is face down or has all its
// requisites met.
void MultiLockCardWithBomb::OnNoNewRequisitesMet() {
  if (BombAddon* bomb = Bomb()) bomb->Tick();
}

}  // namespace rules
