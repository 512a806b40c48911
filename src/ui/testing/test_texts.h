#pragma once

#include <string>

#include "contracts/player_data/localization_settings.h"
#include "ui/localization/localization_service.h"
#include "ui/localization/localization_source.h"

namespace ui {

// Gives a context that has settings the shipped texts of a language, ready for use.
inline LocalizationService& AddTestTexts(framework::GameContext& context, std::string locale = "en") {
  Settings::Localization().forcedLocale = std::move(locale);
  auto& source = context.Add<ILocalizationSource, ResourcesLocalizationSource>();
  auto& service = context.Add<framework::ILocalizationProvider, LocalizationService>(source);
  service.InitializeLocales();
  return service;
}

}  // namespace ui
