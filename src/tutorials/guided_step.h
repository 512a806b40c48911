#pragma once
// One step of a lesson: a text, a highlight, and what ends both.
//
//   co_yield Say("Tutorials.Meta.Teams.Access", NextToHost).At(button).UntilClick();
//   co_yield Say("Tutorials.Meta.Teams.Suggested", NextToHost).Dimmed().UntilTap();
//   co_yield Say("Tutorials.Gameplay.Peel3", NextToHost).At(HoldSlot()).Until<rules::CardHeldEvent>();
//
// Nothing is shown, and no time counts, before the step is reached. If what it points at is missing, goes away, or
// cannot be pressed for seconds on end, the whole lesson ends.

#include <optional>

#include "engine/widgets/button.h"
#include "engine_support/coroutines/waits.h"
#include "tutorials/spot.h"
#include "ui/hints/text_hint.h"

namespace tutorials {

class Tutorial;

class GuidedStep {
 public:
  static constexpr float usualScale = 1.8f;
  enum class Blocks { Nothing, TheGuardTime, TheTapToo };

  // Scripts get theirs from Tutorial::Say and Tutorial::Point.
  GuidedStep(Tutorial& lesson, std::optional<std::string> text, ui::TextHint::ScreenPos place)
      : lesson(&lesson), text(std::move(text)), place(place) {}

  // The mark that asks for a tap, as soon as one counts.
  GuidedStep& WithConfirm();
  // The text box looks like a popup.
  GuidedStep& Reskinned();

  // A scene object or a component on a canvas. Touches get through only there.
  template <class T>
  GuidedStep& At(const engine::Ref<T>& widget, float scale = usualScale) {
    return At(widget, scale, scale);
  }
  template <class T>
  GuidedStep& At(const engine::Ref<T>& widget, float scaleX, float scaleY) {
    if constexpr (std::same_as<T, engine::SceneObject>) {
      return At(Spot::Around(widget, {scaleX, scaleY}));
    } else {
      return At(Spot::Around(widget ? engine::Ref(&widget->Owner()) : nullptr, {scaleX, scaleY}));
    }
  }
  GuidedStep& At(Spot newSpot);
  // What the text names besides what is lit, if it would cover that otherwise.
  GuidedStep& Naming(engine::Ref<engine::SceneObject> thing);
  // The whole screen, and no control can be pressed.
  GuidedStep& Dimmed();
  // Something else that ends the step too.
  GuidedStep& Or(base::Routine otherEnd);

  // Of the first button in the widget that it points at, or of that one.
  base::Routine UntilClick() const;
  base::Routine UntilClick(engine::Ref<engine::Button> button) const;

  // Anywhere. For a moment nothing can be touched, so that no text is tapped away unread.
  base::Routine UntilTap() const;
  base::Routine UntilLongGuardedTap() const;
  // The same, but the tap itself reaches nothing either.
  base::Routine UntilBlockedTap() const;
  base::Routine UntilLongBlockedTap() const;
  base::Routine UntilUnguardedTap() const;
  // For a text that comes while the player is about to move: it never takes a touch from the game.
  base::Routine UntilTapDuringPlay() const;
  // For a hint in the middle of play. A move leaves it until there has been time to read it.
  base::Routine UntilRead() const;

  base::Routine Until(base::Routine end) const;
  base::Routine Until(std::function<bool()> condition) const;
  template <class Event>
  base::Routine Until() const {
    return Until(engine_support::WaitForEvent<Event>());
  }

 private:
  enum class Ending { Tap, Click, Other };

  base::Routine UntilTap(float guardSeconds, Blocks blocks) const;
  static base::Routine TapAndTimeToRead(const Tutorial& lesson, std::shared_ptr<bool> tapCounts);
  // Moves the text off what it speaks of, and where there is room, off all else.
  void StepAside(ui::TextHint& hint, const Spotlight* light, bool isSettling) const;
  // While `tapCounts` says no, nothing asks for a tap.
  static base::Routine Show(GuidedStep step, Ending ending, base::Routine end, engine::Ref<engine::Button> button,
                            std::shared_ptr<bool> tapCounts = {});

  Tutorial* lesson;
  std::optional<std::string> text;
  ui::TextHint::ScreenPos place;
  bool showsConfirm = false;
  bool isReskinned = false;
  std::optional<Spot> spot;
  std::vector<engine::Ref<engine::SceneObject>> named;
  std::vector<base::Routine> otherEnds;
};

}  // namespace tutorials
