/*
 * Chooses, for saves, settings files and server answers of a recorded life, the moment at which
 * damaging them is likely to matter, and makes a case for each damage that changes the text.
 * AllCases builds a Chooser, which reads the copied saves once and then ranks the moments by words
 * shared between names, by what was written that day and by how full things are. The cases point
 * into the life that was given, so that vector must outlive them and stay unchanged.
 */
#include "features/whole_game/testing/damage_cases.h"

#include <set>

#include "engine/platform/files.h"

namespace whole_game {
namespace {

namespace fs = std::filesystem;
using engine::Files;
using Moments = std::vector<Moment>;
using Words = std::set<std::string>;
using Likenesses = std::map<std::string, int64_t>;

// Of "offer_bazaar_settings.json" and "OfferBazaarData" alike: "offer" and "bazaar".
Words WordsOf(std::string_view name) {
  std::string spaced;
  for (size_t i = 0; i < name.size(); ++i) {
    // A capital begins a word when a small letter follows, so "UIPanel" gives "ui" and "panel".
    // Digits are split off as well: "Pack03" gives "pack" and "03".
    const bool beginsWord = i + 1 < name.size() && std::isupper(name[i]) && std::islower(name[i + 1]);
    if (beginsWord || !std::isalnum(name[i]) || (i > 0 && std::isdigit(name[i]) != std::isdigit(name[i - 1]))) {
      spaced += ' ';
    }
    if (std::isalnum(name[i])) spaced += name[i];
  }
  Words words;
  for (std::string word : base::Split(base::ToLower(spaced), ' ')) {
    // Singular and plural are to match. This comes before the list below, which is why that has
    // "setting" and not "settings".
    if (word.ends_with('s')) word.pop_back();
    words.insert(word);
  }
  for (const char* empty : {"", "data", "user", "setting", "config", "event", "feature", "service", "ui", "player",
                            "of", "the", "engine", "kit", "level"}) {
    words.erase(empty);
  }
  return words;
}

// How many of the words each name has. Those with none are left out.
Likenesses LikenessesOf(const Words& words, const Words& names) {
  static std::map<std::string, Words> wordsOf;
  Likenesses likenesses;
  for (const std::string& name : names) {
    if (!wordsOf.contains(name)) wordsOf[name] = WordsOf(name);
    for (const std::string& word : words) {
      if (wordsOf[name].contains(word)) ++likenesses[name];
    }
  }
  return likenesses;
}

// How much a text has in it.
int64_t Fullness(std::string_view text) {
  // Counts the commas, and one more if there is a colon: {"a":1,"b":2} gives 2, and {} gives 0.
  // Commas inside texts count too, so the result serves only to compare.
  int64_t values = 0;
  for (size_t at = text.find(','); at != text.npos; at = text.find(',', at + 1)) ++values;
  return values + (base::Contains(text, ":") ? 1 : 0);
}

// Nothing says which feature a file belongs to, and when that runs. But they are named alike.
class Chooser {
 public:
  explicit Chooser(const Moments& life) : life(life) {
    for (const Moment& moment : life) {
      // An arrival begins a day with an empty set, and any other moment carries on the set of the
      // one before. So a life must begin with an arrival.
      writtenToday.push_back(moment.deed == Deed::Arrive ? Words() : writtenToday.back());
      writtenToday.back().insert(moment.savesWritten.begin(), moment.savesWritten.end());
      // Both lists are filled in the order of the life but read by moment.number, so a moment's
      // number must be its place in the life.
      auto& saves = savesAt.emplace_back();
      for (const fs::path& file : Files::List(moment.Folder() / "PlayerData")) {
        saves[file.filename()] = Fullness(*Files::Read(file));
        names.insert(file.filename());
      }
      for (const auto& button : moment.buttons) buttonNames.insert(button.second);
    }
  }

  const Words& Saves() const { return names; }

  // While it is in use, and as full as can be.
  DamageCase ForSave(const std::string& name) const {
    const Words words = WordsOf(fs::path(name).stem().string());
    const bool isReadAtEveryStart = IsReadAtEveryStart(name);
    return Best({Source::Save, name}, words, [&](const Moment& moment, int64_t likeness) -> Rank {
      const auto save = savesAt[moment.number].find(name);
      if (save == savesAt[moment.number].end() || !(isReadAtEveryStart || moment.Uses(name))) return {};
      // Ranks compare from the left: a save written that day beats a closer likeness, that beats
      // fullness, and use by this very moment comes last.
      return {writtenToday[moment.number].contains(name), likeness, save->second, moment.Uses(name)};
    });
  }

  DamageCase ForShipped(const std::string& file) const {
    const Words words = WordsOf(fs::path(file).stem().string());
    const bool isReadAtEveryStart = IsReadAtEveryStart(file);
    const Likenesses saves = LikenessesOf(words, names);
    const auto likenessOfWhatWasSaved = [&](const Moment& moment) {
      int64_t best = 0;
      for (const auto& [name, likeness] : saves) {
        if (writtenToday[moment.number].contains(name)) best = std::max(best, likeness);
      }
      return best;
    };
    return Best({Source::Shipped, file}, words, [&](const Moment& moment, int64_t likeness) -> Rank {
      if (!isReadAtEveryStart && !moment.Uses(file)) return {};
      // A day that wrote a save of a like name speaks for the file too. For
      // "offer_bazaar_settings.json", a button that shares both words and "OfferBazaarData.json"
      // written that day give 2 + 2 = 4.
      return {likeness + likenessOfWhatWasSaved(moment)};
    });
  }

 private:
  // Once it is there, if it is a save.
  bool IsReadAtEveryStart(const std::string& file) const {
    // Looks at arrivals alone, and excuses those from before the save existed. A file that passes
    // may be damaged at any moment, even one whose own deed doesn't touch it.
    return std::ranges::all_of(life, [&](const Moment& moment) {
      const bool isMissing = names.contains(file) && !savesAt[moment.number].contains(file);
      return moment.deed != Deed::Arrive || isMissing || moment.Uses(file);
    });
  }

  // Empty for a moment that is of no use.
  using Rank = std::vector<int64_t>;

  // Among equals a long visit wins, and then the first home screen that is full.
  DamageCase Best(DamageCase best, const Words& words,
                  const std::function<Rank(const Moment&, int64_t)>& rankOf) const {
    constexpr int64_t buttonsOfAFullHome = 20;
    const Likenesses ofButtons = LikenessesOf(words, buttonNames);
    Rank bestRank;
    for (const Moment& moment : life) {
      const auto [likeness, buttons] = LikeliestButtons(ofButtons, moment);
      Rank rank = rankOf(moment, likeness);
      if (rank.empty()) continue;
      // A visit to a likely button counts 1 even without a tap, so 5 taps give 6.
      rank.push_back(std::ranges::count(buttons, moment.object) > 0 ? 1 + moment.taps : 0);
      rank.push_back(std::min(std::ssize(moment.buttons), buttonsOfAFullHome));
      // The first moment of equal rank stays, and any rank beats the empty one at the start.
      if (rank <= bestRank) continue;
      bestRank = rank;
      best.moment = &moment;
      best.buttons = buttons;
    }
    return best;
  }

  static std::pair<int64_t, std::vector<std::string>> LikeliestButtons(const Likenesses& likenesses,
                                                                       const Moment& moment) {
    // The entry for 0 makes sure that there is a last one when nothing is alike. Otherwise the
    // last holds all places that share the highest likeness.
    std::map<int64_t, std::vector<std::string>> byLikeness{{0, {}}};
    for (const auto& [place, classes] : moment.buttons) {
      if (likenesses.contains(classes)) byLikeness[likenesses.at(classes)].push_back(place);
    }
    return *byLikeness.rbegin();
  }

  const Moments& life;
  Words names;
  Words buttonNames;
  // By the moment's number: the fullness of each save before it, and those that the day has written up to its end.
  std::vector<std::map<std::string, int64_t>> savesAt;
  std::vector<Words> writtenToday;
};

std::map<std::string, const Moment*> FullestAnswers(const Moments& life) {
  std::map<std::string, const Moment*> fullest;
  for (const Moment& moment : life) {
    for (const auto& [method, answer] : moment.answers) {
      const Moment*& best = fullest[method];
      if (!best || Fullness(answer) > Fullness(best->answers.at(method))) best = &moment;
    }
  }
  return fullest;
}

}  // namespace

std::string DamageCase::Name() const {
  return fmt::format("{}/{}/{}", base::TextOf(source), target, base::TextOf(damage));
}

std::vector<DamageCase> AllCases(const Moments& life) {
  std::vector<DamageCase> cases;
  const auto add = [&cases](DamageCase each, const std::string& intact) {
    // Starting with the intact text drops a damage that changes nothing, and two damages with the
    // same result make one case.
    Words seen{intact};
    for (const Damage damage : base::ValuesOf<Damage>()) {
      each.damage = damage;
      if (seen.insert(Damaged(intact, damage)).second) cases.push_back(each);
    }
  };

  const Chooser chooser(life);
  for (const std::string& name : chooser.Saves()) {
    const DamageCase save = chooser.ForSave(name);
    add(save, *Files::Read(save.moment->Folder() / "PlayerData" / name));
  }
  for (const std::string& file : SettingsFiles()) {
    const DamageCase shipped = chooser.ForShipped(file);
    // Without a moment the life never used the file, and damage to it would go unnoticed.
    if (shipped.moment) add(shipped, *Files::Read(Files::Shipped() / file));
  }
  for (const auto& [method, moment] : FullestAnswers(life)) {
    add({Source::Answer, method, moment}, moment->answers.at(method));
  }
  return cases;
}

}  // namespace whole_game
