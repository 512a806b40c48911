/*
 * Splits a live event into its settings, the saved progress of one run, the collection of such
 * records, and the model that joins them. The model reads the length of the course from the config
 * and writes the progress to the record.
 */
#pragma once

#include "framework/disposables.h"
#include "liveops/liveops_model.h"

namespace regatta {

class RegattaConfig final : public liveops::LiveopsConfigOf<RegattaConfig> {
 public:
  static void Describe(base::Describing<RegattaConfig>& type);

  // Read through Get(), unlike the prize, which comes from this object's own field.
  int32_t Buoys() const { return Get().buoys; }
  int32_t PrizeCoins() const { return prizeCoins; }

 private:
  int32_t buoys = 5;
  int32_t prizeCoins = 0;
};

class RegattaRecord final : public liveops::LiveopsRecord {
 public:
  static void Describe(base::Describing<RegattaRecord>& type);
  using LiveopsRecord::LiveopsRecord;

  int32_t RoundedBuoys() const { return roundedBuoys; }
  // Has no upper limit of its own. The model stops calling it once the event is completed.
  void RoundABuoy() { Set(roundedBuoys, roundedBuoys + 1); }

 private:
  int32_t roundedBuoys = 0;
};

class RegattaData final : public liveops::LiveopsData<RegattaRecord> {
 public:
  static void Describe(base::Describing<RegattaData>& type);
  using LiveopsData::LiveopsData;

 private:
  void Cleanup() override { KeepAtMost(10); }
};

class RegattaModel final : public liveops::LiveopsModel<RegattaConfig, RegattaRecord> {
 public:
  using LiveopsModel::LiveopsModel;

  // What a win does.
  void RoundABuoy();

 private:
  base::Task<bool> OnInitialize(base::CancelToken token) override;
  void OnComplete(liveops::LiveopsStatus status) override;
  // The listener captures the model, so it must not outlive it.
  void OnDestroy() override { subscriptions.Dispose(); }
  void Track(const std::string& eventName) override;

  framework::CompositeDisposable subscriptions;
};

}  // namespace regatta
