#pragma once

#include "engine/core/component.h"

namespace app {

// Keeps one scene object of each name: a new one destroys the older.
class SingletonEntiva final : public engine::Component {
 public:
  static void Clear();

 protected:
  void OnCreated() override;
};

}  // namespace app
