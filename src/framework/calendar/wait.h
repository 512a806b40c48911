#pragma once

#include <algorithm>
#include <functional>
#include <type_traits>
#include <utility>

#include "base/time.h"

namespace framework {

// What lasts for a known time after a saved moment: a rest before the next gift, or an offer that stands for a while.
//
//   const framework::Wait rest(Data().lastGift, pause, time.UtcNow(), [this](base::DateTime now) { SaveGift(now); });
//   if (!rest.IsOver()) ShowTheTime(rest.Left());
//
// A moment that lies ahead was saved on a wrong date. It becomes now, and is saved so. So what is left is never more
// than the whole length, and every wait ends.
class Wait {
 public:
  using Save = std::function<void(base::DateTime)>;

  Wait(base::DateTime since, base::TimeSpan length, base::DateTime now, const Save& save);
  // From Unix seconds, which need not be a date.
  Wait(base::UnixTimestamp since, base::TimeSpan length, base::DateTime now, const Save& save);
  // For what may happen once a day: until the midnight after the moment.
  static Wait ForTheDay(base::DateTime since, base::DateTime now, const Save& save);
  // For a record that has the end in place of the beginning. That is what `save` is handed then.
  static Wait Until(base::DateTime end, base::TimeSpan length, base::DateTime now, const Save& save);

  // It goes on after the end.
  base::TimeSpan Elapsed() const { return elapsed; }
  base::TimeSpan Left() const { return std::max(length - elapsed, base::TimeSpan::Zero()); }
  bool IsOver() const { return elapsed >= length; }

 private:
  Wait(base::TimeSpan length, base::TimeSpan elapsed) : length(length), elapsed(elapsed) {}

  base::TimeSpan length;
  base::TimeSpan elapsed;
};

// The same for a record with several such moments: one that lies ahead becomes now. Whether it did, and must be saved.
template <class Moment>
bool BringBack(Moment& saved, const std::type_identity_t<Moment>& now) {
  if (saved <= now) return false;
  saved = now;
  return true;
}

// The same for what pays. The moment is kept in `paid`, and comes back when its time is there: what was taken on a
// wrong date isn't there a second time.
template <class Moment>
bool BringBack(Moment& saved, Moment& paid, const std::type_identity_t<Moment>& now) {
  if (saved > now) {
    paid = std::exchange(saved, now);
    return true;
  }
  if (paid <= saved || paid > now) return false;
  saved = std::exchange(paid, {});
  return true;
}

// What is left of a cycle that began on a local date. For who has travelled west, that may be tomorrow. One that begins
// more than a day ahead comes from a wrong date, and has run out.
base::TimeSpan LeftOfCycle(base::DateTime start, base::TimeSpan length, base::DateTime now);

// The date nearest to a stored number.
base::DateTime NearestDate(base::UnixTimestamp stored);

}  // namespace framework
