/*
 * Turns counts and percentages into text for the current language; FormatPercent builds only "25%"
 * and leaves its final form to LocalizePercent.
 */
#include "ui/formatting/share_format.h"

#include "base/culture.h"
#include "ui/localization/localization.h"

namespace ui {

std::string FormatProgress(int64_t done, int64_t goal) {
  const base::Culture& culture = base::Culture::Current();
  return culture.Grouped(done) + "/" + culture.Grouped(goal);
}

std::string FormatPercent(int64_t percent) {
  return LocalizePercent(std::to_string(percent) + "%");
}

std::string LocalizePercent(std::string text) {
  if (!text.ends_with('%')) return text;
  // The pattern brings its own sign, so only "+50" of "+50%" is filled in.
  text.pop_back();
  return Localization::Get("General.Number.Percent").WithParameter("0", text);
}

}  // namespace ui
