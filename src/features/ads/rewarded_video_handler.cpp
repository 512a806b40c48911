/*
 * Turns the events of one rewarded video placement into the callbacks set for it, logging each
 * event on the way. SetRewardedVideo connects the placement's four events to the On methods, which
 * log what came and then run the fitting callback. Result codes are sorted into success and
 * failure here, so the callbacks need not know them. The callbacks are looked up when an event
 * arrives, so they may be set before or after the placement.
 */
#include "features/ads/rewarded_video_handler.h"

#include <fmt/core.h>

#include "framework/logging.h"

namespace ads {
namespace {

using base::TextOf;
using framework::Log;
using enum sdk::AdsLoadResult;
using enum sdk::AdsShowResult;

// A copy, for it may set other callbacks.
void Call(std::function<void()> callback) {
  // An empty callback is skipped, so whoever sets them may fill in only those it needs.
  if (callback) callback();
}

}  // namespace

bool IsSuccess(sdk::AdsLoadResult result) {
  // SUBMITTED means the request was taken, not that an ad is there, yet it counts as success as
  // well.
  return result == YSTRA_ADS_LOAD_RESULT_SUBMITTED || result == YSTRA_ADS_LOAD_RESULT_OK;
}

void AdsRewardedVideoHandler::SetRewardedVideo(std::shared_ptr<sdk::IRewardedVideoPlacement> video) {
  // Null is a valid argument: it disposes the placement held and leaves the handler invalid, which
  // is how the destructor uses it.
  if (rewardedVideo) rewardedVideo->Dispose();
  rewardedVideo = std::move(video);
  if (!rewardedVideo) return;
  // The lambdas hold a bare this, so the placement must raise no event once the handler is gone.
  rewardedVideo->Loaded.Add([this](auto&, auto result, const std::string& message) { OnLoaded(result, message); });
  rewardedVideo->Prompted.Add([this](auto&, uint32_t adIndex) { OnPrompted(adIndex); });
  rewardedVideo->Rewarded.Add([this](auto&, const auto& rewards) { OnRewarded(rewards); });
  rewardedVideo->Finished.Add([this](auto&, auto result, const std::string& message) { OnFinished(result, message); });
}

void AdsRewardedVideoHandler::CtaNotShown() {
  rewardedVideo->CtaNotShown(sdk::AdsCtaError::YSTRA_ADS_CTA_ERROR_ADS_LOGIC, Line("CtaNotShown", "is not ready"));
}

void AdsRewardedVideoHandler::OnLoaded(sdk::AdsLoadResult result, const std::string& message) {
  if (!IsSuccess(result)) {
    Log::Warning(Line("OnLoaded", fmt::format("load error, result: {}, message: {}", TextOf(result), message)));
    return Call(callbacks.loadFailed);
  }
  Log::Info(Line("OnLoaded", fmt::format("loaded successfully, result: {}, {} ads loaded", TextOf(result),
                                         rewardedVideo->GetAdCount())));
  // Set before the callback, so that the id is in place even if the callback starts the ad at
  // once.
  rewardedVideo->SetStudioFunnelId(TextOf(placement));
  Call(callbacks.loadSuccessfully);
}

void AdsRewardedVideoHandler::OnPrompted(uint32_t adIndex) {
  Log::Info(Line("OnPrompted", fmt::format("prompted, ad index: {}", adIndex)));
  Call(callbacks.prompted);
}

void AdsRewardedVideoHandler::OnRewarded(const std::vector<sdk::RewardItem>& rewards) {
  Log::Info(Line("OnRewarded", fmt::format("rewarded, {} rewards", rewards.size())));
  // The items are only logged. The callback gets no arguments, so whoever grants the reward must
  // know its amount from elsewhere.
  for (const auto& [type, id, quantity] : rewards) {
    Log::Info(fmt::format("[AdsRewardedVideoHandler.OnRewarded] Reward: {}, {}, {}", TextOf(type), id, quantity));
  }
  Call(callbacks.rewarded);
}

void AdsRewardedVideoHandler::OnFinished(sdk::AdsShowResult result, const std::string& message) {
  // An aborted ad counts as a successful finish too. Whether a reward is due is told by
  // OnRewarded, not by this result.
  if (result == YSTRA_ADS_SHOW_RESULT_ABORTED || result == YSTRA_ADS_SHOW_RESULT_COMPLETED) {
    Log::Info(Line("OnFinished", "finished successfully, result: " + TextOf(result)));
    Call(callbacks.finishedSuccessfully);
  } else {
    Log::Warning(
        Line("OnFinished", fmt::format("finished with error, result: {}, message: {}", TextOf(result), message)));
    Call(callbacks.finishedFailed);
  }
  Finished.Emit();
}

void AdsRewardedVideoHandler::LogAnswer(std::string_view operation, std::string_view name,
                                        const std::string& answer) const {
  Log::Info(
      fmt::format("[AdsRewardedVideoHandler.{}] placement: {}, {}: {}", operation, TextOf(placement), name, answer));
}

std::string AdsRewardedVideoHandler::Line(std::string_view operation, const std::string& news) const {
  return fmt::format("[AdsRewardedVideoHandler.{}] Placement {} {}", operation, TextOf(placement), news);
}

}  // namespace ads
