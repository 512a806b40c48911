#include "player_data/sync/same_members.h"

#include <fmt/format.h>

#include <array>

#include "base/errors.h"
#include "base/numbers.h"
#include "base/time.h"
#include "contracts/economy/single_reward.h"
#include "framework/logging.h"
#include "player_data/api/wire.h"

namespace player_data {
namespace {

using base::Type;
using Kind = Type::Kind;

// A class of the game that holds a moment.
struct TimeType {
  const Type& type;
  int64_t (*load)(const void* time);
  void (*store)(void* time, int64_t seconds);
};

template <class Time>
const Time& As(const void* time) {
  return *static_cast<const Time*>(time);
}

const TimeType* FindTime(const Type& type) {
  using base::DateTime;
  using base::SerializableDateTimeUtc;
  using base::UnixTimestamp;
  static const std::array times{
      TimeType{base::TypeOf<UnixTimestamp>(), [](const void* time) { return As<UnixTimestamp>(time).Seconds(); },
               [](void* time, int64_t seconds) { *static_cast<UnixTimestamp*>(time) = {seconds}; }},
      TimeType{base::TypeOf<DateTime>(), [](const void* time) { return As<DateTime>(time).ToUnixSeconds(); },
               [](void* time, int64_t seconds) { *static_cast<DateTime*>(time) = DateTime::FromUnixSeconds(seconds); }},
      TimeType{base::TypeOf<SerializableDateTimeUtc>(),
               [](const void* time) { return As<SerializableDateTimeUtc>(time).Value().ToUnixSeconds(); },
               [](void* time, int64_t seconds) {
                 *static_cast<SerializableDateTimeUtc*>(time) = DateTime::FromUnixSeconds(seconds);
               }}};
  for (const TimeType& time : times) {
    if (time.type.key == type.key) return &time;
  }
  return nullptr;
}

// Its number has a unit that is not to be guessed.
bool HoldsTime(const Type& type) {
  return FindTime(type) || type.key == base::TypeOf<base::TimeSpan>().key;
}

bool IsWireTime(const Type& type) {
  return type.key == base::TypeOf<UnixTimestampDto>().key;
}

bool IsNumber(const Type& type) {
  return type.kind == Kind::Integer || type.kind == Kind::Enum;
}

bool MayBeAbsent(const Type& type) {
  return type.kind == Kind::Optional || type.kind == Kind::Shared;
}

[[noreturn]] void ThrowUnlike(const Type& from, const Type& to) {
  throw base::InvalidOperationError(fmt::format("A {} cannot become a {}.", from.name, to.name));
}

// The server calls a reward's type otherwise.
bool CopyReward(const Type& from, const void* source, const Type& to, void* target) {
  using economy::SingleReward;
  const base::TypeKey reward = base::TypeOf<SingleReward>().key;
  const base::TypeKey wireReward = base::TypeOf<SingleRewardDto>().key;
  if (from.key == reward && to.key == wireReward) {
    const auto& own = As<SingleReward>(source);
    *static_cast<SingleRewardDto*>(target) = {static_cast<int64_t>(own.type), own.amount};
  } else if (from.key == wireReward && to.key == reward) {
    const auto& sent = As<SingleRewardDto>(source);
    const auto type = static_cast<economy::RewardType>(base::Low32(sent.rewardTypeItemTypeId));
    *static_cast<SingleReward*>(target) = {type, sent.amount};
  } else {
    return false;
  }
  return true;
}

void CopyNumber(const Type& from, const void* source, const Type& to, void* target) {
  const int64_t number = from.LoadInteger(source);
  if (!to.StoreInteger(target, number)) throw base::InvalidDataError(fmt::format("{} is no {}.", number, to.name));
  if (from.names && to.names && to.names->NameOf(number).empty()) {
    framework::Log::Error(fmt::format("{} value {} ({}) does not have a corresponding {} value", from.name,
                                      from.names->TextOf(number), number, to.name));
  }
}

bool CopyList(const Type& from, const void* source, const Type& to, void* target) {
  const size_t count = from.count(source);
  to.resize(target, 0);
  to.resize(target, count);
  bool isWhole = true;
  for (size_t index = 0; index < count; ++index) {
    const void* element = from.at(source, index);
    if (to.storeFlag) {
      to.storeFlag(target, index, *static_cast<const bool*>(element));
    } else {
      isWhole &= CopySameMembers(from.element(), element, to.element(), to.at(target, index));
    }
  }
  return isWhole;
}

bool CopyRecord(const Type& from, const void* source, const Type& to, void* target) {
  bool isWhole = true;
  for (const base::Field& field : to.fields) {
    const base::Field* same = from.FindField(field.name, true);
    if (!same || same->IsWriteOnly() || field.IsWriteOnly()) continue;
    isWhole &= CopySameMembers(same->type(), same->In(source), field.type(), field.In(target));
  }
  return isWhole;
}

bool CopyPresent(const Type& from, const void* source, const Type& to, void* target) {
  if (CopyReward(from, source, to, target)) return true;
  if (from.kind == Kind::Record && to.kind == Kind::Record) return CopyRecord(from, source, to, target);
  if (from.kind == Kind::List && to.kind == Kind::List) return CopyList(from, source, to, target);
  if (IsNumber(from) && IsNumber(to)) {
    CopyNumber(from, source, to, target);
  } else if (from.kind == Kind::Bool && to.kind == Kind::Bool) {
    *static_cast<bool*>(target) = *static_cast<const bool*>(source);
  } else if (from.kind == Kind::Text && to.kind == Kind::Text) {
    *static_cast<std::string*>(target) = *static_cast<const std::string*>(source);
  } else if (from.kind == Kind::Record && from.fields.size() == 1) {
    return CopySameMembers(from.fields[0].type(), from.fields[0].In(source), to, target);
  } else if (to.kind == Kind::Record && to.fields.size() == 1) {
    return CopySameMembers(from, source, to.fields[0].type(), to.fields[0].In(target));
  } else {
    ThrowUnlike(from, to);
  }
  return true;
}

}  // namespace

bool CopySameMembers(const Type& from, const void* source, const Type& to, void* target) {
  if (MayBeAbsent(from)) {
    if (from.count(source) > 0) return CopySameMembers(from.element(), from.at(source, 0), to, target);
    if (MayBeAbsent(to)) {
      to.resize(target, 0);
      return true;
    }
    return CopyPresent(to, to.Create().get(), to, target);
  }
  if (MayBeAbsent(to)) {
    to.resize(target, 0);
    to.resize(target, 1);
    return CopySameMembers(from, source, to.element(), to.at(target, 0));
  }
  const TimeType* sourceTime = FindTime(from);
  const TimeType* targetTime = FindTime(to);
  if (sourceTime && IsWireTime(to)) {
    static_cast<UnixTimestampDto*>(target)->seconds = sourceTime->load(source);
  } else if (targetTime && IsWireTime(from)) {
    targetTime->store(target, As<UnixTimestampDto>(source).seconds);
  } else if ((HoldsTime(from) && IsNumber(to)) || (HoldsTime(to) && IsNumber(from))) {
    return false;
  } else {
    return CopyPresent(from, source, to, target);
  }
  return true;
}

void ThrowLeftOut(const Type& from) {
  throw base::InvalidOperationError(fmt::format("{} has a time and a plain number of one name.", from.name));
}

}  // namespace player_data
