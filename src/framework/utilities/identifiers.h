#pragma once

#include <cstdint>
#include <vector>

#include "base/clock.h"
#include "base/id.h"
#include "framework/utilities/sequences.h"

namespace framework {

// Ids made of Unix milliseconds.
struct IIdProvider : virtual base::Object {
  // The same from midnight to midnight UTC.
  virtual base::Id IdForToday() const = 0;
  virtual base::Id IdForNow() const = 0;
};

class IdProvider final : public IIdProvider {
 public:
  explicit IdProvider(const base::ITimeProvider& timeProvider) : timeProvider(timeProvider) {}

  base::Id IdForToday() const override {
    return {timeProvider.UtcNow().Date().WithKind(base::DateKind::Utc).ToUnixMilliseconds()};
  }
  base::Id IdForNow() const override { return {timeProvider.GetUnixTimeInMilliseconds()}; }

 private:
  const base::ITimeProvider& timeProvider;
};

// Numbers ids 0, 1, 2 in the order in which they are first asked for.
class IndexById {
 public:
  int32_t Index(int32_t id) {
    if (IndexOf(idIndices, id) < 0) idIndices.push_back(id);
    return IndexOf(idIndices, id);
  }

 private:
  std::vector<int32_t> idIndices;
};

}  // namespace framework
