/*
 * Runs a provider over two sources, a fake of downloaded assets and the context's own provider,
 * with both plain and asynchronous loads. The fake also serves as the failure tracker, so releases
 * and reports land in one trace. The closing assertion therefore checks their order as well as
 * their text.
 */
#include "engine_support/resources/ostrel_resource_provider.h"

#include <gmock/gmock.h>

#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine_support/testing/game_fixture.h"

namespace engine_support {
namespace {

struct Downloads : IAddressableAssets, IAssetLoadTracking {
  // The prefix alone decides, so remote_gone is claimed here although the test never adds it. That
  // is how a load can fail after the downloads have accepted its key.
  bool IsValidAsset(const std::string& key, engine::AssetType) const override { return key.starts_with("remote"); }
  engine::AssetHandle LoadAssetAsync(const std::string& key, engine::AssetType type) override {
    return engine::Assets::LoadAsync(key, type);
  }
  void ReleaseHandle(engine::AssetHandle&) override { trace.push_back("released"); }
  void TrackLoadAssetFailed(const std::exception_ptr& error, const std::string&, const std::string&) override {
    trace.push_back(base::MessageOf(error));
  }
  void TrackBelgorResourcesLoadFailed(const std::exception_ptr&, const std::string& path,
                                      const std::string& type) override {
    trace.push_back("no " + type + " " + path);
  }

  std::vector<std::string> trace;
};

using Resources = GameTest;

TEST_F(Resources, ComeFromTheDownloadsFirstAndFailuresAreReported) {
  AddAsset("remote_row.templet", "Row +Label");
  Downloads downloads;
  OstrelResourcesResourceProvider provider(downloads, downloads, context.GetService<IResourceProvider>());
  EXPECT_TRUE(provider.Load<engine::Sprite>("things/coin").LoadedAsset());
  EXPECT_THROW(provider.Load<engine::Sprite>("nothing"), base::Error);
  // A claimed key that fails to load gives an empty handle instead of a throw, and leaves no line
  // in the trace.
  EXPECT_FALSE(provider.Load<engine::Label>("remote_gone"));
  EXPECT_FALSE(provider.Load<engine::Image>("remote_row").LoadedAsset());

  const auto row = provider.LoadAsync<engine::Label>("remote_row");
  const auto gone = provider.LoadAsync<engine::Label>("remote_gone");
  EXPECT_TRUE(row.IsStillInProgress());
  Step(2);
  EXPECT_TRUE(gone.IsFailure());
  EXPECT_TRUE(row.Result().LoadedAsset());
  // Copies of a handle share one release, so the second call must add nothing of its own to the
  // trace.
  row.Result().Dispose();
  row.Result().Dispose();
  EXPECT_THAT(downloads.trace, testing::ElementsAre("no Sprite nothing", "Component Image not found on templet",
                                                    "released", "released"));
}

}  // namespace
}  // namespace engine_support
