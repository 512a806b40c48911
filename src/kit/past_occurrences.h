#pragma once
// What an event remembers of its last occurrences, so that a date that was wrong costs nothing and pays nothing: one
// that it has interrupted goes on from where it was, and one that was finished never begins again.

#include <optional>
#include <string>
#include <vector>

#include "framework/persistence/persisted.h"
#include "rules/economy/item_type.h"

namespace kit {

struct PastOccurrence {
  static void Describe(base::Describing<PastOccurrence>& type);

  // The Unix second at which it began, or for a Crown Week ends.
  int64_t id = 0;
  // It goes on if the date is before this Unix second.
  int64_t goesOnUntil = 0;
  // What belongs to it, as it was then.
  std::vector<std::string> records{};
  int32_t tokens = 0;
};

class PastOccurrences {
 public:
  using Records = std::vector<framework::IPersisted>;

  // The event's record, and the tokens that it is played with, if any.
  explicit PastOccurrences(framework::IPersisted record, rules::ItemType token = rules::ItemType::None)
      : PastOccurrences(Records{record}, token) {}
  explicit PastOccurrences(Records records, rules::ItemType token = rules::ItemType::None)
      : records(std::move(records)), token(token) {}

  // The last three.
  const std::vector<PastOccurrence>& All() const;
  // After an end, if the clock has gone back since by about a day or more. After an interruption, until its end.
  bool MayGoOn(int64_t id) const;
  // May it begin, or go on? One that isn't remembered may, unless it is the `ended` one that the record names.
  bool MayBeOn(int64_t id, int64_t ended) const;
  // One that was put aside, and whose days have passed since, as it isn't the `current` one. It may go on, to end.
  std::optional<int64_t> OneThatEndedUnseen(int64_t current = 0) const;

  // The player has won all that there was.
  void Finish(int64_t id) const { Remember({id}); }
  // Its days are over. What it owed is claimed in the record, and the tokens are exchanged.
  void End(int64_t id) const;
  // The same before its days are over: until that Unix second it may go on.
  void Interrupt(int64_t id, int64_t endSecond) const;
  // Its days are still to come. It owes nothing, and its tokens come back with the record.
  void PutAside(int64_t id) const;
  // Brings back what belongs to it. False if it may not go on.
  bool GoOn(int64_t id) const;
  // It may begin anew.
  void Forget(int64_t id) const;

 private:
  std::string Name() const { return records.front().Type().Name(); }
  const PastOccurrence* Find(int64_t id) const;
  void Remember(PastOccurrence occurrence) const;
  std::vector<std::string> RecordsAsText() const;

  Records records;
  rules::ItemType token;
};

}  // namespace kit
