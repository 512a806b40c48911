/*
 * Sorts the postcard labels by urgency and keeps the areas informed of how many postcards can be
 * shown. GetLabelDownloadOptions begins a new tally, counts mandatory labels ahead of their
 * download and subscribes to the ends of downloads. OnDownloadComplete then takes back what
 * failed, or raises the count to the full number once the optional labels are in.
 * ForceLabelDownloadOptions ends the listening and overrides the labels' options.
 */
#include "content/postcard_download_strategy.h"

#include <fmt/core.h>

#include "base/text.h"
#include "content/service/addressable_service.h"
#include "contracts/progression/area_content.h"

namespace content {
namespace {

using Option = AddressableLabelDownloadOption;

const auto& PostcardLabels() {
  return Settings::Get<OstrelAddressableSettings>().postcardLabelMinIndexesByName;
}

progression::IAreaContent& Areas() {
  return Services::GetService<progression::IAreaContent>();
}

void LogDecision(const char* operation, const std::string& line) {
  framework::ConsoleLog::Info(fmt::format("[AddressablePostcardLabelDownloadStrategy.{}] {}", operation, line));
}

// A label turns mandatory one area ahead of its minimum. For a minimum of 10, area index 8 gives 9
// < 10 and Optional, while index 9 gives 10 < 10, which is false, and so Mandatory.
Option OptionFor(bool isDownloaded, int32_t minIndex) {
  if (isDownloaded) return Option::None;
  return Areas().AreaIndex() + 1 < minIndex ? Option::Optional : Option::Mandatory;
}

}  // namespace

LabelOptions AddressablePostcardLabelDownloadStrategy::GetLabelDownloadOptions(bool canDownloadRemoteContent) {
  mandatoryLabels.clear();
  optionalLabels.clear();
  hasLostALabel = false;
  // One batch is counted without a label, which is also the extra one in the full count of
  // OnDownloadComplete.
  availableCount = PostcardsCountPerLabel;

  LabelOptions options;
  for (const auto& [label, minIndex] : PostcardLabels()) {
    const std::optional<int64_t> size = Services::Addressables().GetDownloadSize(label);
    // A size that couldn't be determined is empty and not equal to 0, so such a label counts as
    // not downloaded, though the log shows it as 0 MB.
    const bool isDownloaded = size == 0;
    const Option option = OptionFor(isDownloaded, minIndex);
    if (option == Option::Optional) optionalLabels.insert(label);
    if (option == Option::Mandatory) mandatoryLabels.insert(label);
    // With access, one label present, one mandatory and one optional make 10 + 10 + 10 = 30.
    // Without access the mandatory one is left out, which makes 20.
    if (isDownloaded || (option == Option::Mandatory && canDownloadRemoteContent))
      availableCount += PostcardsCountPerLabel;
    options.push_back({label, option});
    LogDecision("GetLabelDownloadOptions",
                fmt::format("isDependencyDownloaded: {0}, downloadSizeMb: {1}, currentAreaIndex: {2}, "
                            "remotePostcardsAvailableCount: {3}, postcardLabel: {4}x{5}, downloadOption: {6}",
                            base::TextOf(isDownloaded), size.value_or(0) / 1024 / 1024, Areas().AreaIndex(),
                            availableCount, label, minIndex, base::TextOf(option)));
  }
  Areas().SetAvailableAreaCount(availableCount);
  // The service asks for the options before it starts any download, so no end of a label is
  // missed.
  listening = Services::RemoteContent().OnDownloadCompleteEvent.Subscribe(
      [this](const DownloadEnd& end) { OnDownloadComplete(end); });
  LogDecision("GetLabelDownloadOptions",
              fmt::format("currentAreaIndex: {0}, remotePostcardsAvailableCount: {1}, "
                          "addressableLabelDownloadOptionsByName.Count: {2}, "
                          "optionalRemotePostcardLabelNames.Count: {3}",
                          Areas().AreaIndex(), availableCount, options.size(), optionalLabels.size()));
  return options;
}

void AddressablePostcardLabelDownloadStrategy::OnDownloadComplete(const DownloadEnd& end) {
  // It was counted ahead of its download.
  if (!end.hasSucceeded && mandatoryLabels.erase(end.label) > 0) {
    // Keeps the optional labels from raising the count to the full number later, as that would
    // include the missing postcards.
    hasLostALabel = true;
    availableCount -= PostcardsCountPerLabel;
    Areas().SetAvailableAreaCount(availableCount);
  }
  // A failed optional label stays in the set and so holds back the full count. The empty name of a
  // batch without labels isn't in the set and ends here too.
  if (!end.hasSucceeded || optionalLabels.erase(end.label) == 0) return;
  LogDecision("OnDownloadComplete", fmt::format("dependencyName: {0}, optionalRemotePostcardLabelNamesCount: {1}",
                                                end.label, optionalLabels.size()));
  if (!optionalLabels.empty() || hasLostALabel) return;
  // Optional labels don't add to the count one by one. With three labels it jumps to (3 + 1) * 10
  // = 40 when the last optional one arrives.
  Areas().SetAvailableAreaCount(static_cast<int32_t>(PostcardLabels().size() + 1) * PostcardsCountPerLabel);
}

void AddressablePostcardLabelDownloadStrategy::ForceLabelDownloadOptions(Option option) {
  // Stops the tally first, so ends of downloads that come after the override no longer move the
  // area count.
  listening.Dispose();
  auto& labels = Services::GetService<IAddressableLabelsService>();
  for (const auto& [label, minIndex] : PostcardLabels()) labels.TryUpdateLabelDefinitionByNameMap(label, option);
}

}  // namespace content
