/*
 * Names the saved fields of a record and makes its changes of state through Set. The count of
 * users is not described, as it concerns only models that run now.
 */
#include "liveops/liveops_record.h"

namespace liveops {

DESCRIBE(LiveopsRecord) {
  type.FIELD(id, {.key = "id"});
  type.FIELD(activatedTimestamp, {.key = "activatedTimestamp"});
  type.FIELD(completedTimestamp, {.key = "completedTimestamp"});
  type.FIELD(status, {.key = "status"});
}

void LiveopsRecord::Activate(LiveopsStatus newStatus, base::DateTime utc) {
  Set(status, newStatus);
  Set(activatedTimestamp, base::UnixTimestamp::FromDateTime(utc.WithKind(base::DateKind::Utc)));
}

void LiveopsRecord::Complete(LiveopsStatus newStatus, base::DateTime utc) {
  Set(status, newStatus);
  Set(completedTimestamp, base::UnixTimestamp::FromDateTime(utc.WithKind(base::DateKind::Utc)));
}

void LiveopsRecord::GoOn() {
  // The activation time stays, so a model that resumes this record doesn't run OnActivate again.
  Set(status, LiveopsStatus::Running);
  Set(completedTimestamp, base::UnixTimestamp());
}

base::Subscription LiveopsRecord::Use() {
  ++users;
  return base::Subscription([this] { --users; });
}

}  // namespace liveops
