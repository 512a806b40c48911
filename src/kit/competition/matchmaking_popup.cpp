/*
 * Plays a staged search for opponents: Open fills the list of seats, OnOpened starts the sound and
 * the Search routine, and Search has the seats taken one after another and closes the popup. Each
 * seat shows its picture and a NameBadge, which sets the player apart from the others.
 */
#include "kit/competition/matchmaking_popup.h"

#include "engine/animation/animator.h"
#include "engine/animation/tween.h"
#include "engine/core/registry.h"
#include "engine/core/routines.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "player_data/records/player_records.h"
#include "ui/controls/state_root.h"
#include "ui/localization/localization.h"

namespace kit {
namespace {

constexpr size_t seatCount = 5;
// With five seats the search lasts about 4 x 0.35 + 0.7 = 2.1 seconds, and a frame for each seat.
constexpr float secondsBetweenArrivals = 0.35f;
constexpr float secondsToLookAtAll = 0.7f;

}  // namespace

DESCRIBE(NameBadge) {
  type.FIELD(words);
}
COMPONENT(NameBadge);

// The id is compared besides the name, so a bot that bears the player's name keeps it.
std::string NameBadge::NameOf(const TournamentParticipant& participant) {
  const bool isYou = participant.IsPlayer() && participant.name == player_data::PlayerCustomizationData().Name;
  return isYou ? ui::Localization::Get("General.Leaderboard.You").Value : participant.name;
}

void NameBadge::Show(const TournamentParticipant& participant) {
  Get<ui::StateRoot>()->SetState(participant.IsPlayer() ? "Own" : "Other");
  words->SetText(NameOf(participant));
}

class MatchmakingSeat final : public ui::ListItemOf<MatchmakingPopup::Seat> {
 public:
  static void Describe(base::Describing<MatchmakingSeat>& type);

  void Take() {
    figure->SetSpriteNamed(Data().picture);
    name->Show(Data().participant);
    Get<engine::Animator>()->Play("Take");
  }

 private:
  engine::Ref<engine::Image> figure;
  engine::Ref<NameBadge> name;
};

DESCRIBE(MatchmakingSeat) {
  type.FIELD(figure).FIELD(name);
}
COMPONENT(MatchmakingSeat);

DESCRIBE(MatchmakingPopup) {
  type.From<Popup>().FIELD(seats).FIELD(magnifier).FIELD(loopStart).FIELD(loopEnd);
}
COMPONENT(MatchmakingPopup);

base::Task<> MatchmakingPopup::Open(std::string_view templet, std::vector<Seat> seats) {
  const auto settings = ui::PopupSettings::Default().WithNoAnimations();
  const auto popup = ui::PopupManager::Instance().Open<MatchmakingPopup>(templet, settings);
  // This can only shorten the list: three seats stay three, and seven become five.
  seats.resize(std::min(seats.size(), seatCount));
  popup->seats->SetDataSource(seats);
  return popup->HideInitiation();
}

void MatchmakingPopup::OnOpened() {
  // OnDisabled triggers loopEnd, so the sound also ends if the popup goes before Search is
  // through.
  loopStart.Trigger();
  Start(Search());
}

base::Routine MatchmakingPopup::Search() {
  for (const engine::Ref<MatchmakingSeat>& seat : seats->ItemViews<MatchmakingSeat>()) {
    if (!seat->IsFirstItem()) {
      // The move takes half of the pause, 0.175 seconds, so the magnifier rests on the seat before
      // it is taken.
      engine::Tweens::Move(magnifier->Place(), seat->Place().Position(), secondsBetweenArrivals / 2);
      co_yield engine::Wait::Seconds(secondsBetweenArrivals);
    }
    seat->Take();
    co_yield base::nextFrame;
  }
  // Shrinks during the first half of the last wait, 0.35 of 0.7 seconds.
  engine::Tweens::Scale(magnifier->Place(), 0, secondsBetweenArrivals).Ease(engine::Easing::InBack);
  co_yield engine::Wait::Seconds(secondsToLookAtAll);
  Close();
}

}  // namespace kit
