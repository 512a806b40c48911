#pragma once
// The running context's services, for code that is handed none: Services::Inventory().
//
// Services is a namespace, so that a getter can stand where its service is declared, and adding one compiles nothing
// else anew. Under the declaration, outside every namespace:
//
//   SERVICE_GETTER(Inventory, economy::IInventoryService)
//
// Nothing is cached: after a restart the same getter answers the new context's service.

#include "base/clock.h"
#include "framework/async/coroutine_runner.h"
#include "framework/context/global_context.h"

#define SERVICE_GETTER(Name, Type)           \
  namespace Services {                       \
  inline auto& Name() {                      \
    return ::Services::GetService<::Type>(); \
  }                                          \
  }

namespace Services {

template <class T>
T& GetService() {
  return framework::GlobalContext::GetService<T>();
}

// Null too while there is no context.
template <class T>
T* TryGetService() {
  return framework::GlobalContext::TryGetService<T>();
}

inline framework::IEventBus& EventBus() {
  return framework::GlobalContext::Get();
}

}  // namespace Services

SERVICE_GETTER(TimeProvider, base::ITimeProvider)
SERVICE_GETTER(LocalizationService, framework::ILocalizationProvider)
SERVICE_GETTER(CoroutineRunner, framework::ICoroutineRunner)
