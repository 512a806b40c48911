#pragma once

#include <string>
#include <vector>

#include "base/type.h"
#include "devtools/solver/solver_results.h"

namespace devtools {

struct ResultFormatter {
  // The names of members; none means all.
  using Selection = std::vector<std::string_view>;

  // Every value is followed by a semicolon, and an empty line ends the table.
  static std::string ToCSV(const std::vector<VariationResults>& levels, levels::OutputStructure outputStructure);
  // For logs: a "title = value" line for each member, under each variation's label.
  static std::string AsString(const VariationResults& level, const Selection& selection = {});
  static std::vector<std::pair<std::string, std::string>> GetDataTuple(const LevelSolverResults& results,
                                                                       const Selection& selection = {});
  // A float has two decimals.
  static std::string GetValue(const LevelSolverResults& results, std::string_view member);

  // An indented "name=value" for each member of a record, each followed by the separator.
  template <class Record>
  static std::string DumpObject(const Record& record, std::string_view fieldSeparator) {
    return DumpObject(base::TypeOf<Record>(), &record, fieldSeparator);
  }

 private:
  static std::string DumpObject(const base::Type& type, const void* record, std::string_view fieldSeparator);
};

}  // namespace devtools
