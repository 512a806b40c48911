#include "app/testing/sample_counters.h"
#include "app/testing/scripted_player.h"
#include "contracts/hud/destinations.h"
#include "contracts/session/level_session.h"
#include "engine/core/time.h"
#include "engine/testing/gallery.h"
#include "hud/menu/settings_popup.h"
#include "hud/streak/streak_name.h"
#include "levels/data/starting_game_options.h"
#include "scenes/connecting_screen_controller.h"

namespace app {
namespace {

using engine::SceneObject;
using rules::ItemType;

void FreezeAfter(float seconds) {
  engine::TestWorld::Run(seconds);
  engine::Time::SetScale(0);
}

struct IntroWorld : ScriptedPlayer {
  void RunToTheIntro(const levels::StartingGameOptions& options) {
    StartAtHome(71);
    Services::LevelSession().PlayNextLevel(std::make_shared<levels::StartingGameOptions>(options));
    Await("the intro", [] { return IsInLevel() && Rules().HasStarted(); });
  }
};

// Stands behind every button that the settings may have.
struct NamedPlayer : hud::IPlayerNameEditor {
  std::string GetPlayerName() const override { return "Pip"; }
  void EditPlayerName(std::function<void()>) override {}
};

}  // namespace

GALLERY(ScriptedPlayer, level_controls) {
  StartInLevel(31, {.coins = 12'450, .items = {{ItemType::WildCard, 2}}});
  for (int move = 0; move < 4; ++move) PlayAMove();
  Run(1);
}

GALLERY(ScriptedPlayer, level_two_counters) {
  const auto hook = SampleCounters(2);
  StartInLevel(24, {.coins = 12'450});
}

GALLERY(ScriptedPlayer, level_four_counters) {
  const auto hook = SampleCounters(4);
  StartInLevel(31, {.coins = 12'450, .multiplier = 2});
}

GALLERY(ScriptedPlayer, level_menu) {
  StartInLevel(24, {.coins = 12'450});
  Run(1);
  Tap("Menu/More");
}

GALLERY(ScriptedPlayer, level_menu_without_cards) {
  StartInLevel(31, {.coins = 12'450, .multiplier = 2});
  while (!Rules().StockPile().IsEmpty()) Draw();
  PlayOn();
  Run(1);
}

GALLERY(ScriptedPlayer, level_streak) {
  StartInLevel(31);
  const auto cheers = SceneObject::FindFirst<hud::CoreUIStreakNameController>();
  isInAHurry = true;
  while (!cheers->IsPresentationActive()) {
    if (!PlayAMove()) BuyMoreCards();
  }
  FreezeAfter(0.5f);
}

GALLERY(ScriptedPlayer, level_lollipop) {
  StartInLevel(31);
  Run(1);
  PlayALollipop();
  TapCard(Rules().Tableau().GetCardsOnTop().front());
  FreezeAfter(0.62f);
}

GALLERY(IntroWorld, level_booster_intro) {
  levels::StartingGameOptions options;
  options.Boosters = {ItemType::Plus2PreGameBooster, ItemType::ColorBombPreGameBooster};
  RunToTheIntro(options);
  FreezeAfter(0.8f);
}

GALLERY(IntroWorld, level_on_fire_bag) {
  levels::StartingGameOptions options;
  options.OnFireBoosters = {ItemType::WildCard, ItemType::Plus2PreGameBooster};
  options.OnFireStage = 4;
  RunToTheIntro(options);
  FreezeAfter(1.8f);
}

GALLERY(ScriptedPlayer, settings) {
  StartInLevel(24);
  ChooseFromTheMenu("Settings");
}

GALLERY(ScriptedPlayer, settings_in_full) {
  StartAtHome(24);
  auto& context = dynamic_cast<framework::GameContext&>(framework::GlobalContext::Get());
  context.Add<hud::IPlayerNameEditor, NamedPlayer>();
  hud::SettingsPopup::Open();
  Tap("ForwardButton");
}

GALLERY(ScriptedPlayer, connecting_screen) {
  StartAtHome(24);
  scenes::ConnectingScreenController::Instance()->PlayTransitionAndWaitUntilAllowedToHide();
  Run(1);
}

}  // namespace app
