#pragma once

#include <exception>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <typeinfo>

#include "base/enum.h"
#include "base/object.h"

namespace framework {

// As a minimum, None switches logging off.
ENUM(LoggingLevel, Trace = 0, Debug = 1, Information = 2, Warning = 3, Error = 4, Critical = 5, None = 6);

// Says who logs. A blank text is no tag.
class Tag {
 public:
  static const Tag Default;

  Tag() = default;
  explicit Tag(std::string_view text);

  const std::string& Value() const { return value; }
  auto operator<=>(const Tag&) const = default;

 private:
  std::string value;
};

class LoggingLevelsSettings {
 public:
  explicit LoggingLevelsSettings(LoggingLevel minimumAllowedLevel) : MinimumAllowedLevel(minimumAllowedLevel) {}

  // For every tag without a minimum of its own.
  LoggingLevel MinimumAllowedLevel;

  // Without a level, the tag falls back to the general minimum.
  void Add(const Tag& tag, std::optional<LoggingLevel> minimumLevelForTag);
  void Add(std::string_view tag, std::optional<LoggingLevel> minimumLevelForTag) { Add(Tag(tag), minimumLevelForTag); }
  LoggingLevel GetLevel(const Tag& tag) const;
  bool IsLoggingAllowedFor(LoggingLevel level, const Tag& tag) const { return level >= GetLevel(tag); }

  auto begin() const { return levelPerTag.begin(); }
  auto end() const { return levelPerTag.end(); }

 private:
  std::map<Tag, LoggingLevel> levelPerTag;
};

class ILogWriter : public virtual base::Object {
 public:
  // The context is the object that the line is about, if any.
  virtual void Log(const Tag& tag, LoggingLevel level, std::string_view message, const std::exception_ptr& exception,
                   const base::Object* context) = 0;
};

// Writes under a tag, to its own writer or else to the global context's.
// When there is no writer at all, Info and Warning do nothing and Error fails.
class Logger {
 public:
  Logger() = default;
  explicit Logger(std::string_view tag, ILogWriter* writer = nullptr) : tag(tag), writer(writer) {}

  // Tagged with the class's short name.
  template <class Owner>
  static Logger For(ILogWriter* writer = nullptr) {
    return Logger(base::NameOf(typeid(Owner)), writer);
  }

  void Info(std::string_view message, const base::Object* context = nullptr) const;
  void Warning(std::string_view message, const base::Object* context = nullptr) const;
  void Error(std::string_view message, const base::Object* context = nullptr) const;
  void Error(const std::exception_ptr& error, const base::Object* context = nullptr) const;
  void Error(std::string_view message, const std::exception_ptr& error, const base::Object* context = nullptr) const;

  ILogWriter* LogWriter() const { return writer; }

 private:
  void WriteIfPossible(LoggingLevel level, std::string_view message, const base::Object* context) const;

  Tag tag;
  ILogWriter* writer = nullptr;
};

// The global context's writer, without a tag.
struct Log {
  static ILogWriter& GetInstance();
  static ILogWriter* TryGetInstance();

  static void Info(std::string_view message, const base::Object* context = nullptr);
  static void Warning(std::string_view message, const base::Object* context = nullptr);
  static void Error(std::string_view message, const base::Object* context = nullptr);
  static void Error(const std::exception_ptr& error, const base::Object* context = nullptr);
  static void Error(std::string_view message, const std::exception_ptr& error, const base::Object* context = nullptr);
};

// The engine's console, for code that must not know the engine. It needs no context, passes no filter and is safe on
// any thread. In a program without the engine, warnings and errors go to the standard error stream.
struct ConsoleLog {
  using Sink = void (*)(LoggingLevel level, std::string_view message, const std::exception_ptr& exception);

  static void Info(std::string_view message);
  static void Warning(std::string_view message);
  static void Error(std::string_view message);
  static void Exception(const std::exception_ptr& error);

  // Answers the sink that it replaces.
  static Sink SetSink(Sink sink);
};

}  // namespace framework
