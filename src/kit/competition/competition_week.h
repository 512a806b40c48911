#pragma once

#include "base/time.h"

namespace kit {

// The window of one week-long competition. Its id must differ from the last one's.
struct CompetitionWeek {
  static constexpr int64_t MaxLeadSeconds = 604800;

  static void Describe(base::Describing<CompetitionWeek>& type);

  bool Contains(int64_t now) const { return from.Seconds() <= now && now < till.Seconds(); }
  // When it is empty, over, or more than a week ahead.
  bool IsStale(int64_t now) const;
  // Also one that it was rolled to on a date that was ahead: only a published week may still be to come.
  bool MustRoll(int64_t now) const { return IsStale(now) || (id == rolledId && now < from.Seconds()); }
  // To another week, whose end is its id.
  void Roll(base::UnixTimestamp newFrom, base::UnixTimestamp newTill);

  int64_t id = 0;
  base::UnixTimestamp from{};
  base::UnixTimestamp till{};

 private:
  int64_t rolledId = 0;
};

}  // namespace kit
