#pragma once
// What the teams' screens share.

#include "features/teams/team.h"
#include "kit/popup.h"

namespace engine {
class Image;
class Label;
}  // namespace engine

namespace teams {

inline constexpr char ErrorHeaderDefaultKey[] = "Meta.Teams.Error.Header";
inline constexpr char ErrorDescriptionDefaultKey[] = "Meta.Teams.Error.Description";

class TeamPopup : public kit::Popup {
 protected:
  FailureMessage MessageFor(const std::exception_ptr&) const override {
    return {ErrorHeaderDefaultKey, ErrorDescriptionDefaultKey};
  }
};

// The newest that has not begun to hide.
template <class T>
engine::Ref<T> StandingPopup() {
  engine::Ref<T> newest;
  for (const engine::Ref<engine::Component>& each : ui::PopupManager::Instance().ActivePopups()) {
    const engine::Ref<T> popup = each.As<T>();
    if (popup && !popup->HideInitiation().IsDone()) newest = popup;
  }
  return newest;
}

// Clears the screen. The way to a team may lead through a rival's profile, and so stand on any other popup: those are
// asked to close, for some have put the home screen's controls away.
void CloseAllPopups();

// The server's limits, and then the player's team: what must be known before any of the screens opens. The first screen
// shows that team, and need not refresh it.
base::Task<> FetchWhatTheScreensNeed();
// For a player without a team: the teams to choose from, and before them the question for a name if there is none.
void OpenTheWayToATeam();

// A team's picture, in the image of its node.
class TeamIcon final : public engine::Component {
 public:
  static constexpr int32_t NumAvailableIcons = 16;

  static void Describe(base::Describing<TeamIcon>& type);

  // Any id has a picture.
  void Init(int32_t id);
  int32_t IconId() const { return iconId; }

 private:
  engine::Ref<engine::Image> icon;
  int32_t iconId = 0;
};

// Whichever of a team's values its template has a node for.
class TeamSummary final : public engine::Component {
 public:
  static void Describe(base::Describing<TeamSummary>& type);

  void Show(const Team& team);

 private:
  engine::Ref<TeamIcon> teamIcon;
  engine::Ref<engine::Label> teamName;
  engine::Ref<engine::Label> memberCount;
  engine::OptionalRef<engine::Label> description;
  engine::OptionalRef<engine::Label> score;
};

}  // namespace teams
