/*
 * Stands between the game and one placement of the ads SDK. Requests go down through the public
 * methods, and those with an answer log it and return it unchanged; events come back through the
 * protected On methods to the callbacks. Load, Start and DoContinue are virtual, and the On
 * methods open to subclasses, so that a subclass can raise events the placement does not.
 */
#pragma once

#include <memory>
#include <vector>

#include "base/signal.h"
#include "base/text.h"
#include "contracts/device/ads_service.h"
#include "sdk/modules/ads.h"

namespace ads {

using device::AdCallbacks;
using device::AdsPlacement;

// One placement: its ad of the moment, and whoever wants to hear of it.
class AdsRewardedVideoHandler {
 public:
  explicit AdsRewardedVideoHandler(AdsPlacement placement) : placement(placement) {}
  virtual ~AdsRewardedVideoHandler() { SetRewardedVideo(nullptr); }

  // After the callbacks, however the ad has ended.
  base::Signal<> Finished;

  // The one before is disposed.
  void SetRewardedVideo(std::shared_ptr<sdk::IRewardedVideoPlacement> video);
  // Replaces the whole set: a callback left empty in the new one is no longer called, even if the
  // old set had it.
  void SetCallbacks(AdCallbacks given) { callbacks = std::move(given); }
  bool IsValid() const { return rewardedVideo != nullptr; }

  // These need it valid.
  sdk::AdsStatus GetStatus() const { return Logged("GetStatus", "status", rewardedVideo->GetStatus()); }
  bool IsReady() const { return Logged("IsReady", "isReady", rewardedVideo->IsReady()); }
  bool PrepareGameSignals() { return Logged("PrepareGameSignals", "result", rewardedVideo->PrepareGameSignals()); }
  virtual sdk::AdsLoadResult Load() { return Logged("Load", "loadResult", rewardedVideo->Load()); }
  virtual bool Start() { return Logged("Start", "start", rewardedVideo->Start()); }
  virtual bool DoContinue() { return Logged("DoContinue", "doContinue", rewardedVideo->DoContinue({})); }
  bool DoAbort() { return Logged("DoAbort", "doAbort", rewardedVideo->DoAbort({})); }
  void CtaNotShown();

 protected:
  void OnLoaded(sdk::AdsLoadResult result, const std::string& message);
  void OnPrompted(uint32_t adIndex);
  void OnRewarded(const std::vector<sdk::RewardItem>& rewards);
  void OnFinished(sdk::AdsShowResult result, const std::string& message);

 private:
  // The SDK call is evaluated as an argument, so its log line comes after the call, and after any
  // event raised during it. An answer type needs a TextOf overload.
  template <class Answer>
  Answer Logged(std::string_view operation, std::string_view name, Answer answer) const {
    LogAnswer(operation, name, base::TextOf(answer));
    return answer;
  }
  void LogAnswer(std::string_view operation, std::string_view name, const std::string& answer) const;
  std::string Line(std::string_view operation, const std::string& news) const;

  AdsPlacement placement;
  // Null until SetRewardedVideo gives one.
  std::shared_ptr<sdk::IRewardedVideoPlacement> rewardedVideo;
  AdCallbacks callbacks;
};

bool IsSuccess(sdk::AdsLoadResult result);

}  // namespace ads
