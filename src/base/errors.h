#pragma once

#include <exception>
#include <functional>
#include <string>
#include <vector>

// Declares an error kind that is made like its base.
#define ERROR_KIND(Name, Base) \
  struct Name : Base {         \
    using Base::Base;          \
  }

namespace base {

class Error : public std::exception {
 public:
  explicit Error(std::string message, std::exception_ptr inner = {});

  // The message alone.
  const char* what() const noexcept override { return message.c_str(); }
  std::exception_ptr Inner() const { return inner; }
  // Where the error was made, a call a line.
  std::string Stack() const;

 private:
  std::string message;
  std::exception_ptr inner;
  std::vector<void*> calls;
};

struct ArgumentError : Error {
  ArgumentError(std::string parameter, std::string message);
  std::string parameter;
};

struct ArgumentNullError : ArgumentError {
  explicit ArgumentNullError(std::string parameter, std::string message = "Value cannot be null.");
};

struct ArgumentOutOfRangeError : ArgumentError {
  explicit ArgumentOutOfRangeError(std::string parameter, std::string message = "The value is out of range.");
};

struct DuplicateKeyError : ArgumentError {
  explicit DuplicateKeyError(std::string key, std::string message = "The key has already been added.");
};

struct ObjectDisposedError : Error {
  explicit ObjectDisposedError(std::string name);
  std::string name;
};

// An end that somebody asked for, and no failure.
struct CancelledError : Error {
  explicit CancelledError(std::string message = "The operation was cancelled.");
};

struct AggregateError : Error {
  explicit AggregateError(std::vector<std::exception_ptr> all);
  std::vector<std::exception_ptr> all;
};

ERROR_KIND(InvalidOperationError, Error);
ERROR_KIND(IndexOutOfRangeError, Error);
ERROR_KIND(KeyNotFoundError, Error);
ERROR_KIND(NullReferenceError, Error);
ERROR_KIND(InvalidDataError, Error);
ERROR_KIND(InvalidCastError, Error);
ERROR_KIND(NotImplementedError, Error);
ERROR_KIND(NotSupportedError, Error);
ERROR_KIND(FormatError, Error);
ERROR_KIND(OverflowError, Error);
ERROR_KIND(JsonError, Error);
ERROR_KIND(IoError, Error);

// "InvalidOperationError"
std::string KindOf(const std::exception_ptr& error);
std::string MessageOf(const std::exception_ptr& error);
std::string StackOf(const std::exception_ptr& error);
// Kind and message of each inner error; empty if it has none.
std::string CausesOf(const std::exception_ptr& error);
// Kind, message, inner errors and stack; "<null>" for no error.
std::string FullText(const std::exception_ptr& error);

template <class Kind>
bool Is(const std::exception_ptr& error) {
  try {
    if (error) std::rethrow_exception(error);
  } catch (const Kind&) {
    return true;
  } catch (...) {
  }
  return false;
}

// Where an error goes that no caller can take: to the error stream, until the engine sets its console here.
void ReportError(const std::exception_ptr& error);
using ErrorReporter = std::function<void(const std::exception_ptr&)>;
// Answers the reporter that was set before.
ErrorReporter SetErrorReporter(ErrorReporter reporter);

}  // namespace base
