/*
 * Drives the console's input line, with its ghost text and a list of suggestions. Typing sets the
 * starting text of the history walk and asks the commands for suggestions, and both displays are
 * redrawn from that. Keys are read in the late update and act on whichever source is in use: the
 * suggestions if there are any, else the history. Submitting stores the line, empties the field
 * and runs it.
 */
#include "base/text.h"
#include "base/type.h"
#include "devtools/console/cmd.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"
#include "engine/input/input.h"
#include "engine/input/ui_events.h"
#include "engine/templates/template.h"
#include "engine/widgets/button.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine/widgets/text_field.h"

namespace devtools {

using engine::Ref;

// The console's typed line, which keeps the focus. Up and Down walk the suggestions while there are any, and otherwise
// the history; Tab takes the suggestion, or the ghost of an earlier line.
class CommandLineUI final : public engine::Component {
 public:
  static void Describe(base::Describing<CommandLineUI>& type);

 protected:
  void OnCreated() override;
  void OnLateUpdate(float seconds) override;

 private:
  void OnTyped(const std::string& text);
  void OnSubmitted(const std::string& text);
  void Walk(int increment);
  void Complete();
  void Replace(std::string text, bool isTyped);
  void ShowGhost();
  void ShowSuggestions();

  Ref<engine::TextField> commandInputField;
  Ref<engine::Label> typed;
  Ref<engine::Label> ghost;
  Ref<engine::Button> entryTemplet;
  AutoCompleteMethod autoCompleteMethod = AutoCompleteMethod::FuzzyMatching;
  int mostSuggestionsShown = 6;

  std::optional<HistoryCompletion> historyCompletion;
  std::vector<AutoCompleteResult> suggestions;
  int currentIndex = 0;
  std::vector<Ref<engine::Button>> entries;
};

DESCRIBE(CommandLineUI) {
  type.FIELD(commandInputField).FIELD(typed).FIELD(ghost).FIELD(entryTemplet);
  type.FIELD(autoCompleteMethod).FIELD(mostSuggestionsShown);
}
COMPONENT(CommandLineUI);

void CommandLineUI::OnCreated() {
  historyCompletion.emplace(CMD::Instance().history);
  Own(commandInputField->Changed.Subscribe([this](const std::string& text) { OnTyped(text); }));
  // Takes its own copy of the text, because OnSubmitted empties the field before it runs the line.
  Own(commandInputField->Submitted.Subscribe([this](std::string text) { OnSubmitted(text); }));
}

void CommandLineUI::OnLateUpdate(float) {
  if (!engine::Input::IsDown()) engine::UiEvents::Select(&commandInputField->Owner());
  for (const engine::RawEvent& event : engine::Input::Typed()) {
    if (event.kind != engine::RawEvent::KeyDown) continue;
    if (event.text == "Up") Walk(-1);
    if (event.text == "Down") Walk(1);
    if (event.text == "Tab") Complete();
  }
}

void CommandLineUI::OnTyped(const std::string& text) {
  historyCompletion->SetText(text);
  suggestions = Commands().Suggest(text, autoCompleteMethod);
  // A command that is typed in full is no longer a suggestion. If it were, the list would not be
  // empty, and Up and Down would stay on it instead of reaching the history.
  std::erase_if(suggestions, [&text](const AutoCompleteResult& result) { return result.command == text; });
  currentIndex = 0;
  ShowSuggestions();
  ShowGhost();
}

void CommandLineUI::OnSubmitted(const std::string& text) {
  if (base::Trim(text).empty()) return;
  CMD::Instance().history.Add(text);
  commandInputField->SetText("");
  Commands().Run(text);
}

void CommandLineUI::Walk(int increment) {
  if (suggestions.empty()) {
    // Passed as not typed, since OnTyped would make the recalled line the start of a new walk.
    Replace(historyCompletion->SelectNext(increment), false);
    return ShowGhost();
  }
  currentIndex = StepRound(currentIndex, increment, suggestions.size());
  ShowSuggestions();
}

void CommandLineUI::Complete() {
  const std::string& text = commandInputField->Text();
  Replace(suggestions.empty() ? text + ghost->Text() : suggestions[currentIndex].command, true);
}

// Only a field without the focus puts its caret at the end.
void CommandLineUI::Replace(std::string text, bool isTyped) {
  commandInputField->Unfocus();
  commandInputField->SetText(text, isTyped);
}

void CommandLineUI::ShowGhost() {
  const std::string& text = commandInputField->Text();
  ghost->SetText(historyCompletion->GhostOf(text));
  // The ghost starts where the typed text ends, which is the typed label's width, or 0 for an
  // empty field.
  engine::UiTransform::Of(*ghost).SetAnchoredPosition({text.empty() ? 0 : typed->PreferredWidth(), 0});
}

// The list shows a few at a time, with the chosen one in their middle.
void CommandLineUI::ShowSuggestions() {
  for (const auto& entry : std::exchange(entries, {})) entry->Owner().Destroy();
  const int count = static_cast<int>(suggestions.size());
  // With 10 suggestions and 6 shown, choice 5 gives 2, so 2 to 7 appear; choice 1 would give -2
  // and is held at 0; choice 9 would give 6 and is held at 4. With fewer than 6, the inner max
  // keeps the upper bound at 0, as clamp needs it not to be below the lower one.
  const int first = std::clamp(currentIndex - mostSuggestionsShown / 2, 0, std::max(count - mostSuggestionsShown, 0));
  for (int index = first; index < std::min(first + mostSuggestionsShown, count); ++index) {
    const auto entry = engine::Instantiate(entryTemplet, entryTemplet->Owner().Parent());
    entry->Owner().SetActive(true);
    entry->Owner().Find("Words")->Get<engine::Label>()->SetText(suggestions[index].Underlined());
    entry->Owner().Find("Highlight")->SetActive(index == currentIndex);
    // Holds its own copy of the command, since typing replaces the suggestions.
    entry->Clicked.AddListener([this, command = suggestions[index].command] { Replace(command, true); });
    entries.push_back(entry);
  }
}

}  // namespace devtools
