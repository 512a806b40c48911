#pragma once
// What an event remembers of its last occurrences, so that a date that was wrong costs nothing and pays nothing: one
// that it has interrupted goes on from where it was, and one that was finished never begins again.

#include <string>
#include <vector>

#include "framework/persistence/persisted.h"
#include "rules/economy/item_type.h"

namespace kit {

struct PastOccurrence {
  static void Describe(base::Describing<PastOccurrence>& type);

  // The Unix second at which it began.
  int64_t id = 0;
  // It goes on if the date is before this Unix second again.
  int64_t goesOnUntil = 0;
  // What belongs to it, as it was then.
  std::string record{};
  int32_t tokens = 0;
};

class PastOccurrences {
 public:
  // The event's record, and the tokens that it is played with, if any.
  explicit PastOccurrences(framework::IPersisted record, rules::ItemType token = rules::ItemType::None)
      : record(record), token(token) {}

  // The last three.
  const std::vector<PastOccurrence>& All() const;
  bool Knows(int64_t id) const;
  // After an end, if the clock has gone back since by a day or more.
  bool MayGoOn(int64_t id) const;

  // The player has won all that there was.
  void Finish(int64_t id) const { Remember({id}); }
  // Its days are over. What it owed is claimed in the record, and the tokens are exchanged.
  void End(int64_t id) const;
  // Its days are still to come. It owes nothing, and its tokens come back with the record.
  void PutAside(int64_t id) const;
  // Brings back what belongs to it. False if it may not go on.
  bool GoOn(int64_t id) const;
  void ForgetAll() const;

 private:
  void Remember(PastOccurrence occurrence) const;
  std::string RecordAsText() const;

  framework::IPersisted record;
  rules::ItemType token;
};

}  // namespace kit
