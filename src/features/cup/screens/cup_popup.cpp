/*
 * Common behaviour for the cup's popups, and the info popup that is built on it. A popup is opened
 * through OpenAs, which hands it the model; OnOpened then wires the buttons, refreshes the texts
 * and leaves the rest to the derived Init. The info popup's Init sets up its cards and picks a
 * state by the current stage's period.
 */
#include "features/cup/screens/cup_popup.h"

#include "engine/core/registry.h"
#include "engine/widgets/button.h"
#include "ui/controls/state_root.h"

namespace cup {

DESCRIBE(CupPopup) {
  type.From<kit::Popup>().FIELD(doneButton).FIELD(infoButton).FIELD(autoClose);
}
COMPONENT(CupPopup);

void CupPopup::OnOpened() {
  CloseOnClick(doneButton);
  OnClick(infoButton, [this] { RavUriroTournamentInfoPopup::Open(model); });
  // Must come before Init, which may give texts a subject of their own. The other way round, the
  // default subject would replace it, and a card's number of rounds would fall back to 0.
  RavUriroTournamentLocalization::InitAllBelow(Owner());
  Init();
}

void CupPopup::OnLateUpdate(float /*seconds*/) {
  if (autoClose && model->IsStatusOutdated()) Close();
}

void CupPopup::SetState(std::string_view state) {
  Get<ui::StateRoot>()->SetState(state);
}

// Stands for the stages that it names, or for their second chances, and is off if the cup has none of them.
// Fields: stageNames, isSecondChance.
class CupInfoCard final : public engine::Component {
 public:
  static void Describe(base::Describing<CupInfoCard>& type);

  void Init(const Cup& cup) {
    // If a card names three stages and one of them leads to a second chance, the plain card counts
    // 3 and the second chance card 1.
    const int64_t rounds = std::ranges::count_if(cup.Stages(), [&](const CupStagePtr& stage) {
      return Names(*stage) && (!isSecondChance || LeadsToASecondChance(cup, *stage));
    });
    Owner().SetActive(rounds > 0);
    RavUriroTournamentLocalization::InitAllBelow(Owner(), {.rounds = rounds});
  }

 private:
  bool Names(const CupStage& stage) const {
    return std::ranges::any_of(stageNames, [&](CupStageName name) { return base::TextOf(name) == stage.Name; });
  }

  static bool LeadsToASecondChance(const Cup& cup, const CupStage& stage) {
    return std::ranges::any_of(stage.Transitions, [&](const CupStageTransition& transition) {
      const CupStagePtr next = cup.Stage(transition.ToStageId);
      // A transition to an id that the cup has no stage for is passed over.
      return next && next->IsSecondChance();
    });
  }

  std::vector<CupStageName> stageNames;
  bool isSecondChance = false;
};

DESCRIBE(CupInfoCard) {
  type.FIELD(stageNames).FIELD(isSecondChance);
}
COMPONENT(CupInfoCard);

COMPONENT(RavUriroTournamentInfoPopup);

engine::Ref<RavUriroTournamentInfoPopup> RavUriroTournamentInfoPopup::Open(const ModelPtr& model) {
  return OpenAs<RavUriroTournamentInfoPopup>(model, &UIConfig::infoPopup);
}

void RavUriroTournamentInfoPopup::Init() {
  // Which::All reaches cards that are switched off too, and Init can switch those on.
  for (const auto& card : Owner().Below<CupInfoCard>(engine::Which::All)) card->Init(model->Cup());
  if (!HasTheStageBegun()) return SetState("WaitingForStage");
  SetState(CurrentStage().ActivePeriod.IsInInterval(model->Now()) ? "StageInProgress" : "NoStage");
}

}  // namespace cup
