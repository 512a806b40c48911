/*
 * Shows progress either as a partly filled bar with text or, once all tasks are done, as a
 * separate object, never both.
 */
#include "features/areas/tasks/area_progress_bar.h"

#include "engine/core/registry.h"
#include "engine/widgets/label.h"
#include "engine/widgets/slider.h"
#include "ui/formatting/share_format.h"

namespace areas {

DESCRIBE(AreaProgressBar) {
  type.FIELD(slider).FIELD(sliderFill).FIELD(completedObject).FIELD(progressText);
}
COMPONENT(AreaProgressBar);

void AreaProgressBar::SetProgress(int32_t completedTasks, int32_t totalTasks) {
  // A total of zero counts as complete, which also keeps the division below from a zero divisor.
  // With 3 of 7 the share is about 0.43.
  const bool isComplete = completedTasks >= totalTasks;
  ShowBar(!isComplete);
  slider->SetShare(isComplete ? 1 : static_cast<float>(completedTasks) / static_cast<float>(totalTasks));
  sliderFill->SetActive(completedTasks > 0);
  progressText->SetText(ui::FormatProgress(completedTasks, totalTasks));
  completedObject->SetActive(isComplete);
}

void AreaProgressBar::Hide() {
  ShowBar(false);
  completedObject->SetActive(false);
}

// Leaves completedObject alone, so each caller has to set it as well.
void AreaProgressBar::ShowBar(bool isShown) {
  Owner().SetActive(isShown);
  slider->Owner().SetActive(isShown);
  progressText->SetEnabled(isShown);
}

}  // namespace areas
