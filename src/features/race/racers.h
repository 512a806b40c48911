#pragma once
// How the race and the chase show those who take part: on their tracks, on a board beside the play popup, and on the
// seats of the matchmaking. `figures` is how their pictures' names begin: "race-car-".

#include <functional>

#include "contracts/audio/audio_event_id.h"
#include "engine/animation/tween.h"
#include "features/race/race_records.h"
#include "framework/calendar/timed_event.h"
#include "kit/competition/matchmaking_popup.h"

namespace engine {
class Button;
class Image;
class Particles;
class UiTransform;
}  // namespace engine
namespace kit {
class TimeTag;
}
namespace rewards {
class PlayPopupController;
}
namespace ui {
class StateRoot;
}

namespace race {

std::vector<kit::MatchmakingPopup::Seat> SeatsOf(const kit::Standings& standings, std::string_view figures);

struct Racer {
  kit::TournamentParticipant participant;
  std::string picture;
  // Both from 0 to the target.
  int32_t shownBefore = 0;
  int32_t progress = 0;
  int32_t target = 1;
  float secondsToMove = 1;
};

// The bots in the order of their ids, so that each keeps its track, and the player in their middle.
std::vector<Racer> RacersOf(const kit::Standings& standings, const ShownStandings& before, int32_t target,
                            std::string_view figures, float secondsToMove);

// One track. Its figure travels from where it was last seen to where it is now.
// Fields: from and to, the ends of its way; step, a mark for each win between them; increaseSound, decreaseSound.
// Its animator has the clips Forward, Back and Win.
class EpisodeRaceParticipantProgressBar : public ui::ListItemOf<Racer> {
 public:
  static void Describe(base::Describing<EpisodeRaceParticipantProgressBar>& type);

  // Once it has arrived.
  void PlayWinAnimation();

 protected:
  void OnDataChanged() override;

 private:
  engine::Vec2 PlaceAt(int32_t progress) const;
  void ShowWins(int32_t shown);
  void PutSteps();
  void SetOff();

  engine::Ref<kit::NameBadge> nameBadge;
  engine::Ref<engine::UiTransform> mover;
  engine::Ref<engine::Image> figure;
  engine::Ref<engine::Label> wins;
  // Where a figure's count must make room for the finish.
  engine::OptionalRef<ui::StateRoot> count;
  engine::OptionalRef<engine::Image> step;
  engine::Vec2 from{};
  engine::Vec2 to{};
  audio::SoundEventReference increaseSound;
  audio::SoundEventReference decreaseSound;
};

// How many share the highest value. The standings are in their order.
size_t SizeOfLeadingGroup(const kit::Standings& standings);

// Beside the play popup: the standings, or an invitation. Template: race/play_popup_widget. Field: figures.
class RacersWidget final : public ui::UiControl {
 public:
  static void Describe(base::Describing<RacersWidget>& type);
  static engine::Ref<RacersWidget> Add(std::string_view templet, rewards::PlayPopupController& popup,
                                       const framework::ITimedEvent& time);

  void ShowLeaderboard(const kit::Standings& standings, int32_t target);
  // Its button closes the play popup, and then runs the action.
  void ShowStartButton(std::function<void()> onStart);

  template <class Event>
  void HideOn() {
    Own(Services::EventBus().Listen<Event>([this] { Owner().SetActive(false); }));
  }

 private:
  engine::Ref<ui::ListView> rows;
  engine::Ref<engine::SceneObject> separator;
  engine::Ref<engine::SceneObject> invitation;
  engine::Ref<engine::Button> joinButton;
  engine::Ref<kit::TimeTag> timeTag;
  std::string figures;
  engine::Ref<ui::OstrelPopupController> playPopup;
};

}  // namespace race
