#include "app/start_up/start_failure.h"

#include <fmt/core.h>

#include <cstdlib>

#include "base/errors.h"
#include "engine/assets/assets.h"
#include "engine/platform/app.h"
#include "engine/platform/files.h"
#include "engine/templates/template.h"
#include "engine/widgets/label.h"

namespace app {
namespace {

std::string reason;
std::optional<std::string> text;

// The rest is for the log.
std::string FirstLine(const std::string& message) {
  return message.substr(0, message.find('\n'));
}

}  // namespace

void StartFailure::EndTheGame(const std::exception_ptr& error) {
  reason = FirstLine(base::MessageOf(error));
  text = fmt::format("One of its files may be damaged, or in use by another program. They are in {}\n\n{}",
                     engine::Files::Data().string(), reason);
  engine::App::Quit(EXIT_FAILURE);
}

const std::string& StartFailure::Reason() {
  return reason;
}

const std::optional<std::string>& StartFailure::Text() {
  return text;
}

void StartFailure::Show() {
  const auto screen = engine::Assets::Get<engine::Template>("start_up/cannot_start")->Instantiate();
  screen->Find("Words")->Get<engine::Label>()->SetText(text.value());
}

}  // namespace app
