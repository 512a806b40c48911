#pragma once

#include <functional>
#include <string>

#include "base/time.h"
#include "engine/core/component.h"
#include "framework/maybe_owned.h"

namespace engine {
class Image;
class Label;
}  // namespace engine

namespace framework {
struct ITimedEvent;
}

namespace ui {

// The base of a live event's "time left", written once a second. With a `noInternet` image it shows being offline too.
// Fields: text, timer, noInternet, usePrefix ("Ends in").
class TimeLeftView : public engine::Component {
 public:
  static void Describe(base::Describing<TimeLeftView>& type);

  void SetTimeLeftText();
  std::string GetFormattedTime(base::TimeSpan span) const;
  void SetInternetConnected(bool connected);

  // After each writing, with whether there is a connection.
  std::function<void(bool)> Updated;

 protected:
  virtual base::TimeSpan RemainingTime() const = 0;
  void OnStarted() override { SetTimeLeftText(); }
  void OnUpdate(float) override;
  bool IsTimeToUpdate() const;
  void SetLastUpdated();

  engine::Ref<engine::Label> text;

 private:
  engine::OptionalRef<engine::Image> timer;
  engine::OptionalRef<engine::Image> noInternet;
  bool usePrefix = false;
  int64_t timeLastUpdate = -1;
};

// "Ends in 2d 5h". Field: text.
class TimedEventWidget : public engine::Component {
 public:
  static void Describe(base::Describing<TimedEventWidget>& type);

  void Init(framework::MaybeOwned<const framework::ITimedEvent> timedEvent);
  void SetTimeLeftText();

 protected:
  void OnUpdate(float) override;

 private:
  engine::Ref<engine::Label> text;
  std::shared_ptr<const framework::ITimedEvent> timer;
  int64_t secondLastUpdate = -1;
};

}  // namespace ui
