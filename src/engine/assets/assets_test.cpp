/*
 * Checks path lookup, deferred loading and data assets against real files. Each test first writes
 * what it needs below `Folder()`, where `assets` is the catalogue, and then asks `Assets` for it.
 */
#include "engine/assets/assets.h"

#include <gmock/gmock.h>

#include "engine/core/registry.h"
#include "engine/platform/files.h"
#include "engine/testing/engine_fixture.h"

namespace engine {
namespace {

using ::testing::HasSubstr;

// Not registered, so `Data` has to find `FudgeRecipe` by testing a sample against it.
struct IRecipe : virtual base::Object {};

struct FudgeRecipe : DataAsset, IRecipe {
  static void Describe(base::Describing<FudgeRecipe>& type) { type.FIELD(minutes); }
  int minutes = 5;
};
DATA_ASSET(FudgeRecipe);

// No test writes a file for it, so its defaults are what `Data` returns.
struct SyrupRecipe : DataAsset {
  int minutes = 7;
};
DATA_ASSET(SyrupRecipe);

using AssetsTest = EngineTest;

TEST_F(AssetsTest, ATailOfThePathFindsTheFileThatLiesLeastDeep) {
  AddAsset("notes/shop_list.txt", "near");
  AddAsset("notes/old/shop_list.txt", "far");
  AddAsset("a/twin.txt", "");
  AddAsset("b/twin.txt", "");
  EXPECT_EQ(Assets::Get<TextAsset>("ShopList")->Text(), "near");
  EXPECT_EQ(Assets::Get<TextAsset>("old/shop_list.txt")->Text(), "far");
  // Folder and extension of the address are dropped, which leaves "ShopList".
  EXPECT_EQ(Assets::Get<TextAsset>("Assets/Anywhere/ShopList.text"), Assets::Get<TextAsset>("notes/shop_list"));
  // Only whole steps of a path match: "/list" is no tail of "/notes/shoplist".
  EXPECT_FALSE(Assets::Knows<TextAsset>("list"));
  // Both lie one folder deep, so neither wins.
  EXPECT_THAT(Assets::Load<TextAsset>("twin").Error(), HasSubstr("a/twin.txt or b/twin.txt"));
  EXPECT_EQ(Assets::LoadLabel<TextAsset>("notes").size(), 2u);

  Assets::RemoveCatalogue(Folder() / "assets");
  EXPECT_FALSE(Assets::Knows<TextAsset>("ShopList"));
}

// Tries parent steps, an absolute path, links to a file and to a folder, an address and the empty
// path. The plain file makes sure that there is something the empty path could wrongly match.
TEST_F(AssetsTest, NoPathLeavesTheAssetFolder) {
  const Files::Path secret = Folder() / "secret.txt";
  Files::Replace(secret, "secret");
  std::filesystem::create_directories(Folder() / "assets");
  std::filesystem::create_symlink(secret, Folder() / "assets/link.txt");
  std::filesystem::create_directory_symlink(Folder(), Folder() / "assets/up");
  AddAsset("plain.txt", "");
  for (const std::string& path : {std::string("../secret"), secret.string(), std::string("link"),
                                  std::string("up/secret"), std::string("Assets/../secret.txt"), std::string()}) {
    EXPECT_TRUE(Assets::Load<TextAsset>(path).HasFailed()) << path;
  }
}

TEST_F(AssetsTest, ALoadWithoutWaitingEndsInTheNextFrameAndLateCompletionsRunAtOnce) {
  AddAsset("word.txt", "hello");
  Loaded<TextAsset> word = Assets::LoadAsync<TextAsset>("word");
  int completions = 0;
  word.OnDone([&] { ++completions; });
  EXPECT_FALSE(word.IsDone() || word.Asset());
  Step();
  // Added after the end, it runs inside the call, which brings the count to 2.
  word.OnDone([&] { ++completions; });
  EXPECT_EQ(completions, 2);

  const Ref<TextAsset> held = word.Asset();
  word.Release();
  // The handle is gone, yet the asset lives on and is found again as the same object.
  EXPECT_EQ(Assets::HandleCount(), 0);
  EXPECT_EQ(Assets::Get<TextAsset>("word"), held);
}

TEST_F(AssetsTest, ADataAssetIsOneObjectByClassAndInterfaceAndHasDefaults) {
  AddAsset("fudge_recipe.asset", "FudgeRecipe\n  minutes=40");
  AddAsset("burnt.asset", "FudgeRecipe\n  minutes=many");
  EXPECT_EQ(Assets::Data<FudgeRecipe>()->minutes, 40);
  EXPECT_EQ(Assets::Data<IRecipe>(), Assets::Data<FudgeRecipe>());
  EXPECT_EQ(Assets::Data<SyrupRecipe>()->minutes, 7);
  // The value on the file's second line is no number, and the message keeps the loader's file and
  // line.
  EXPECT_THAT(Assets::Load<FudgeRecipe>("burnt").Error(), HasSubstr("burnt.asset:2: expected a whole number"));
}

}  // namespace
}  // namespace engine
