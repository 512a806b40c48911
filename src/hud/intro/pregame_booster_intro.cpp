// The boosters that a level is started with show themselves one by one, and drop their cards into the stock.

#include <algorithm>
#include <array>

#include "board/mat/mat_controller.h"
#include "board/piles/discard_pile_controller.h"
#include "board/piles/stock_pile_controller.h"
#include "contracts/audio/audio_event_id.h"
#include "contracts/tutorials/tutorial_service.h"
#include "engine/animation/timeline.h"
#include "engine/core/registry.h"
#include "engine/drawing/renderer.h"
#include "engine/drawing/sprite.h"
#include "engine/templates/template.h"
#include "hud/intro/on_fire_bag.h"
#include "rules/simulator/duvedodoz_simulator.h"
#include "ui/animation/cuedeck_extensions.h"

namespace hud {

using namespace board;
using namespace engine;
using namespace rules;
using base::Routine;

// The show of one booster. At the first marker of its timeline it leaves for the stock.
// Fields: cardParent (where the real card takes over), sound.
class PregameBoosterIntroController final : public Component {
 public:
  static void Describe(base::Describing<PregameBoosterIntroController>& type);

  Ref<Timeline> timeline;
  Ref<Transform> cardParent;
  audio::SoundEventReference sound;

 private:
  void OnCheck(Problems& problems) const override {
    if (!timeline) return;
    ui::CheckCompletes(*timeline, problems);
    ui::CheckMarkerCount(*timeline, 1, problems);
  }
};

DESCRIBE(PregameBoosterIntroController) {
  type.FIELD(timeline).FIELD(cardParent).FIELD(sound);
}
COMPONENT(PregameBoosterIntroController);

// Gives the cards of a show the back that the player has chosen. Field: cardBacks.
class PregameBoosterCardBackController final : public Component {
 public:
  static void Describe(base::Describing<PregameBoosterCardBackController>& type);

 private:
  void OnEnabled() override {
    const auto* provider = Services::TryGetService<ICardBackProvider>();
    if (!provider) return;
    for (const Ref<SpriteRenderer>& back : cardBacks) back->SetSprite(provider->EquippedCardBack());
  }

  std::vector<Ref<SpriteRenderer>> cardBacks;
};

DESCRIBE(PregameBoosterCardBackController) {
  type.FIELD(cardBacks);
}
COMPONENT(PregameBoosterCardBackController);

// Runs the shows, and then the on-fire bag. The game's events wait until all cards are in the stock.
// Fields: container, colorbomb, plus2, ufo (the shows' templates), rozazBag.
class PregameBoosterModuleController final : public ModuleController {
 public:
  static void Describe(base::Describing<PregameBoosterModuleController>& type);

  void OnInitialized() override;

 private:
  struct Arrival {
    Ref<CardController> card;
    CardType type{};
    Vec3 target{};
  };
  using Arrivals = std::vector<Arrival>;

  void OnCardsAdded(const CardsAddedToStockPileEvent& event);
  Arrivals ArrivalsOf(const Cards& cards) const;
  std::vector<Arrivals> GroupByBooster(const Arrivals& arrivals) const;
  Routine PlayIntro(std::vector<Arrivals> boosters);
  Routine PlayBooster(Arrivals booster, float delay, float x);
  Routine PlayBag();
  void Finish();

  Ref<SceneObject> container;
  Ref<PregameBoosterIntroController> colorbomb;
  Ref<PregameBoosterIntroController> plus2;
  Ref<PregameBoosterIntroController> ufo;
  Ref<OnFireRozazBagIntroController> rozazBag;

  Arrivals onFireCards;
  std::vector<Tween> onFireFlights;
  base::Subscription hold;
};

DESCRIBE(PregameBoosterModuleController) {
  type.FIELD(container).FIELD(colorbomb).FIELD(plus2).FIELD(ufo).FIELD(rozazBag);
}
COMPONENT(PregameBoosterModuleController);

void PregameBoosterModuleController::OnInitialized() {
  Finish();
  Listen<&PregameBoosterModuleController::OnCardsAdded>(this);
}

void PregameBoosterModuleController::OnCardsAdded(const CardsAddedToStockPileEvent& event) {
  const Arrivals chosen = ArrivalsOf(event.CardsWithOrigin(CardRewardOrigin::Boosters));
  const Arrivals earned = ArrivalsOf(event.CardsWithOrigin(CardRewardOrigin::OnFire));
  if (chosen.empty() && earned.empty()) return;
  hold = Mat().Stalling().StartStallingSimulatorEvents();
  const auto skip = [self = Ref(this)] {
    if (self) self->Finish();
  };
  Mat().Stalling().SetStallingEventActions(skip, skip);
  for (const Arrival& arrival : earned) {
    arrival.card->SetMatLocation(CardMatLocation::Nowhere);
    onFireCards.push_back(arrival);
  }
  Start(PlayIntro(GroupByBooster(chosen)));
}

auto PregameBoosterModuleController::ArrivalsOf(const Cards& cards) const -> Arrivals {
  const StockPileController& stock = Mat().StockPile();
  Arrivals arrivals;
  for (const CardPtr& card : cards) {
    const bool isUfo = card->Type() == CardType::UfoCard;
    const Vec3 target = isUfo ? stock.GetTopPositionInStockpile() : stock.GetPositionInStockpile(card);
    arrivals.push_back({Mat().GetCardController(card), card->Type(), target});
  }
  return arrivals;
}

// The cards of a plus-2 come together.
auto PregameBoosterModuleController::GroupByBooster(const Arrivals& arrivals) const -> std::vector<Arrivals> {
  std::vector<Arrivals> boosters;
  for (const CardType type : {CardType::RegularCard, CardType::ColorBombCard, CardType::UfoCard}) {
    const int cardsEach = type == CardType::RegularCard ? Simulator().Settings().GetPlus2Cards() : 1;
    int count = 0;
    for (const Arrival& arrival : arrivals) {
      if (arrival.type != type) continue;
      if (count++ % cardsEach == 0) boosters.emplace_back();
      boosters.back().push_back(arrival);
    }
  }
  return boosters;
}

Routine PregameBoosterModuleController::PlayIntro(std::vector<Arrivals> boosters) {
  static constexpr std::array<float, 3> leftRightMiddle{-8, 8, 0};
  const auto* tutorials = Services::TryGetService<tutorials::ITutorialService>();
  do {
    co_yield base::nextFrame;
  } while (tutorials && tutorials->IsScriptedTutorialRunning());

  const float gap = boosters.size() < 3 ? 0.2f : 1;
  std::vector<RoutineHandle> shows;
  for (size_t index = 0; index < boosters.size(); ++index) {
    const float x = boosters.size() == 1 ? 0 : leftRightMiddle[index % leftRightMiddle.size()];
    shows.push_back(Start(PlayBooster(boosters[index], gap * static_cast<float>(index), x)));
  }
  co_yield engine::UntilEnded(std::move(shows));
  if (!onFireCards.empty()) co_yield PlayBag();
  Finish();
}

Routine PregameBoosterModuleController::PlayBooster(Arrivals booster, float delay, float x) {
  if (delay > 0) co_yield Wait::Seconds(delay);
  const Arrival& first = booster.front();
  const bool isUfo = first.type == CardType::UfoCard;
  const auto show = Instantiate(isUfo ? ufo : first.type == CardType::RegularCard ? plus2 : colorbomb, container);
  show->Place().SetLocalPosition({x, 0, 0});
  show->sound.Trigger();
  show->timeline->Play();

  StockPileController& stock = Mat().StockPile();
  co_yield Wait::Seconds(static_cast<float>(ui::GetMarker(*show->timeline, 0).time));
  stock.AddObjectToShiftToPosition(&show->Owner(), isUfo ? Mat().DiscardPile().GetContainerPosition() : first.target);
  while (show->timeline->IsPlaying()) co_yield base::nextFrame;

  for (const Arrival& arrival : booster) arrival.card->Place().SetPosition(arrival.target);
  first.card->Place().SetPosition(show->cardParent->Position() * Vec3(1, 0, 1));
  if (!isUfo) stock.AddObjectToShiftToPosition(&first.card->Owner(), first.target);
  show->Owner().Destroy();
}

Routine PregameBoosterModuleController::PlayBag() {
  rozazBag->Play();
  for (const Arrival& arrival : onFireCards)
    onFireFlights.push_back(rozazBag->AnimateBooster(arrival.card, arrival.target));
  while (onFireFlights.front().IsPlaying()) co_yield base::nextFrame;
}

// Also when a move cuts the intro short: cards that have not been shown slide into the stock by themselves.
void PregameBoosterModuleController::Finish() {
  StopAll();
  container->DestroyAllChildren();
  rozazBag->Owner().SetActive(false);
  for (const Tween& flight : std::exchange(onFireFlights, {})) flight.Kill(true);
  for (const Arrival& arrival : std::exchange(onFireCards, {})) {
    if (arrival.card) arrival.card->SetMatLocation(CardMatLocation::StockPile);
  }
  hold.Dispose();
}

}  // namespace hud
