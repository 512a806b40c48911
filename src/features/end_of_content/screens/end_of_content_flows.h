#pragma once

#include <functional>
#include <memory>

#include "framework/flows/action_flow.h"

namespace end_of_content {

class EndOfContentService;

// Greets a new week.
std::shared_ptr<framework::ActionFlow> MakeStartFlow();

// Congratulates the player who has won every level.
class EndOfContentFinishFlow final : public framework::ActionFlow {
 public:
  explicit EndOfContentFinishFlow(std::function<void()> onCompleted) : onCompleted(std::move(onCompleted)) {}

 private:
  base::Task<> Execute(base::CancelToken token) override;

  std::function<void()> onCompleted;
};

// Closes a week that is over, and shows and pays whatever is owed.
class EndOfContentRewardFlow final : public framework::ActionFlow {
 public:
  explicit EndOfContentRewardFlow(EndOfContentService& service) : service(service) {}

 private:
  base::Task<> Execute(base::CancelToken token) override;

  EndOfContentService& service;
};

}  // namespace end_of_content
