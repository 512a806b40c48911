#include "engine/platform/console.h"

#include <fmt/core.h>

#include <array>
#include <atomic>
#include <cstdlib>
#include <mutex>

#include "base/errors.h"
#include "base/handlers.h"
#include "base/text.h"
#include "engine/core/loop.h"
#include "engine/core/object.h"

namespace engine {
namespace {

struct Listeners {
  std::recursive_mutex mutex;
  base::Handlers<const LogLine&> all;
  bool beingCalled = false;
};

std::atomic<Console::Printing> printed = Console::Printing::Everything;

Listeners& Listening() {
  // Never freed: a thread may still log while the process ends.
  static auto* listeners = new Listeners;
  return *listeners;
}

void Print(const LogLine& line) {
  static constexpr std::array marks{"", "warning: ", "error: ", "assertion: ", "exception: "};
  const std::string about = line.about.empty() ? "" : " (" + line.about + ")";
  const std::string text = fmt::format("{}{}{}\n{}", marks[line.kind], base::Trim(line.text), about, line.stack);
  std::fwrite(text.data(), 1, text.size(), stderr);
}

void Publish(LogLine line, const Object* about) {
  if (about != nullptr) line.about = about->Name();
  const auto needed = line.kind <= Console::Warning ? Console::Printing::Everything : Console::Printing::Errors;
  if (printed >= needed) Print(line);
  Listeners& listeners = Listening();
  const std::lock_guard lock(listeners.mutex);
  if (std::exchange(listeners.beingCalled, true)) return;
  listeners.all(line);
  listeners.beingCalled = false;
}

const base::ErrorReporter formerReporter =
    base::SetErrorReporter([](const std::exception_ptr& error) { Console::WriteException(error); });

}  // namespace

void Console::Write(Kind kind, std::string_view text, const Object* about) {
  Publish({kind, std::string(text), {}, {}}, about);
}

void Console::WriteException(const std::exception_ptr& error, const Object* about) {
  const std::string text = base::KindOf(error) + ": " + base::MessageOf(error);
  Publish({Exception, text, base::CausesOf(error) + base::StackOf(error), {}}, about);
}

base::Subscription Console::OnEveryLine(Listener listener) {
  const std::lock_guard lock(Listening().mutex);
  auto subscription = std::make_shared<base::Subscription>(Listening().all.Subscribe(
      [listener = std::move(listener)](const LogLine& line) { Guarded([&] { listener(line); }); }));
  return base::Subscription([subscription] {
    const std::lock_guard endingLock(Listening().mutex);
    subscription->Dispose();
  });
}

base::Subscription Console::OnMainThreadLine(Listener listener) {
  return OnEveryLine([listener = std::move(listener)](const LogLine& line) {
    if (Loop::IsMainThread()) listener(line);
  });
}

void Console::SetPrinting(Printing printing) {
  printed = printing;
}

Console::Printing Console::WishedPrinting(Printing usual) {
  const char* wish = std::getenv("OSTREL_LOG");
  return wish && std::string_view(wish) == "1" ? Printing::Everything : usual;
}

}  // namespace engine
