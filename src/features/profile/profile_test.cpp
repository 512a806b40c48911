/*
 * Checks names, avatars and statistics, mostly in the whole app against a scripted server. The
 * `Profile` stories type and tap like a player, and inject faults into single server calls to see
 * what is kept and published. The icon test instead builds one icon among mocked services and
 * publishes the server's answers itself.
 */
#include <gmock/gmock.h>

#include "app/testing/scripted_player.h"
#include "contracts/features/feature_events.h"
#include "engine/drawing/sprite.h"
#include "engine/testing/finger.h"
#include "engine/widgets/label.h"
#include "features/profile/player_avatar_icon.h"
#include "features/profile/player_name_popup.h"
#include "features/profile/player_profile_stats_service.h"
#include "features/profile/profile_settings.h"
#include "features/profile/testing/profile_mocks.h"
#include "features/profile/testing/typing.h"
#include "hud/menu/settings_popup.h"
#include "levels/testing/mock_services.h"
#include "sdk/testing/mocked_identity_provider.h"
#include "sdk/testing/sdk_fixture.h"
#include "ui/testing/ui_world.h"
#include "ui/tooltips/tooltip_view.h"

namespace profile {
namespace {

using testing::ElementsAre;

class Profile : public app::Story {
 protected:
  Profile() { StartAtHome(22, {.features = {"profile"}}); }

  static void Confirm(const std::string& name) {
    TypeInto("InputText", name);
    Tap("ConfirmButton");
  }
};

TEST_F(Profile, WhoHasNoNameIsAddressedInTheirLanguage) {
  Quit();
  // Puts the old locale back when the test ends, also after a failed check. It has to copy the
  // value before the next line changes it.
  const base::Subscription usual([locale = machine.locale] { machine.locale = locale; });
  machine.locale = "de-DE";
  Launch();
  hud::SettingsPopup::Open();
  EXPECT_EQ(engine::SceneObject::FindNamed("PlayerNameText")->Get<engine::Label>()->Text(), "Du");
}

TEST_F(Profile, ANameCountsOnceTheServerHasAcceptedIt) {
  std::vector<std::string> changes;
  // Collects every change during the test, so that the check at the end also proves that the
  // refused and the failed attempt published none.
  const base::Subscription listening = Services::EventBus().Listen<PlayerNameModified>(
      [&](const PlayerNameModified& event) { changes.push_back(event.OldName + " " + event.NewName); });
  hud::SettingsPopup::Open();
  Tap("PlayerNameButton");
  WaitForPopup<PlayerNamePopup>();
  Run(1);
  EXPECT_FALSE(CanTap("ConfirmButton"));
  // The button can't be confirmed with yet, so the finger goes to the object itself; the tap must
  // bring up a tooltip.
  engine::Finger::Tap(*engine::SceneObject::FindNamed("ConfirmButton"));
  Await("the reason", [] { return engine::SceneObject::FindFirst<ui::TooltipView>() != nullptr; });
  engine::Finger::Type("P");
  Await("the button", [] { return CanTap("ConfirmButton"); });

  Confirm("Big Idiot");
  WaitToSee("We can't use that name");
  TapText("OK");
  // Fails one call only, so the attempt after this one gets through.
  sdk::Control().Inject("OstrelAllPlayerDataApi.updatePlayerName", {.fails = true, .times = 1});
  Confirm("Pip");
  WaitToSee("That didn't work");
  TapText("OK");
  // Neither the refusal nor the error may have touched the save.
  EXPECT_FALSE(Services::PlayerName().HasPlayerName());

  // The last character would be the 20th and the 21st unit.
  Confirm("<b>{0}</b> Pippilot🍬");
  Await("the settings", [] { return !SeesPopup<PlayerNamePopup>(); });
  EXPECT_TRUE(Sees("<b>{0}</b> Pippilot"));
  // Exactly one entry: the old name is still the default, and markup and braces arrive unchanged.
  EXPECT_THAT(changes, ElementsAre("YOU <b>{0}</b> Pippilot"));
  // A fresh launch shows that the name was stored and not just held in memory.
  Kill();
  Launch();
  EXPECT_EQ(Services::PlayerName().PlayerName(), "<b>{0}</b> Pippilot");
}

TEST_F(Profile, AvatarsAreFoundByTheirIdsAndAnUnknownOneIsNumberOne) {
  IPlayerAvatarService& avatars = Services::PlayerAvatar();
  // The 16 pictures have the ids 0 to 15, so 0 is a real avatar, and 16 and -1 are the nearest ids
  // without one.
  EXPECT_EQ(avatars.GetIconsDictionary().size(), 16u);
  EXPECT_EQ(avatars.GetPlayerAvatarIcon(0)->Name(), "avatar_0");
  EXPECT_EQ(avatars.GetPlayerAvatarIcon(15)->Name(), "avatar_15");
  EXPECT_EQ(avatars.GetPlayerAvatarIcon(16)->Name(), "avatar_1");
  EXPECT_EQ(avatars.GetPlayerAvatarIcon(-1)->Name(), "avatar_1");
}

using AvatarIcons = ui::UiTest;

TEST_F(AvatarIcons, ShowThePlayersOwnChoiceAndForOthersOnlyTheAnswerAboutThem) {
  levels::AddMockLevelServices(context);
  context.Add<IPlayerAvatarService, MockPlayerAvatarService>();
  context.Add<sdk::IIdentityProvider, sdk::MockedIdentityProvider>().coreUserId = 7;
  // Without this SetIcon would return early, and IconId would stay 0.
  Settings::PlayerProfileSettings().featureEnabled = true;
  const auto icon = Build("Icon : profile/avatar_icon")->Get<PlayerAvatarIcon>();
  const auto idAfterAnswers = [&] {
    // Each round answers for the player (7), for somebody asked about (8) and for a stranger (9),
    // so a wrong match would show in the id.
    for (const auto& [user, avatar] : {std::pair{7, 12}, {8, 13}, {9, 14}}) {
      context.Publish(PlayerAvatarUpdatedEvent{user, avatar});
    }
    return icon->IconId();
  };
  icon->RequestAvatarIcon(7);
  // The mock's current avatar is 1. The 12 that the server tells for user 7 must not replace it.
  EXPECT_EQ(idAfterAnswers(), 1);
  icon->RequestAvatarIcon(8);
  // User 8 isn't the player, so 13 is taken, and the 14 for user 9 that follows is ignored.
  EXPECT_EQ(idAfterAnswers(), 13);
}

TEST_F(Profile, EachRecordWithStatisticsIsPublishedAndAnAnswerWithoutAnyIsOneFailure) {
  // Returns the ids in the order of their events, with -1 for an event without data. The
  // subscription ends with each call, so the cases don't mix.
  const auto idsAfter = [](const sdk::Fault& fault) {
    std::vector<int64_t> ids;
    const base::Subscription listening =
        Services::EventBus().Listen<PlayerProfileStatsUpdatedEvent>([&](const PlayerProfileStatsUpdatedEvent& event) {
          ids.push_back(event.playerProfileData ? event.playerProfileData->id : -1);
        });
    sdk::Control().Inject("OstrelPlayerProfileApi.getPlayerProfiles", fault);
    Services::PlayerProfileStats().RequestPlayerProfileStats({500'002, 3, 500'001});
    // Gives the answer time to arrive, as the request returns at once.
    Run(0.2f);
    return ids;
  };
  // User 3 was asked for too, but brings no event.
  EXPECT_THAT(idsAfter({.times = 1}), ElementsAre(500'002, 500'001));
  EXPECT_THAT(idsAfter({.fails = true, .times = 1}), ElementsAre(-1));
  EXPECT_THAT(idsAfter({.result = "[]", .times = 1}), ElementsAre(-1));
  // Record 1 lacks statistics and is skipped; the empty object of record 2 counts as having them.
  EXPECT_THAT(idsAfter({.result = R"([{"coreUserId":1},{"coreUserId":2,"starTournamentUserStats":{}}])", .times = 1}),
              ElementsAre(2));
}

}  // namespace
}  // namespace profile
