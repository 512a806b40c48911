#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/component.h"
#include "ui/localization/localization.h"

namespace engine {
class Label;
}

namespace ui {

// Shows the text of a key in the label of its node. In a template: +Localized key=Shop.Title
class Localized : public engine::Component {
 public:
  static void Describe(base::Describing<Localized>& type);

  const std::string& Key() const { return key; }
  // Keeps the parameters.
  void SetKey(std::string newKey);

  // With values for {0}, {1} and so on. Without any, the text stays unfilled.
  template <class... Values>
    requires(!std::is_same_v<Values, framework::TextParameters> && ...)
  void Localize(std::string newKey, const Values&... replacements) {
    Localize(std::move(newKey), Numbered({replacements...}));
  }
  // With values by name: Localize("Play.Level", {{"level", 12}}).
  void Localize(std::string newKey, framework::TextParameters newParameters);
  // A blank key leaves the label alone.
  void UpdateText();

  void SetText(std::string_view text);
  void SetText(int64_t number) { SetText(std::to_string(number)); }
  engine::Label& TextComponent() const;

 protected:
  void OnCreated() override;
  void OnStarted() override { UpdateText(); }
  void OnFieldsChanged() override;
  void OnCheck(engine::Problems& problems) const override;

  framework::TextParameters parameters;

 private:
  static framework::TextParameters Numbered(const std::vector<framework::TextArgument>& values);

  std::string key;
  engine::OptionalRef<engine::Label> textComponent;
  bool isCreated = false;
};

using RozoziruzOdivuvazuvuv = Localized;

}  // namespace ui
