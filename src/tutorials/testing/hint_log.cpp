/*
 * Watches the text boxes of lessons frame by frame and turns a badly placed one into a failed
 * expectation. HintLog subscribes to the late update. Look notes a text in the first frame in
 * which it sees its view, then counts frames and runs the two checks at fixed ages of that view.
 * The checks compare TextBox with the holes of the input blockers and with the labels of the popup
 * in front.
 */
#include "tutorials/testing/hint_log.h"

#include <gtest/gtest.h>

#include "base/text.h"
#include "engine/canvas/ui_transform.h"
#include "engine/widgets/label.h"
#include "engine/widgets/scroll_view.h"
#include "engine_support/highlights/overlay_views.h"
#include "engine_support/scriptor/engine_proxy.h"
#include "tutorials/tutorial_service.h"
#include "ui/localization/localization.h"
#include "ui/popups/popup_manager.h"

namespace tutorials {

using engine::SceneObject;

// Counted from the first frame in which Look sees the view, which is frame 1. A text that is gone
// sooner is noted but not checked, and onShown isn't called for it.
constexpr int framesToPopIn = 10;
constexpr int framesToSettle = 62;

namespace {

// Where its lesson lets touches through, which is on what it speaks of.
void ExpectToCoverNothingLit(const std::string& text) {
  for (const auto& blocker : SceneObject::FindAll<engine_support::InputBlockView>()) {
    const engine::Rect hole = engine::UiTransform::Of(*blocker->Owner().Find("CenterImage")).ScreenBox();
    // A hole without width lets no touch through, so there is nothing to cover.
    EXPECT_FALSE(hole.width > 0 && hole.Overlaps(HintLog::TextBox())) << text;
  }
}

// A popup that fills the screen may leave no better place than on one of its texts.
void ExpectToCoverFewWords(const std::string& text) {
  const auto popup = ui::PopupManager::Instance().BottomMostPopupRoot();
  std::vector<std::string> covered;
  for (const auto& label : popup ? popup->Below<engine::Label>() : std::vector<engine::Ref<engine::Label>>()) {
    const engine::Vec2 middle = engine::UiTransform::Of(*label).ScreenBox().Center();
    // Of a list only what lies in its window is seen.
    const auto list = label->Owner().Above<engine::ScrollView>();
    if (list && !engine::UiTransform::Of(*list).ScreenBox().Contains(middle)) continue;
    // A label counts as covered when its middle is under the box. One that is merely touched at
    // its edge doesn't.
    if (!label->Text().empty() && HintLog::TextBox().Contains(middle)) covered.push_back(label->Text());
  }
  EXPECT_LE(covered.size(), 1u) << text << " lies on " << base::Join(covered, ", ");
}

}  // namespace

// The callback holds this object's address. The subscription is the last member and so is
// destroyed first, before the texts it writes to.
HintLog::HintLog() : frames(Services::BelgorProxy().LateUpdateTicked.Subscribe([this](float) { Look(); })) {}

void HintLog::Look() {
  const auto views = SceneObject::FindAll<engine_support::TutorialTextView>();
  if (views.empty()) return;
  // A new text is known by its view and not by its words, so the same words in another view are
  // noted again and the count restarts.
  if (shown.Get() != &views.back()->Owner()) {
    shown = &views.back()->Owner();
    framesShown = 0;
    texts.push_back(shown->Find("Words")->Get<engine::Label>()->Text());
  }
  ++framesShown;
  if (framesShown == framesToSettle) ExpectToCoverFewWords(texts.back());
  if (framesShown != framesToPopIn) return;
  ExpectToCoverNothingLit(texts.back());
  if (onShown) onShown(texts.back());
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
