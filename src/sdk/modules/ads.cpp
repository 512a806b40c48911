/*
 * Puts typed classes over the native ads functions. The module makes placements, each of which
 * asks for its native counterpart and registers four callbacks in one request, then forwards its
 * methods through the module. Native events come back through those callbacks and are raised as
 * the placement's own events, with rewards first read into plain items. A placement holds the
 * module only weakly, so its calls throw once the module is gone or the placement is disposed.
 */
#include "sdk/modules/ads.h"

#include "base/errors.h"
#include "sdk/bridge/wrapper.h"

namespace sdk {
namespace {

// A tick is 100 nanoseconds, so 10,000 make a millisecond, and the remainder is cut off: 25,999
// ticks give 2. The span must lie between zero and 4,294,967,295 milliseconds for the result to
// keep its value.
uint32_t WholeMilliseconds(base::TimeSpan span) {
  constexpr int64_t ticksPerMillisecond = 10'000;
  return static_cast<uint32_t>(span.ticks / ticksPerMillisecond);
}

class RewardedVideoPlacement final : public IRewardedVideoPlacement,
                                     public std::enable_shared_from_this<RewardedVideoPlacement> {
 public:
  explicit RewardedVideoPlacement(std::weak_ptr<YstraModule> ads) : ads(std::move(ads)) {}
  ~RewardedVideoPlacement() override { Dispose(); }

  // Separate from the constructor because weak_from_this gives an empty pointer until a shared_ptr
  // owns the object, and callbacks built from an empty pointer would raise nothing. Call it once,
  // right after make_shared. False means that no native placement came back.
  bool Bind(const std::string& name) {
    ptr = Ads().Request(AdsApi::create_placement, handler, nullptr, name,
                        Route<0>("CreatePlacementLoaded", Raising(&IRewardedVideoPlacement::Loaded)),
                        Route<1>("CreatePlacementPrompted", Raising(&IRewardedVideoPlacement::Prompted)),
                        Route<2>("CreatePlacementRewarded", RaisingRewarded()),
                        Route<3>("CreatePlacementFinished", Raising(&IRewardedVideoPlacement::Finished)));
    return ptr != nullptr;
  }

  // Like the other forwarding methods here, this goes through Ads() and so throws
  // ObjectDisposedError after Dispose or once the module is gone.
  AdsStatus GetStatus() override { return Ads().Call(AdsApi::get_status, ptr); }
  bool IsReady() override { return Ads().Call(AdsApi::is_ready, ptr); }
  AdsLoadResult Load() override { return Ads().Call(AdsApi::load, ptr); }
  uint32_t GetAdCount() override { return Ads().Call(AdsApi::get_ad_count, ptr); }
  bool Start() override { return Ads().Call(AdsApi::start, ptr); }
  bool PrepareGameSignals() override { return Ads().Call(AdsApi::prepare_game_signals_per_placement, ptr); }

  void SetStudioFunnelId(const std::string& funnelId) override {
    Ads().Call(AdsApi::set_studio_funnel_id, ptr, funnelId);
  }

  bool DoContinue(base::TimeSpan remaining) override {
    return Ads().Call(AdsApi::do_continue, ptr, WholeMilliseconds(remaining));
  }

  bool DoAbort(base::TimeSpan remaining) override {
    return Ads().Call(AdsApi::do_abort, ptr, WholeMilliseconds(remaining));
  }

  void CtaNotShown(AdsCtaError error, const std::string& errorMessage) override {
    Ads().Call(AdsApi::cta_not_shown, ptr, error, errorMessage);
  }

  // Also run by the destructor, perhaps after an explicit call; the null pointer then keeps the
  // native placement from being destroyed twice. The native call comes first because it needs both
  // the pointer and the module, which the next lines clear. If the module has already gone, that
  // call is left out.
  void Dispose() override {
    if (ptr && !ads.expired()) Ads().Call(AdsApi::destroy_placement, ptr);
    ptr = nullptr;
    ads.reset();
    handler.Dispose();
  }

 private:
  YstraModule& Ads() const {
    if (ads.expired()) throw base::ObjectDisposedError("RewardedVideoPlacement");
    return *ads.lock();
  }

  // A callback that keeps the placement alive while the event's handlers run, for they may drop it.
  template <class... Args>
  std::function<void(Pointer, Args...)> Raising(
      Event<IRewardedVideoPlacement&, Args...> IRewardedVideoPlacement::* event) {
    // The capture is weak because a strong one would let a registered callback keep its own
    // placement alive. An event that arrives after the last owner has let go is dropped.
    return [weak = weak_from_this(), event](Pointer, Args... arguments) {
      if (const auto placement = weak.lock()) ((*placement).*event)(*placement, arguments...);
    };
  }

  std::function<void(Pointer, AdsApi::Rewards)> RaisingRewarded() {
    return [this, raise = Raising(&IRewardedVideoPlacement::Rewarded)](Pointer placement, AdsApi::Rewards rewards) {
      raise(placement, ReadRewards(rewards));
    };
  }

  // Reads type, id and quantity of each reward by index, from 0 to count - 1, so that event
  // handlers get plain values instead of the native handle. A count of zero gives an empty vector.
  std::vector<RewardItem> ReadRewards(AdsApi::Rewards rewards) const {
    std::vector<RewardItem> items;
    const uint32_t count = Ads().Call(AdsApi::get_reward_item_count, rewards);
    for (uint32_t index = 0; index < count; ++index) {
      items.push_back({Ads().Call(AdsApi::get_reward_type_at, rewards, index),
                       Ads().Call(AdsApi::get_reward_id_at, rewards, index),
                       Ads().Call(AdsApi::get_reward_quantity_at, rewards, index)});
    }
    return items;
  }

  std::weak_ptr<YstraModule> ads;
  AdsApi::Placement ptr = nullptr;
  NativeAllocationsHandler handler;
};

class AdsDebugTools final : public IAdsDebugTools {
 public:
  explicit AdsDebugTools(YstraModule& ads) : ads(ads) {}

  void MockPlacementConfigForDevPlatforms(const std::string& config) override {
    if (!ads.IsNativeInstanceAvailable()) throw base::ObjectDisposedError("AdsDebugTools");
    ads.Call(AdsApi::debug_mock_placement_config_for_dev_platforms, config);
  }

 private:
  YstraModule& ads;
};

class Ads final : public Wrapper<IAds, AdsApi> {
 public:
  using Wrapper::Wrapper;

  void OverrideLazyInitialization(bool didLastSessionCrash) override { Call(Api::init, didLastSessionCrash); }

  std::shared_ptr<IRewardedVideoPlacement> CreateRewardedVideoPlacement(const std::string& placementName) override {
    ThrowIfDisposed();
    const auto placement = std::make_shared<RewardedVideoPlacement>(Weak());
    // On failure the local pointer is the last owner, so the placement is destroyed on return; its
    // Dispose then makes no native call, as the pointer is null.
    return placement->Bind(placementName) ? placement : nullptr;
  }

  IAdsDebugTools& GetDebug() override {
    ThrowIfDisposed();
    return debug;
  }

  bool SetGameSignals(const base::OrderedMap<std::string, GameSignal>& signals) override {
    std::vector<AdsGameSignal> records;
    // The map's key becomes the signal's name, and the records keep the map's iteration order.
    for (const auto& [name, signal] : signals) records.push_back(signal.ToSignal(name));
    return Call(Api::set_game_signals, records);
  }

 private:
  // Refers back to the module that contains it, so what GetDebug returns must not be used after
  // the module is destroyed.
  AdsDebugTools debug{*this};
};

}  // namespace

GameSignal::GameSignal(int32_t value) : SignalType(AdsSignalType::YSTRA_ADS_SIGNAL_TYPE_INT32) {
  // Lowest byte first and four bytes for each value: 258 becomes 2, 1, 0, 0, and -2 becomes 254,
  // 255, 255, 255.
  for (int shift = 0; shift < 32; shift += 8) Bytes.push_back(static_cast<uint8_t>(value >> shift));
}

std::unique_ptr<IAds> MakeAds(const Needs& needs, const AdsConfig& config) {
  return std::make_unique<Ads>(needs, config);
}

}  // namespace sdk
