#pragma once

#include <cstdint>
#include <vector>

#include "base/object.h"

namespace treat_trail {

struct TreatTrailStepData {
  static void Describe(base::Describing<TreatTrailStepData>& type);

  // It may pass the target.
  int32_t cumulativeProgress = 0;
  bool isClaimed = false;
  // It has been tracked as done. A step that was done before its day is claimable without this.
  bool isCompleted = false;
};

struct TreatTrailDayData {
  static void Describe(base::Describing<TreatTrailDayData>& type);

  std::vector<TreatTrailStepData> steps{};
  // Only the first day has one.
  int64_t unlockedTimestampSeconds = 0;
};

struct TreatTrailUserData {
  static void Describe(base::Describing<TreatTrailUserData>& type);

  // 0 until the trail begins.
  int64_t startTimestampSeconds = 0;
  std::vector<TreatTrailDayData> dayData{};
  int32_t tokensCollected = 0;
  std::vector<int32_t> milestonesClaimed{};
  bool featureCompleted = false;
  // How many days were unlocked at the last login that counted.
  int32_t lastLoginDayIndex = 0;
  int32_t totalLoginDays = 0;
  int32_t lastKnownLevelOrdinal = 0;
  // This one stays on the device.
  bool hasPendingEndRewards = false;
};

}  // namespace treat_trail
