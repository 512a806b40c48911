/*
 * Simulates pack openings for a developer and shows what they yield on average. The amounts typed
 * beside the packs become one DropRun, Generate simulates it once or a hundred times, and Display
 * turns the results into two graphs and two blocks of text. The averages divide by the number of
 * runs, so Display needs at least one.
 */
#include "features/stickers/screens/debug_popup.h"

#include <fmt/core.h>

#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"
#include "engine/widgets/button.h"
#include "engine/widgets/label.h"
#include "engine/widgets/text_field.h"

namespace stickers {
namespace {

using engine::Ref;
using DebugPopup = StickerCollectionDebugPopup;
using Runs = std::vector<DropStats>;
using CountsByRarity = std::map<StickerRarity, int32_t> DropStats::*;

// The names must match the button objects that sit beside each amount field, as OnOpened finds
// them by name.
constexpr std::pair<std::string_view, int32_t> steps[] = {{"Less10", -10}, {"Less1", -1}, {"More1", 1}, {"More10", 10}};

// Text that is not a number counts as 0, and so does a negative one: both "abc" and "-5" give 0.
int32_t AmountIn(const engine::TextField& field) {
  return std::max(base::ParseInt32(field.Text()).value_or(0), 0);
}

// Goes through std::invoke, so valueOf can be a pointer to a member of DropStats or a lambda. Runs
// must not be empty, or this divides 0 by 0.
template <class Value>
float Average(const Runs& runs, Value valueOf) {
  float sum = 0;
  for (const DropStats& run : runs) sum += static_cast<float>(std::invoke(valueOf, run));
  return sum / static_cast<float>(runs.size());
}

void DrawGraph(const engine::SceneObject& graph, const Runs& runs, CountsByRarity counts) {
  // Starts at 1 so that the heights below never divide by 0 when no sticker was counted.
  int32_t largest = 1;
  for (const DropStats& run : runs) {
    for (const auto& [rarity, count] : run.*counts) largest = std::max(largest, count);
  }
  for (const StickerRarity rarity : base::ValuesOf<StickerRarity>()) {
    // The run is taken by value because operator[] adds a missing rarity with 0, which a const map
    // does not allow.
    const float average = Average(runs, [&](DropStats run) { return (run.*counts)[rarity]; });
    // The rarity's number is the child's index, so the columns must stand in the order of the
    // enum; a missing one makes at() throw.
    const engine::SceneObject& column = *graph.Children().at(static_cast<size_t>(rarity));
    column.Find("Count")->Get<engine::Label>()->SetText(fmt::format("{:.2f}", average));
    // Heights are measured against the largest count of a single run. Counts of 4 and 2 average
    // 3.00, and with 4 as the largest the column stands at 0.75.
    column.Find("Height")->Place().SetLocalScale({1, average / static_cast<float>(largest), 1});
  }
}

}  // namespace

DESCRIBE(StickerCollectionDebugPopup) {
  type.From<kit::Popup>().FIELD(packAmounts).FIELD(graphTotal).FIELD(graphDuplicates).FIELD(shuffle).FIELD(convert);
  type.FIELD(totals).FIELD(boughtLabel).FIELD(generateOnce).FIELD(generate100).FIELD(clear);
}
COMPONENT(StickerCollectionDebugPopup);

Ref<DebugPopup> DebugPopup::Open(const Model& model) {
  return OpenFor<DebugPopup>(model, model->UI().debugPopup);
}

void DebugPopup::OnOpened() {
  for (const Ref<engine::TextField>& field : packAmounts) {
    for (const auto& step : steps) {
      OnClick(field->Owner().Parent()->Find(step.first)->Get<engine::Button>(),
              [field, delta = step.second] { field->SetText(std::to_string(std::max(AmountIn(*field) + delta, 0))); });
    }
  }
  OnClick(generateOnce, [this] { Generate(1); });
  OnClick(generate100, [this] { Generate(100); });
  OnClick(clear, [this] { model->Record().Clear(); });
}

void DebugPopup::Generate(int runs) {
  DropRun run{.shuffle = shuffle->IsOn(), .convert = convert->IsOn()};
  for (size_t index = 0; index < packTypes.size(); ++index) {
    // Field and pack type are paired by index, so the fields must be in the order of packTypes,
    // with one for each type.
    const int32_t amount = AmountIn(*packAmounts.at(index));
    if (amount > 0) run.packs.emplace_back(packTypes[index], amount);
  }
  // With no amount above 0 nothing is simulated, and the last results stay on screen.
  if (run.packs.empty()) return;
  Runs results;
  std::generate_n(std::back_inserter(results), runs, [&] { return SimulateDrops(*model, run); });
  Display(results);
}

void DebugPopup::Display(const Runs& runs) {
  DrawGraph(*graphTotal, runs, &DropStats::totalCounts);
  DrawGraph(*graphDuplicates, runs, &DropStats::duplicateCounts);
  totals->SetText(
      fmt::format("Total Count: {:.2f}\nUnique Count: {:.2f}\nDuplicates Count: {:.2f}\nDuplicates Token: {:.2f}",
                  Average(runs, &DropStats::totalCount), Average(runs, &DropStats::uniqueCount),
                  Average(runs, &DropStats::duplicateCount), Average(runs, &DropStats::tokens)));
  const auto bought = [&runs](economy::RewardType pack) {
    return Average(runs, [pack](const DropStats& run) { return std::ranges::count(run.packsBought, pack); });
  };
  boughtLabel->SetText(fmt::format("Bought Packs:\n - Diamond Pack: {:.2f}\n - Royal   Pack: {:.2f}",
                                   bought(economy::RewardType::StickerPack04),
                                   bought(economy::RewardType::StickerPack05)));
}

}  // namespace stickers
