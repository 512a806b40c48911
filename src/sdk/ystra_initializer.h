#pragma once

#include <memory>

#include "engine_support/startup/startup_initializer.h"

namespace sdk {

class Ystra;
class YstraLifecycle;

// The start-up step that brings the SDK up. The configuration provider's step comes before it.
class YstraInitializer : public engine_support::StartupInitializer {
 public:
  base::Routine Init() override;
  void OnTeardown() override;

  // Null until `Init` has built it. After the teardown it has no modules.
  Ystra* GetYstra() const { return ystra.get(); }

 private:
  std::shared_ptr<Ystra> ystra;
  engine::Ref<YstraLifecycle> lifecycle;
};

}  // namespace sdk
