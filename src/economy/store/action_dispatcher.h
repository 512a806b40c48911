/*
 * Hands work to the engine's dispatcher, wrapped so that a std::exception goes to a fallback; Run
 * supplies one that logs it.
 */
#pragma once

#include <exception>
#include <functional>

#include "base/errors.h"
#include "engine_support/scriptor/dispatcher.h"
#include "framework/logging.h"

namespace economy {

// Runs an action on the main thread, from any thread.
struct ActionDispatcher {
  static void RunWithFallback(std::function<void()> action, std::function<void(std::exception_ptr)> fallback) {
    // Both functions are captured by copy, since the caller may have returned before they run.
    engine_support::Dispatcher::Invoke([action, fallback] {
      try {
        action();
      } catch (const std::exception&) {
        // Runs outside the try block, so what the fallback itself throws is not caught here.
        fallback(std::current_exception());
      }
    });
  }

  static void Run(std::function<void()> action) {
    RunWithFallback(std::move(action), [](const std::exception_ptr& error) {
      framework::Logger::For<ActionDispatcher>().Error("An error occurred: " + base::FullText(error));
    });
  }
};

}  // namespace economy
