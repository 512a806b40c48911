#pragma once

#include "liveops/liveops_service.h"

namespace liveops {

// For a context without a server: it has the models that it is given.
class MockLiveopsService final : public ILiveopsService {
 public:
  const std::vector<std::shared_ptr<ILiveopsModel>>& Models() const override { return mockModels; }

  void AddMockModel(std::shared_ptr<ILiveopsModel> model) { mockModels.push_back(std::move(model)); }
  void RemoveMockModel(const std::shared_ptr<ILiveopsModel>& model) { std::erase(mockModels, model); }
  void ClearMockModels() { mockModels.clear(); }

 private:
  std::vector<std::shared_ptr<ILiveopsModel>> mockModels;
};

}  // namespace liveops
