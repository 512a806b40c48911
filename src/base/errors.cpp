/*
 * Makes errors that remember their call stack, and turns any exception pointer into text. Error
 * records the addresses when it is constructed, and Stack looks up their names only on request.
 * The text functions rethrow the pointer to learn its type, most of them through FactsOf, and
 * follow inner errors recursively. ReportError hands an error to the shared reporter, or prints
 * its full text if none is set.
 */
#include "base/errors.h"

#include <execinfo.h>
#include <fmt/core.h>

#include <array>
#include <cstdlib>
#include <memory>
#include <mutex>
#include <span>
#include <utility>

#include "base/object.h"

namespace base {
namespace {

// Keeps at most 24 calls, the innermost first.
std::vector<void*> CurrentCalls() {
  std::array<void*, 24> calls{};
  const int count = backtrace(calls.data(), static_cast<int>(calls.size()));
  return std::vector<void*>(calls.begin(), calls.begin() + count);
}

struct ErrorFacts {
  std::string kind = "UnknownError";
  std::string message;
  std::vector<std::exception_ptr> inner;
};

ErrorFacts FactsOf(const std::exception_ptr& error) {
  // Rethrowing a null pointer would be undefined.
  if (!error) return {.kind = ""};
  try {
    std::rethrow_exception(error);
  } catch (const AggregateError& caught) {
    return {NameOf(typeid(caught)), caught.what(), caught.all};
  } catch (const Error& caught) {
    ErrorFacts facts{NameOf(typeid(caught)), caught.what()};
    if (caught.Inner()) facts.inner.push_back(caught.Inner());
    return facts;
  } catch (const std::exception& caught) {
    return {NameOf(typeid(caught)), caught.what()};
  } catch (...) {
    // Something other than a std::exception was thrown, so the default kind is all there is to
    // tell.
    return {};
  }
}

struct Reporting {
  std::mutex mutex;
  ErrorReporter reporter;
};

// Never freed: destructors of other statics may still report.
Reporting& TheReporting() {
  static auto& reporting = *new Reporting;
  return reporting;
}

// Returns a copy, so that the reporter runs without the lock and may itself call SetErrorReporter
// or ReportError.
ErrorReporter CurrentReporter() {
  const std::scoped_lock lock(TheReporting().mutex);
  return TheReporting().reporter;
}

}  // namespace

Error::Error(std::string message, std::exception_ptr inner)
    : message(std::move(message)), inner(std::move(inner)), calls(CurrentCalls()) {}

std::string Error::Stack() const {
  // backtrace_symbols allocates the array and its strings as one block, so a single free releases
  // both. It returns null when memory runs out.
  const std::unique_ptr<char*, void (*)(void*)> names(backtrace_symbols(calls.data(), static_cast<int>(calls.size())),
                                                      std::free);
  if (!names) return {};
  std::string text;
  for (const char* name : std::span(names.get(), calls.size())) text += fmt::format("  at {}\n", name);
  return text;
}

ArgumentError::ArgumentError(std::string parameter, std::string message)
    : Error(std::move(message)), parameter(std::move(parameter)) {}

ArgumentNullError::ArgumentNullError(std::string parameter, std::string message)
    : ArgumentError(std::move(parameter), std::move(message)) {}

ArgumentOutOfRangeError::ArgumentOutOfRangeError(std::string parameter, std::string message)
    : ArgumentError(std::move(parameter), std::move(message)) {}

DuplicateKeyError::DuplicateKeyError(std::string key, std::string message)
    : ArgumentError(std::move(key), std::move(message)) {}

// The base is initialized before the member, so the message is formatted before name is moved
// away.
ObjectDisposedError::ObjectDisposedError(std::string name)
    : Error(fmt::format("Cannot access a disposed object: {}", name)), name(std::move(name)) {}

CancelledError::CancelledError(std::string message) : Error(std::move(message)) {}

// The first error also becomes the inner one. It is copied before the vector is moved, because the
// base comes first.
AggregateError::AggregateError(std::vector<std::exception_ptr> all)
    : Error("One or more errors occurred.", all.empty() ? nullptr : all.front()), all(std::move(all)) {}

std::string KindOf(const std::exception_ptr& error) {
  return FactsOf(error).kind;
}

std::string MessageOf(const std::exception_ptr& error) {
  return FactsOf(error).message;
}

// Empty for a null pointer and for exceptions not derived from Error, which record no calls.
std::string StackOf(const std::exception_ptr& error) {
  try {
    if (error) std::rethrow_exception(error);
  } catch (const Error& caught) {
    return caught.Stack();
  } catch (...) {
  }
  return {};
}

// If A was caused by B and B by C, A's text lists B and then C, without stacks.
std::string CausesOf(const std::exception_ptr& error) {
  std::string text;
  for (const auto& inner : FactsOf(error).inner) {
    text += fmt::format(" ---> {}: {}\n{}", KindOf(inner), MessageOf(inner), CausesOf(inner));
  }
  return text;
}

std::string FullText(const std::exception_ptr& error) {
  if (!error) return "<null>";
  const ErrorFacts facts = FactsOf(error);
  std::string text = fmt::format("{}: {}\n", facts.kind, facts.message);
  for (const auto& inner : facts.inner) text += " ---> " + FullText(inner);
  // The error's own stack comes last, after the full text of its inner errors.
  return text + StackOf(error);
}

void ReportError(const std::exception_ptr& error) {
  if (const ErrorReporter reporter = CurrentReporter()) {
    reporter(error);
  } else {
    fmt::print(stderr, "{}", FullText(error));
  }
}

// Passing an empty reporter brings back printing to the error stream.
ErrorReporter SetErrorReporter(ErrorReporter reporter) {
  const std::scoped_lock lock(TheReporting().mutex);
  return std::exchange(TheReporting().reporter, std::move(reporter));
}

}  // namespace base
