#include "stand_ins/sdk/commerce/catalog_text.h"

#include <fmt/core.h>

#include <algorithm>
#include <sstream>

#include "base/believable.h"
#include "base/errors.h"
#include "base/text.h"
#include "native/commerce/catalog_files.h"
#include "stand_ins/sdk/world.h"
#include "stand_ins/server/players.h"
#include "stand_ins/server/schedule.h"

namespace stand_ins {
namespace {

using namespace native;
using enum CatalogPriceType;

constexpr char publishedKey[] = "catalog.published";
constexpr char defaultCandidate[] = "default";

// What stands before and after the first separator; the second is absent without one.
std::pair<std::string, Text> SplitAt(const std::string& word, char separator) {
  const size_t at = word.find(separator);
  if (at == std::string::npos) return {word, std::nullopt};
  return {word.substr(0, at), word.substr(at + 1)};
}

int32_t Number(const std::string& word, int32_t least = 0) {
  const auto number = base::ParseInt32(word);
  if (!number) throw base::FormatError(fmt::format("'{}' is no number", word));
  if (*number < least || *number > base::greatestAmount)
    throw base::FormatError(fmt::format("{} is out of range", word));
  return *number;
}

template <class Value>
const Value& Named(const std::map<std::string, Value>& names, const std::string& name) {
  const auto found = names.find(name);
  if (found == names.end()) throw base::FormatError(fmt::format("'{}' has not been declared", name));
  return found->second;
}

class CatalogReader {
 public:
  void ReadLine(const std::string& line) {
    ++lineNumber;
    words = std::istringstream(line);
    try {
      for (std::string word; words >> word && !word.starts_with('#');) Read(word);
    } catch (const base::FormatError& error) {
      throw base::FormatError(fmt::format("Line {} of {}: {}.", lineNumber, fileName, error.what()));
    }
  }

  CatalogDefinition catalog;

 private:
  void Read(const std::string& word) {
    if (word == catalogFileMark) {
      BeginFile();
    } else if (word == "version") {
      catalog.version = NextWord();
    } else if (word == "item") {
      const std::string name = NextWord();
      items[name] = Number(NextWord());
    } else if (word == "sku") {
      ReadSku();
    } else if (word == "group") {
      group = &catalog.groups[NextWord()];
    } else if (word == "product") {
      BeginProduct(NextWord());
    } else {
      ReadTrait(word);
    }
  }

  std::string NextWord() {
    std::string word;
    if (!(words >> word)) throw base::FormatError("the line ends too early");
    return word;
  }

  void BeginFile() {
    std::getline(words >> std::ws, fileName);
    lineNumber = 0;
    group = nullptr;
  }

  void ReadSku() {
    const std::string name = NextWord();
    const std::string storeId = NextWord();
    skus[name] = storeId;
    catalog.centsBySku[storeId] = Number(NextWord());
  }

  void BeginProduct(const std::string& id) {
    if (!group) throw base::FormatError("a product stands outside every group");
    group->push_back({id, catalog.version, CatalogProductVisibilityState::YSTRA_CATALOG_PRODUCT_VISIBILITY_ACTIVE});
  }

  void ReadTrait(const std::string& word) {
    if (!group || group->empty()) throw base::FormatError(fmt::format("'{}' stands outside every product", word));
    CatalogProduct& product = group->back();
    if (word.find('=') < word.find(':')) {
      const auto [key, value] = SplitAt(word, '=');
      if (std::abs(base::ParseDouble(value.value_or("")).value_or(0)) > base::greatestAmount) {
        throw base::FormatError(fmt::format("'{}' is out of range", word));
      }
      product.Metadata.push_back({key, value});
      return;
    }
    const auto [verb, object] = SplitAt(word, ':');
    const auto [kind, candidate] = SplitAt(verb, '.');
    if (object && kind == "gives") {
      ContentsOf(product, candidate.value_or(defaultCandidate)).push_back(ReadItem<CatalogContent>(*object));
    } else if (object && verb == "costs") {
      PriceOf(product, YSTRA_CATALOG_PRICE_TYPE_INTERNAL)
          .InternalPrices.push_back(ReadItem<CatalogInternalPrice>(*object));
    } else if (object && verb == "sold-as") {
      PriceOf(product, YSTRA_CATALOG_PRICE_TYPE_EXTERNAL).ExternalPrice.Sku = Named(skus, *object);
    } else {
      throw base::FormatError(fmt::format("'{}' means nothing", word));
    }
  }

  template <class Line>
  Line ReadItem(const std::string& word) const {
    const auto [quantity, payload] = SplitAt(word, '@');
    const auto [name, amount] = SplitAt(quantity, '*');
    // The game takes a negative price for none, but a negative gift would reach it as a huge one.
    const int32_t number =
        Number(amount.value_or(""), std::is_same_v<Line, CatalogContent> ? 0 : -base::greatestAmount);
    return {static_cast<uint32_t>(Named(items, name)), payload, static_cast<uint32_t>(number)};
  }

  // A candidate's items stand together.
  static std::vector<CatalogContent>& ContentsOf(CatalogProduct& product, const Text& key) {
    auto& candidates = product.ContentsCandidates;
    if (candidates.empty() || candidates.back().Key != key) candidates.push_back({key});
    return candidates.back().Contents;
  }

  static CatalogPriceCandidate& PriceOf(CatalogProduct& product, CatalogPriceType type) {
    auto& candidates = product.PriceCandidates;
    const auto found = std::ranges::find(candidates, type, &CatalogPriceCandidate::PriceType);
    return found != candidates.end() ? *found : candidates.emplace_back(CatalogPriceCandidate{defaultCandidate, type});
  }

  std::string fileName = "the catalog";
  int lineNumber = 0;
  std::istringstream words;
  std::map<std::string, int32_t> items;
  std::map<std::string, std::string> skus;
  std::vector<CatalogProduct>* group = nullptr;
};

bool Holds(std::string_view condition, base::DateTime now, int32_t level) {
  constexpr std::string_view fromLevel = "from level ";
  constexpr std::string_view belowLevel = "below level ";
  const auto levelAfter = [condition](std::string_view words) {
    return Number(std::string(condition.substr(words.size())));
  };
  if (condition.starts_with(fromLevel)) return level >= levelAfter(fromLevel);
  if (condition.starts_with(belowLevel)) return level < levelAfter(belowLevel);
  return Schedule::Parse(condition).Running(now).has_value();
}

std::string_view Decided(std::string_view line, base::DateTime now, int32_t level) {
  const std::string_view words = base::Trim(line);
  const size_t close = words.find(']');
  if (!words.starts_with('[') || close == std::string_view::npos) return line;
  try {
    return Holds(words.substr(1, close - 1), now, level) ? Decided(words.substr(close + 1), now, level) : "";
  } catch (const base::FormatError&) {
    return line;
  }
}

std::string CatalogFromFiles(World& world) {
  CatalogFiles files = CatalogFiles::Read(world.folders.gameAssets / "catalog");
  for (auto& [name, text] : TextsIn(world.GameServer().Files().own / "catalog", ".txt")) files.groups[name] = text;
  return files.Joined();
}

}  // namespace

CatalogDefinition CatalogDefinition::Parse(std::string_view text) {
  CatalogReader reader;
  for (const std::string& line : base::Split(base::WithoutByteOrderMark(text), '\n')) reader.ReadLine(line);
  return std::move(reader.catalog);
}

std::string DecideConditions(std::string_view text, base::DateTime now, int32_t level) {
  std::vector<std::string> lines = base::Split(text, '\n');
  for (std::string& line : lines) line = std::string(Decided(line, now, level));
  return base::Join(lines, "\n");
}

std::string CatalogOnServer(World& world) {
  const std::optional<std::string> published = world.Db().Get(publishedKey);
  const int32_t level = Players(world.GameServer().Db()).LevelOf(world.session.coreUserId);
  return DecideConditions(published ? *published : CatalogFromFiles(world), world.Now(), level);
}

void PublishCatalog(World& world, const std::string& text) {
  world.Db().Set(publishedKey, text);
}

}  // namespace stand_ins
