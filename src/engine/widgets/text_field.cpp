#include "engine/widgets/text_field.h"

#include <algorithm>

#include "base/text.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"
#include "engine/core/time.h"
#include "engine/drawing/camera.h"
#include "engine/drawing/painter.h"
#include "engine/input/input.h"
#include "engine/platform/app.h"
#include "engine/text/font.h"

namespace engine {
namespace {

constexpr Color caretColor = Color::Hex(0xF8486F);
constexpr Color selectionColor = caretColor.WithAlpha(0.35f);
constexpr float blinkSeconds = 1.1f;

bool BeginsCharacter(char byte) {
  return (byte & 0xC0) != 0x80;
}

}  // namespace

COMPONENT(TextField);

DESCRIBE(TextField) {
  type.From<Control>().FIELD(label).FIELD(placeholder).FIELD(text).FIELD(limit).FIELD(multiLine).FIELD(digitsOnly);
}

void TextField::SetText(std::string_view value, bool raise) {
  if (text == value) {
    return;
  }
  text = std::string(value);
  PutCaret(focused && caret < text.size() ? Before(caret + 1) : text.size());
  Show();
  if (raise) {
    Changed.Emit(text);
  }
}

void TextField::Focus() {
  if (!IsUsable()) {
    return;
  }
  UiEvents::Select(&Owner());
  if (!std::exchange(focused, true)) {
    PutCaret(text.size());
    Focused.Emit();
  }
}

void TextField::Unfocus() {
  if (UiEvents::Selected().Get() == &Owner()) {
    UiEvents::Select(nullptr);
  }
  if (std::exchange(focused, false)) {
    EditEnded.Emit(text);
  }
}

void TextField::OnPointer(const PointerEvent& event) {
  if (event.kind != PointerEvent::Down) {
    return;
  }
  Focus();
  const auto point = UiTransform::Of(*label).LocalPointUnder(event.position, event.camera.Get());
  float nearest = INFINITY;
  size_t place = 0;
  for (int character = 0; point && character <= label->CharacterCount(); ++character, place = After(place)) {
    if (const float distance = glm::distance(label->CaretBox(character).Center(), *point); distance < nearest) {
      nearest = distance;
      PutCaret(place);
    }
  }
}

void TextField::OnUpdate(float /*seconds*/) {
  if (UiEvents::Selected().Get() != &Owner() || !IsUsable()) {
    if (focused) {
      Unfocus();
    }
    return;
  }
  Focus();
  for (const RawEvent& event : Input::Typed()) {
    if (focused && event.kind == RawEvent::Text) {
      Replace(caret, caret, event.text);
    } else if (focused) {
      Press(event.text, event.withControl);
    }
  }
}

void TextField::Press(std::string_view key, bool withControl) {
  if (withControl && key == "A") {
    PutCaret(text.size());
    isAllSelected = !text.empty();
  } else if (withControl && key == "V") {
    const std::string copied = App::Clipboard();
    if (!copied.empty()) Replace(caret, caret, copied);
  } else if (withControl && isAllSelected && (key == "C" || key == "X")) {
    App::SetClipboard(text);
    if (key == "X") Replace(0, text.size(), "");
  } else if (key == "Backspace") {
    Replace(Before(caret), caret, "");
  } else if (key == "Delete") {
    Replace(caret, After(caret), "");
  } else if (key == "Left" || key == "Right") {
    const size_t left = isAllSelected ? 0 : Before(caret);
    PutCaret(key == "Left" ? left : After(caret));
  } else if (key == "Home" || key == "End") {
    PutCaret(key == "Home" ? 0 : text.size());
  } else if (key == "Return" && multiLine) {
    Replace(caret, caret, "\n");
  } else if (key == "Return" || key == "Keypad Enter") {
    Unfocus();
    Submitted.Emit(text);
  } else if (key == "Escape") {
    Unfocus();
  }
}

bool TextField::Takes(char32_t character) const {
  if (digitsOnly) return character >= '0' && character <= '9';
  return character == '\n' ? multiLine : character >= ' ' && Font::CanShow(character);
}

void TextField::Replace(size_t from, size_t to, std::string_view input) {
  if (isAllSelected) {
    from = 0;
    to = text.size();
  }
  std::string typed;
  for (std::string_view rest = input; !rest.empty();) {
    if (const char32_t character = base::TakeCharacter(rest); Takes(character)) {
      base::AppendCharacter(typed, character);
    }
  }
  if (typed.empty() && !input.empty()) {
    return;
  }
  std::string edited = text;
  edited.erase(from, to - from);
  if (limit > 0) {
    const auto most = static_cast<size_t>(limit);
    typed = std::string(base::CutToUnits(typed, most - std::min(most, base::UnitCount(edited))));
  }
  PutCaret(from + typed.size());
  SetText(edited.insert(from, typed));
}

size_t TextField::Before(size_t place) const {
  while (place > 0 && !BeginsCharacter(text[--place])) {
  }
  return place;
}

size_t TextField::After(size_t place) const {
  while (place < text.size() && !BeginsCharacter(text[++place])) {
  }
  return place;
}

void TextField::PutCaret(size_t place) {
  caret = place;
  isAllSelected = false;
  caretMovedAt = Time::RealNow();
}

void TextField::Show() {
  if (label) {
    label->SetRich(false);
    label->SetText(text);
  }
  if (placeholder) {
    placeholder->SetActive(text.empty());
  }
}

void TextField::Draw(Painter& painter) {
  if (!focused) {
    return;
  }
  painter.Apply(glm::inverse(painter.LocalToWorld()) * label->Place().WorldMatrix());
  if (isAllSelected) {
    painter.Picture(nullptr, label->TextBox(), {selectionColor});
  } else if (std::fmod(Time::RealNow() - caretMovedAt, blinkSeconds) <= blinkSeconds / 2) {
    const auto before = std::ranges::count_if(std::string_view(text).substr(0, caret), BeginsCharacter);
    painter.Picture(nullptr, label->CaretBox(static_cast<int>(before)), {caretColor});
  }
}

}  // namespace engine
