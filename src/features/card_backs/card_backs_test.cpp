/*
 * Plays the card backs through the real home screen, popups and saves, from winning parts to
 * wearing a back on the board. Most tests start with a chosen inventory, act by tapping as a
 * player would, and then compare the inventory, the service and what is on screen. The test of the
 * postcards works on a mock service instead, because it repeats its run for a thousand players.
 */
#include <gmock/gmock.h>

#include "app/testing/regular_player.h"
#include "app/testing/tracked_events.h"
#include "board/cards/card_view.h"
#include "contracts/features/feature_events.h"
#include "economy/inventory/transaction_contexts.h"
#include "economy/settings/economy_settings.h"
#include "engine/drawing/renderer.h"
#include "engine/widgets/button.h"
#include "features/achievements/local_platform.h"
#include "features/card_backs/card_back_resolver.h"
#include "features/card_backs/collections/collections_popup.h"
#include "features/card_backs/popups/card_back_info_popup.h"
#include "features/card_backs/popups/card_back_popup.h"
#include "features/card_backs/popups/card_back_reveals.h"
#include "features/card_backs/testing/mock_card_back_service.h"
#include "kit/home/home_screen.h"
#include "player_data/saves/player_data_service.h"
#include "rewards/popup/claim_and_show.h"
#include "tutorials/testing/hint_log.h"

namespace card_backs {
namespace {

using rules::ItemType;
using testing::ElementsAre;

class CardBacks : public app::RegularPlayer {
 protected:
  static ICardBackService& Backs() { return Services::CardBacks(); }

  void StartWith(std::vector<rules::InventoryItem> items, int32_t level = 20) {
    StartAtHome(level, {.features = {"card_backs", "achievements"}, .items = std::move(items)});
  }
  // Goes through the claim and its popups as a reward in play would, with the claiming itself done
  // automatically. Tests that only need an item to be there pass it to StartWith.
  static void Win(const rules::InventoryItem& item) {
    rewards::ClaimAndShow(economy::GameFeature::GameRewards, economy::RewardBundle::CreateSingleItemBundle(item),
                          economy::TransactionContext::CreateCheatsContext(), economy::noMark, {.autoClaim = true});
  }
  static engine::Ref<CardBackPopup> OpenTheShelves() {
    Tap("CollectionsButton/Dish");
    Tap("CardBacksTile");
    return WaitForPopup<CardBackPopup>();
  }
  // The short run lets a refresh of the badge reach the screen before it is read.
  static bool ShowsNews() {
    Run(0.3f);
    return kit::HomeScreen::Current()->WidgetAt(kit::HomePlace::Collections)->Find("News")->IsActive();
  }
  static std::vector<std::string> Listed(const CardBackPopup& popup) {
    std::vector<std::string> names;
    // Drops the eight letters of "CardBack", so a view named CardBack12 is listed as "12".
    for (const auto& view : popup.Owner().Below<CardBackView>()) names.push_back(view->Name().substr(8));
    return names;
  }
  static bool CardsWear(std::string_view picture) {
    const auto cards = engine::SceneObject::FindAll<board::CardView>();
    // Without the check for emptiness, a board with no cards would pass, as all_of is true of an
    // empty range.
    return !cards.empty() && std::ranges::all_of(cards, [picture](const auto& card) {
      return card->Owner().template FirstBelow<engine::MeshRenderer>()->Back()->Name().ends_with(picture);
    });
  }
};

// Follows one back from its first part to the board, including the parts won beyond its need.
TEST_F(CardBacks, TheLastPartUnlocksABackThatIsThenOnTheCards) {
  StartWith({{ItemType::CardBackPart4, 1}});
  std::vector<ItemType> announced;
  const auto listening = Services::EventBus().Listen<CardBackUnlockedEvent>(
      [&](const CardBackUnlockedEvent& event) { announced.push_back(event.CardBackType); });

  // One part from the start and one won make the "2/5" that the popup shows.
  Win({ItemType::CardBackPart4, 1});
  WaitForPopup<CardBackPartPopup>();
  WaitToSee("2/5");
  Tap("CardBackPartPopup/BackgroundButton");
  WaitForNoPopup();

  const int64_t freeEntries = Owned(ItemType::FreeEntry);
  // Two parts and five more make seven. Five are kept for the back, and the two left over become
  // six free entries.
  Win({ItemType::CardBackPart4, 5});
  Tap("CardBackUnlockedPopup/EquipButton");
  // Equipping closes the popup by itself, so its close button must not take a second tap
  // meanwhile.
  EXPECT_FALSE(CanTap("CardBackUnlockedPopup/CloseButton"));
  WaitForNoPopup();
  EXPECT_EQ(Owned(ItemType::CardBackPart4), 5);
  EXPECT_EQ(Owned(ItemType::FreeEntry), freeEntries + 6);
  EXPECT_EQ(Owned(ItemType::CardBack4), 1);
  EXPECT_THAT(announced, ElementsAre(ItemType::CardBack4));
  EXPECT_EQ(Services::PlayerData().GetPlayerSelectedCardBackId(), 110040);
  ExpectTheBooksToBeRight();

  PlayTheNextLevel();
  EXPECT_TRUE(CardsWear("card-back-mint"));
  GiveUp();
  // Quitting between the two levels shows that the choice comes back from the save.
  TakeABreak(Break::Quit);
  PlayTheNextLevel();
  EXPECT_TRUE(CardsWear("card-back-mint"));
}

// The back needs four parts and the player starts with three, so a single win completes it. The
// first function is the play that gets interrupted, the second the check on what was saved.
TEST_F(CardBacks, ACompletedBackIsGrantedOnceWhereverTheGameIsKilled) {
  StartWith({{ItemType::CardBackPart3, 3}});
  const int64_t freeEntries = Owned(ItemType::FreeEntry);
  KillAtEveryWrite(
      [&] {
        Win({ItemType::CardBackPart3, 1});
        WaitUntilHomeIsFree();
      },
      [&] {
        // The fourth part and the back must be saved together: with four parts there is one back,
        // with three there is none.
        EXPECT_EQ(Owned(ItemType::CardBack3), Owned(ItemType::CardBackPart3) == 4 ? 1 : 0);
        // Nothing is left over at exactly four parts, so a change here would mean that the last
        // part was counted twice.
        EXPECT_EQ(Owned(ItemType::FreeEntry), freeEntries);
      });
}

// Owning CardBack22 isn't enough to wear it, so equipping it leaves the first back on. CardBack8
// can be worn, but is then taken away, and after the restart the first back stands in for it.
TEST_F(CardBacks, ABackThatIsLostOrUnknownGivesWayToTheFirst) {
  StartWith({{ItemType::CardBack8, 1}, {ItemType::CardBack22, 1}});
  Backs().Equip(ItemType::CardBack22);
  EXPECT_EQ(Backs().EquippedCardBack(), ItemType::CardBack1);

  Backs().Equip(ItemType::CardBack8);
  Give(ItemType::CardBack8, 0);
  EXPECT_EQ(Backs().Status(ItemType::CardBack8), CardBackStatus::Locked);
  RestartInPlace();
  WaitForHome();
  EXPECT_EQ(Backs().Status(ItemType::CardBack1), CardBackStatus::Equipped);
}

TEST_F(CardBacks, TheShelvesListOwnedBacksFirstAndEquipThroughTheirPopup) {
  StartWith({{ItemType::CardBack6, 1}, {ItemType::CardBackPart5, 2}, {ItemType::CardBack8, 1}});
  Settings::CardBackSettings().SetIsCardBackEnabledByType({{ItemType::CardBack8, false}, {ItemType::CardBack9, false}});
  EXPECT_TRUE(ShowsNews());
  const auto shelves = OpenTheShelves();
  // CardBack6 is owned and CardBack5 has parts, so both come before 3 and 4. CardBack8 is switched
  // off but owned and stays on the shelves, ahead of 7; CardBack9 is switched off and not owned,
  // so it is left out.
  EXPECT_THAT(Listed(*shelves), ElementsAre("1", "2", "6", "5", "3", "4", "10", "11", "12", "8", "7", "13"));

  Tap("CardBack5");
  WaitToSee("2 of 6 parts");
  EXPECT_FALSE(CanTap("EquipButton"));
  Tap("CardBackInfoPopup/CloseButton");

  // It lies out of reach until the tab has scrolled to it, which the 0.6 seconds allow for.
  EXPECT_FALSE(CanTap("CardBack8"));
  Tap("Classic");
  Run(0.6f);
  Tap("CardBack8");
  const auto& achieved = Services::GetService<achievements::LocalPlatform>();
  // Read before and after equipping, to show that leaving the default back is what earns the
  // achievement, not owning another one.
  EXPECT_EQ(achieved.BestOf(kit::Achievement::NewDeckWhodis), 0);
  Tap("EquipButton");
  EXPECT_EQ(achieved.BestOf(kit::Achievement::NewDeckWhodis), 100);
  EXPECT_EQ(Backs().EquippedCardBack(), ItemType::CardBack8);
  EXPECT_TRUE(shelves->ViewOf(ItemType::CardBack8)->Owner().Find("Tick")->IsActive());
  EXPECT_FALSE(shelves->ViewOf(ItemType::CardBack1)->Owner().Find("Tick")->IsActive());

  Tap("CardBackPopup/CloseButton");
  Tap("CollectionsPopup/CloseButton");
  // The visit to the shelves has used up the news, and a newly won back brings it again.
  EXPECT_FALSE(ShowsNews());
  Win({ItemType::CardBack7, 1});
  WaitForPopup<CardBackUnlockedPopup>();
  EXPECT_TRUE(ShowsNews());
}

// Makes two visits: the first only opens and closes, the second switches tabs twice.
TEST_F(CardBacks, TheShelvesReportWhatIsNewAndOneScrollAVisit) {
  constexpr int32_t guiShown = 10020191;
  constexpr int32_t guiInteraction = 10020201;
  const auto onTheShelves = [](int32_t schema, size_t parameter) {
    std::vector<std::string> values;
    for (const base::JsonValue& event : app::TrackedEvents(schema)) {
      // Keeps the events whose field 1 has this value, and collects the one field that the caller
      // asks for.
      if (event[1].AsInteger() == 54028) values.push_back(event[parameter].ToString());
    }
    return values;
  };
  StartWith({});
  OpenTheShelves();
  Run(1);
  Tap("CardBackPopup/CloseButton");
  Tap("CardBacksTile");
  Tap("Seasonal");
  Run(1);
  Tap("Classic");
  Run(1);
  // The first visit reports two new backs. Having been seen, they are no longer new on the second,
  // which reports none.
  EXPECT_THAT(onTheShelves(guiShown, 4), ElementsAre(testing::HasSubstr("2"), testing::HasSubstr("0")));
  // The close button, a tab, the scroll, and a tab.
  EXPECT_THAT(onTheShelves(guiInteraction, 2), ElementsAre("2", "54025", "54011", "54025"));
}

// Closing the carousel must bring the collections popup back, or the next tap would find no close
// button. Playing a level afterwards shows that nothing still blocks the home screen.
TEST_F(CardBacks, TheCollectionsLeadToThePostcardsAndComeBackAfterThem) {
  StartWith({});
  Tap("CollectionsButton/Dish");
  Tap("PostcardsTile");
  Tap("AreaCarousel/CloseButton");
  Tap("CollectionsPopup/CloseButton");
  WaitForNoPopup();
  PlayTheNextLevel();
}

// The player owns nothing here, so the padlock would show if the back were taken for the player's
// own.
TEST_F(CardBacks, AnotherPlayersBackIsShownWithoutLockOrButton) {
  StartWith({});
  const auto popup = CardBackInfoPopup::Open(ItemType::CardBack7, false);
  WaitToSee("Royal Velvet");
  EXPECT_FALSE(popup->Owner().Find("Padlock")->IsActive());
  EXPECT_FALSE(popup->Owner().Find("EquipButton")->IsActive());
}

// CardBack7 comes in eight parts and shows "0 of 8 parts" even before the first. CardBack8 must
// show no such line.
TEST_F(CardBacks, OneThatIsOnlyGivenWholeCountsNoParts) {
  StartWith({});
  const auto countsParts = [](ItemType cardBack) {
    const auto popup = CardBackInfoPopup::Open(cardBack, true);
    Run(1);
    const bool sees = Sees("0 of 8 parts");
    popup->Close();
    // Waits for the popup to go, so that its text can't be mistaken for that of the next one.
    WaitForNoPopup();
    return sees;
  };
  EXPECT_TRUE(countsParts(ItemType::CardBack7));
  EXPECT_FALSE(countsParts(ItemType::CardBack8));
}

// Gives each of a thousand fresh players all the postcard rewards, in the order of the settings.
TEST_F(CardBacks, WhoeverFinishesAllPostcardsOwnsEveryBackThatComesFromThem) {
  StartWith({});
  for (int player = 0; player < 1000; ++player) {
    MockCardBackService backs;
    backs.settings = Settings::CardBackSettings();
    const CardBackResolver resolver(backs);
    economy::InventoryItemReplacements replacements;
    for (const economy::PostcardRewardSetting& postcard : Settings::Economy().postcardRewardSettings) {
      for (const economy::SingleReward& reward : postcard.rewards) {
        for (const auto& item : resolver.Resolve(economy::ToItem(reward), replacements)) {
          // The resolver works on this same mock, so the parts are added at once for the later
          // rewards to build on.
          backs.parts[backs.CardBackFromPart(item.Type)] += static_cast<uint32_t>(item.Amount);
        }
      }
    }
    for (const CardBackSetting& back : backs.settings.cardBacksSettings) {
      // Backs that come from elsewhere carry another hint and may stay unfinished.
      if (back.locHint != "Meta.CardBacks.Hint.Postcards") continue;
      ASSERT_TRUE(backs.HasAllParts(back.Id)) << base::TextOf(back.Id);
    }
  }
}

// Starts below the level of the card backs, where the tile can't be pressed and the badge stays
// off. Winning one level opens them and starts the lesson.
TEST_F(CardBacks, TheyAreLockedUntilTheirLessonLeadsToTheSecondBack) {
  StartAtHome(9, {.features = {"card_backs"}, .lessons = {"CardBackMetaButtonTutorial"}});
  EXPECT_FALSE(ShowsNews());
  Tap("CollectionsButton/Dish");
  EXPECT_FALSE(WaitForPopup<CollectionsPopup>()->ButtonOf(CollectionKind::CardBacks)->IsInteractable());
  Tap("CollectionsPopup/CloseButton");

  const tutorials::HintLog log;
  PlayTheNextLevel();
  PlayToTheWin();
  CollectTheRewards();
  // Follows one hint after another, and ends only when none is left to follow and the popup of a
  // back is open.
  Await("the lesson to lead to a back", [this] { return !FollowAHint() && SeesPopup<CardBackInfoPopup>(); });
  EXPECT_EQ(log.texts, tutorials::TextsOf({"Tutorials.Meta.CardBacks.Text1", "Tutorials.Meta.CardBacks",
                                           "Tutorials.Meta.CardBacks.Text2"}));
  // No back was given at the start, so the second one must be the player's own by now.
  Tap("EquipButton");
  EXPECT_EQ(Backs().EquippedCardBack(), ItemType::CardBack2);
}

}  // namespace
}  // namespace card_backs
