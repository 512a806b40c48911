#pragma once

#include <string>
#include <vector>

#include "engine/widgets/button.h"
#include "engine/widgets/label.h"

namespace engine {

// A button that opens a list to choose from. Fields: caption, list (the node that opens), item (an
// inactive button with a label within the list, copied for each option), options, value.
class Dropdown : public Button {
 public:
  static void Describe(base::Describing<Dropdown>& type);

  base::Signal<int> Changed;
  const std::vector<std::string>& Options() const { return options; }
  void SetOptions(std::vector<std::string> texts);
  int Value() const { return value; }
  void SetValue(int index, bool raise = true);

 protected:
  void OnClicked() override;
  void Show() override;

 private:
  void Open();
  void Close();

  Ref<Label> caption;
  Ref<SceneObject> list;
  Ref<Button> item;
  std::vector<std::string> options;
  int value = 0;
  std::vector<Ref<Button>> rows;
};

}  // namespace engine
