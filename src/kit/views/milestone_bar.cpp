/*
 * Draws a bar with evenly spaced stops and fills it as points grow. Setting and animating both
 * write the one number of shown points, and the fill, the label and the look of the stops are
 * drawn from it. Stops and their views are parallel lists that are built together, so an index
 * means the same stop in both, in the signals and in the public calls. The calls that take an
 * index need the stops to be set first.
 */
#include "kit/views/milestone_bar.h"

#include <cmath>

#include "engine/animation/animator.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"
#include "engine/templates/template.h"
#include "engine/widgets/button.h"
#include "engine/widgets/label.h"
#include "engine/widgets/slider.h"
#include "ui/controls/state_root.h"
#include "ui/formatting/item_format.h"

namespace kit {

using engine::Ref;

// One stop of the bar. Template: kit/milestone.
class MilestoneView : public engine::Component {
 public:
  static void Describe(base::Describing<MilestoneView>& type);

  Ref<RewardView> prize;
  Ref<engine::SceneObject> dish;
  Ref<engine::Label> goal;
  Ref<engine::Button> claimButton;
};

namespace {

constexpr float shortestFillSeconds = 0.4f;
constexpr float wholeFillSeconds = 1.6f;
// An item lies on a dish; a chest stands bare, and the last is the largest.
constexpr float chestSize = 150;
constexpr float lastChestSize = 180;

std::string Number(int64_t value) {
  return ui::LocalizationUtilities::CurrencyAmountToNumericString(value);
}

void Dress(MilestoneView& view, const MilestoneBar::Stop& stop, bool isLast) {
  view.goal->SetText(Number(stop.goal));
  view.prize->Show(stop.prize);
  // The feature's picture has to come after `Show`, which sets one from the bundle and would
  // replace it.
  if (!stop.picture.empty()) view.prize->SetPicture(stop.picture);
  if (!LooksLikeAChest(stop.prize)) return;
  view.dish->SetActive(false);
  engine::UiTransform::Of(*view.prize).SetSize(engine::Vec2(isLast ? lastChestSize : chestSize));
}

}  // namespace

DESCRIBE(MilestoneView) {
  type.FIELD(prize).FIELD(dish).FIELD(goal).FIELD(claimButton);
}
COMPONENT(MilestoneView);

DESCRIBE(MilestoneBar) {
  type.FIELD(bar).FIELD(icon).FIELD(pattern).FIELD(isClaimedByHand);
  type.Add<&MilestoneBar::pointsLabel>("points").Add<&MilestoneBar::stopsRoot>("stops");
}
COMPONENT(MilestoneBar);

void MilestoneBar::SetStops(std::vector<Stop> newStops) {
  stops = std::move(newStops);
  // The exchange empties `views`, so the new ones start at index 0 again. The old nodes are
  // switched off first, so they are out of sight even if they are destroyed later.
  for (const Ref<MilestoneView>& earlier : std::exchange(views, {})) earlier->Owner().SetActive(false);
  stopsRoot->DestroyAllChildren();
  for (size_t i = 0; i < stops.size(); ++i) {
    const Ref<MilestoneView> view = views.emplace_back(engine::Instantiate(pattern, stopsRoot));
    // Three stops stand at 1/3, 2/3 and 1, so the last one marks the end of the bar.
    engine::UiTransform::Of(*view).SetAnchor({static_cast<float>(i + 1) / static_cast<float>(stops.size()), 0.5f});
    Dress(*view, stops[i], i + 1 == stops.size());
    OnClick(view->claimButton, [this, i] { ClaimClicked.Emit(static_cast<int>(i)); });
    ShowStop(i);
  }
  ShowPoints(points);
}

void MilestoneBar::SetClaimed(int index) {
  stops.at(static_cast<size_t>(index)).isClaimed = true;
  ShowStop(static_cast<size_t>(index));
}

void MilestoneBar::SetPoints(int64_t value) {
  // A running fill would write its own points over these, so it ends first.
  filling.Kill();
  ShowPoints(static_cast<double>(value));
  for (size_t i = 0; i < stops.size(); ++i) ShowStop(i);
}

// `RewardView::Show` leaves the button of a single item off, so it is turned on here. `SetStops`
// makes new views, which need this call again.
void MilestoneBar::ExplainPrizes(const std::string& clickSource) {
  for (int index = 0; index < std::ssize(views); ++index) {
    views[static_cast<size_t>(index)]->prize->SetTooltipTracking(
        {clickSource, "MilestoneIndex" + std::to_string(index)});
    PrizeButton(index)->SetEnabled(true);
  }
}

engine::Tween MilestoneBar::AnimateTo(int64_t value) {
  const double from = points;
  const auto to = static_cast<double>(value);
  // The time goes with the length of the fill. With goals 30, 60 and 90, going from 30 to 60 is a
  // third of the bar and takes about 0.53 seconds; a quarter or less takes 0.4.
  const float seconds = std::max(std::abs(ShareOf(to) - ShareOf(from)) * wholeFillSeconds, shortestFillSeconds);
  filling.Kill();
  filling = engine::Tweens::Value(0, 1, seconds, [this, from, to](float share) {
    const double before = points;
    ShowPoints(std::lerp(from, to, static_cast<double>(share)));
    for (size_t i = 0; i < stops.size(); ++i) {
      const auto goal = static_cast<double>(stops[i].goal);
      // Skips the stops that this step did not cross. A step from 28 to 61 crosses 30 and 60, and
      // both are reported in order. On the way down a stop only changes its look.
      if ((before >= goal) == (points >= goal)) continue;
      ShowStop(i);
      if (points < goal) continue;
      views[i]->Get<engine::Animator>()->Play("Reach");
      Reached.Emit(static_cast<int>(i));
    }
  });
  return filling.Ease(engine::Easing::InOutSine).Bind(this);
}

Ref<engine::SceneObject> MilestoneBar::StopNode(int index) const {
  return &views.at(static_cast<size_t>(index))->Owner();
}

Ref<engine::Button> MilestoneBar::PrizeButton(int index) const {
  return views.at(static_cast<size_t>(index))->prize->Get<engine::Button>();
}

// Each stop has the same stretch of the bar, however many points it takes.
float MilestoneBar::ShareOf(double value) const {
  // A value of 45 with goals 30, 60 and 90 passes one whole stretch and half of the next, 1.5 of
  // 3, so the bar is half full. From the last goal on the share stays 1, and a value below 0 adds
  // nothing.
  double passed = 0;
  double start = 0;
  for (const Stop& stop : stops) {
    const auto goal = static_cast<double>(stop.goal);
    if (value < goal) {
      if (value > start) passed += (value - start) / (goal - start);
      break;
    }
    passed += 1;
    start = goal;
  }
  return stops.empty() ? 0 : static_cast<float>(passed) / static_cast<float>(stops.size());
}

void MilestoneBar::ShowPoints(double value) {
  points = value;
  bar->SetShare(ShareOf(points));
  // The fraction is cut off, so 29.9 reads as 29 and a goal's number does not show before the goal
  // is reached.
  pointsLabel->SetText(Number(static_cast<int64_t>(points)));
}

void MilestoneBar::ShowStop(size_t index) {
  const Stop& stop = stops[index];
  std::string state = "Ahead";
  if (points >= static_cast<double>(stop.goal)) state = isClaimedByHand ? claimableLook : "Reached";
  // Comes last so that it wins: a claimed stop looks claimed even while the points are below its
  // goal.
  if (stop.isClaimed) state = "Claimed";
  views[index]->Get<ui::StateRoot>()->SetState(state);
  views[index]->prize->SetOpen(stop.isClaimed);
}

}  // namespace kit
