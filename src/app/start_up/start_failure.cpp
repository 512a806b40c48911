/*
 * Finds out whether the game could save, and keeps the words that explain a failed start.
 * EndsTheGameThatCannotSave forgets the text of an earlier start before it checks. It and
 * EndTheGame both go through EndTheGameSaying, which stores reason and text and asks the engine to
 * quit. The two strings are plain statics, so Show can read them when no service is left.
 */
#include "app/start_up/start_failure.h"

#include <fmt/core.h>
#include <unistd.h>

#include <cerrno>
#include <cstdlib>

#include "base/errors.h"
#include "base/text.h"
#include "engine/assets/assets.h"
#include "engine/core/loop.h"
#include "engine/platform/app.h"
#include "engine/platform/files.h"
#include "engine/templates/template.h"
#include "engine/widgets/label.h"
#include "framework/persistence/disk_reserve.h"
#include "ui/localization/localization.h"
#include "ui/localization/localization_source.h"

namespace app {
namespace {

using engine::Files;
using framework::DiskReserve;

std::string reason;
std::optional<std::string> text;

// No service runs that could answer. The texts may be what is damaged: then there is none.
std::string Localized(const std::string& key) {
  std::string words;
  engine::Guarded([&] {
    ui::ResourcesLocalizationSource texts;
    const std::string locale =
        ui::Localization::SelectBestLocale(ui::LocaleHelper::GetFullLocale(), texts.GetAvailableLocales(), "en");
    words = texts.LoadLanguageDictionary(locale).Get(key).value_or("");
  });
  return base::Fill(words, {{"folder", Files::DataPath().string()}});
}

void EndTheGameSaying(std::string words) {
  reason = words;
  text = std::move(words);
  engine::App::Quit(EXIT_FAILURE);
}

// The rest is for the log.
std::string FirstLine(const std::string& message) {
  // "a\nb" gives "a". Without a line break find returns npos, and substr then gives the whole
  // message.
  return message.substr(0, message.find('\n'));
}

// Saves are replaced, which only their folder must allow. A database is written in place.
bool MayBeUsed(const std::filesystem::directory_entry& entry) {
  // Looks for the ending anywhere in the name, so that side files such as "sdk.sqlite-wal" count
  // too.
  const bool isDatabase = base::Contains(entry.path().filename().string(), ".sqlite");
  // Folders are sorted out first: one that is named "sdk.sqlite" needs R, W and X like any other
  // folder.
  const int needed = entry.is_directory() ? R_OK | W_OK | X_OK : isDatabase ? R_OK | W_OK : R_OK;
  // A file that vanished between the listing and this check is no obstacle. errno is read only
  // after access has failed.
  return access(entry.path().c_str(), needed) == 0 || errno == ENOENT;
}

std::error_code WhatForbidsSaving() {
  const Files::Path folder = Files::DataPath();
  std::error_code error;
  std::filesystem::create_directories(folder, error);
  if (error) return error;
  if (const std::error_code refusal = DiskReserve::KeepIn(folder)) return refusal;
  // On an error the iterator becomes the end, so the loop stops and the return below reports it.
  for (std::filesystem::recursive_directory_iterator each(folder, error), end; each != end; each.increment(error)) {
    if (!MayBeUsed(*each)) return std::make_error_code(std::errc::permission_denied);
  }
  return error;
}

}  // namespace

bool StartFailure::EndsTheGameThatCannotSave() {
  text.reset();
  const std::error_code error = WhatForbidsSaving();
  if (error) EndTheGameSaying(Localized(DiskReserve::IsLackOfRoom(error) ? "Start.DiskFull" : "Start.NotAllowed"));
  return static_cast<bool>(error);
}

void StartFailure::EndTheGame(const std::exception_ptr& error) {
  const std::string message = FirstLine(base::MessageOf(error));
  EndTheGameSaying(fmt::format("{}\n\n{}", Localized("Start.Damaged"), message));
  // EndTheGameSaying has put the whole text into the reason, which is to be the error's first line
  // alone.
  reason = message;
}

const std::string& StartFailure::Reason() {
  return reason;
}

const std::optional<std::string>& StartFailure::Text() {
  return text;
}

void StartFailure::Show() {
  const auto screen = engine::Assets::Get<engine::Template>("start_up/cannot_start")->Instantiate();
  const std::string title = Localized("Start.Title");
  // Without a translation the template keeps its own title.
  if (!title.empty()) screen->Find("Title")->Get<engine::Label>()->SetText(title);
  // Throws if no text is stored, so this may be called only after a failed start.
  screen->Find("Words")->Get<engine::Label>()->SetText(text.value());
}

}  // namespace app
