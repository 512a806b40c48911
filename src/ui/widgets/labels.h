#pragma once

#include <string>
#include <vector>

#include "base/signal.h"
#include "engine/math/color.h"
#include "ui/controls/ui_control.h"

namespace engine {
class Label;
}

namespace ui {

// A row of a list that is only words. In a template: +LabelControl, since +Label is the engine's. Field: label.
class LabelControl : public UiControl {
 public:
  static void Describe(base::Describing<LabelControl>& type);

  const std::string& Text() const;
  void SetText(std::string_view text);

 private:
  engine::Ref<engine::Label> label;
};

// The base of labels that tell one fact, from their first frame on. Fields: label (else the node's own), color.
class FactLabel : public engine::Component {
 public:
  static void Describe(base::Describing<FactLabel>& type);

 protected:
  explicit FactLabel(engine::Color color) : color(color) {}
  void Show(std::string_view text);

 private:
  engine::Ref<engine::Label> label;
  engine::Color color;
};

class AppVersionLabel final : public FactLabel {
 public:
  AppVersionLabel() : FactLabel(engine::Color::Black()) {}

 private:
  void OnStarted() override;
};

// The player's id at the game server; "?" until there is one.
class CoreUserIdMetaLabel final : public FactLabel {
 public:
  CoreUserIdMetaLabel() : FactLabel(engine::Color::White()) {}

 private:
  void OnStarted() override;
  void ShowId(int64_t coreUserId);
};

// The machine's locale and the one that was chosen for it.
class LanguageLabel final : public FactLabel {
 public:
  LanguageLabel() : FactLabel(engine::Color::Black()) {}

 private:
  void OnStarted() override;
};

// Shows what the settings have for `assetKey`, if they have anything.
class TextAssetOverrideView final : public FactLabel {
 public:
  static void Describe(base::Describing<TextAssetOverrideView>& type);
  TextAssetOverrideView() : FactLabel(engine::Color::White()) {}

 private:
  void OnStarted() override;

  std::string assetKey;
};

// Field: button.
class AvatarView : public engine::Component {
 public:
  static void Describe(base::Describing<AvatarView>& type);

  base::Signal<>& Clicked() const;

 private:
  engine::Ref<engine::Button> button;
};

// Switches objects with the connection. Fields: withInternetObjects, noInternetObjects.
class NoInternetView final : public engine::Component {
 public:
  static void Describe(base::Describing<NoInternetView>& type);

 private:
  void OnEnabled() override;
  void OnDisabled() override { changes.Dispose(); }
  void Show(bool hasInternetAccess) const;

  std::vector<engine::Ref<engine::SceneObject>> withInternetObjects;
  std::vector<engine::Ref<engine::SceneObject>> noInternetObjects;
  base::Subscription changes;
};

}  // namespace ui
