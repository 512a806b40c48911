#pragma once

#include <string>

#include "engine/core/object.h"
#include "framework/context/game_service.h"
#include "framework/disposables.h"
#include "sdk/ystra.h"

namespace sdk {

class YstraInitializer;

// The game's one door to the native SDK. Wait until it is initialized: before that, both operations fail.
class IYstraService : public virtual framework::IGameService {
 public:
  // The modules: Sdk().Inventory(), Sdk().JsonRpc().
  virtual Ystra& Sdk() const = 0;
  // Empty for the embedded game server.
  virtual std::string ServerUrl() const = 0;
};

// Makes sure that the Bootstrapper has run, which owns the SDK.
class YstraService final : public IYstraService, public virtual base::IDisposable {
 public:
  Ystra& Sdk() const override;
  std::string ServerUrl() const override { return Sdk().ServerUrl(); }
  void FlushCachedEvents();

  bool IsInitialized() const override { return static_cast<bool>(initializer); }
  base::Routine Initialize() override;
  void Dispose() override { disposables.Dispose(); }

 private:
  engine::Ref<YstraInitializer> initializer;
  framework::CompositeDisposable disposables;
};

// A door to an SDK that somebody else has started, such as a test or a tool.
class BorrowedYstraService final : public IYstraService {
 public:
  explicit BorrowedYstraService(Ystra& ystra) : ystra(ystra) {}

  Ystra& Sdk() const override { return ystra; }
  std::string ServerUrl() const override { return ystra.ServerUrl(); }
  bool IsInitialized() const override { return true; }
  base::Routine Initialize() override { return {}; }

 private:
  Ystra& ystra;
};

}  // namespace sdk
