#pragma once

#include <exception>
#include <functional>
#include <string>
#include <string_view>

#include "base/subscription.h"

namespace engine {

class Object;
struct LogLine;

// Where every line of the log ends up. Safe on any thread.
struct Console {
  enum Kind { Plain, Warning, Error, Assertion, Exception };
  using Listener = std::function<void(const LogLine&)>;

  static void Write(Kind kind, std::string_view text, const Object* about = nullptr);
  static void WriteException(const std::exception_ptr& error, const Object* about = nullptr);

  // Called on the thread that logs. What a listener logs itself is printed but not handed round.
  [[nodiscard]] static base::Subscription OnEveryLine(Listener listener);
  [[nodiscard]] static base::Subscription OnMainThreadLine(Listener listener);

  enum class Printing { Nothing, Errors, Everything };
  // Which lines also go to the standard error stream. Errors are all but the plain ones and the warnings.
  static void SetPrinting(Printing printing);
  // Everything if OSTREL_LOG=1 is set, and else what is usual.
  static Printing WishedPrinting(Printing usual);
};

struct LogLine {
  Console::Kind kind = Console::Plain;
  std::string text;
  // Of an exception, with its causes.
  std::string stack;
  // The name of the object that the line is about, if any.
  std::string about;
};

}  // namespace engine
