#pragma once

#include <map>
#include <string>

#include "framework/context/game_service.h"
#include "framework/localized_string.h"
#include "framework/maybe_owned.h"

namespace ui {

class ILocalizationSource;

// Chooses the language at start-up, and answers keys. The LocalizationSettings say what becomes of a missing one.
class LocalizationService final : public framework::ILocalizationProvider, public framework::IGameService {
 public:
  // The prerequisites wait for whatever brings the language files.
  explicit LocalizationService(framework::MaybeOwned<ILocalizationSource> localizationSource,
                               base::Routine prerequisites = {})
      : localizationSource(std::move(localizationSource)), prerequisites(std::move(prerequisites)) {}

  framework::LocalizedString Localize(std::string_view key) override;

  bool IsInitialized() const override { return isInitialized; }
  base::Routine Initialize() override;
  // Chooses anew. What is on the screen already stays as it is.
  void InitializeLocales();

  const std::string& UserPreferredLocale() const { return userPreferredLocale; }
  const std::string& SelectedLocale() const { return selectedLocale; }

 private:
  std::string AutoSelectClosestLocale() const;
  void SetTimeLiterals();
  std::string TryGetFallbackValue(const std::string& key) const;

  framework::MaybeOwned<ILocalizationSource> localizationSource;
  base::Routine prerequisites;
  std::map<std::string, framework::LocalizedString, std::less<>> parsedStringCache;
  std::string userPreferredLocale;
  std::string selectedLocale;
  bool isInitialized = false;
};

}  // namespace ui
