#pragma once

#include "base/json_text.h"
#include "features/tower/tower_data.h"
#include "telemetry/gui_ids.h"

namespace telemetry {
class Generic;
}

namespace tower {

class DeredIrUravediGameModel;
class DeredIrUravediModel;

// What the books are told of the event, its climbs and its screens.
class DeredIrUravediTracker final : public virtual base::Object {
 public:
  void TrackEvent(std::string_view trigger, const DeredIrUravediModel& tower) const;
  void TrackGameEvent(std::string_view trigger, const DeredIrUravediModel& tower, const DeredIrUravediGameData& climb,
                      DeredIrUravediGameResult result) const;
  void TrackCardEvent(std::string_view trigger, const DeredIrUravediModel& tower, const DeredIrUravediGameData& climb,
                      const economy::SingleReward& reward, int32_t price) const;
  void TrackGuiEvent(telemetry::GuiPlace place, const DeredIrUravediGameModel& climb) const;
  void TrackGuiInteractionEvent(telemetry::GuiPlace place, telemetry::GuiElement element,
                                const DeredIrUravediGameModel& climb) const;
  std::string GenerateGameDetails(const DeredIrUravediGameModel& climb) const;
};

const DeredIrUravediTracker& Tracker();

// The details of a screen are these pieces, with its own members in between.
class Details {
 public:
  // Each begins with the event, and the number and type of a climb: this one, or the one that would be entered.
  explicit Details(const DeredIrUravediGameModel& climb);
  explicit Details(const DeredIrUravediModel& tower);

  template <class Value>
  Details& Add(std::string_view key, const Value& value) {
    json.Add(key, value);
    return *this;
  }
  Details& Tutorial(bool isTutorial);
  // Their level and their tickets.
  Details& Player();
  Details& Screen();
  std::string ToString() const { return json.ToString(); }

 private:
  base::JsonObjectBuilder json{base::Blanks::None};
};

}  // namespace tower
