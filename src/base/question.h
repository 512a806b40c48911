#pragma once

#include <functional>
#include <string_view>
#include <utility>

#include "base/features.h"

namespace base {

[[noreturn]] void FailUnanswered(std::string_view feature, const std::source_location& question);

// What a lower floor asks of one feature, which assigns the answer before the game starts. While that feature doesn't
// run there is a fallback; while it does, a missing answer is an error.
//
//   Question<int()> stakeMultiplier{"stake", [] { return 1; }};
template <class Signature>
class Question {
 public:
  struct Answer {
    Answer() = default;
    template <class Function>
    Answer(Function function, std::source_location origin = std::source_location::current())
        : function(std::move(function)), origin(origin) {}

    std::function<Signature> function;
    std::source_location origin;
  };

  Question(std::string_view feature, Answer fallback) : feature(feature), fallback(std::move(fallback)) {}

  Question& operator=(Answer given) {
    answer = std::move(given);
    return *this;
  }

  template <class... Arguments>
  decltype(auto) operator()(Arguments&&... arguments) const {
    const bool isAnswered = answer.function && Features::Runs(answer.origin);
    if (!isAnswered && Features::Runs(feature)) FailUnanswered(feature, fallback.origin);
    return (isAnswered ? answer : fallback).function(std::forward<Arguments>(arguments)...);
  }

 private:
  std::string_view feature;
  Answer fallback;
  Answer answer;
};

}  // namespace base
