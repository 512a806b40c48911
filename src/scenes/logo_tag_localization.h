#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"

namespace engine {
class Animator;
class Image;
}  // namespace engine

namespace scenes {

struct LocaleTempletMapping {
  static void Describe(base::Describing<LocaleTempletMapping>& type);

  // "de", or "de_AT".
  std::string Locale;
  engine::Ref<engine::SceneObject> LogoTag;
};

// The line under the logo, which shows before any text is loaded: each language has a child of its own, and the last
// known language is remembered. A child has the clips Main and Rest; the x of its node "controls", from 0 to 1, wipes
// in the image of its node "background". Field: LocaleMappings.
class LogoTagLocalization final : public engine::Component {
 public:
  static void Describe(base::Describing<LogoTagLocalization>& type);

  // Chooses the language, and hides every tag.
  void ResetLogoTag();
  void TriggerLogoTag();

 private:
  void OnUpdate(float seconds) override;
  std::string ChooseLocale() const;
  engine::Ref<engine::SceneObject> TagOf(std::string_view locale) const;
  void SetupLogoTag(const std::string& locale);

  std::vector<LocaleTempletMapping> LocaleMappings;
  engine::Ref<engine::SceneObject> logoTag;
  engine::Ref<engine::Image> background;
  engine::Ref<engine::SceneObject> controls;
};

}  // namespace scenes
