/*
 * Makes up a fixed world of people and teams from seeded random numbers, so nothing of it has to
 * be stored. Both lists are built once, when first asked for, and then shared. People get rising
 * ids without gaps, which lets FindPerson use an id as an index and lets the teams name their
 * members by id alone. The order of the random draws is part of the result: one more draw in the
 * middle changes what follows from the same generator.
 */
#include "stand_ins/server/population.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>

#include "base/random.h"
#include "stand_ins/sdk/machine_locale.h"

namespace stand_ins {
namespace {

// Each generator here is seeded from this number, so another value changes names, levels, crowns
// and team sizes together.
constexpr int64_t worldSeed = 20260105;
// No account is given an id as low as these.
constexpr int64_t firstId = 500'001;
// There are 115 first names in eight forms, which makes exactly 920. More people need more first
// names, or the assertion below fails.
constexpr int32_t headCount = 920;

constexpr int32_t lowestLevelIndex = 22;
constexpr int32_t levelCount = 120;
constexpr int32_t avatarCount = 16;
constexpr int64_t firstCardBack = 110037;
constexpr int32_t cardBackCount = 12;
constexpr int32_t hour = 3600;
constexpr int32_t day = 24 * hour;

struct Motto {
  std::string_view english;
  std::string_view german;
};

// clang-format off
constexpr std::array firstNames{
    "Ada", "Aiko", "Alba", "Amir", "Anders", "Anouk", "Arjun", "Astrid", "Bea", "Benny", "Bianca", "Birte", "Bruno",
    "Carla", "Cedric", "Chiara", "Clem", "Cora", "Dario", "Delia", "Dina", "Dot", "Edda", "Eli", "Elsa", "Emeka", "Enzo",
    "Esme", "Farah", "Felix", "Finn", "Flora", "Freya", "Gil", "Greta", "Gus", "Hana", "Hattie", "Hugo", "Ida", "Imani",
    "Ines", "Ivo", "Jade", "Jonas", "Josie", "Jun", "Kai", "Kasia", "Kemal", "Kit", "Lars", "Leila", "Leo", "Lina",
    "Lotte", "Lucia", "Mabel", "Malik", "Marta", "Mateo", "Maya", "Mei", "Milo", "Mira", "Nadia", "Nell", "Nico", "Nils",
    "Noor", "Olga", "Omar", "Oona", "Otto", "Paloma", "Pia", "Piet", "Priya", "Quinn", "Rafa", "Ravi", "Remy", "Rita",
    "Rosa", "Ruben", "Sami", "Sana", "Selma", "Silas", "Sofia", "Sven", "Tam", "Tess", "Theo", "Tilda", "Timo", "Tom",
    "Uma", "Ursel", "Vera", "Vic", "Vito", "Wanda", "Wes", "Willa", "Xenia", "Yara", "Yusuf", "Yves", "Zara", "Zeno",
    "Zoe", "Bodil", "Ciro", "Dunja"};
constexpr std::array flavours{
    "Toffee", "Minty", "Cocoa", "Honey", "Lemon", "Berry", "Fudge", "Lucky", "Sunny", "Jolly", "Ginger", "Maple"};

constexpr std::array teamNames{
    "Cupcake Crew", "Lolly League", "Cherry Tops", "Doughnut Gang", "Double Scoop", "Pretzel Pals", "Sugar Stars",
    "Berry Bunch", "Bonbon Club", "Tea at Four", "Rainbow Drops", "Moon Munchers", "Busy Bees", "Cocoa Corner",
    "Royal Icing", "Sweethearts", "Muffin Tops", "Swirl Squad", "Cherry Pickers", "The Sprinkles", "Brain Freeze",
    "Salt and Sugar", "Star Bakers", "Jam Session", "Toffee Twist", "Second Cup", "Jelly Beans", "Night Owls",
    "Honey Pot", "Truffle Shuffle", "Crown Jewels", "Full Hearts", "Tiny Bites"};
constexpr std::array mottos{
    Motto{"We play every day and always help. New faces are welcome!",
          "Wir spielen jeden Tag und helfen immer. Neue sind willkommen!"},
    Motto{"No rules, no rush. Bring your own biscuits.",
          "Keine Regeln, keine Eile. Bring deine eigenen Kekse mit."},
    Motto{"One more level, then bed. Honestly.",
          "Noch ein Level, dann ins Bett. Ehrlich."},
    Motto{"Ask for coins whenever you need them. That's what we're for.",
          "Bitte um Münzen, wann immer du sie brauchst. Dafür sind wir da."},
    Motto{"Early birds with a sweet tooth.",
          "Wir stehen früh auf und naschen gern."},
    Motto{"Friendly, chatty and a little bit competitive.",
          "Nett, gesprächig und ein kleines bisschen ehrgeizig."},
    Motto{"From all over the world, so somebody is always awake.",
          "Aus aller Welt, also ist immer jemand wach."},
    Motto{"We never leave a card on the table.",
          "Bei uns bleibt keine Karte auf dem Tisch."}};
// clang-format on

constexpr int32_t teamIconCount = 16;
// The first 30 teams draw their size. The last three have theirs fixed, which gives full teams of
// 30 and a tiny one of 3.
constexpr size_t ordinaryTeams = 30;
// Of the teams after those.
constexpr std::array unusualSizes{30, 30, 3};
static_assert(teamNames.size() == ordinaryTeams + unusualSizes.size());
static_assert(firstNames.size() * 8 >= headCount);

// Each first name comes in eight forms.
std::string NameOf(size_t number, base::Random& random) {
  const char* name = firstNames[number % firstNames.size()];
  // Number 117 is first name 2, Alba, in form 1, as 117 = 1 * 115 + 2. Since number and form
  // together are unique, names stay unique as long as the forms can't produce the same text.
  const auto form = static_cast<int32_t>(number / firstNames.size());
  if (form == 0) return name;
  if (form <= 3) return fmt::format("{} {}.", name, static_cast<char>('A' + (form - 1) * 8 + random.Next(8)));
  // The twelve flavours are shared out in the same way, four to a form: form 4 draws from Toffee
  // to Honey, form 6 from Sunny to Maple.
  if (form <= 6) return fmt::format("{} {}", flavours[static_cast<size_t>((form - 4) * 4 + random.Next(4))], name);
  return fmt::format("{}{}", name, random.Next(10, 100));
}

// The first two are everybody's, and the others come with the levels.
std::vector<int64_t> CardBacksAt(int32_t levelIndex, base::Random& random) {
  std::vector<int64_t> owned{firstCardBack, firstCardBack + 1};
  for (int32_t back = 2; back < cardBackCount; ++back) {
    // The chance is the level index divided by 25 times the number of the card back. At index 22,
    // back 2 has 22 chances in 50; at index 120, backs 2 to 4 are certain, as their draws stay
    // below 100.
    if (random.Next(back * 25) < levelIndex) owned.push_back(firstCardBack + back);
  }
  return owned;
}

// The figures build on each other so that they can't clash: the current crowns don't exceed the
// most at once, the total is above that, and the present rank is no better than the best one.
// Whoever has a best rank of 1 to 3 also won last time.
Crowns MakeCrowns(base::Random& random) {
  Crowns crowns;
  crowns.mostAtOnce = random.Next(4, 40);
  crowns.current = random.Next(1, crowns.mostAtOnce + 1);
  crowns.total = crowns.mostAtOnce + random.Next(10, 240);
  crowns.bestRank = random.Next(1, 9);
  crowns.rank = crowns.bestRank + random.Next(12);
  crowns.wonLastTime = crowns.bestRank <= 3;
  return crowns;
}

Person MakePerson(int64_t coreUserId, size_t nameNumber) {
  // The seed comes from the id, so a person's draws don't depend on how many others were made
  // before.
  base::Random random(SeedOf(worldSeed, coreUserId));
  Person person{.coreUserId = coreUserId, .name = NameOf(nameNumber, random)};
  // Draws beyond 120 are cut to 120, which makes the finished game more common than a single level
  // below it. Only these people get crowns further down.
  person.levelIndex = std::min(random.Next(lowestLevelIndex, levelCount + 15), levelCount);
  person.avatarId = random.Next(avatarCount);
  person.cardBacks = CardBacksAt(person.levelIndex, random);
  // This has to follow the card backs, as it picks one that the person owns. The list is never
  // empty, since two are given to everybody.
  person.selectedCardBack = person.cardBacks[static_cast<size_t>(random.Next(std::ssize(person.cardBacks)))];
  const bool playsDaily = random.Next(5) > 0;
  // Four in five were last seen within 20 hours, the others between one and 20 days ago.
  person.idleSeconds = playsDaily ? random.Next(60, 20 * hour) : random.Next(day, 20 * day);
  if (person.levelIndex == levelCount) person.crowns = MakeCrowns(random);
  return person;
}

std::vector<Person> MakePopulation() {
  std::vector<size_t> nameNumbers;
  while (nameNumbers.size() < headCount) nameNumbers.push_back(nameNumbers.size());
  base::Random random(SeedOf(worldSeed, 0));
  // Each number occurs once, and shuffling only changes who gets it. Without it the lowest ids,
  // and so the first teams, would have the plain first names in alphabetical order.
  base::ShuffleForward(nameNumbers, random);

  std::vector<Person> people;
  // The size before the push gives the next id: 500001 for the first person, 500002 for the
  // second. FindPerson relies on this.
  for (const size_t nameNumber : nameNumbers) people.push_back(MakePerson(firstId + std::ssize(people), nameNumber));
  return people;
}

std::vector<MadeUpTeam> MakeTeams() {
  base::Random random(SeedOf(worldSeed, 1));
  std::vector<MadeUpTeam> teams;
  // It runs on across the teams, so each takes the ids after those of the last and nobody is in
  // two of them.
  int64_t nextMember = firstId;
  for (size_t index = 0; index < teamNames.size(); ++index) {
    const std::string description(mottos[index % mottos.size()].english);
    // Eight mottos and 16 icons serve 33 teams, so both start again from the front when they run
    // out.
    MadeUpTeam team{teamNames[index], description, static_cast<int32_t>(index) % teamIconCount};
    const int32_t size = index < ordinaryTeams ? random.Next(20, 30) : unusualSizes[index - ordinaryTeams];
    while (std::ssize(team.members) < size) team.members.push_back(nextMember++);
    teams.push_back(std::move(team));
  }
  return teams;
}

}  // namespace

const std::vector<Person>& Population() {
  // Made at the first call and kept until the program ends, so references and the pointers of
  // FindPerson stay valid.
  static const std::vector<Person> people = MakePopulation();
  return people;
}

const Person* FindPerson(int64_t coreUserId) {
  // Checked before the subtraction, as an id outside the range would give an index outside the
  // list.
  if (coreUserId < firstId || coreUserId >= firstId + headCount) return nullptr;
  return &Population()[static_cast<size_t>(coreUserId - firstId)];
}

const std::vector<MadeUpTeam>& MadeUpTeams() {
  static const std::vector<MadeUpTeam> teams = MakeTeams();
  return teams;
}

std::string InThePlayersLanguage(const std::string& description) {
  // The whole English text has to match. A description that a player has changed by one letter is
  // found nowhere and comes back as it is.
  const auto motto = std::ranges::find(mottos, description, &Motto::english);
  const bool isGerman = LocaleOfTheMachine().starts_with("de");
  return isGerman && motto != mottos.end() ? std::string(motto->german) : description;
}

int32_t SeedOf(int64_t first, int64_t second) {
  uint64_t mixed = static_cast<uint64_t>(first) * 0x9e3779b97f4a7c15u + static_cast<uint64_t>(second);
  mixed = (mixed ^ (mixed >> 30)) * 0xbf58476d1ce4e5b9u;
  mixed = (mixed ^ (mixed >> 27)) * 0x94d049bb133111ebu;
  // Dropping 33 of 64 bits leaves 31, so the seed fits into an int32_t and is never negative. The
  // arithmetic above is unsigned because it is meant to wrap.
  return static_cast<int32_t>(mixed >> 33);
}

}  // namespace stand_ins
