#pragma once

#include <map>
#include <memory>
#include <typeindex>

#include "framework/context/game_service.h"

namespace sdk {
class IYstraService;
}

namespace player_data {

// Hands out the clients of player_apis.h by their interfaces, the same object every time.
class IBackendAPIProvider : public virtual framework::IGameService {
 public:
  // An error before the provider is initialized.
  template <class Api>
  Api& Get() {
    return dynamic_cast<Api&>(Get(typeid(Api)));
  }
  virtual base::Object& Get(std::type_index api) = 0;
};

class BackendAPIProvider final : public IBackendAPIProvider {
 public:
  using IBackendAPIProvider::Get;
  base::Object& Get(std::type_index api) override;

  bool IsInitialized() const override { return !apis.empty(); }
  base::Routine Initialize() override;

 private:
  template <class Key, class Api>
  void Add(const sdk::IYstraService& ystra);

  std::map<std::type_index, std::shared_ptr<base::Object>> apis;
};

}  // namespace player_data
