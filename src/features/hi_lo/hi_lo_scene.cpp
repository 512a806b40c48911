/*
 * Plays one tier on screen. Deal takes a row from the service, lays it out and unlocks the
 * buttons; a press goes through Hustle to the service, which settles and saves the guess before a
 * routine shows the outcome. A right guess leads on to the next card or, at the row's end, to the
 * chest and a fresh load of the scene; a wrong one leads back to Deal. SetReady locks the guess,
 * exit and info buttons while these routines run.
 */
#include "features/hi_lo/hi_lo_scene.h"

#include "base/json_text.h"
#include "contracts/audio/audio_event_id.h"
#include "contracts/economy/rewards_service.h"
#include "engine/animation/animator.h"
#include "engine/canvas/canvas.h"
#include "engine/core/registry.h"
#include "engine/widgets/button.h"
#include "engine/widgets/label.h"
#include "features/hi_lo/hi_lo_popups.h"
#include "features/shop/tokens/event_token_service.h"
#include "kit/views/time_tag.h"
#include "rewards/popup/claim_and_show.h"
#include "telemetry/gui_tracking.h"
#include "ui/header/header_controller.h"
#include "ui/header/notifications.h"
#include "ui/localization/localized.h"
#include "ui/popups/popup_manager.h"
#include "ui/tooltips/tooltip.h"

namespace hi_lo {
namespace {

using rules::CardRank;
using telemetry::GuiElement;
using telemetry::GuiPlace;
using ui::TooltipBuilder;

constexpr float secondsToFade = 0.15f;
constexpr audio::AudioCue outOfTokensSound{"PLAY_CARD_HUSTLE_OUT_OF_CREDIT"};

// Runs for each deal, so a wrong guess that brings a new row counts as another opening of the
// screen.
void TrackScreenOpened() {
  const HiLoStanding standing = Services::HiLo().Standing();
  base::JsonObjectBuilder details;
  details.Add("current_round", standing.round).Add("current_round_milestone", standing.roundMilestone);
  details.Add("num_tokens", standing.tokens);
  telemetry::TrackGuiShown(Services::Tracking(), GuiPlace::VuDaZuzuroScreen, details.ToString());
}

void TrackPress(GuiElement element) {
  telemetry::TrackGuiInteraction(Services::Tracking(), GuiPlace::VuDaZuzuroScreen, element, {});
}

}  // namespace

DESCRIBE(VuDaZuzuroSceneRoot) {
  type.From<kit::EventScene>().FIELD(cards).FIELD(progression).FIELD(stage).FIELD(exitButton).FIELD(infoButton);
  type.FIELD(lowButton).FIELD(highButton).FIELD(chestButton).FIELD(tokens).FIELD(round).FIELD(timeTag);
  type.FIELD(extraRewards).FIELD(inPlay);
}
COMPONENT(VuDaZuzuroSceneRoot);

void VuDaZuzuroSceneRoot::OnOpened() {
  const VuDaZuzuroService& game = Services::HiLo();
  tierRewards = game.CurrentTierSettings().rewards;
  round->Localize("Meta.HiLoGame.Round", game.CurrentTierUserData().CurrentRound());
  timeTag->Follow([] { return Services::HiLo().CurrentRemainingTime(); });
  Own(exitButton->Clicked.Subscribe([this] { Exit(); }));
  Own(infoButton->Clicked.Subscribe([] { VuDaZuzuroInfoPopupController::Open(); }));
  Own(lowButton->Clicked.Subscribe([this] { Hustle(VuDaZuzuroType::Low, *lowButton); }));
  Own(highButton->Clicked.Subscribe([this] { Hustle(VuDaZuzuroType::High, *highButton); }));
  Own(chestButton->Clicked.Subscribe([this] { ShowRewardsTooltip(); }));
  Header()->SetUnpaidCoins(VuDaZuzuroService::UnpaidCoins());
  // A chest may still be owed from an earlier visit. The deal starts without waiting for its popup
  // to close.
  VuDaZuzuroService::ShowOwedChest();
  StartOrLeave(Deal());
}

void VuDaZuzuroSceneRoot::OnUpdate(float seconds) {
  // A frame of 0.03 s gives a change of 0.2, so a full fade takes five such frames.
  const float change = seconds / secondsToFade;
  const bool isCovered = ui::PopupManager::Instance().HasActivePopups();
  for (const auto& part : inPlay) part->SetAlpha(part->Alpha() + (isCovered ? -change : change));
  const std::string count = std::to_string(VuDaZuzuroService::Tokens());
  if (tokens->Text() != count) tokens->SetText(count);
}

base::Routine VuDaZuzuroSceneRoot::Deal() {
  SetReady(false);
  // TakeRow may reset a saved milestone, so the tracking has to follow it to report the standing
  // of the row that is shown.
  row = Services::HiLo().TakeRow();
  TrackScreenOpened();
  cards->Lay(row.cards);
  progression->Initialize(row.CardsToGuess());
  co_yield cards->MoveIn();
  co_yield cards->RevealUpTo(row.current);
  co_yield progression->ProgressTo(row.current);
  // A last right guess completes the tier inside Guess. A row restored with all its guesses made,
  // as MarkMilestoneAsComplete alone can leave it, has had no chest recorded for it, so
  // CompleteTier has to come before FinishTier, which shows what is owed.
  if (row.IsComplete()) {
    Services::HiLo().CompleteTier();
    co_yield FinishTier();
    co_return;
  }
  co_yield cards->MoveTo(row.current);
  SetReady(true);
}

void VuDaZuzuroSceneRoot::Hustle(VuDaZuzuroType guess, const engine::Button& button) {
  TrackPress(GuiElement::VuDaZuzuro);
  const std::optional<VuDaZuzuroService::Outcome> outcome = Services::HiLo().Guess(row, guess);
  // No outcome means that no token could be spent: nothing has changed, and the buttons stay
  // unlocked for another try.
  if (!outcome) return OfferTokens(button);
  SetReady(false);
  StartOrLeave(outcome->feedback == VuDaZuzuroFeedback::Correct ? ShowRightGuess(outcome->coins) : ShowWrongGuess());
}

base::Routine VuDaZuzuroSceneRoot::ShowRightGuess(int64_t coins) {
  // Guess has already moved row.current on to the card that was guessed.
  co_yield cards->Reveal(row.current, VuDaZuzuroFeedback::Correct);
  stage->Play("Cheer");
  if (coins > 0) {
    extraRewards->Show({rules::ItemType::Coins, coins},
                       Settings::VuDaZuzuroSettings().extraRewardsNotificationSettings);
    Header()->SetUnpaidCoins(VuDaZuzuroService::UnpaidCoins());
  }
  co_yield progression->ProgressTo(row.current);
  if (row.IsComplete()) {
    co_yield FinishTier();
    co_return;
  }
  co_yield cards->MoveTo(row.current);
  SetReady(true);
}

base::Routine VuDaZuzuroSceneRoot::ShowWrongGuess() {
  // A wrong guess leaves row.current in place, so the card to turn up is the one after it: with
  // current at 2, card 3.
  co_yield cards->Reveal(row.current + 1, VuDaZuzuroFeedback::Incorrect);
  stage->Play("Shake");
  co_yield engine::Wait::Seconds(stage->ClipLength());
  co_yield progression->Revert();
  co_yield cards->Discard();
  StartOrLeave(Deal());
}

base::Routine VuDaZuzuroSceneRoot::FinishTier() {
  stage->Play("OpenChest");
  co_yield engine::Wait::Seconds(stage->ClipLength());
  const base::Task<> closed = VuDaZuzuroService::ShowOwedChest().Closed();
  const auto isClosed = [closed] { return closed.IsDone(); };
  co_yield engine::Wait::Until(isClosed);
  // The record already stands at the next round, so loading the scene again brings its number, its
  // rewards and a new row.
  Services::HiLo().LoadCurrentEvent();
}

// The offer covers the buttons, so they need no lock that a purchase would have to lift.
void VuDaZuzuroSceneRoot::OfferTokens(const engine::Button& button) {
  const auto& offer = Settings::VuDaZuzuroSettings().tokensUpsellConfig;
  // The tooltip below is the fallback, for when the event is over or the upsell returns false.
  if (Services::HiLo().IsActive() && Services::EventTokens().TryTokenUpsell(offer, shop::TokensUpsellType::HiLo))
    return;
  outOfTokensSound.Trigger();
  TooltipBuilder(button.Place().Position())
      .AsInfo()
      .WithClickSource("ShowOutOfTokensTooltip")
      .WithTitle("Meta.HiLoGame.OutOfTokens.Title")
      .WithDescription("Meta.HiLoGame.OutOfTokens.Text")
      .WithOrientation(ui::ToolTipOrientation::Vertical)
      .Show();
}

void VuDaZuzuroSceneRoot::ShowRewardsTooltip() const {
  if (tierRewards.empty()) return;
  std::vector<economy::SingleReward> shown;
  for (const economy::SingleReward& reward : tierRewards) shown.push_back(Services::Rewards().ResolveToDisplay(reward));
  TooltipBuilder(chestButton->Place().Position())
      .AsReward()
      .WithRewards(shown)
      .WithClickSource("ShowRewardsTooltip")
      .WithOrientation(ui::ToolTipOrientation::Vertical)
      .Show();
}

void VuDaZuzuroSceneRoot::Exit() {
  SetReady(false);
  TrackPress(GuiElement::CloseButton);
  GoHome();
}

void VuDaZuzuroSceneRoot::SetReady(bool ready) {
  isReady = ready;
  exitButton->SetInteractable(ready);
  infoButton->SetInteractable(ready);
  // No card lies below a Two or above an Ace, so that button stays off. The check of ready must
  // come first: before the first deal the row is empty, and CurrentRank would throw.
  lowButton->SetInteractable(ready && row.CurrentRank() != CardRank::N2);
  highButton->SetInteractable(ready && row.CurrentRank() != CardRank::A);
}

}  // namespace hi_lo
