#pragma once
// What stands between the tap on "Collect" and the next deal: whatever waits for a tap, apart from the play popup.

#include <map>
#include <string>
#include <vector>

#include "engine/core/component.h"

namespace whole_game {

class WayLog {
 public:
  // A glance at the screen on the way on from that win. While the player is about something of their own, only what is
  // sold to them stands in the way.
  void Look(int win, bool isPottering);

  // Shares of all wins that were looked at.
  double FreeWays() const;
  double WaysWithASale() const;
  // Not counting those that can't wait for another visit.
  int WaysWithTwoSales() const;
  void Print() const;

 private:
  struct Way {
    int interruptions = 0;
    int sales = 0;
    int salesThatCannotWait = 0;
  };
  double ShareOf(bool (*isMeant)(const Way&)) const;
  void NotePopups(Way& way, bool isPottering);
  void Note(Way& way, const std::string& name);

  std::map<int, Way> ways;
  std::map<std::string, int> times;
  // Those that still stand.
  std::vector<engine::Ref<engine::Component>> seen;
  bool hasSeenTheSheet = false;
  int lastLesson = 0;
};

}  // namespace whole_game
