/*
 * Carries log lines to one of two ends. Logger adds its tag and passes the line to its own writer
 * or to the global context's, and Log does the same through a Logger without tag or writer.
 * ConsoleLog goes around both and calls a process-wide sink, which writes to standard error until
 * SetSink replaces it.
 */
#include "framework/logging.h"

#include <fmt/core.h>

#include <atomic>

#include "base/errors.h"
#include "base/text.h"
#include "framework/context/global_context.h"

namespace framework {
namespace {

void WriteToStandardError(LoggingLevel level, std::string_view message, const std::exception_ptr& exception) {
  if (level < LoggingLevel::Warning) return;
  // The exception's text follows the message directly, and either may be empty.
  fmt::print(stderr, "{}{}\n", message, exception ? base::FullText(exception) : "");
}

// Initialised at compile time, so that code which logs while other globals are being built already
// finds a sink.
constinit std::atomic<ConsoleLog::Sink> consoleSink = WriteToStandardError;

}  // namespace

const Tag Tag::Default;

// Each blank text becomes the empty value, so such tags equal Tag::Default and share its entry in
// the level settings.
Tag::Tag(std::string_view text) : value(base::IsBlank(text) ? std::string_view() : text) {}

void LoggingLevelsSettings::Add(const Tag& tag, std::optional<LoggingLevel> minimumLevelForTag) {
  if (minimumLevelForTag) {
    levelPerTag[tag] = *minimumLevelForTag;
  } else {
    levelPerTag.erase(tag);
  }
}

LoggingLevel LoggingLevelsSettings::GetLevel(const Tag& tag) const {
  const auto own = levelPerTag.find(tag);
  // A tag's own level wins even where it is lower than the general minimum.
  return own == levelPerTag.end() ? MinimumAllowedLevel : own->second;
}

void Logger::Info(std::string_view message, const base::Object* context) const {
  WriteIfPossible(LoggingLevel::Information, message, context);
}

void Logger::Warning(std::string_view message, const base::Object* context) const {
  WriteIfPossible(LoggingLevel::Warning, message, context);
}

void Logger::Error(std::string_view message, const base::Object* context) const {
  Error(message, nullptr, context);
}

void Logger::Error(const std::exception_ptr& error, const base::Object* context) const {
  Error({}, error, context);
}

void Logger::Error(std::string_view message, const std::exception_ptr& error, const base::Object* context) const {
  // The writer is looked up at each call, so a Logger without its own follows a change of the
  // global one.
  ILogWriter& target = writer ? *writer : Log::GetInstance();
  target.Log(tag, LoggingLevel::Error, message, error, context);
}

void Logger::WriteIfPossible(LoggingLevel level, std::string_view message, const base::Object* context) const {
  // No minimum level is compared here: Information reaches the writer too.
  if (ILogWriter* target = writer ? writer : Log::TryGetInstance()) target->Log(tag, level, message, nullptr, context);
}

ILogWriter& Log::GetInstance() {
  return GlobalContext::GetService<ILogWriter>();
}

ILogWriter* Log::TryGetInstance() {
  return GlobalContext::TryGetService<ILogWriter>();
}

void Log::Info(std::string_view message, const base::Object* context) {
  Logger().Info(message, context);
}

void Log::Warning(std::string_view message, const base::Object* context) {
  Logger().Warning(message, context);
}

void Log::Error(std::string_view message, const base::Object* context) {
  Logger().Error(message, context);
}

void Log::Error(const std::exception_ptr& error, const base::Object* context) {
  Logger().Error(error, context);
}

void Log::Error(std::string_view message, const std::exception_ptr& error, const base::Object* context) {
  Logger().Error(message, error, context);
}

void ConsoleLog::Info(std::string_view message) {
  consoleSink.load()(LoggingLevel::Information, message, nullptr);
}

void ConsoleLog::Warning(std::string_view message) {
  consoleSink.load()(LoggingLevel::Warning, message, nullptr);
}

void ConsoleLog::Error(std::string_view message) {
  consoleSink.load()(LoggingLevel::Error, message, nullptr);
}

void ConsoleLog::Exception(const std::exception_ptr& error) {
  consoleSink.load()(LoggingLevel::Error, {}, error);
}

ConsoleLog::Sink ConsoleLog::SetSink(Sink sink) {
  // The exchange is one atomic step, so the sink that comes back is the one replaced and can be
  // put back later. A call on another thread that has already loaded the old sink may still be
  // running it afterwards.
  return consoleSink.exchange(sink);
}

}  // namespace framework
