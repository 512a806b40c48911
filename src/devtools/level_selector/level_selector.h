#pragma once

#include <map>
#include <memory>
#include <optional>
#include <vector>

#include "board/mat/object_pool.h"
#include "ui/controls/ui_control.h"

namespace engine {
class ClipPlayer;
class Label;
class ScrollView;
}  // namespace engine
namespace levels {
struct LevelData;
}

namespace devtools {

class LevelSelectorFilterController;
class LevelSelectorLevelController;
class LevelSelectorSearchController;

// A developer's list of the levels: those around one, or those that pass filters. The console opens it at home, where
// it keeps what it has loaded while it is folded.
class LevelSelectorController final : public ui::UiControl {
 public:
  LevelSelectorController();
  static void Describe(base::Describing<LevelSelectorController>& type);
  static engine::Ref<LevelSelectorController> Open();

  std::vector<int32_t> ListedOrdinals() const;

 protected:
  void OnCreated() override;

 private:
  using Level = std::shared_ptr<const levels::LevelData>;

  void ShowTab(bool isSearch);
  void RefreshLevelData();
  base::Routine LoadAllLevels();
  void ShowLevels();
  std::optional<int32_t> TryGetSearchTargetOrdinal() const;
  std::vector<Level> FilteredLevels() const;
  void AddFilter();
  void RemoveFilter(const engine::Ref<LevelSelectorFilterController>& filter);
  void ResetScroll();
  // Only the rows near the window exist.
  void RefreshVisibleItems();
  engine::Ref<LevelSelectorLevelController> ShowRow(int32_t index);
  void GiveRowsBackOutside(int32_t first, int32_t last);
  base::Routine Fold();
  void Unfold();

  engine::Ref<engine::ClipPlayer> panel;
  engine::Ref<engine::Button> foldButton;
  engine::Ref<engine::Button> searchTab;
  engine::Ref<engine::Button> filterTab;
  engine::Ref<engine::Button> resetScrollButton;
  engine::Ref<engine::Button> addFilterButton;
  engine::Ref<engine::Button> resetFiltersButton;
  engine::Ref<engine::Button> refreshButton;
  engine::Ref<LevelSelectorSearchController> searchPanel;
  engine::Ref<engine::SceneObject> filterPanel;
  engine::Ref<engine::ScrollView> filterList;
  engine::Ref<engine::ScrollView> levelList;
  engine::Ref<engine::Label> levelsText;
  engine::Ref<LevelSelectorFilterController> filterTemplet;
  engine::Ref<LevelSelectorLevelController> rowTemplet;

  engine::RoutineHandle folding;
  bool isSearchPanelActive = true;
  bool isLoadingLevelData = false;
  engine::RoutineHandle loading;
  // Empty until the filters' tab has loaded them.
  std::vector<Level> allLevelData;
  std::vector<Level> listed;
  std::optional<int32_t> searchHighlightOrdinal;
  std::vector<engine::Ref<LevelSelectorFilterController>> filters;
  // By their place in `listed`.
  std::map<int32_t, engine::Ref<LevelSelectorLevelController>> activeItems;
  board::BelgorObjectPool<LevelSelectorLevelController> spareRows;
};

}  // namespace devtools
