/*
 * Exercises path and asset overrides, label options, failure tracking, the classing of response
 * codes and the confinement of paths. The tests run on the game fixture, from which they take the
 * context, added assets and logged errors. Two of them share Refusal, which makes a provider error
 * with a chosen response code.
 */
#include <gmock/gmock.h>

#include "base/type.h"
#include "content/failsafe_resource_provider.h"
#include "content/service/addressable_labels_service.h"
#include "content/service/addressable_tracking_manager.h"
#include "content/store/addressable_logger.h"
#include "content/store/load_paths.h"
#include "content/store/remote_files.h"
#include "engine/core/registry.h"
#include "engine_support/testing/game_fixture.h"
#include "player_data/settings/skin_settings.h"
#include "telemetry/testing/test_tracking.h"

namespace content {
namespace {

using namespace testing;
using Content = engine_support::GameTest;
using Option = AddressableLabelDownloadOption;

// Two members tell two effects apart: the flavour shows which file was loaded, the price whether
// JSON was laid over it.
struct Sweet : engine::DataAsset {
  static void Describe(base::Describing<Sweet>& type) { type.FIELD(flavour).FIELD(price); }

  std::string flavour;
  int32_t price = 0;
};
DATA_ASSET(Sweet);

// Wraps the error without throwing it, so it can be passed on directly or nested in another one.
std::exception_ptr Refusal(int code) {
  return std::make_exception_ptr(RemoteProviderError("https://host/a.svg", RequestResult::ProtocolError, code, "No"));
}

// The skin leads mint and pear to lime, and the fail-safe setting leads mint on to plum instead.
// Mint therefore has two competing replacements, while pear keeps the one from the skin.
TEST_F(Content, AFailSafeWinsOverASkinAndAnOverrideGoesByThePathThatWasAskedFor) {
  for (const std::string flavour : {"mint", "lime", "plum", "pear"})
    AddAsset(flavour + ".asset", "Sweet flavour=" + flavour);
  AddAsset("winter.json", R"({"skinParts": [{"key": "mint", "value": "lime"}, {"key": "pear", "value": "lime"}]})");
  Settings::SkinSettings().ActivateSkinFromPath("winter");
  // Written as a full asset path, while the load below asks for "mint"; both must come down to the
  // same relative path.
  Settings::FailSafeSettings().pathReplacementOverrides = {{"Assets/Resources/mint.asset", "plum"}};
  Settings::FailSafeSettings().perAssetOverrides = {{"mint", R"({"LoadedAsset": {"price": 7}})"}, {"pear", "{oops"}};
  FailsafeOverridesResourceProviderDecorator provider(context.GetService<engine_support::IResourceProvider>());
  // The settings are in place but not yet read by the provider, so the path is still taken as it
  // is.
  EXPECT_EQ(provider.Load<Sweet>("mint").LoadedAsset()->flavour, "mint");

  provider.InitOverrides();
  const auto sweet = provider.LoadAsync<Sweet>("mint").Result().LoadedAsset();
  EXPECT_EQ(sweet->flavour, "plum");
  // The JSON is filed under "mint" and reaches the asset although plum was loaded. The flavour
  // above stays plum, since the JSON names only the price.
  EXPECT_EQ(sweet->price, 7);
  // The broken JSON for pear costs only the override: the redirected asset still arrives, and a
  // single error is logged.
  EXPECT_EQ(provider.Load<Sweet>("pear").LoadedAsset()->flavour, "lime");
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("The override of")));
}

// "New" is given twice, first optional and then mandatory, and ends up mandatory. "Shared" leaves
// the mandatory labels through None, while "Core", which the update does not name, stays.
TEST_F(Content, ANewLabelComesLastAndALaterOptionWins) {
  AddressableLabelsService labels;
  labels.TryUpdateLabelDefinitionsByNameMap(
      {{"New", Option::Optional}, {"Shared", Option::None}, {"New", Option::Mandatory}});
  const auto mandatory = labels.GetAllLabelNamesByDownloadOption(Option::Mandatory);
  EXPECT_THAT(mandatory, AllOf(Contains("Core"), Not(Contains("Shared"))));
  EXPECT_EQ(mandatory.back(), "New");
}

TEST_F(Content, AFailureIsTrackedWithTheDownloadThatLiesBehindIt) {
  auto& tracking = telemetry::TestTracking::AddTo(context);
  AddressableTrackingManager manager(tracking, nullptr);
  manager.SetExtraInfo("extra");
  manager.TrackCatalogCheckCompleted("main", 1, 2, 30);
  // The tracked name is that of the outer IoError, but address, result and code 404 come from the
  // provider error nested in it.
  manager.TrackDownloadLabelFailed(std::make_exception_ptr(base::IoError("Outer", Refusal(404))), "Core", 40);
  ASSERT_THAT(tracking.events, SizeIs(2));
  EXPECT_THAT(tracking.events[0], HasSubstr(R"("1","SUCCESS","main","1","2","30","extra")"));
  EXPECT_THAT(tracking.events[1],
              HasSubstr(R"("2","ERROR","IoError","https://host/a.svg","ProtocolError","404","No")"));
  EXPECT_THAT(tracking.events[1], HasSubstr(R"("Core","40","","extra")"));
}

TEST_F(Content, ResponseCodesAreClassed) {
  // 504 has a class of its own while its neighbour 505 is a plain server error. 402 and 600 fall
  // into no narrower class and come out as "Protocol".
  const std::pair<int, const char*> cases[] = {{403, "Unauthorized"}, {402, "Protocol"},    {404, "NotFound"},
                                               {504, "Timeout"},      {505, "ServerError"}, {600, "Protocol"}};
  for (const auto& [code, name] : cases) EXPECT_THAT(AddressableLogger::GetExtraContext(Refusal(code)), EndsWith(name));
  EXPECT_EQ(AddressableLogger::GetExtraContext(nullptr), "<unknown>");
}

TEST_F(Content, NoPathLeadsOutOfItsFolder) {
  EXPECT_TRUE(IsConfinedPath("pictures/card-back_2.svg"));
  // Besides plain climbing, this refuses doubled or trailing slashes, backslashes, a query mark
  // and percent escapes: "%2e%2e/a" would read "../a" once decoded.
  for (const char* path : {"", "/etc/passwd", "../a", "a/../../b", "a//b", "a\\..\\b", "a/", "a?b", "%2e%2e/a"}) {
    EXPECT_FALSE(IsConfinedPath(path)) << path;
  }
  // A catalog id becomes part of a folder path too. "../.." would climb above "/root", so an
  // exception comes instead of a path.
  EXPECT_THROW((AddressableProfilesVariables{.RemoteBaseLoadPath = "/root", .CatalogId = "../.."}.CatalogFolder()),
               base::InvalidDataError);
}

}  // namespace
}  // namespace content
