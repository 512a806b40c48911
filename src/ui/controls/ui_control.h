#pragma once

#include <typeinfo>

#include "base/handlers.h"
#include "contracts/services.h"
#include "engine/assets/assets.h"
#include "engine/core/component.h"
#include "framework/async/async.h"

namespace engine {
class Button;
}

namespace ui {

// The base of popups, rows and widgets. What it takes through the calls below ends with its object.
class UiControl : public engine::Component {
 public:
  // The nearest control on an object above this one's.
  engine::Ref<UiControl> Parent() const;

 protected:
  // Listen<&Shop::OnBalanceChanged>(this);
  template <auto Method, class Self>
  void Listen(Self* self) {
    Own(Services::EventBus().Listen<Method>(self));
  }

  // An absent button is passed over.
  void OnClick(const engine::Ref<engine::Button>& button, const base::Handler<>& handler);

  // Through the resource provider. Throws if there is no such asset.
  template <class T>
  engine::Ref<T> Load(std::string_view path) {
    return Load(path, engine::AssetType::Of<T>()).template As<T>();
  }

 private:
  engine::Ref<engine::Object> Load(std::string_view path, engine::AssetType type);
};

// A control that answers one kind of request from the controls below it.
template <class Request, class Result = void>
class IHandle : public virtual base::Object {
 public:
  virtual framework::IAsync<Result> Handle(const Request& request) = 0;
};

[[noreturn]] void FailUnhandled(const UiControl& initialTarget, const std::type_info& request);

// Hands the request to the first control that handles it, beginning with the target itself.
template <class Result = void, class Request>
framework::IAsync<Result> SendUpForExecution(UiControl& initialTarget, const Request& request) {
  for (engine::Ref<UiControl> control = &initialTarget; control; control = control->Parent()) {
    if (const auto handler = control.As<IHandle<Request, Result>>()) return handler->Handle(request);
  }
  FailUnhandled(initialTarget, typeid(Request));
}

}  // namespace ui
