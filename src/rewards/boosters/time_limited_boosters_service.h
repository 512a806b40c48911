#pragma once

#include "base/describe_fwd.h"
#include "contracts/economy/rewards_service.h"
#include "contracts/economy/time_limited_boosters_service.h"
#include "engine_support/scriptor/timer_service.h"
#include "framework/persistence/persisted.h"
#include "levels/waiting_service.h"

namespace rewards {

struct TimeLimitedBoosterEntry {
  static void Describe(base::Describing<TimeLimitedBoosterEntry>& type);

  // When the entry was made, in ticks of UTC.
  int64_t id = 0;
  economy::TimeLimitedBooster timeLimitedBooster{};
  // The item that last started or extended it.
  rules::ItemType itemType{};
  // On the timer service's clock.
  int64_t expirationTimeTicks = 0;
  // All the time that it has been given since it started. 0 in older saves.
  int64_t lengthTicks = 0;
  // What counts while the end lies further ahead than that: the date is wrong now, or was when it started. 0 once its
  // time has run out.
  int64_t endOnAWrongDateTicks = 0;
};

struct TimeLimitedBoostersData : framework::IClientOnlyData {
  using Kind = economy::TimeLimitedBooster;

  static void Describe(base::Describing<TimeLimitedBoostersData>& type);

  // Null for a kind without an entry.
  TimeLimitedBoosterEntry* Find(Kind kind);
  void Start(rules::ItemType itemType, Kind kind, base::DateTime end, base::TimeSpan length);
  // One that runs. On a wrong date its own end isn't the one that counts, but moves too.
  void Extend(rules::ItemType itemType, Kind kind, base::DateTime end, base::TimeSpan by);
  void RemoveExpirationTime(Kind kind);

  // At most one for each kind. It stays after its end, for it runs on if a wrong date had brought that about.
  std::vector<TimeLimitedBoosterEntry> entries;
};

// Shows such rewards as minutes, and claims them by starting their time.
class TimeLimitedBoosterRewardProvider final : public economy::IRewardProvider {
 public:
  explicit TimeLimitedBoosterRewardProvider(economy::ITimeLimitedBoostersService& service) : service(service) {}

  bool CanResolveToDisplay(economy::RewardType type) const override { return CanClaim(type); }
  economy::SingleReward ResolveToDisplay(const economy::SingleReward& reward, int32_t) override;
  bool CanClaim(economy::RewardType type) const override;
  void Claim(const rules::ItemTransactionContext& context, const economy::SingleReward& reward) override;

 private:
  economy::ITimeLimitedBoostersService& service;
};

class TimeLimitedBoostersService final : public economy::ITimeLimitedBoostersService,
                                         public levels::WaitingService,
                                         private framework::ServiceWithPersistedData<TimeLimitedBoostersData> {
 public:
  using Kind = economy::TimeLimitedBooster;

  TimeLimitedBoostersService(framework::Persisted<TimeLimitedBoostersData> data, engine_support::ITimerService& timers,
                             economy::IRewardsService& rewards, levels::Prerequisites prerequisites = {});
  ~TimeLimitedBoostersService() override;

  // The item of its family that stands for a number of minutes; absent for any other item.
  static std::optional<rules::ItemType> Remap(rules::ItemType type);

  economy::SingleReward Standardize(const economy::SingleReward& reward) const override;
  void ActivateOrExtend(rules::ItemType type, int32_t amount, const Context& context) override;
  void ActivateOrExtend(const economy::SingleReward& reward, const Context& context) override;
  void ActivateOrExtend(const rules::InventoryItem& item, const Context& context) override;

  bool IsActivated(Kind kind) const override { return GetExpirationTime(kind) > timers.Now(); }
  bool IsActive(Kind kind) const override;
  bool IsActivatedAndCloseToExpiration(Kind kind) const override;
  std::vector<Kind> GetActivatedTimeLimitedBoosters() const override;
  std::vector<Kind> GetActiveTimeLimitedBoosters() const override;
  base::DateTime GetExpirationTime(Kind kind) const override;
  base::TimeSpan GetRemainingTime(Kind kind) const override { return GetExpirationTime(kind) - timers.Now(); }
  rules::ItemType GetItemThatActivatedCurrentTLB(Kind kind) const override;
  int32_t GetDuration(rules::ItemType type) const override;

  void Expire(Kind kind) override;
  void ExpireAll() override;

 private:
  void OnPrerequisitesReady() override;
  bool TryActivate(rules::ItemType type, int32_t amount, const Context& context);
  void SetAllTimers() const;
  void NoteItsEnd(Kind kind) const;
  void SetExpirationTimers(Kind kind, base::DateTime expiration) const;
  void RemoveTimers(Kind kind) const;

  engine_support::ITimerService& timers;
  economy::IRewardsService& rewards;
  TimeLimitedBoosterRewardProvider provider{*this};
  base::Subscription arrivals;
};

}  // namespace rewards
