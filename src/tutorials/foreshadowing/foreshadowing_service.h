#pragma once
// A bubble that says how many levels are left until the next feature. Nothing of it is saved.

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "contracts/levels/level_progression_service.h"
#include "contracts/settings.h"
#include "kit/home/home_feature.h"
#include "rewards/play/play_feature.h"

namespace tutorials {

struct ForeshadowingFeatureEntry {
  static void Describe(base::Describing<ForeshadowingFeatureEntry>& type);

  // For whoever writes the settings.
  std::string name;
  int32_t introductoryLevel = 0;
};

struct ForeshadowingSettings : virtual base::Object {
  static void Describe(base::Describing<ForeshadowingSettings>& type);

  bool featureEnabled = false;
  int32_t unlockLevel = 10;
  // So many levels are quiet from each feature on.
  int32_t levelCooldown = 5;
  // How many levels before a feature a teaser may come.
  std::vector<int32_t> cadencyList{50, 40, 30, 25, 20, 15, 10, 5, 4, 3, 2, 1};
  float showCooldownSeconds = 10;
  // By ascending level.
  std::vector<ForeshadowingFeatureEntry> features;
};

class IForeshadowingService : public virtual base::Object {
 public:
  using Canvas = engine::Ref<engine::SceneObject>;

  // Never during a lesson.
  virtual void TryShow(Canvas canvasRoot, std::function<void()> onTapped) = 0;
  // Answers the message's name for tracking, "text1" to "text5", if one was due.
  virtual std::optional<std::string> TryShowPreLevel(Canvas canvasRoot, std::function<void()> onTapped) = 0;
};

class ForeshadowingService final : public IForeshadowingService,
                                   private kit::HomeFeature,
                                   private rewards::PlayFeature {
 public:
  ForeshadowingService(const ForeshadowingSettings& settings,
                       const levels::ICurrentLevelProgressionService& progression)
      : PlayFeature(rewards::PlayPlace::Other), settings(settings), levelProgression(progression) {}

  void TryShow(Canvas canvasRoot, std::function<void()> onTapped) override;
  std::optional<std::string> TryShowPreLevel(Canvas canvasRoot, std::function<void()> onTapped) override;

 private:
  struct Teaser {
    int32_t featureLevel;
    int32_t messageIndex;
  };

  void OnHomeShown(Home home) override;
  std::optional<std::string> Foreshadow(Popup popup) override;

  std::optional<Teaser> ChooseTeaser() const;
  void Show(const Teaser& teaser, const Canvas& canvasRoot, std::function<void()> onTapped);

  const ForeshadowingSettings& settings;
  const levels::ICurrentLevelProgressionService& levelProgression;
  std::optional<Teaser> lastShown;
  double lastShowTime = 0;
};

}  // namespace tutorials
