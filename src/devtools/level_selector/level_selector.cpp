/*
 * Lists levels as rows, either around the search target or filtered from all levels, and lets a
 * developer jump to one. Every change of tab, search or filter ends in ShowLevels, which rebuilds
 * `listed`, sizes the scroll content and has RefreshVisibleItems put pooled rows on the part in
 * view. The search tab loads just the few levels it shows, while the filter tab needs the whole
 * set, which a routine loads over many frames. `activeItems` is keyed by position in `listed`, so
 * its rows must go back to the pool before `listed` changes.
 */
#include "devtools/level_selector/level_selector.h"

#include <fmt/ranges.h>

#include "base/text.h"
#include "devtools/level_selector/filter_panel.h"
#include "devtools/level_selector/level_search.h"
#include "engine/animation/clip_player.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"
#include "engine/templates/template.h"
#include "engine/widgets/button.h"
#include "engine/widgets/label.h"
#include "engine/widgets/scroll_view.h"
#include "framework/console/command_set.h"
#include "levels/level_provider.h"
#include "levels/progression/level_progression_settings.h"
#include "scenes/scene_manager.h"

namespace devtools {

using engine::Label;
using engine::Ref;
using engine::UiTransform;

// One level's row. Its button makes it the player's next, unless it is kept for the end of the content.
class LevelSelectorLevelController final : public ui::UiControl {
 public:
  static void Describe(base::Describing<LevelSelectorLevelController>& type) {
    type.FIELD(playButton).FIELD(highlight).FIELD(ordinalText).FIELD(idText).FIELD(cardsText).FIELD(stockText);
    type.FIELD(difficultyText).FIELD(blockersText).FIELD(valuesText);
  }

  void Init(const levels::LevelData& level, bool isHighlighted, const std::vector<int32_t>& values) {
    ordinal = level.currentLevelOrdinal;
    ordinalText->SetText(base::TextOf(ordinal));
    idText->SetText(level.Name);
    cardsText->SetText(std::to_string(level.Cards().size()));
    stockText->SetText(base::TextOf(level.StockPileCount));
    // Only a regular level shows its difficulty. For the others the type takes its place.
    difficultyText->SetText(level.Type == rules::LevelType::Regular ? base::TextOf(level.Difficulty)
                                                                    : base::TextOf(level.Type));
    blockersText->SetText(base::TextOf(LevelSelectorFilter{FilterType::Blocker}.NumberOf(level)));
    valuesText->SetText(fmt::format("{}", fmt::join(values, "  ")));
    highlight->SetActive(isHighlighted);
    // Levels past LevelsCount() can be looked at here but not started.
    playButton->SetInteractable(ordinal <= Settings::LevelProgression().LevelsCount());
  }

 protected:
  void OnCreated() override {
    OnClick(playButton, [this] {
      // Ordinals count from 1 and the progression from 0, so the row of ordinal 1 sets level 0.
      Services::LevelProgression().SetCurrentLevel(ordinal - 1);
      scenes::OSceneManager::LoadMetaAsync();
    });
  }

 private:
  Ref<engine::Button> playButton;
  Ref<engine::SceneObject> highlight;
  Ref<Label> ordinalText;
  Ref<Label> idText;
  Ref<Label> cardsText;
  Ref<Label> stockText;
  Ref<Label> difficultyText;
  Ref<Label> blockersText;
  Ref<Label> valuesText;
  int32_t ordinal = 1;
};
COMPONENT(LevelSelectorLevelController);

namespace {

constexpr float itemHeight = 70;
// Extra rows kept above and below the window, so that a short scroll meets rows that are already
// there.
constexpr int32_t scrollBuffer = 2;
constexpr int32_t levelsAFrame = 50;
// Fold() hides the panel after this time, so a longer "Fold" clip would be cut off.
constexpr float foldSeconds = 0.2f;

// Callers keep `ordinal` within 1 to LastOrdinal(). Up to LevelsCount() the provider gives the
// level by its index from 0. Beyond that the raw asset is copied first, so that writing the
// ordinal below doesn't change the asset itself.
std::shared_ptr<const levels::LevelData> LoadLevel(int32_t ordinal) {
  using levels::LevelProvider;
  const levels::LevelProgressionSettings& progression = Settings::LevelProgression();
  const auto level =
      ordinal <= progression.LevelsCount()
          ? LevelProvider::LoadLevelData(ordinal - 1)
          : std::make_shared<levels::LevelData>(*LevelProvider::LoadAsset(progression.allLevels.at(ordinal - 1)));
  level->currentLevelOrdinal = ordinal;
  return level;
}

int32_t LastOrdinal() {
  return static_cast<int32_t>(Settings::LevelProgression().allLevels.size());
}

const framework::CommandSet commands("LevelSelector", framework::CommandScope::Home, [](framework::Declarations& add) {
  add.Group("LevelSelector");
  add.Button("Open the level selector", [] { LevelSelectorController::Open(); }).ClosesConsole();
});

}  // namespace

// The pool makes rows only when asked, so `rowTemplet` and `levelList` are read then and may still
// be unset while this constructor runs.
LevelSelectorController::LevelSelectorController()
    : spareRows([this] { return engine::Instantiate(rowTemplet, &levelList->Content().Owner()); }, {},
                [](const auto& row) { row->Owner().SetActive(false); }) {}

DESCRIBE(LevelSelectorController) {
  type.FIELD(panel).FIELD(foldButton).FIELD(searchTab).FIELD(filterTab).FIELD(resetScrollButton).FIELD(addFilterButton);
  type.FIELD(resetFiltersButton)
      .FIELD(refreshButton)
      .FIELD(searchPanel)
      .FIELD(filterPanel)
      .FIELD(filterList)
      .FIELD(levelList);
  type.FIELD(levelsText).FIELD(filterTemplet).FIELD(rowTemplet);
}
COMPONENT(LevelSelectorController);

// A selector that already exists is unfolded and returned, with its filters and loaded levels.
// Only without one is the template instantiated.
Ref<LevelSelectorController> LevelSelectorController::Open() {
  if (const auto folded = engine::SceneObject::FindFirst<LevelSelectorController>()) {
    folded->Unfold();
    return folded;
  }
  return engine::Assets::Get<engine::Template>("devtools/level_selector")
      ->Instantiate()
      ->Get<LevelSelectorController>();
}

void LevelSelectorController::OnCreated() {
  OnClick(foldButton, [this] { folding = Start(Fold()); });
  OnClick(searchTab, [this] { ShowTab(true); });
  OnClick(filterTab, [this] { ShowTab(false); });
  OnClick(resetScrollButton, [this] { ResetScroll(); });
  OnClick(refreshButton, [this] { RefreshLevelData(); });
  OnClick(addFilterButton, [this] { AddFilter(); });
  OnClick(resetFiltersButton, [this] {
    // Goes through a copy, because RemoveFilter erases from `filters` during the loop.
    for (const auto& filter : std::vector(filters)) RemoveFilter(filter);
  });
  Own(searchPanel->OnSearchChanged.Subscribe([this] { ShowLevels(); }));
  Own(levelList->Scrolled.Subscribe([this](engine::Vec2) { RefreshVisibleItems(); }));
  // SetOrdinal sends no event, so the ShowTab call after it makes the first listing, around the
  // player's current level.
  searchPanel->SetOrdinal(Services::LevelProgression().LevelOrdinal());
  ShowTab(true);
}

base::Routine LevelSelectorController::Fold() {
  panel->Play("Fold");
  co_yield engine::Wait::Seconds(foldSeconds);
  panel->Owner().SetActive(false);
}

void LevelSelectorController::Unfold() {
  // A fold still waiting out its time would otherwise hide the panel just after it was opened
  // again.
  Stop(folding);
  panel->Owner().SetActive(true);
  panel->Play("Unfold");
}

std::vector<int32_t> LevelSelectorController::ListedOrdinals() const {
  std::vector<int32_t> ordinals;
  for (const Level& level : listed) ordinals.push_back(level->currentLevelOrdinal);
  return ordinals;
}

void LevelSelectorController::ShowTab(bool isSearch) {
  isSearchPanelActive = isSearch;
  searchPanel->Owner().SetActive(isSearch);
  filterPanel->SetActive(!isSearch);
  // The first visit to the filter tab starts the full load. The flag keeps a second visit during
  // the load from starting it over.
  if (!isSearch && allLevelData.empty() && !isLoadingLevelData) RefreshLevelData();
  ShowLevels();
}

void LevelSelectorController::RefreshLevelData() {
  // Stops a load under way, so that two never run side by side. `listed` shares ownership of its
  // levels, so rows already shown stay valid after the clear.
  Stop(loading);
  allLevelData.clear();
  loading = Start(LoadAllLevels());
}

base::Routine LevelSelectorController::LoadAllLevels() {
  isLoadingLevelData = true;
  // Gathered apart from `allLevelData`, which therefore stays empty until the set is complete, and
  // no filter runs on half of it.
  std::vector<Level> loaded;
  for (int32_t ordinal = 1; ordinal <= LastOrdinal(); ++ordinal) {
    loaded.push_back(LoadLevel(ordinal));
    // Yields after ordinals 1, 51, 101 and so on: progress shows right after the first level, and
    // then each frame loads 50.
    if (ordinal % levelsAFrame != 1) continue;
    levelsText->SetText(fmt::format("Loading... {0}/{1}", ordinal, LastOrdinal()));
    co_yield base::nextFrame;
  }
  allLevelData = std::move(loaded);
  isLoadingLevelData = false;
  ShowLevels();
}

void LevelSelectorController::ShowLevels() {
  // The range 0 to -1 is empty, so every row goes back. A row left in `activeItems` would be taken
  // as up to date and go on showing a level of the old list.
  GiveRowsBackOutside(0, -1);
  searchHighlightOrdinal = isSearchPanelActive ? TryGetSearchTargetOrdinal() : std::nullopt;
  listed = isSearchPanelActive ? std::vector<Level>() : FilteredLevels();
  // Lists one level before the target and six after it, cut at both ends: target 10 gives 9 to 16,
  // target 1 gives 1 to 7. Without a target, or with one out of range, nothing is added.
  if (const int32_t target = searchHighlightOrdinal.value_or(0); target >= 1 && target <= LastOrdinal()) {
    for (int32_t ordinal = std::max(target - 1, 1); ordinal <= std::min(target + 6, LastOrdinal()); ++ordinal) {
      listed.push_back(LoadLevel(ordinal));
    }
  }
  // On the filter tab the loading progress stays in this label until the load is done.
  if (isSearchPanelActive || !isLoadingLevelData) levelsText->SetText(fmt::format("Levels: {0}", listed.size()));
  // The content is as tall as all rows together, though few exist: 100 levels make 7000 units.
  // That gives the scroll view its full range.
  levelList->Content().SetSizeDelta({0, itemHeight * static_cast<float>(listed.size())});
  levelList->Content().SetAnchoredPosition({0, 0});
  RefreshVisibleItems();
}

// An id is found only once all levels are loaded.
std::optional<int32_t> LevelSelectorController::TryGetSearchTargetOrdinal() const {
  // An id that matches a loaded level wins over the ordinal. Without a match the ordinal decides.
  for (const Level& level : allLevelData) {
    if (level->LevelId() == searchPanel->TryGetLevelId()) return level->currentLevelOrdinal;
  }
  return searchPanel->TryGetLevelOrdinal();
}

std::vector<LevelSelectorController::Level> LevelSelectorController::FilteredLevels() const {
  // Copies the pointers, not the levels. Each filter then removes what it doesn't keep, so a level
  // must pass them all, and with no filters everything stays.
  std::vector<Level> kept = allLevelData;
  for (const auto& filter : filters)
    std::erase_if(kept, [&](const Level& level) { return !filter->Filter().Keeps(*level); });
  return kept;
}

void LevelSelectorController::AddFilter() {
  // `filter` is a copy of the reference, not a reference into the vector, so the callbacks that
  // capture it still hold when `filters` grows or shrinks.
  const auto filter = filters.emplace_back(engine::Instantiate(filterTemplet, &filterList->Content().Owner()));
  filter->Owner().SetName("Filter");
  filter->OnFilterChanged.AddListener([this] { ShowLevels(); });
  filter->OnRemovePressed.AddListener([this, filter] { RemoveFilter(filter); });
  ShowLevels();
}

void LevelSelectorController::RemoveFilter(const Ref<LevelSelectorFilterController>& filter) {
  // Erased before ShowLevels, so that the destroyed filter is no longer asked. `filter` must not
  // refer to an element of `filters` itself, since the erase moves or removes those.
  std::erase(filters, filter);
  filter->Owner().Destroy();
  ShowLevels();
}

void LevelSelectorController::ResetScroll() {
  for (const auto& list : {levelList, filterList}) {
    // Movement stops first, or what is left of a flick would carry the list away from the top
    // again.
    list->StopMovement();
    list->Content().SetAnchoredPosition({0, 0});
  }
  RefreshVisibleItems();
}

void LevelSelectorController::RefreshVisibleItems() {
  const float top = levelList->Content().AnchoredPosition().y;
  const float bottom = top + levelList->Viewport().Size().y;
  // Scrolled down by 700 in a window 560 high, rows 10 to 18 are in reach and the buffer makes
  // that 8 to 20. An empty list gives a last index of -1, so no row is made.
  const int32_t first = std::max(static_cast<int32_t>(std::floor(top / itemHeight)) - scrollBuffer, 0);
  const int32_t last = std::min(static_cast<int32_t>(std::ceil(bottom / itemHeight)) + scrollBuffer,
                                static_cast<int32_t>(listed.size()) - 1);
  GiveRowsBackOutside(first, last);
  for (int32_t index = first; index <= last; ++index) {
    // A row already in place is left alone, which keeps scrolling cheap but means that it never
    // picks up a changed `listed`. ShowLevels takes care of that.
    if (!activeItems.contains(index)) activeItems[index] = ShowRow(index);
  }
}

Ref<LevelSelectorLevelController> LevelSelectorController::ShowRow(int32_t index) {
  const auto row = spareRows.Get();
  row->Owner().SetName(fmt::format("LevelItem_{0}", index));
  row->Owner().SetActive(true);
  UiTransform::Of(*row).SetAnchoredPosition({0, -itemHeight * static_cast<float>(index)});

  const levels::LevelData& level = *listed[index];
  std::vector<int32_t> values;
  // Values appear only on the filter tab and come from the last filter in the list alone.
  if (!isSearchPanelActive && !filters.empty()) {
    const LevelSelectorFilter& last = filters.back()->Filter();
    values.assign(last.subFilters.size(), last.NumberOf(level));
  }
  // On the filter tab the highlighted ordinal is empty, which equals no number, so no row is
  // highlighted.
  row->Init(level, level.currentLevelOrdinal == searchHighlightOrdinal, values);
  return row;
}

// Both bounds are inclusive. A row leaves the map as it enters the pool, so it can't be handed out
// again while it still counts as shown.
void LevelSelectorController::GiveRowsBackOutside(int32_t first, int32_t last) {
  std::erase_if(activeItems, [&](const auto& item) {
    if (item.first >= first && item.first <= last) return false;
    spareRows.Return(item.second);
    return true;
  });
}

}  // namespace devtools
