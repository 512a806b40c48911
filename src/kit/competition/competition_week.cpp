/*
 * Decides when a competition's week has to be replaced, and replaces it.
 */
#include "kit/competition/competition_week.h"

#include "base/type.h"

namespace kit {

DESCRIBE(CompetitionWeek) {
  type.FIELD(id).FIELD(from, {.bare = true}).FIELD(till, {.bare = true});
}

bool CompetitionWeek::IsStale(int64_t now) const {
  return from >= till || now >= till.Seconds() || now + MaxLeadSeconds < from.Seconds();
}

void CompetitionWeek::Roll(base::UnixTimestamp newFrom, base::UnixTimestamp newTill) {
  // The equal ids mark the week as rolled, for MustRoll.
  id = rolledId = newTill.Seconds();
  from = newFrom;
  till = newTill;
}

}  // namespace kit
