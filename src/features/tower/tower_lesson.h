#pragma once

#include "tutorials/meta_tutorial.h"

namespace tower {

class DeredIrUravediModel;

// Leads through the button and the intro popup into the first climb.
class TowerLesson final : public tutorials::MetaTutorial {
 public:
  explicit TowerLesson(std::shared_ptr<DeredIrUravediModel> tower) : tower(std::move(tower)) {}

  std::string TutorialId() const override;
  base::Task<> Ended() const { return ended.GetTask(); }

 private:
  void OnTutorialStarted() override {}
  base::Routine Flow() override;
  bool CanGoOn() override;
  void Dispose() override { ended.TrySetResult(); }
  void Track(std::string_view step) const;

  std::shared_ptr<DeredIrUravediModel> tower;
  base::TaskSource<> ended;
};

}  // namespace tower
