/*
 * Settles a stage's result and shows what it paid, and presents the podium of the finals. Open
 * collects the grant before there is a popup, Show picks the look from the result and hands
 * rewards and tickets to the base popup, and the claim starts the opening of the chest. The
 * winners popup needs no result: its Init deals the finalists to the cards by rank.
 */
#include "features/cup/screens/reward_popups.h"

#include "contracts/economy/game_feature.h"
#include "engine/core/registry.h"
#include "engine/widgets/button.h"
#include "engine/widgets/label.h"
#include "features/cup/cup_log.h"
#include "features/profile/player_avatar_icon.h"
#include "ui/controls/state_root.h"
#include "ui/formatting/item_format.h"

namespace cup {
namespace {

using engine::Ref;

struct RewardLook {
  std::string state;
  std::string titleKey;
  // With the rank for {0}.
  std::string subTitleKey;
};

const RewardLook qualified{"QualificationWinner", "Meta.Tournament.Rewarded.Title", "Meta.Tournament.Rewarded.Text"};
const RewardLook knockedOut{"KnockedOut", "Meta.Tournament.Eliminated.Title", "Meta.Tournament.Eliminated.Text"};
const std::array<RewardLook, 3> podium{{
    {"TournamentWinnerRank1", "Meta.Tournament.FinalWinners.Title1", "Meta.Tournament.FinalWinners.Text1"},
    {"TournamentWinnerRank2", "Meta.Tournament.FinalWinners.Title2", "Meta.Tournament.FinalWinners.Text2"},
    {"TournamentWinnerRank3", "Meta.Tournament.FinalWinners.Title3", "Meta.Tournament.FinalWinners.Text3"},
}};

// In the finals only the rank counts: 1 gives podium[0] and 3 gives podium[2], while 4 or 0 gets
// the look of a knock-out. In the other stages the rank plays no part.
const RewardLook& LookOf(const StageResult& result) {
  if (!result.stage->IsFinal) return result.isKnockedOut ? knockedOut : qualified;
  const bool isOnThePodium = result.rank >= 1 && result.rank <= std::ssize(podium);
  return isOnThePodium ? podium[static_cast<size_t>(result.rank - 1)] : knockedOut;
}

}  // namespace

DESCRIBE(RavUriroTournamentRewardPopup) {
  type.From<rewards::RewardsPopup>().FIELD(trophies).FIELD(heading);
  type.FIELD(titleText).FIELD(subTitleText).FIELD(claimButton);
}
COMPONENT(RavUriroTournamentRewardPopup);

Ref<RavUriroTournamentRewardPopup> RavUriroTournamentRewardPopup::Open(const ModelPtr& model,
                                                                       const StageResult& result) {
  // Collected first, so the stage is settled even when there is nothing to show. Callers must
  // accept the null that follows then, as UntilClosed does.
  economy::Granted granted = model->Collect(result);
  if (granted.rewards.Rewards.empty()) return nullptr;
  const auto popup = ui::PopupManager::Instance().Open<RavUriroTournamentRewardPopup>(
      model->Config().UI().rewardPopup, ui::PopupSettings::WithNoOverlayAndNotAnimated());
  // It has no close button, and would stand half made for ever.
  base::Subscription giveUp([popup] { popup->Close(); });
  popup->Show(result, std::move(granted));
  // Show has gone through, so the guard must no longer close the popup on the way out.
  giveUp.Detach();
  return popup;
}

void RavUriroTournamentRewardPopup::Show(const StageResult& result, economy::Granted granted) {
  const RewardLook& look = LookOf(result);
  Log("RavUriroTournamentRewardPopup popup state: " + look.state);
  const std::string subTitle = ui::Localization::Get(look.subTitleKey).WithParameter("0", result.rank);
  Init(economy::GameFeature::RavUriroTournament, granted.rewards,
       {.customTitleKey = look.titleKey,
        .rewardDescription = subTitle,
        .rewardReservationTickets = std::move(granted.tickets)});
  // Compares addresses, which works because LookOf returns one of the constants and look is a
  // reference; a copy would never match. No trophy is set up in this case, as the claim is made at
  // once.
  if (&look == &qualified) return OnClaimButtonPressed();

  trophies->Get<ui::StateRoot>()->SetState(look.state);
  trophies->SetActive(true);
  titleText->Localize(look.titleKey);
  subTitleText->Localize(look.subTitleKey, result.rank);
  OnClick(claimButton, [this] { OnClaimButtonPressed(); });
}

void RavUriroTournamentRewardPopup::OnClaimButtonPressed() {
  trophies->SetActive(false);
  heading->SetActive(true);
  StartOpeningFlow();
}

// Template: cup/winner_card.
class RavUriroTournamentGrandWinnersCard final : public engine::Component {
 public:
  static void Describe(base::Describing<RavUriroTournamentGrandWinnersCard>& type);

  void Init(const CupParticipant& winner) {
    Owner().SetActive(true);
    // A rank past 2 reads as third, so this fits three cards at most.
    Get<ui::StateRoot>()->SetState(winner.Rank == 1 ? "1st" : winner.Rank == 2 ? "2nd" : "3rd");
    portrait->RequestAvatarIcon(winner.Id);
    tokens->SetText(ui::LocalizationUtilities::CurrencyAmountToNumericString(winner.Value));
    RavUriroTournamentLocalization::InitAllBelow(Owner(), {.participant = Id{winner.Id}});
  }

 private:
  Ref<profile::PlayerAvatarIcon> portrait;
  Ref<engine::Label> tokens;
};

DESCRIBE(RavUriroTournamentGrandWinnersCard) {
  type.FIELD(portrait).FIELD(tokens);
}
COMPONENT(RavUriroTournamentGrandWinnersCard);

DESCRIBE(RavUriroTournamentGrandWinnersPopup) {
  type.From<CupPopup>().FIELD(rankedCards);
}
COMPONENT(RavUriroTournamentGrandWinnersPopup);

Ref<RavUriroTournamentGrandWinnersPopup> RavUriroTournamentGrandWinnersPopup::Open(const ModelPtr& model) {
  return OpenAs<RavUriroTournamentGrandWinnersPopup>(model, &UIConfig::grandWinnersPopup);
}

// Marked while the popup is being set up, not when it closes.
void RavUriroTournamentGrandWinnersPopup::Init() {
  model->Record().MarkGrandWinnersPopupSeen();
  const CupStagePtr finals = model->Cup().FinalStage();
  for (const CupParticipant& finalist : finals->Participants.entries) {
    // Rank 1 goes to index 0. Finalists without a card are passed over: with three cards, rank 4
    // is skipped, and so is 0, which would give index -1. A card whose rank nobody holds is left
    // as the template has it.
    if (finalist.Rank < 1 || finalist.Rank > std::ssize(rankedCards)) continue;
    rankedCards[static_cast<size_t>(finalist.Rank - 1)]->Get<RavUriroTournamentGrandWinnersCard>()->Init(finalist);
  }
}

}  // namespace cup
