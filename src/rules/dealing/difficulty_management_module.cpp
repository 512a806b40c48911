/*
 * Rolls for each managed card on its first draw, and keeps the place in the chance list in
 * Progress. Record is the one step that both saves the old Progress and moves it on, so an undone
 * draw can restore it by popping the history. A purchase changes Progress directly, without a
 * history entry. Undo rewinds neither the generator nor the count of rigged cards.
 */
#include "rules/dealing/difficulty_management_module.h"

namespace rules {

DifficultyManagementModule::DifficultyManagementModule(DuvedodozSimulator& simulator, int levelOrdinal)
    : SimulatorModule(simulator),
      random(simulator.LevelData().Seed),
      drawRiggingChances(simulator.Settings().GetRegularCardsRiggingChances(levelOrdinal)),
      egpRiggingChances(simulator.Settings().GetEgpCardsRiggingChances(levelOrdinal)),
      egpRiggingMode(simulator.Settings().EgpRiggingMode()) {
  On<CardsBoughtEvent>([this] { OnCardsBought(); });
  OnUndo<CardDrawnEvent>([this](const CardDrawnEvent& drawn) { OnUndoCardDrawn(drawn.Card); });
}

bool DifficultyManagementModule::ShouldRig(const RiggedRegularCard& card) {
  // No random number is used here, and the draw counts as a match, which outside EGP mode sends
  // the chances back to the start.
  if (progress.egpMatchFound || tableau.HasClearableCards(holdSlot, card)) {
    Record(true, false);
    return false;
  }
  // The roll is 0 to 99, so a chance of 30 is hit by 0 to 29, a chance of 0 by nothing and 100 by
  // every roll.
  const bool rig = random.Next(0, 100) < GetNextRiggingChanceInPercentage();
  if (rig) ++riggedCards;
  Record(rig, false);
  return rig;
}

int DifficultyManagementModule::GetNextRiggingChanceInPercentage() const {
  const auto& chances = progress.isInEgpMode ? egpRiggingChances : drawRiggingChances;
  // The index wraps around: with chances 10, 20 and 50, index 4 gives 20. The check for an empty
  // list also prevents a remainder by zero.
  return chances.empty() ? 0 : chances[progress.chanceIndex % chances.size()];
}

void DifficultyManagementModule::Record(bool cardRiggedOrMatching, bool alreadyRigged) {
  history.push_back(progress);
  // From index 2 outside EGP mode, a match or rigging leads to 0, while a miss or a redraw leads
  // to 3. In EGP mode the index goes up in each case.
  const bool startsOver = !progress.isInEgpMode && cardRiggedOrMatching && !alreadyRigged;
  progress.chanceIndex = startsOver ? 0 : progress.chanceIndex + 1;
  if (progress.isInEgpMode && cardRiggedOrMatching) progress.egpMatchFound = true;
}

void DifficultyManagementModule::OnCardsBought() {
  progress.isInEgpMode = true;
  progress.chanceIndex = 0;
  // Under other modes the flag keeps its value, so a match after one purchase also ends the
  // rigging for the next.
  if (egpRiggingMode == EgpRiggingMode::DoNotRig) progress.egpMatchFound = true;
  if (egpRiggingMode == EgpRiggingMode::RigAllUses) progress.egpMatchFound = false;
}

void DifficultyManagementModule::OnUndoCardDrawn(const CardPtr& card) {
  const auto* rigged = As<RiggedRegularCard>(card);
  if (!rigged || !rigged->IsDifficultyManaged() || history.empty()) return;
  progress = history.back();
  history.pop_back();
}

}  // namespace rules
