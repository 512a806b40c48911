#pragma once

#include <memory>
#include <string>

#include "base/object.h"
#include "base/task.h"
#include "engine/core/object.h"

namespace ui {

// The four moments of a popup. Those that it hasn't reached when it is destroyed are cancelled.
class IUILifecycle : public virtual base::Object {
 public:
  virtual base::Task<> ShowInitiation() const = 0;
  virtual base::Task<> ShowCompletion() const = 0;
  virtual base::Task<> HideInitiation() const = 0;
  virtual base::Task<> HideCompletion() const = 0;
};

// The manager's side of them. A second signal of a kind does nothing.
class IUILifecycleController : public virtual base::Object {
 public:
  virtual void SignalShowInitiation() = 0;
  virtual void SignalShowCompletion() = 0;
  virtual void SignalHideInitiation() = 0;
  virtual void SignalHideCompletion() = 0;
  virtual void CancelLifecycle() = 0;
};

// Marks a popup that hides all that is behind it.
class IFullScreenPopup : public virtual base::Object {};

// The base of what is handed to a popup that is opened by its model.
struct PopupModel : virtual base::Object {
  explicit PopupModel(std::string templet) : Templet(std::move(templet)) {}

  // The asset path of the popup's template.
  std::string Templet;
};

class IPopupController : public virtual base::Object {
 public:
  virtual void Initialize(std::shared_ptr<PopupModel> model) = 0;
};

class IPopupManager : public virtual base::Object {
 public:
  virtual engine::Ref<IUILifecycle> Open(std::shared_ptr<PopupModel> model) = 0;
};

}  // namespace ui
