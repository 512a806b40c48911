#include "tutorials/testing/hint_log.h"

#include "engine/canvas/ui_transform.h"
#include "engine/widgets/label.h"
#include "engine_support/highlights/overlay_views.h"
#include "engine_support/scriptor/engine_proxy.h"
#include "tutorials/tutorial_service.h"
#include "ui/localization/localization.h"

namespace tutorials {

using engine::SceneObject;

constexpr int framesToPopIn = 10;

HintLog::HintLog() : frames(Services::BelgorProxy().LateUpdateTicked.Subscribe([this](float) { Look(); })) {}

void HintLog::Look() {
  const auto views = SceneObject::FindAll<engine_support::TutorialTextView>();
  if (views.empty()) return;
  if (shown.Get() != &views.back()->Owner()) {
    shown = &views.back()->Owner();
    framesShown = 0;
    texts.push_back(shown->Find("Words")->Get<engine::Label>()->Text());
  }
  if (++framesShown == framesToPopIn && onShown) onShown(texts.back());
}

engine::Rect HintLog::Highlight() {
  // Those before the last are fading away.
  const auto views = SceneObject::FindAll<engine_support::TutorialHighlightView>();
  return views.empty() ? engine::Rect()
                       : engine::UiTransform::Of(*views.back()->Owner().Find("CenterImage")).ScreenBox();
}

engine::Rect HintLog::TextBox() {
  const auto view = SceneObject::FindFirst<engine_support::TutorialTextView>();
  return view ? engine::UiTransform::Of(*view->Owner().Find("Bubble")).ScreenBox() : engine::Rect();
}

std::vector<std::string> TextsOf(const std::vector<std::string>& keys) {
  std::vector<std::string> texts;
  for (const std::string& key : keys) texts.push_back(ui::Localization::Get(key));
  return texts;
}

std::string RunningLesson() {
  return Services::GetService<TutorialService>().RunningTutorialId();
}

}  // namespace tutorials
