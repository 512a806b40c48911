#include <gmock/gmock.h>

#include <set>

#include "app/testing/sample_counters.h"
#include "app/testing/scripted_player.h"
#include "audio/middleware_audio_service.h"
#include "board/scenery/board_frame.h"
#include "contracts/audio/audio_settings.h"
#include "contracts/levels/level_progression_service.h"
#include "contracts/session/level_session.h"
#include "economy/inventory/cache_service.h"
#include "engine/canvas/ui_transform.h"
#include "engine/drawing/camera.h"
#include "engine/drawing/screen.h"
#include "engine/input/ui_events.h"
#include "engine/sound/sound.h"
#include "engine/testing/finger.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "hud/counters/reward_view.h"
#include "hud/menu/more_button_view.h"
#include "hud/menu/settings_popup.h"
#include "hud/streak/streak_view.h"
#include "levels/data/starting_game_options.h"
#include "levels/level_converter.h"
#include "levels/level_provider.h"
#include "levels/progression/level_progression_settings.h"
#include "player_data/settings/simulator_settings.h"
#include "player_data/settings/streak_settings.h"
#include "rules/events/view_events.h"
#include "sdk/control.h"
#include "ui/header/notifications.h"

namespace app {
namespace {

using namespace engine;
using namespace rules;
using engine::Rect;
using hud::MenuState;

class ControlsStory : public Story {
 public:
  static hud::CoreUIRewardView& Counters() { return *SceneObject::FindFirst<hud::CoreUIRewardView>(); }
  static hud::MoreButtonView& Menu() { return *SceneObject::FindFirst<hud::MoreButtonView>(); }
  static int64_t ShownCoins() { return Counters().GetCoinsDisplay()->DisplayedAmount(); }
  static int64_t ShownStars() { return Counters().GetStarsDisplay()->DisplayedAmount(); }
  static int64_t EarnedCoins() { return Services::Cache().GetCache(CurrencyType::Coins).Amount(); }
  static bool Glows(CardRef card) { return Mat().GetCardController(card)->Owner().Find("Highlight(Clone)") != nullptr; }

  // "rb---": a letter for each cup.
  static std::string Meter() {
    std::string cups;
    for (const auto& step : SceneObject::FindFirst<hud::CoreUIStreakView>()->Steps()) {
      const std::string& picture = step->ShownSprite()->Name();
      if (step->Owner().IsActive()) cups += picture.ends_with("empty") ? '-' : picture[picture.rfind('-') + 1];
    }
    return cups;
  }

  // With wildcards where no card fits, which keeps the streak going.
  void ClearACard() {
    if (Rules().GetAllCardsThatCanBeActivated().empty()) PlayAWildcard();
    Clear(Rules().GetAllCardsThatCanBeActivated().front());
  }

  // The second streak is the one that pays coins.
  void PlayToOneCardBeforeTheSecondStreak() {
    while (Rules().CompletedStreaks().empty() || std::ranges::count(Meter(), '-') > 1) ClearACard();
    Run(3);
  }
};

TEST_F(ControlsStory, TheMeterFollowsTheCardsAndTheirUndo) {
  StartInLevel(31);
  EXPECT_EQ(Meter(), "-----");
  ClearACard();
  const bool isRed = As<IRegularCard>(Rules().DiscardPile().TopCard())->Color() == SuitColor::Red;
  const std::string afterOne = isRed ? "r----" : "b----";
  EXPECT_EQ(Meter(), afterOne);
  Draw();
  EXPECT_EQ(Meter(), "-----");
  Undo();
  EXPECT_EQ(Meter(), afterOne);
}

TEST_F(ControlsStory, AStreaksRewardIsCountedWhenItLandsWithoutTheStake) {
  StartInLevel(31, {.multiplier = 3});
  PlayToOneCardBeforeTheSecondStreak();
  const int64_t coins = ShownCoins();
  const int64_t stars = ShownStars();
  EXPECT_EQ(coins, EarnedCoins() / 3);
  EXPECT_TRUE(Sees("x3"));

  // The fish that eats the wildcard holds the streak back for a while.
  PlayAWildcard();
  isInAHurry = true;
  ClearACard();
  Await("the streak's prize", [] { return SceneObject::FindNamed("Won") != nullptr; });
  Run(0.5f);
  EXPECT_EQ(ShownCoins(), coins);
  EXPECT_EQ(ShownStars(), stars);
  Run(5);
  EXPECT_GT(ShownCoins(), coins);
  EXPECT_EQ(ShownCoins(), EarnedCoins() / 3);
  EXPECT_EQ(ShownStars(), Rules().RewardStars() / 3);
  EXPECT_EQ(Meter(), "-------");
}

TEST_F(ControlsStory, StarsThatTwoSaucersEarnBeforeTheFirstCardAreCountedOneStreakAfterTheOther) {
  StartAtHome(31);
  Settings::Streak().defaultStreakLengths = {3};
  Settings::Streak().streakDefinitions = {{.streakLength = 3, .starsReward = 1}};
  const auto options = std::make_shared<levels::StartingGameOptions>();
  options->Boosters = {ItemType::UfoPreGameBooster, ItemType::UfoPreGameBooster};
  Services::LevelSession().PlayNextLevel(options);
  Await("the counters", [] { return IsInLevel() && Counters().GetStarsDisplay(); });
  Run(2);
  EXPECT_GT(ShownStars(), 1) << "A win alone pays one";
  EXPECT_LT(ShownStars(), Rules().RewardStars()) << "The second saucer is still at work";
  WaitForTheDeal();
  Run(2);
  EXPECT_EQ(ShownStars(), Rules().RewardStars());
}

// The first cards of a streak pay less than the stake.
TEST_F(ControlsStory, NoAmountFloatsThatIsNothingWithoutTheStake) {
  StartInLevel(31, {.multiplier = 8});
  std::set<std::string> floating;
  for (int cards = 0; cards < 8; ++cards) {
    ClearACard();
    for (int frames = 0; frames < 60; ++frames) {
      Step();
      for (const auto& view : SceneObject::FindAll<ui::CoreUIAnimatedTextNotificationView>()) {
        if (view->IsEffective()) floating.insert(view->Owner().FirstBelow<Label>()->Text());
      }
    }
  }
  EXPECT_THAT(floating, testing::Contains("+1"));
  EXPECT_THAT(floating, testing::Each(testing::StartsWith("+")));
}

TEST_F(ControlsStory, AStreakThatIsTakenBackLeavesTheCountersAsTheyWere) {
  StartInLevel(31);
  PlayToOneCardBeforeTheSecondStreak();
  if (Rules().GetAllCardsThatCanBeActivated().empty()) PlayAWildcard();
  const std::tuple before(ShownCoins(), ShownStars(), Meter());
  isInAHurry = true;
  // Before the bursts set out, in mid-air, and while the coins are counted.
  for (const float seconds : {0.1f, 0.9f, 1.7f, 2.6f}) {
    ClearACard();
    Run(seconds);
    Undo();
    Run(5);
    EXPECT_EQ(std::tuple(ShownCoins(), ShownStars(), Meter()), before) << seconds;
  }
}

TEST_F(ControlsStory, TheMenuClosesWithAMoveUnlessCardsAreOnOffer) {
  StartInLevel(31);
  Tap("Menu/More");
  Run(0.5f);
  EXPECT_TRUE(CanTap("Menu/Retry"));
  Draw();
  Run(0.5f);
  EXPECT_FALSE(CanTap("Menu/Settings"));

  Services::EventBus().Publish(rules::AllowQuitOrRetryLevelEvent{false});
  Tap("Menu/More");
  Run(0.5f);
  EXPECT_TRUE(CanTap("Menu/Settings"));
  EXPECT_FALSE(CanTap("Menu/Retry") || CanTap("Menu/EndGame"));
  Services::EventBus().Publish(rules::AllowQuitOrRetryLevelEvent{true});

  while (!Rules().StockPile().IsEmpty()) Draw();
  while (!Rules().GetAllCardsThatCanBeActivated().empty()) ClearACard();
  Run(0.5f);
  EXPECT_EQ(Menu().State(), MenuState::BuyCardsMode);
  EXPECT_TRUE(CanTap("Menu/EndGame"));
  EXPECT_FALSE(CanTap("Menu/More"));
  BuyMoreCards();
  EXPECT_EQ(Menu().State(), MenuState::Collapsed);

  Menu().SetMenuState(MenuState::Won);
  Menu().ActivateBuyCardsMode();
  EXPECT_EQ(Menu().State(), MenuState::Won);
}

TEST_F(ControlsStory, TheMenuFoldsWhenAnUndoBringsBackTheLastCardThatFits) {
  StartInLevel(31, {.seed = 13});
  while (!Rules().StockPile().IsEmpty()) Draw();
  ClearACard();
  ASSERT_EQ(Menu().State(), MenuState::BuyCardsMode);
  Undo();
  EXPECT_EQ(Menu().State(), MenuState::Collapsed);
}

TEST_F(ControlsStory, TheMenuAndThePriceOfAnUndoDoNotWaitForTheNewsOfAMove) {
  StartInLevel(31);
  PlayAWildcard();
  EXPECT_TRUE(Sees("Free"));
  TapCard(Rules().Tableau().GetCardsOnTop().front());
  Step();
  EXPECT_FALSE(Sees("Free"));
  Tap("Menu/More");
  Run(3);
  EXPECT_TRUE(CanTap("Menu/EndGame"));
}

TEST_F(ControlsStory, HintsComeAfterAWhileUpToLevel25) {
  StartAtHome(25);
  for (const int level : {25, 26}) {
    JumpIntoLevel(level);
    const auto fitsThePile = [] {
      return Rules().Tableau().GetClearableCards(Rules().HoldSlot(), Rules().DiscardPile().TopCard());
    };
    while (fitsThePile().empty() || Rules().HoldSlot().ShouldBePlayed()) Draw();
    const CardPtr card = fitsThePile().front();
    EXPECT_FALSE(Glows(card));
    Run(7);
    EXPECT_EQ(Glows(card), level == 25);

    do {
      Draw();
      EXPECT_FALSE(Glows(card));
    } while (!Rules().GetAllCardsThatCanBeActivated().empty() || Rules().HoldSlot().ShouldBePlayed());
    Run(6);
    EXPECT_EQ(Glows(Rules().StockPile().TopCard()), level == 25);
  }
}

TEST_F(ControlsStory, VolumesAreHeardAtOnceAndKept) {
  StartInLevel(31);
  ChooseFromTheMenu("Settings");
  Tap("SoundFxToggle");
  EXPECT_EQ(Services::Audio().SoundFxVolume(), 0);
  const Rect music = UiTransform::Of(*SceneObject::FindNamed("MusicSlider")).ScreenBox();
  Finger::Drag(music.Center(), music.Center() - Vec2(music.width / 4, 0));
  const float volume = Services::Audio().MusicVolume();
  EXPECT_NEAR(volume, 0.25f, 0.05f);

  Tap("LoopToggle");
  EXPECT_TRUE(Services::Audio().LoopCurrentTrack());
  Tap("ForwardButton");
  EXPECT_FALSE(Services::Audio().LoopCurrentTrack());
  EXPECT_TRUE(Sees(Services::Audio().CurrentlyPlaying().startEvent.Name().substr(0, 3)));
  Tap("Done");
  WaitForNoPopup();

  Quit();
  Launch();
  EXPECT_EQ(Services::Audio().SoundFxVolume(), 0);
  EXPECT_NEAR(Services::Audio().MusicVolume(), volume, 0.001f);
}

TEST_F(ControlsStory, NoTuneIsShownByAWordThatOnlyTheGamesMakersKnow) {
  StartAtHome(14);
  for (const audio::PlayListTrack& track : Settings::AudioSettings().PlayList) {
    Services::Audio().PlayTrack(audio::MusicTrackSelect::Custom, track);
    Tap("SettingsButton");
    const std::string shown = SceneObject::FindNamed("TrackName")->Get<Label>()->Text();
    EXPECT_FALSE(shown.empty() || base::Contains(shown, "ROZAZ")) << shown;
    Tap("Done");
    WaitForNoPopup();
  }
}

TEST_F(ControlsStory, ASoundSwitchBringsTheVolumeBack) {
  StartInLevel(31);
  audio::IOstrelAudioService& before = Services::Audio();
  before.SetMusicVolume(0.3f);
  before.SetSoundFxVolume(0.9f);
  for (const bool comesBack : {false, true}) {
    ChooseFromTheMenu("Settings");
    for (const char* toggle : {"MusicToggle", "SoundFxToggle", "VoToggle"}) Tap(toggle);
    EXPECT_FLOAT_EQ(before.MusicVolume(), comesBack ? 0.3f : 0);
    EXPECT_FLOAT_EQ(before.SoundFxVolume(), comesBack ? 0.9f : 0);
    Tap("Done");
    WaitForNoPopup();
  }
  ChooseFromTheMenu("Settings");
  Tap("MusicToggle");

  Quit();
  Launch();
  EXPECT_EQ(Services::Audio().MusicVolume(), 0);
  EXPECT_FLOAT_EQ(Services::Audio().SoundFxVolume(), 0.9f);
  hud::SettingsPopup::Open();
  Tap("MusicToggle");
  EXPECT_FLOAT_EQ(Services::Audio().MusicVolume(), audio::AudioServiceUserData::DefaultVolume);
}

TEST_F(ControlsStory, OnlyAnUndoSoundsLikeOneAndOnlyOnce) {
  StartInLevel(62);
  Sound::ForgetPosted();
  const auto undosHeard = [] {
    Run(0.5f);
    const auto count = std::ranges::count(Sound::Posted(), "PLAY_MOVE_UNDONE");
    Sound::ForgetPosted();
    return count;
  };
  for (const bool drawsAnother : {true, false}) {
    const auto stock = Rules().StockPile().Count();
    Hold();
    EXPECT_EQ(Rules().StockPile().Count() < stock, drawsAnother);
    Undo();
    EXPECT_EQ(undosHeard(), 1);
    Draw();
  }
  Hold();
  UnHold();
  EXPECT_EQ(undosHeard(), 0);

  // The undo silences what was posted before it: here the card that is held again.
  Undo();
  const auto posted = Sound::Posted();
  EXPECT_LT(std::ranges::find(posted, "PLAY_CARD_PLAYED"), std::ranges::find(posted, "PLAY_MOVE_UNDONE"));
}

TEST_F(ControlsStory, ASuperHardLevelSoundsLikeOneThoughItIsShownAsEasier) {
  StartAtHome(50);
  std::set<levels::LevelDifficulty> shown;
  for (const int level : {75, 90, 100, 110}) {
    Sound::ForgetPosted();
    JumpIntoLevel(level);
    shown.insert(Services::LevelProgression().UserFacingLevelDifficulty());
    EXPECT_THAT(Sound::Posted(), testing::Contains("SUPERHARD_LVL_LP_START")) << level;
  }
  EXPECT_THAT(shown, testing::Contains(levels::LevelDifficulty::Medium));
}

TEST_F(ControlsStory, TheAccountOpensOnlyAtHomeAndOnceAllIsSent) {
  StartAtHome(31);
  Run(2);
  sdk::Control().Inject("OstrelAllPlayerDataApi.updateAllPlayerDataIgnoringNulls", {.slowFrames = 900, .times = 1});
  Services::LevelProgression().SetCurrentLevel(31);
  hud::SettingsPopup::Open();
  Tap("AccountButton");
  Run(12);
  EXPECT_FALSE(CanTap("Sheet/Cancel"));
  Run(5);
  Finger::Tap(Vec2(Screen::Size()) / 2.0f);
  Tap("AccountButton");
  Tap("Sheet/Cancel");
  WaitForNoPopup();

  JumpIntoLevel(31);
  ChooseFromTheMenu("Settings");
  Tap("AccountButton");
  WaitToSee("Not right now");
  EXPECT_FALSE(CanTap("Sheet/Cancel"));
}

// What a card may reach of the screen, however it is turned.
Rect ScreenBoxOf(const TableauSlot& slot, const Camera& camera) {
  const Rect box = board::BoardFrame::ExtentOf({slot});
  return Rect::Between(Vec2(camera.WorldToScreen({box.x, 0, box.y})),
                       Vec2(camera.WorldToScreen({box.Max().x, 0, box.Max().y})));
}

// The pictures and touch areas of all that is, or may come, on the counter and on the awning.
std::vector<std::pair<std::string, Rect>> ControlBoxes() {
  std::vector<std::pair<std::string, Rect>> boxes;
  for (const Ref<Visual>& visual : SceneObject::FindNamed("Hud")->Below<Visual>()) {
    const Ref<Image> image = visual.As<Image>();
    const bool isLight = image && (image->IsAdditive() || image->Name() == "Glow");
    if (isLight || (!image && !visual->TouchBox())) continue;
    const UiTransform& place = UiTransform::Of(*visual);
    const Rect box = visual->TouchBox().value_or(place.Box());
    const auto onScreen = [&](Vec2 point) {
      return Vec2(board::MatController::UiCamera()->WorldToScreen(place.ToWorld(Vec3(point, 0))));
    };
    boxes.emplace_back(visual->Owner().Path(), Rect::Between(onScreen({box.x, box.y}), onScreen(box.Max())));
  }
  return boxes;
}

TEST_F(ControlsStory, UpToFourCountersOfFeaturesKeepClearOfEverything) {
  StartAtHome(31);
  for (const size_t count : {2U, 4U}) {
    const auto hook = SampleCounters(count);
    JumpIntoLevel(31, {.multiplier = 2});
    const auto& counters = Counters().FeatureDisplayContainer().Children();
    ASSERT_EQ(counters.size(), count);
    // They are all called alike, and the paths have to tell them apart.
    for (size_t i = 0; i < count; ++i) counters[i]->SetName("Counter" + std::to_string(i));
    for (const auto& [width, height] : {std::pair(1600, 1200), {1920, 1080}, {2520, 1080}}) {
      Screen::SetSize(width, height);
      Run(1);
      EXPECT_EQ(Counters().FeatureDisplayContainer().Place().LocalScale().x, 1);
      EXPECT_TRUE(CanTap("Menu/More"));
      const auto boxes = ControlBoxes();
      for (const Ref<SceneObject>& counter : counters) {
        const auto isItsOwn = [&](const auto& box) { return box.first.starts_with(counter->Path()); };
        ASSERT_GE(std::ranges::count_if(boxes, isItsOwn), 3);
        for (const auto& own : boxes) {
          for (const auto& other : boxes) {
            EXPECT_FALSE(isItsOwn(own) && !isItsOwn(other) && own.second.Overlaps(other.second))
                << own.first << " and " << other.first << " at " << width << "x" << height;
          }
        }
      }
    }
  }
}

TEST_F(ControlsStory, NoCardOfAnyLevelLiesUnderAControl) {
  const auto hook = SampleCounters(4);
  StartInLevel(31, {.multiplier = 2});
  Draw();
  Tap("Menu/More");
  for (const char* hidden : {"Offer", "Double", "Step6", "Step7"}) {
    SceneObject::FindNamed("Hud")->Find(hidden)->SetActive(true);
  }
  Run(4);
  for (const auto& [width, height] : {std::pair(1600, 1200), {1920, 1080}, {2436, 1125}, {2520, 1080}}) {
    Screen::SetSize(width, height);
    Step(2);
    const auto controls = ControlBoxes();
    ASSERT_GT(controls.size(), 40u);
    int ordinal = 0;
    for (const auto& asset : Settings::LevelProgression().allLevels) {
      const levels::LevelData level = *levels::LevelProvider::LoadAsset(asset);
      const TableauLayout layout =
          *levels::LevelConverter::Convert(level, Settings::Simulator().Shared(), ++ordinal).TableauLayout;
      Mat().Find<board::BoardFrame>()->Show(layout);
      for (const TableauSlot& slot : layout) {
        const Rect card = ScreenBoxOf(slot, Mat().MatCamera());
        for (const auto& [name, box] : controls) {
          EXPECT_FALSE(card.Overlaps(box)) << name << " in level " << ordinal << " at " << width << "x" << height;
        }
      }
    }
  }
}

}  // namespace
}  // namespace app
