/*
 * Plays the crown cards through the running game: finding, winning and opening packs, claiming
 * rewards, and what survives quitting, a kill or a record from the server. Tests start at home at
 * a level and date of their choice, act by taps or through the service, and compare collected
 * cards, duplicates and coins before and after. Draws are pinned by settings where exact cards
 * matter; elsewhere the expectations hold for whatever is drawn. Money is checked by one rule:
 * each duplicate pays once.
 */
#include <gmock/gmock.h>

#include "app/testing/regular_player.h"
#include "app/testing/tracked_events.h"
#include "contracts/tutorials/tutorial_service.h"
#include "economy/inventory/transaction_contexts.h"
#include "economy/settings/economy_settings.h"
#include "engine/canvas/ui_transform.h"
#include "engine/testing/finger.h"
#include "features/crown_cards/albums/albums_popup.h"
#include "features/crown_cards/collections_service.h"
#include "features/crown_cards/crown_card_view.h"
#include "features/crown_cards/opening/pack_opening.h"
#include "features/shop/purchased_products.h"
#include "kit/home/home_screen.h"
#include "player_data/api/all_player_data_dto.h"
#include "player_data/sync/server_sections.h"
#include "rewards/popup/claim_and_show.h"
#include "tutorials/testing/hint_log.h"

namespace crown_cards {
namespace {

using engine::SceneObject;
using rules::ItemType;
using testing::ElementsAre;

const base::DateTime duringTheFair = base::DateTime::Utc(2026, 1, 28, 12);
// Three packs of three cards each, hence the 9 cards that the tests expect.
const rules::InventoryItem threePacks{ItemType::CollectionsCardPack3Stars, 3};

class CrownCards : public app::RegularPlayer {
 protected:
  static CollectionsService& Albums() { return Services::CollectionsService(); }
  static int32_t Collected() { return Albums().GetTotalCardsCollectedCount(); }
  // All cards ever collected less the different ones: 9 collected with 7 different make 2
  // duplicates.
  static int32_t Duplicates() { return Collected() - Albums().GetCardsCount(); }

  void StartAt(int32_t level, base::DateTime date = base::DateTime::Utc(2026, 1, 7, 12)) {
    StartAtHome(level, {.features = {"crown_cards", "shop"}, .date = date});
  }
  // Instead of leaving it to chance.
  static void FixThePacksOfTheFirstLevels() {
    // A card is written as set times 100 plus place, both from one. The entry for level 28
    // therefore gives set 0 with positions 0, 1 and 5, which the first test reads back as
    // id_01_00, id_01_01 and id_01_05.
    Settings::Economy().collectionsSettings.cardCollectionPositions = {
        {28, {101, 102, 106}}, {29, {103, 101}}, {30, {102, 103}}, {31, {104, 101}}};
  }
  static void Win(const rules::InventoryItem& item) {
    rewards::ClaimAndShow(economy::GameFeature::GameRewards, {.Rewards = {item}},
                          economy::TransactionContext::CreateCheatsContext(), economy::noMark, {.autoClaim = true});
  }
  static void OpenTheAlbums() {
    Tap("CollectionsButton/Dish");
    Tap("AlbumsTile");
    WaitForPopup<AlbumsPopup>();
  }
  static void TapAnywhere() { engine::Finger::Tap(engine::Vec2(300, 200)); }
  static void TapTheRewardsAway() {
    WaitForPopup<rewards::RewardsPopup>();
    // Taps again at each check until the popup has gone, since one tap may not be enough.
    Await("the rewards to go", [] {
      TapAnywhere();
      return !SeesPopup<rewards::RewardsPopup>();
    });
  }
  void FollowHintsUntil(const std::function<bool()>& condition) {
    // The condition is asked only when there was no hint to follow, so the wait cannot end while a
    // hint is still being answered.
    Await("the lesson to get on", [&] { return !FollowAHint() && condition(); });
  }
  static size_t CardsOnScreen() { return SceneObject::FindAll<CollectionsDaradEvez>().size(); }
  // Raises the total through duplicates, so the number of different cards stays as it was. Does
  // nothing if the total is already reached.
  static void CollectUpTo(int32_t total) {
    while (Collected() < total) Albums().AddDuplicatedCard();
  }
};

TEST_F(CrownCards, TheFirstPackIsAnnouncedFoundWonAndThenLiesInTheAlbum) {
  StartAtHome(28, {.features = {"crown_cards"}, .lessons = {"CoreCollectionsTutorial", "MetaCollectionsTutorial"}});
  FixThePacksOfTheFirstLevels();
  const tutorials::HintLog log;
  OpenThePlayPopup();
  WaitToSee("Win to open a rare pack!");
  Tap("StartButton");
  // The moves after the deal stop at the first hint, or when none can be played, so that the hint
  // is met during the level and PlayToTheWin does the rest.
  WaitForTheDeal();
  while (!SeesAHint() && PlayAMove()) Run(2);
  PlayToTheWin();
  Tap("CollectButton");
  Await("the opening", [] { return CardsOnScreen() == 3; });
  FollowHintsUntil(SeesPopup<AlbumsPopup>);
  // The log keeps the order, so this also proves that the hint in the level came before the two at
  // home.
  EXPECT_EQ(log.texts, tutorials::TextsOf(
                           {"Tutorials.Gameplay.DaradEvezs", "Tutorials.Meta.DaradEvezs", "Tutorials.Meta.Albums"}));
  EXPECT_EQ(app::TrackedGenericEvents("collection", "pack_collected_during_level").size(), 1u);
  const auto opened = app::TrackedGenericEvents("collection", "pack_opened").at(0);
  // Skips what comes before the rarity. The seven values are rarity, cards, new ones, duplicates,
  // points before, points after and whether a won level gave the pack.
  EXPECT_THAT(std::vector(opened.begin() + 5, opened.begin() + 12),
              ElementsAre("2", "[id_01_00,id_01_01,id_01_05]", "3", "0", "0", "3", "True"));

  Tap("Set1/SlotActive");
  EXPECT_EQ(CardsOnScreen(), 3u);
  EXPECT_EQ(std::ranges::count(TextsOnScreen(), "New"), 3);
  // Cards are named from one, so Card3 is position 2, which the pinned pack leaves out.
  EXPECT_FALSE(CanTap("Card3/SlotActive")) << "It is missing";
  const auto card = SceneObject::FindNamed("Card2")->Find("SlotActive");
  Run(0.5f);
  // Measured after half a second, once the album has come to rest, to compare the zoomed card
  // with.
  const engine::Rect resting = engine::UiTransform::Of(*card).ScreenBox();
  Tap("Card2/SlotActive");
  Run(2);
  EXPECT_GT(engine::UiTransform::Of(*card).ScreenBox().Size().y, 1.8f * resting.Size().y);
  EXPECT_FALSE(CanTap("BackButton"));
  TapAnywhere();
  Run(0.5f);
  EXPECT_NEAR(glm::distance(engine::UiTransform::Of(*card).ScreenBox().Center(), resting.Center()), 0, 0.5f);
  // Only the card that was looked at loses its mark; leaving the album clears the other two.
  EXPECT_EQ(std::ranges::count(TextsOnScreen(), "New"), 2);
  Tap("BackButton");
  EXPECT_FALSE(Albums().HasAnyNotification());
}

TEST_F(CrownCards, QuittingCostsTheNextLevelItsPackExceptAtTheFirst) {
  StartAt(28);
  FixThePacksOfTheFirstLevels();
  // Gives up the running level, starts again and tells whether that attempt has a pack.
  const auto hasAPackAfterQuitting = [this] {
    GiveUp();
    WaitUntilHomeIsFree();
    PlayTheNextLevel();
    return Albums().IsAPackOffered();
  };
  PlayTheNextLevel();
  // Level 28 keeps its pack after quitting, being the first with one.
  EXPECT_TRUE(hasAPackAfterQuitting());
  PlayToTheWin();
  CollectTheRewards();
  WaitUntilHomeIsFree();

  PlayTheNextLevel();
  EXPECT_TRUE(Albums().IsAPackOffered());
  EXPECT_FALSE(hasAPackAfterQuitting());
  // The attempt given up here had no pack, so it costs nothing and the next one has a pack again.
  EXPECT_TRUE(hasAPackAfterQuitting());
  // Only the three cards of the level that was won have been counted; packs of abandoned levels
  // add none.
  EXPECT_EQ(Collected(), 3);
}

TEST_F(CrownCards, AfterTheFirstAboutAQuarterOfTheLevelsHoldAPack) {
  StartAt(34);
  const auto record = Services::PlayerData().GetPersistedData<CollectionsUserData>();
  int held = 0;
  for (int draw = 0; draw < 400; ++draw) {
    // Goes through the levels 34 to 60 again and again, so the share is not that of a single
    // level.
    if (Albums().CanOfferPack(34 + draw % 27, rules::LevelType::Regular)) ++held;
    // An offer stays until it is used, so it is taken back after each draw; otherwise the next
    // call would meet the old pack instead of drawing.
    record.Modify([](CollectionsUserData& data) {
      data.isAPackOffered = false;
      data.pack.Clear();
    });
  }
  // A quarter of 400 is 100. The margin of 40 is more than four times the spread of about 9 that
  // chance gives, so the test hardly ever fails by bad luck.
  EXPECT_NEAR(held, 100, 40);
}

TEST_F(CrownCards, AnOfferedPackStaysOverARestartAndABonusLevelHasNone) {
  StartAt(60);
  WinTheNextLevel();
  Settings::Economy().collectionsSettings.packAppearanceInLevelPercentage = 100;
  // The bonus level is asked about first, because the regular call leaves a pack on offer.
  EXPECT_FALSE(Albums().CanOfferPack(61, rules::LevelType::Bonus));
  EXPECT_TRUE(Albums().CanOfferPack(61, rules::LevelType::Regular));

  WinTheNextLevel();
  Settings::Economy().collectionsSettings.packAppearanceInLevelPercentage = 100;
  EXPECT_TRUE(Albums().CanOfferPack(62, rules::LevelType::Regular));
  // CanOfferPack has already stored the offer, so it must be there after the restart without a
  // second draw.
  RestartInPlace();
  WaitForHome();
  EXPECT_TRUE(Albums().IsAPackOffered());
}

TEST_F(CrownCards, PacksAreOpenedAtHomeAndEachDuplicatePaysOnce) {
  StartAt(30);
  const int32_t collected = Collected();
  const int64_t coins = Coins();
  std::vector<size_t> shown;
  // Each opening adds an entry, and the wait below raises the last one to the most cards seen at
  // once. Three entries of 3 mean three separate openings with all their cards.
  const auto listening = Services::EventBus().Listen<StartCollectionPackAnimation>([&] { shown.push_back(0); });
  Win(threePacks);
  Await(
      "the openings to end",
      [&] {
        if (!shown.empty()) shown.back() = std::max(shown.back(), CardsOnScreen());
        return !ui::PopupManager::Instance().HasActivePopups();
      },
      60);
  EXPECT_THAT(shown, ElementsAre(3, 3, 3));
  EXPECT_EQ(Collected(), collected + 9);
  // Makes sure the draw held a duplicate; without one the check of the coins would prove nothing.
  EXPECT_GE(Duplicates(), 1);
  ExpectTheBooksToBeRight();
  // Quitting and coming back gives a second payment the chance to show up before the coins are
  // compared.
  TakeABreak(Break::Quit);
  EXPECT_EQ(Coins(), coins + Duplicates() * CoinsFor(30));
}

TEST_F(CrownCards, PacksBoughtInALevelPayTheirDuplicatesWithoutAnOpening) {
  StartAt(30);
  PlayTheNextLevel();
  const int32_t collected = Collected();
  const int64_t coins = Coins();
  shop::GiveFreeProduct("CrownPacks", {threePacks}, economy::noMark);
  Run(3);
  // During a level the cards are added without an opening, so no popup may interrupt play.
  EXPECT_FALSE(ui::PopupManager::Instance().HasActivePopups());
  EXPECT_EQ(Collected(), collected + 9);
  EXPECT_EQ(Coins(), coins + Duplicates() * CoinsFor(30));
  // Zero means that no duplicate is left waiting, so coming home later cannot pay it again.
  EXPECT_EQ(Albums().GrantPendingDuplicateRewards(), 0);
}

TEST_F(CrownCards, TheFairBringsANewCardAtOnceAndStaysOnlyWithOne) {
  StartAtHome(30, {.features = {"crown_cards"}, .lessons = {"MetaSpecialCollectionsTutorial"}, .date = duringTheFair});
  // The division drops the part of an hour, so anything from 107 to just under 108 hours passes.
  // The five days used below are 120 hours and thus lead past the end.
  EXPECT_EQ(Albums().GetRemainingTime(2).ticks / base::TimeSpan::FromHours(1).ticks, 107);
  const tutorials::HintLog log;
  FollowHintsUntil([] { return Services::Tutorials().HasFinishedTutorial("MetaSpecialCollectionsTutorial"); });
  EXPECT_EQ(log.texts.size(), 4u);
  WaitToSee("Moonlight Fair");
  WaitUntilHomeIsFree();

  PassTime(base::TimeSpan::FromDays(5));
  // Set 2 belongs to the fair. The player has no card of it yet, so it disappears when the fair
  // ends.
  EXPECT_FALSE(Albums().IsSetVisible(2));
  // Turns the clock back into the fair, so that this time a card can be won before the end.
  PassTimeUntil(duringTheFair);
  Win({ItemType::CollectionsCardPack3Stars, 1});
  EXPECT_GE(Albums().GetNewItemsCount(2), 1);
  WaitUntilHomeIsFree();

  Quit();
  PassTime(base::TimeSpan::FromDays(5));
  Launch();
  EXPECT_FALSE(Albums().IsSpecialCollectionActive());
  // The fair is over as before, but the card won in it keeps the set visible.
  EXPECT_TRUE(Albums().IsSetVisible(2));
}

TEST_F(CrownCards, AFairThatBeganOnAWrongDateHasNoCountdown) {
  // 364 days, which leads to 27 January 2027. The assertion below makes sure that the fair runs on
  // that day too.
  constexpr int aboutAYear = 13 * 28;
  StartAtHome(30, {.features = {"crown_cards"}, .date = duringTheFair.AddDays(aboutAYear)});
  ASSERT_TRUE(Albums().IsSpecialCollectionActive());
  // With the clock set right again, the recorded start lies almost a year ahead. The time left
  // must then be zero and not a year too long.
  PassTime(base::TimeSpan::FromDays(-aboutAYear));
  EXPECT_EQ(Albums().GetRemainingTime(2), base::TimeSpan::Zero());
}

TEST_F(CrownCards, OneClaimPaysAllThatTheMeterHoldsAndASetPaysOnce) {
  StartAt(30);
  Albums().CompleteUnlockedSets();
  // A total of 45 passes the targets 20 and 40 but not 60, so one claim has two rewards of 400 to
  // pay.
  CollectUpTo(45);
  const int64_t coins = Coins();
  OpenTheAlbums();
  WaitToSee("45/20");
  Tap("AllCardsProgressBar/ClaimButton");
  TapTheRewardsAway();
  WaitToSee("45/60");
  EXPECT_EQ(Coins(), coins + CoinsFor(2 * 400));

  Tap("Set1/ClaimButton");
  // A second claim straight after the tap, before the rewards have been tapped away. The coins
  // below allow for 1500 only once.
  Albums().ClaimRewardForSet(0);
  TapTheRewardsAway();
  WaitToSee("Complete!");
  EXPECT_EQ(Coins(), coins + CoinsFor(2 * 400) + CoinsFor(1500));
  EXPECT_EQ(Albums().GetCollectedTargetCount(), 60);
  WaitUntilHomeIsFree();
  ExpectTheBooksToBeRight();
}

TEST_F(CrownCards, ClaimsArePaidOnceWhereverTheGameIsKilled) {
  StartAt(30);
  Albums().CompleteUnlockedSets();
  CollectUpTo(45);
  const int64_t coins = Coins();
  const auto claimBoth = [] {
    Albums().ClaimRewardForCollectedCards();
    Albums().ClaimRewardForSet(0);
  };
  // The first function is what gets interrupted, the second what must hold afterwards. Here the
  // second claims again, so a claim that was lost is made up for and one that was paid must not
  // pay twice.
  KillAtEveryWrite(claimBoth, [&] {
    claimBoth();
    EXPECT_EQ(Coins(), coins + CoinsFor(2 * 400) + CoinsFor(1500));
  });
}

TEST_F(CrownCards, AnItemsPackLosesNothingWhereverTheGameIsKilled) {
  StartAt(34);
  const int32_t collected = Collected();
  const int64_t coins = Coins();
  KillAtEveryWrite(
      [&] {
        Win({ItemType::CollectionsCardPack2Stars, 1});
        WaitUntilHomeIsFree();
      },
      [&] {
        // Owned is 0 if the kill came before the pack was written and 1 after it. Either is right,
        // as long as the pack's two cards come with it.
        EXPECT_EQ(Collected(), collected + 2 * Owned(ItemType::CollectionsCardPack2Stars));
        EXPECT_EQ(Coins(), coins + Duplicates() * CoinsFor(30));
      });
}

TEST_F(CrownCards, AWonLevelsPackLosesNothingWhereverTheGameIsKilled) {
  StartAt(29);
  FixThePacksOfTheFirstLevels();
  // The pinned pack of level 29 holds this card too, so the pack brings exactly one duplicate.
  Albums().AddCollectionCard(0, 0, 1);
  PlayTheNextLevel();
  PlayToTheWin();
  // The coins are noted only when the level is won and its reward not yet collected, so what
  // follows is the pack and nothing earlier.
  Await("the win popup", [] { return CanTap("CollectButton"); });
  const int64_t coins = Coins();
  KillAtEveryWrite(
      [&] {
        CollectTheRewards();
        WaitUntilHomeIsFree();
      },
      [&] {
        // One card added by hand and two from the pack, whichever write the game was killed at.
        EXPECT_EQ(Collected(), 3);
        EXPECT_EQ(Albums().GetDuplicatesCount(), 1);
        EXPECT_EQ(Coins(), coins + CoinsFor(30));
      });
}

TEST_F(CrownCards, ACardThatComesDuringTheLevelIsADuplicateInItsPack) {
  StartAt(29);
  FixThePacksOfTheFirstLevels();
  PlayTheNextLevel();
  // The front card is new when the level starts; adding it during play makes the mark in the pack
  // outdated.
  const CollectionsCardsData card = Albums().OfferedPack().cardsPack.front();
  ASSERT_TRUE(card.isNew);
  Albums().AddCollectionCard(card.setIndex, card.positionIndex, card.rarity);
  // Noted after the card was added, so the difference at the end counts only what the pack brings.
  const int32_t duplicates = Duplicates();
  PlayToTheWin();
  Await("the win popup", [] { return CanTap("CollectButton"); });
  // By the time of the win the marks have been renewed, and a duplicate lies behind the new cards.
  EXPECT_FALSE(Albums().OfferedPack().cardsPack.back().isNew);
  const int64_t coins = Coins();
  CollectTheRewards();
  WaitUntilHomeIsFree();
  EXPECT_GT(Duplicates(), duplicates);
  EXPECT_EQ(Coins(), coins + (Duplicates() - duplicates) * CoinsFor(30));
}

TEST_F(CrownCards, TheServersRecordReplacesTheDevicesAndIsRepaired) {
  StartAt(30);
  FixThePacksOfTheFirstLevels();
  // Called for its effect: it leaves a pack on offer, which the record then carries.
  Albums().CanOfferPack(30, rules::LevelType::Regular);
  Albums().AddCollectionCard(0, 7, 3);
  const player_data::ServerSection& section = *player_data::ServerSection::Find("CollectionsUserData");
  player_data::AllPlayerDataDto record;
  // Writes the device's state into the record, which the test damages further down and applies
  // again.
  section.send(Services::PlayerData(), record);
  const std::vector<CollectionsCardsData> offered = Albums().OfferedPack().cardsPack;

  section.apply({}, Services::PlayerData());
  // Without a server record, the cards are given again by level. Levels 28 and 29 hold five, and
  // the first card of the set is in both, which leaves 4 different ones.
  EXPECT_EQ(Albums().GetNumberCardsInSet(0), 4) << "Those of the levels behind the player";

  // Damages the record in two ways: the last set is missing and the rarity is out of range. The
  // sets must be restored to three, while cards and offer stay as they were sent.
  record.collectionsUserDataDto->setsData->pop_back();
  record.collectionsUserDataDto->pack->rarity = 99;
  section.apply(record, Services::PlayerData());
  EXPECT_EQ(Albums().GetSetsCount(), 3);
  EXPECT_EQ(Albums().GetCardsData(0).back(), (CollectionsCardsData{0, 7, 3, true}));
  EXPECT_EQ(Albums().OfferedPack().cardsPack, offered);
  // PackPicture takes 99 as 3, so such a pack has a picture to open with.
  kit::HomeScreen::Current()->Run(OpenPacks({Albums().OfferedPack()}, true));
  Await("a pack of an unknown rarity to open", [&] { return CardsOnScreen() == offered.size(); });
}

TEST_F(CrownCards, EveryCardHasItsPictureAndRareOnesMoveTheirLayers) {
  StartAt(70, duringTheFair);
  Albums().CompleteUnlockedSets();
  const auto popup = AlbumsPopup::Open();
  for (int32_t set = 0; set < 3; ++set) {
    popup->ShowCollectionFromSet(set);
    const auto cards = popup->Owner().Below<CollectionsDaradEvez>();
    ASSERT_EQ(cards.size(), 8u);
    for (int32_t position = 0; position < 8; ++position) {
      // Compares the template with the data: a picture has a CHARACTER layer exactly when its card
      // has more than one star.
      EXPECT_EQ(cards[position]->IsCardPsdRare(), Albums().GetCollectionCardRarity(set, position) > 1);
    }
    // The layers are moved in late updates, so their places mean nothing before some time has
    // passed.
    Run(1);
    const auto offsetOf = [&](const char* layer) {
      return std::abs(cards[7]->Owner().Find(layer)->Place().LocalPosition().x);
    };
    EXPECT_GT(offsetOf("Far"), 2);
    // Near comes after Far among the layers and is therefore spread further, whereas CHARACTER
    // keeps its place at the middle.
    EXPECT_GT(offsetOf("Near"), offsetOf("Far"));
    EXPECT_NEAR(offsetOf("CHARACTER"), 0, 0.01f);
  }
}

using LongCollections = CrownCards;

// The alias gives this long run a suite name of its own while it uses the same fixture.
TEST_F(LongCollections, TheRegularPlayerFollowsTheLessonsOpensPacksAndClaims) {
  StartAtHome(28, {.features = {"crown_cards"},
                   .lessons = {"CoreCollectionsTutorial", "MetaCollectionsTutorial", "MetaSpecialCollectionsTutorial"},
                   .date = duringTheFair});
  FixThePacksOfTheFirstLevels();
  // Wins the levels 28 to 33; the message names the level at which the player got stuck.
  for (int level = 28; level <= 33; ++level) ASSERT_NO_THROW(WinTheNextLevel()) << "Level " << level;
  Win({ItemType::CollectionsCardPackJumbo, 3});
  WinTheNextLevel();
  EXPECT_TRUE(Services::Tutorials().HasFinishedTutorial("MetaSpecialCollectionsTutorial"));
  EXPECT_GT(Albums().GetNumberCardsInSet(2), 0);
  // The first target is 20, so a higher one shows that the player claimed the meter at least once.
  EXPECT_GT(Albums().GetCollectedTargetCount(), 20);
  ExpectTheBooksToBeRight();
}

}  // namespace
}  // namespace crown_cards
