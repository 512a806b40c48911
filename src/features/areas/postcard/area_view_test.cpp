/*
 * Plays postcards in a running game and checks the parts, the drawn texture and the camera at
 * chosen moments. Most of the checks use the player's home postcard, while the last test builds a
 * small card of its own for effects, timelines and marked bounds. Times are counted from the start
 * of an animation, so the expected numbers depend on the delays set in the postcard's templates
 * and must follow them.
 */
#include "features/areas/postcard/area_view.h"

#include <gmock/gmock.h>

#include "app/testing/scripted_player.h"
#include "contracts/device/postcard_settings.h"
#include "engine/animation/particles.h"
#include "engine/core/time.h"
#include "engine/drawing/camera.h"
#include "engine/drawing/screen.h"
#include "engine/raster/bitmap.h"
#include "engine/widgets/image.h"
#include "features/areas/testing/progress.h"

namespace areas {
namespace {

using device::PostcardSettings;
using device::UpdatePolicySettings;
using engine::Ref;
using engine::SceneObject;
using engine::Vec3;

class PostcardPicture : public app::Story {
 protected:
  PostcardPicture() { StartAtHome(5); }

  static Ref<SceneObject> Part(std::string_view name) { return SceneObject::FindNamed(name, engine::Which::All); }
  static Ref<engine::Sprite> Texture() {
    return HomePostcard()->Owner().Find("Photo")->Get<engine::Image>()->GetSprite();
  }
  static engine::Camera& Camera() { return *HomePostcard()->PostcardCamera(); }

  // Whether the texture changes there if the part is taken away. The height counts from its foot, 0 to 1.
  static bool IsDrawnAt(const Ref<SceneObject>& part, float height) {
    const auto sprite = part->Get<engine::SpriteRenderer>();
    const Vec3 seen = Camera().WorldToView(part->Place().ToWorld({0, sprite->Size().y * height, 0}));
    const auto pixel = [&](bool withThePart) {
      sprite->SetEnabled(withThePart);
      Camera().RenderOnce();
      // View height counts up from the bottom and pixel rows count down from the top, so a height
      // of 0.75 is read at row 256.
      return Texture()->Pixels(1024, 1024).At(static_cast<int>(seen.x * 1024), static_cast<int>((1 - seen.y) * 1024));
    };
    // The picture without the part comes first, so that the sprite is left enabled afterwards.
    const engine::Pixel without = pixel(false);
    return pixel(true) != without;
  }
};

TEST_F(PostcardPicture, SubPartsDissolveInFromBelowOneAfterAnotherWhileTheCameraClosesInAndReturns) {
  const Vec3 home = Camera().Place().Position();
  const Vec3 scale = Part("Hut-enable")->Place().LocalScale();
  const float start = engine::Time::Now();
  const engine::RoutineHandle animation = HomePostcard()->Start(HomePostcard()->PlayCompleteTaskAnimation({"IceHut"}));
  const auto beginningOf = [&](std::string_view name) {
    Await(name, [&] { return Part(name)->IsActive(); });
    return engine::Time::Now() - start;
  };
  // Nothing shows before dissolveStartDelay is over. The next two sub parts then follow at steps
  // of 0.7 seconds, the multiPartDelay.
  EXPECT_NEAR(beginningOf("Hut-enable"), 0.3f, 0.06f);
  // Stops in mid-dissolve, when the edge has passed a fifth of the hut's height but not yet four
  // fifths.
  Run(0.28f);
  EXPECT_TRUE(IsDrawnAt(Part("Hut-enable"), 0.2f));
  EXPECT_FALSE(IsDrawnAt(Part("Hut-enable"), 0.8f));
  EXPECT_GT(Part("Hut-enable")->FirstBelow<engine::Particles>()->Count(), 0);
  EXPECT_FALSE(Part("Shack-disable")->FirstBelow<engine::Particles>());
  EXPECT_NEAR(beginningOf("ShaveIce-enable"), 1.0f, 0.06f);
  EXPECT_GT(Camera().Place().Position().z, home.z + 1);
  EXPECT_GT(Camera().Place().Position().x, home.x + 0.5f);
  EXPECT_NEAR(beginningOf("Dancer-enable"), 1.7f, 0.06f);

  Await("its end", [&] { return !animation.IsRunning(); });
  // The last sub part began at 1.7; the remaining 1.2 seconds are its multiPartDelay of 0.7 and
  // then dissolveEndDelay.
  EXPECT_NEAR(engine::Time::Now() - start, 2.9f, 0.15f);
  // The default camera is asked for only as the animation ends, so the way back needs time of its
  // own.
  Run(1);
  EXPECT_EQ(Camera().Place().Position(), home);
  EXPECT_FALSE(Part("Shack-disable")->IsActive());
  EXPECT_EQ(Part("Hut-enable")->Place().LocalScale(), scale);
  // The hut has no material of its own, so Dissolve must put back null and not leave its copy.
  EXPECT_FALSE(Part("Hut-enable")->Get<engine::SpriteRenderer>()->SharedMaterial());
}

TEST_F(PostcardPicture, FartherLayersLookTheSameFromTheCamerasHome) {
  // The layers differ in depth in the world, yet the sky must still land on its row of the
  // texture, within half a pixel.
  EXPECT_GT(Part("Sky-fixed")->Place().Position().z, Part("Beach-fixed")->Place().Position().z + 0.5f);
  const Vec3 seen = Camera().WorldToView(Part("Sky-fixed")->Place().Position());
  EXPECT_NEAR((1 - seen.y) * 1024, 259, 0.5f);
}

TEST_F(PostcardPicture, UnderTheThriftyPolicyAnIdlePostcardIsDrawnOnceAndItsAmbientSpritesStandStill) {
  Run(2);
  EXPECT_NE(Part("Canoe-fixed")->Place().LocalPosition(), Vec3(0));
  PostcardSettings::SetUpdatePolicy(UpdatePolicySettings::Animations);
  SetProgress(0, 1);
  Step(2);
  const engine::DrawList* drawn = Texture()->Seen();
  ASSERT_TRUE(drawn);
  Run(2);
  // Even a changed picture must not cause a new drawing: the texture has to keep the same draw
  // list.
  Part("Sky-fixed")->SetActive(false);
  engine::Screen::Snapshot();
  EXPECT_EQ(Texture()->Seen(), drawn);
  EXPECT_FALSE(Camera().IsEffective());
  EXPECT_EQ(Part("Canoe-fixed")->Place().LocalPosition(), Vec3(0));

  // The two animations follow closely, so the switch-off that the first one leaves pending can
  // fall due while the second still plays.
  HomePostcard()->Start(HomePostcard()->PlayCompleteTaskAnimation({"Palms"}));
  Run(4);
  HomePostcard()->Start(HomePostcard()->RevealAllParts(0));
  Run(2);
  EXPECT_GT(Camera().Place().Position().z, -8) << "The camera tours the picture";
  Run(3);
  EXPECT_TRUE(Camera().IsEffective()) << "The first animation's delay must not freeze the second";
  // Leaves time for the reveal to end and for disableCameraDelay to pass after it.
  Run(7);
  EXPECT_FALSE(Camera().IsEffective());

  PostcardSettings::SetUpdatePolicy(UpdatePolicySettings::Always);
  Run(2);
  EXPECT_TRUE(Camera().IsEffective());
  EXPECT_NE(Part("Canoe-fixed")->Place().LocalPosition(), Vec3(0));
}

TEST_F(PostcardPicture, EffectsTimelinesAndMarkedBoundsTakePartInAStep) {
  // The name ends in a number on purpose: InstantiateVfx has to cut it off, or the effect would
  // have no type.
  AddAsset("test_smoke.templet", "\"smoke-vfxenable 2\" world");
  const auto root = Build(R"(Card : postcards/postcard  +AreaView steps=[{id=Oven subParts=[Fire Door]}]
  @Near
    Fire
      Chimney-VFXEnable  off +AreaVfxReference Vfx=test_smoke
      Flies-vfxdisable
      Corner-bounds  position=-3,4,0 rotation=90,0,0 +MeshRenderer size=1,1
    Door  +Timeline
      timeline 1
        angle  0 90)");
  const auto view = root->Get<AreaView>();
  const Vec3 home = view->PostcardCamera()->Place().Position();
  view->HideAllParts();
  view->Start(view->PlayCompleteTaskAnimation({"Oven"}));
  // Fire starts at about 0.3 seconds and Door at about 1.0, so at 0.95 the effect is on and the
  // door has not moved.
  Run(0.95f);
  EXPECT_TRUE(Part("smoke-vfxenable")->IsActiveInTree());
  EXPECT_FALSE(Part("Flies-vfxdisable")->IsActive());
  // The marked bounds lie at x = -3, which draws the camera to the left.
  EXPECT_LT(view->PostcardCamera()->Place().Position().x, home.x);
  EXPECT_EQ(Part("Door")->Place().LocalAngles().z, 0);
  Run(2.5f);
  EXPECT_EQ(Part("Door")->Place().LocalAngles().z, 90);
  EXPECT_EQ(view->PostcardCamera()->Place().Position(), home);
  view->HideAllParts();
  EXPECT_EQ(Part("Door")->Place().LocalAngles().z, 0);

  // The ending must match as a whole: "enabled" is no type, although it begins with "enable".
  Part("Flies-vfxdisable")->SetName("flies-enabled");
  EXPECT_THAT([&] { view->ShowAsCompleted(); }, testing::ThrowsMessage<base::Error>(testing::HasSubstr("improperly")));
}

}  // namespace
}  // namespace areas
