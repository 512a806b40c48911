#pragma once

#include <string>
#include <vector>

#include "framework/persistence/persisted.h"

namespace player_data {

class PlayerDataService;

struct FreshSavesData : framework::IClientOnlyData {
  static void Describe(base::Describing<FreshSavesData>& type);

  std::vector<std::string> typeNames;
};

// The saves of progress that a known account has had to begin anew. The server may have a better one, so they are not
// sent until its record has been fetched, however many starts that takes. See `ServerSection::isAhead`.
class FreshSaves {
 public:
  explicit FreshSaves(PlayerDataService& saves);

  // At the start, before anybody writes them.
  void NoteMissing();
  void Release();

  const std::vector<std::string>& Names() const { return noted.Value().typeNames; }
  bool Has(const std::string& typeName) const;

 private:
  PlayerDataService& saves;
  framework::Persisted<FreshSavesData> noted;
};

}  // namespace player_data
