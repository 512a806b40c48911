#pragma once

#include <string>
#include <string_view>

#include "base/signal.h"
#include "engine/widgets/control.h"
#include "engine/widgets/label.h"

namespace engine {

// Takes what is typed and can be shown while it is the selected object, and shows it in its label, with a caret. Ctrl+A
// selects all of it; Ctrl+C and Ctrl+X take what is selected to the clipboard, and Ctrl+V types what is there.
// Fields: label, placeholder (a node that is shown while it is empty), text, limit, multiLine, digitsOnly.
class TextField : public Control {
 public:
  static void Describe(base::Describing<TextField>& type);

  // Also when code sets another text.
  base::Signal<std::string> Changed;
  // By the return key.
  base::Signal<std::string> Submitted;
  // When it loses the focus, for whatever reason.
  base::Signal<std::string> EditEnded;
  base::Signal<> Focused;

  const std::string& Text() const { return text; }
  void SetText(std::string_view value, bool raise = true);
  // In 16-bit units; 0 for none.
  int Limit() const { return limit; }
  void SetLimit(int units) { limit = units; }
  bool HasFocus() const { return focused; }
  void Focus();
  void Unfocus();

  void OnPointer(const PointerEvent& event) override;
  void Draw(Painter& painter) override;

 protected:
  void Show() override;
  void OnUpdate(float seconds) override;
  void OnDisabled() override { Unfocus(); }

 private:
  void Press(std::string_view key, bool withControl);
  void Replace(size_t from, size_t to, std::string_view input);
  bool Takes(char32_t character) const;
  size_t Before(size_t place) const;
  size_t After(size_t place) const;
  void PutCaret(size_t place);

  Ref<Label> label;
  OptionalRef<SceneObject> placeholder;
  std::string text;
  int limit = 0;
  bool multiLine = false;
  bool digitsOnly = false;
  bool focused = false;
  // In bytes.
  size_t caret = 0;
  bool isAllSelected = false;
  float caretMovedAt = 0;
};

}  // namespace engine
