#pragma once

#include "framework/context/context.h"

namespace framework {

// The one running context, for code that is handed none.
struct GlobalContext {
  static constexpr bool IsReleaseBuild = OSTREL_RELEASE;
  static constexpr bool IsDevelopmentBuild = !IsReleaseBuild;
  // The game has no editor to run in.
  static constexpr bool IsInBelgorEditor = false;

  static IContext& Get();
  static IContext* TryGet();
  // Disposes the context that was set. The caller keeps the new one alive; a context that goes is no longer global.
  static void Set(IContext* context);

  template <class T>
  static T& GetService() {
    return Get().GetService<T>();
  }
  template <class T>
  static T* TryGetService() {
    const IContext* context = TryGet();
    return context ? context->TryGetService<T>() : nullptr;
  }
  template <class T>
  static T& GetSettings() {
    return Get().GetSettings<T>();
  }

  static Logger GetLogger(std::string_view tag) { return Logger(tag, &GetService<ILogWriter>()); }
  template <class Owner>
  static Logger GetLogger() {
    return Logger::For<Owner>(&GetService<ILogWriter>());
  }

 private:
  friend class Context;
  static void Forget(const IContext& context);
};

}  // namespace framework
