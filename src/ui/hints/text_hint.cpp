#include "ui/hints/text_hint.h"

#include "base/errors.h"
#include "contracts/audio/audio_settings.h"
#include "engine/canvas/ui_transform.h"
#include "engine_support/highlights/overlay_views.h"
#include "engine_support/resources/required_resource.h"
#include "ui/controls/ui_sound.h"

namespace ui {
namespace {

using engine_support::TutorialTextView;

// The box's middle, from the top right corner of a screen of the reference size.
engine::Vec2 PlaceOf(TextHint::ScreenPos screenPos) {
  using enum TextHintScreenPos;
  switch (screenPos) {
    case Right:
      return {-400, -700};
    case Left:
      return {-2000, -700};
    case Top:
      return {-1200, -500};
    case Bottom:
      return {-1200, -900};
    case NextToHost:
      return {-1650, -700};
    case NextToHostRight:
      return {-750, -700};
  }
  throw base::ArgumentOutOfRangeError("screenPos");
}

}  // namespace

TextHint::TextHint(std::string text, ScreenPos screenPos) : text(std::move(text)), screenPos(screenPos) {}

TextHint::~TextHint() {
  Hide();
}

void TextHint::Show(bool showConfirm, bool useReskin) {
  Hide();
  instance = engine_support::InstantiateResource<TutorialTextView>(useReskin ? "ui_tutorial_reskin" : "ui_tutorial");
  instance->Show(text);
  if (showConfirm) instance->ShowConfirm();
  if (!instance->NoAudio)
    TriggerAudioEvent(instance->PopupShownSound, &audio::AudioSettings::DefaultTutorialShownSound);
  engine::UiTransform* box = engine::UiTransform::TryOf(*instance->Owner().Children().at(0));
  if (box) box->SetAnchoredPosition(PlaceOf(screenPos));
}

void TextHint::Hide() {
  const engine::Ref<TutorialTextView> view = std::exchange(instance, nullptr);
  if (!view) return;
  if (!view->NoAudio) view->PopupHideSound.Trigger();
  view->HideAndDestroy();
}

}  // namespace ui
