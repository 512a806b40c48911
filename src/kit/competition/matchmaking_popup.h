#pragma once

#include <string>
#include <vector>

#include "kit/competition/standings.h"
#include "kit/popup.h"
#include "ui/controls/list_view.h"

namespace engine {
class Label;
}

namespace kit {

// A participant's name on a plate, which is golden for the player. Template: kit/name_badge.
class NameBadge final : public ui::UiControl {
 public:
  static void Describe(base::Describing<NameBadge>& type);
  // The player without a name is "You".
  static std::string NameOf(const TournamentParticipant& participant);

  void Show(const TournamentParticipant& participant);

 private:
  engine::Ref<engine::Label> words;
};

// The opponents take their seats one by one, and then it closes itself. Template: kit/matchmaking_popup.
// Fields: loopStart and loopEnd, the sound of the search.
//
//   co_await MatchmakingPopup::Open("race/matchmaking_popup", seats);
//   RacePopup::Open();
class MatchmakingPopup final : public Popup {
 public:
  struct Seat {
    TournamentParticipant participant;
    std::string picture;
  };

  static void Describe(base::Describing<MatchmakingPopup>& type);
  // The first seat is taken from the start. There is room for five. The task ends while the popup still stands, so that
  // what comes next opens before the action queue goes on.
  static base::Task<> Open(std::string_view templet, std::vector<Seat> seats);

 private:
  void OnOpened() override;
  void OnDisabled() override { loopEnd.Trigger(); }
  base::Routine Search();

  engine::Ref<ui::ListView> seats;
  engine::Ref<engine::SceneObject> magnifier;
  audio::SoundEventReference loopStart;
  audio::SoundEventReference loopEnd;
};

}  // namespace kit
