#pragma once

#include <set>

#include "content/ostrel_addressable_service.h"

namespace content {

// Postcards come ten to a label. Those that the player is about to reach come before play and the others in the
// background, and the areas are told how far the pictures go.
class AddressablePostcardLabelDownloadStrategy final : public IAddressableLabelDownloadStrategy {
 public:
  static constexpr int32_t PostcardsCountPerLabel = 10;

  LabelOptions GetLabelDownloadOptions(bool canDownloadRemoteContent) override;
  void ForceLabelDownloadOptions(AddressableLabelDownloadOption option) override;

 private:
  void OnDownloadComplete(const DownloadEnd& end);

  int32_t availableCount = 0;
  std::set<std::string> mandatoryLabels;
  std::set<std::string> optionalLabels;
  bool hasLostALabel = false;
  base::Subscription listening;
};

}  // namespace content
