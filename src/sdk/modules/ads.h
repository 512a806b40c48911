#pragma once

#include "base/ordered_map.h"
#include "base/time.h"
#include "native/modules/ads.h"
#include "sdk/event.h"
#include "sdk/ystra_module.h"

namespace sdk {

struct RewardItem {
  AdsRewardType Type = {};
  std::string Id;
  uint32_t Quantity = 0;

  bool operator==(const RewardItem&) const = default;
};

// A value that the choice of ads may take into account.
struct GameSignal {
  GameSignal() = default;
  explicit GameSignal(int32_t value);

  AdsGameSignal ToSignal(const std::string& name) const { return {name, SignalType, Bytes}; }

  AdsSignalType SignalType = {};
  std::vector<uint8_t> Bytes;
};

// A place in the game where a video may be watched for a reward. The usual run: `Load`, `Loaded`,
// `PrepareGameSignals`, `IsReady`, `Start`, `Prompted`, `DoContinue` or `DoAbort`, `Rewarded`, `Finished`.
struct IRewardedVideoPlacement : public virtual base::IDisposable {
  Event<IRewardedVideoPlacement&, AdsLoadResult, const std::string&> Loaded;
  // With the index of the ad.
  Event<IRewardedVideoPlacement&, uint32_t> Prompted;
  Event<IRewardedVideoPlacement&, const std::vector<RewardItem>&> Rewarded;
  Event<IRewardedVideoPlacement&, AdsShowResult, const std::string&> Finished;

  virtual AdsStatus GetStatus() = 0;
  virtual bool IsReady() = 0;
  virtual AdsLoadResult Load() = 0;
  virtual void SetStudioFunnelId(const std::string& funnelId) = 0;
  virtual uint32_t GetAdCount() = 0;
  virtual bool Start() = 0;
  virtual bool DoContinue(base::TimeSpan remaining) = 0;
  virtual bool DoAbort(base::TimeSpan remaining) = 0;
  virtual void CtaNotShown(AdsCtaError error, const std::string& errorMessage) = 0;
  virtual bool PrepareGameSignals() = 0;
};

struct IAdsDebugTools : public virtual base::Object {
  // A JSON array of placements, each with "name", "ads" and "rewardMode".
  virtual void MockPlacementConfigForDevPlatforms(const std::string& config) = 0;
};

struct IAds : public virtual IYstraModule {
  // Makes the native module initialize now.
  virtual void OverrideLazyInitialization(bool didLastSessionCrash) = 0;
  // None for a name that the library refuses.
  virtual std::shared_ptr<IRewardedVideoPlacement> CreateRewardedVideoPlacement(const std::string& placementName) = 0;
  virtual IAdsDebugTools& GetDebug() = 0;
  virtual bool SetGameSignals(const base::OrderedMap<std::string, GameSignal>& signals) = 0;
};

std::unique_ptr<IAds> MakeAds(const Needs& needs, const AdsConfig& config);

}  // namespace sdk
