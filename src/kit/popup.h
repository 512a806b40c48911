#pragma once

#include <optional>
#include <string>

#include "base/text.h"
#include "telemetry/gui_ids_fwd.h"
#include "ui/popups/ostrel_popup_controller.h"

namespace kit {

// The base of a feature's popups. None of its hooks needs a call of the base.
// Fields: `place`, under which it tracks that it was shown and, without `untrackedClose`, that its close button was
// used; and `waiting`, a node that is on while the server is asked, in place of the usual spinner.
//
//   RacePopup : kit/event_popup  +RacePopup place=EpisodeRacePopup
class Popup : public ui::OstrelPopupController {
 public:
  static void Describe(base::Describing<Popup>& type);

 protected:
  // Keys of texts.
  struct FailureMessage {
    std::string title = "General.ServerError.Title";
    std::string description = "General.ServerError.Description";
  };

  // Once, before the first update and after whatever the opener has handed over. Wire buttons and fill views here.
  // If it fails, the popup closes. If the popup has been closed by then, it isn't called.
  virtual void OnOpened() {}

  // Of all that it tracks. Those of the scene, unless the feature has its own.
  virtual base::OptionalText TrackingDetails() const;
  telemetry::GuiPlace TrackedPlace() const { return place; }
  void TrackPress(telemetry::GuiElement element) const;

  // Closes it when the event is published: CloseOn<RaceStoppedEvent>().
  template <class Event>
  void CloseOn() {
    Own(Services::EventBus().Listen<Event>([this] { Close(); }));
  }

  // Blocks input until the call has ended. After a failure it shows a message, and answers nothing once the player has
  // closed that. If the popup goes meanwhile the wait is cancelled, so the next line may count on the popup.
  //
  //   const std::optional<Team> team = co_await AskServer(teams.JoinTeam(id));
  template <class Result>
  base::Task<std::optional<Result>> AskServer(base::Task<Result> call) {
    const bool hasAnswered = co_await AskServer(base::Task<>(call));
    co_return hasAnswered ? std::optional<Result>(call.Result()) : std::nullopt;
  }
  base::Task<bool> AskServer(base::Task<> call);
  // For a feature that can say more: "This team is full."
  virtual FailureMessage MessageFor(const std::exception_ptr& /*error*/) const { return {}; }
  // Offline, it tells the player so.
  static bool RequireInternet();

 private:
  void OnStarted() final;
  void TrackClosing() const;
  base::Subscription ShowWaiting();

  telemetry::GuiPlace place{};
  bool untrackedClose = false;
  engine::OptionalRef<engine::SceneObject> waiting;
  int32_t pendingCalls = 0;
};

}  // namespace kit
