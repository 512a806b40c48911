/*
 * Brings log lines to the engine's console by two ways. While statics are initialised, a sink is
 * set for the framework's own console log; apart from that, a log writer filters lines, puts them
 * together and writes them. Both choose the console channel by the same mapping.
 */
#include "engine_support/log_writer.h"

#include "base/errors.h"
#include "engine/core/object.h"
#include "engine/platform/console.h"
#include "engine/platform/files.h"
#include "framework/persistence/persistence.h"

namespace engine_support {
namespace {

using engine::Console;
using framework::LoggingLevel;

// A value outside the listed levels throws instead of falling back to some channel.
Console::Kind ChannelOf(LoggingLevel level) {
  switch (level) {
    case LoggingLevel::Trace:
    case LoggingLevel::Debug:
    case LoggingLevel::Information:
    case LoggingLevel::Critical:
      return Console::Plain;
    case LoggingLevel::Warning:
      return Console::Warning;
    case LoggingLevel::Error:
      return Console::Error;
    default:
      throw base::ArgumentOutOfRangeError("level", "Nothing can be logged at the level " + base::TextOf(level) + ".");
  }
}

void WriteToConsole(LoggingLevel level, std::string_view message, const std::exception_ptr& exception) {
  exception ? Console::WriteException(exception) : Console::Write(ChannelOf(level), message);
}

// The framework doesn't know the engine, so a program that has both introduces them as it loads.
[[maybe_unused]] const bool isIntroduced = [] {
  // Runs as the initialiser of a constant, whose value matters to nobody.
  framework::ConsoleLog::SetSink(WriteToConsole);
  framework::Persistence::SetDefaultRoot(engine::Files::Data);
  return true;
}();

}  // namespace

// Refused lines return before any text is built. The tag \"Shop\" with the message \"No price\"
// gives \"[Shop] No price\" and a line break, after which the exception's text follows, if there
// is one.
void BelgorLogWriter::Log(const framework::Tag& tag, LoggingLevel level, std::string_view message,
                          const std::exception_ptr& exception, const base::Object* context) {
  if (!settings->IsLoggingAllowedFor(level, tag)) return;
  std::string line;
  if (WriteTag && tag != framework::Tag::Default) line += "[" + tag.Value() + "] ";
  if (!message.empty()) line.append(message).append("\n");
  if (exception) line += base::FullText(exception);
  // The cast gives null for a null context and for one that is no engine object.
  Console::Write(ChannelOf(level), line, dynamic_cast<const engine::Object*>(context));
}

}  // namespace engine_support
