#include "engine/widgets/dropdown.h"

#include "engine/core/registry.h"
#include "engine/templates/template.h"

namespace engine {

COMPONENT(Dropdown);

DESCRIBE(Dropdown) {
  type.From<Button>().FIELD(caption).FIELD(list).FIELD(item).FIELD(options).FIELD(value);
}

void Dropdown::SetOptions(std::vector<std::string> texts) {
  options = std::move(texts);
  Close();
  SetValue(value, false);
}

void Dropdown::SetValue(int index, bool raise) {
  index = std::max(0, std::min(index, static_cast<int>(options.size()) - 1));
  const bool changes = std::exchange(value, index) != index;
  Show();
  if (changes && raise) {
    Changed.Emit(index);
  }
}

void Dropdown::OnClicked() {
  if (list->IsActive()) {
    Close();
  } else {
    Open();
  }
  Button::OnClicked();
}

void Dropdown::Open() {
  for (const std::string& option : options) {
    const Ref<Button> row = Instantiate(item, item->Owner().Parent());
    row->Owner().SetActive(true);
    row->Owner().FirstBelow<Label>(Which::All)->SetText(option);
    row->Clicked.AddListener([this, index = static_cast<int>(rows.size())] {
      Close();
      SetValue(index);
    });
    rows.push_back(row);
  }
  list->SetActive(true);
}

void Dropdown::Close() {
  for (const Ref<Button>& row : std::exchange(rows, {})) {
    row->Owner().Destroy();
  }
  list->SetActive(false);
}

void Dropdown::Show() {
  Button::Show();
  const auto index = static_cast<size_t>(value);
  if (caption) {
    caption->SetText(index < options.size() ? options[index] : "");
  }
}

}  // namespace engine
