#pragma once

#include <memory>
#include <string>
#include <vector>

#include "framework/disposables.h"
#include "framework/events/event_bus.h"
#include "session/level_feature.h"

namespace whole_game {

// Makes one of those who take part in a level's start and end fail in place of doing their part, for the rest of the
// game. Counted are the level features first, and then each listener and each tracking row of the level's events as
// their turns come.
class Saboteur {
 public:
  static constexpr int nobody = -1;
  static constexpr char message[] = "Sabotage";

  // At home.
  explicit Saboteur(int victim);
  Saboteur(const Saboteur&) = delete;
  ~Saboteur();

  // Who has taken part so far, such as "listener 3 of GameEndEvent".
  const std::vector<std::string>& Participants() const { return participants; }

 private:
  void LieInWait(framework::EventBus& bus, const std::string& kind);
  template <class Event>
  void LieInWaitFor(framework::EventBus& bus, const std::string& kind);
  bool IsVictim(std::string participant);

  int victim;
  std::vector<std::string> participants;
  std::unique_ptr<session::LevelFeature> failingFeature;
  // What the victim has captured lives on.
  std::vector<framework::EventHandler> replaced;
  framework::CompositeDisposable subscriptions;
};

}  // namespace whole_game
