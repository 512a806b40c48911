/*
 * Keeps a plain pointer to the current context and never owns it.
 */
#include "framework/context/global_context.h"

#include "base/errors.h"

namespace framework {
namespace {

IContext* instance = nullptr;

}  // namespace

IContext& GlobalContext::Get() {
  if (instance) return *instance;
  throw base::NullReferenceError("Global app context is not initialized. Call `GlobalContext.Set()` first.");
}

IContext* GlobalContext::TryGet() {
  return instance;
}

void GlobalContext::Set(IContext* context) {
  // Disposed while still global, so that its services can reach it as they end.
  if (instance) instance->Dispose();
  instance = context;
}

void GlobalContext::Forget(const IContext& context) {
  // A context that was replaced earlier must not clear its successor.
  if (instance == &context) instance = nullptr;
}

}  // namespace framework
