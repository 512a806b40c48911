/*
 * Turns solver results into CSV tables, listings and dumps. The columns come from the type
 * description of LevelSolverResults, so titles and values follow its fields and their order.
 * GetValue formats one field, GetDataTuple pairs the values with their titles, and the tables and
 * AsString put these together. ToCSV chooses between a row for each variation and a row for each
 * level.
 */
#include "devtools/solver/result_formatter.h"

#include <fmt/core.h>

#include <algorithm>

#include "base/culture.h"
#include "base/errors.h"
#include "base/json.h"
#include "base/text.h"

namespace devtools {
namespace {

// These are names of members and not titles; Column throws on one that matches no field.
constexpr std::string_view singleColumns[] = {"LevelOrdinal", "LevelName", "SolveFailures"};
constexpr std::string_view expandedColumns[] = {"InitialStockpileSize", "WinRate", "AverageEGPs"};

const base::Field& Column(std::string_view member) {
  if (const base::Field* field = base::TypeOf<LevelSolverResults>().FindField(member)) return *field;
  throw base::Error(fmt::format("No such property '{}'. Check spelling and ensure it is public accessible.", member));
}

std::string TwoDecimals(float value) {
  // Finds the decimal separator by writing 0.5 and cutting off the first and last character. Where
  // that gives 0,5 the rest is a comma, and 12.5 becomes 12,50. A separator of several bytes works
  // too.
  const std::string half = base::Culture::Current().Number(0.5, 1);
  return base::ReplaceAll(fmt::format("{:.2f}", value), ".", half.substr(1, half.size() - 2));
}

// A name with a separator in it would shift the columns.
std::string Cell(std::string_view text) {
  // Each cell brings its own closing semicolon, so a row ends with one. In a quoted cell the
  // quotes are doubled: a"b becomes "a""b".
  if (text.find_first_of(";\"\r\n") == text.npos) return fmt::format("{};", text);
  return fmt::format("\"{}\";", base::ReplaceAll(text, "\"", "\"\""));
}

// Calls itself for what an optional, a shared pointer or a list contains. Kinds without a case of
// their own are written as JSON.
std::string PlainText(const base::Type& type, const void* value) {
  using enum base::Type::Kind;
  switch (type.kind) {
    case Bool:
      return base::TextOf(*static_cast<const bool*>(value));
    case Float:
      return base::TextOf(*static_cast<const float*>(value));
    case Text:
      return *static_cast<const std::string*>(value);
    case Optional:
    case Shared:
      // An empty optional or pointer has a count of 0 and gives an empty text, and thus an empty
      // cell.
      return type.count(value) == 0 ? "" : PlainText(type.element(), type.at(value, 0));
    case List: {
      std::string text = "[";
      // The separator follows the last element too: 1 and 2 give [1, 2, ].
      for (size_t i = 0; i < type.count(value); ++i) text += PlainText(type.element(), type.at(value, i)) + ", ";
      return text + "]";
    }
    case Enum:
      // An enum without a table of names falls through to JSON.
      if (type.names) return type.names->TextOf(type.LoadInteger(value));
      [[fallthrough]];
    default:
      return base::WriteJson(type, value);
  }
}

// Writes one row for each variation of each level. An extra line break ends the table with an
// empty line.
std::string FlatTable(const std::vector<VariationResults>& levels) {
  std::string csv;
  for (const base::Field& column : base::TypeOf<LevelSolverResults>().fields) csv += Cell(column.key);
  csv += '\n';
  for (const VariationResults& level : levels) {
    for (const LevelSolverResults& results : level) {
      for (const auto& [title, value] : ResultFormatter::GetDataTuple(results)) csv += Cell(value);
      csv += '\n';
    }
  }
  return csv + '\n';
}

// Writes one row for each level. Each expanded member takes one column per variation, side by
// side, so two variations make 3 + 3 * 2 = 9 columns. An empty list of levels makes at(0) throw.
std::string SideBySideTable(const std::vector<VariationResults>& levels) {
  std::string csv;
  for (const std::string_view member : singleColumns) csv += Cell(Column(member).key);
  for (const std::string_view member : expandedColumns) {
    // The titles come from the first level alone, so the other levels need the same variations in
    // the same order.
    for (const LevelSolverResults& results : levels.at(0)) {
      csv += Cell(fmt::format("{}-{}", Column(member).key, results.SolverVariationLabel));
    }
  }
  csv += '\n';
  for (const VariationResults& level : levels) {
    for (const std::string_view member : singleColumns) csv += Cell(ResultFormatter::GetValue(level.at(0), member));
    for (const std::string_view member : expandedColumns) {
      for (const LevelSolverResults& results : level) csv += Cell(ResultFormatter::GetValue(results, member));
    }
    csv += '\n';
  }
  return csv + '\n';
}

}  // namespace

std::string ResultFormatter::GetValue(const LevelSolverResults& results, std::string_view member) {
  const base::Field& column = Column(member);
  const void* value = column.In(&results);
  // Only a field that is itself a float gets two decimals; one inside a list or an optional goes
  // through PlainText.
  if (column.type().kind == base::Type::Kind::Float) return TwoDecimals(*static_cast<const float*>(value));
  return PlainText(column.type(), value);
}

// The record must really be of the given type, because its fields are read through an untyped
// pointer.
std::string ResultFormatter::DumpObject(const base::Type& type, const void* record, std::string_view fieldSeparator) {
  std::string text;
  for (const base::Field& field : type.fields) {
    if (field.IsWriteOnly()) continue;
    text += fmt::format("    {}={}{}", field.name, PlainText(field.type(), field.In(record)), fieldSeparator);
  }
  return text;
}

std::vector<std::pair<std::string, std::string>> ResultFormatter::GetDataTuple(const LevelSolverResults& results,
                                                                               const Selection& selection) {
  std::vector<std::pair<std::string, std::string>> pairs;
  for (const base::Field& column : base::TypeOf<LevelSolverResults>().fields) {
    // An empty selection takes every field. The pairs keep the order of the type and not that of
    // the selection.
    if (!selection.empty() && std::ranges::count(selection, column.name) == 0) continue;
    pairs.emplace_back(column.key, GetValue(results, column.name));
  }
  return pairs;
}

// Gives each variation a block of its own, headed by its label and closed by an empty line.
std::string ResultFormatter::AsString(const VariationResults& level, const Selection& selection) {
  std::string text;
  for (const LevelSolverResults& results : level) {
    text += fmt::format("Variation : {}\n", results.SolverVariationLabel);
    for (const auto& [title, value] : GetDataTuple(results, selection)) text += fmt::format("{} = {}\n", title, value);
    text += '\n';
  }
  return text;
}

std::string ResultFormatter::ToCSV(const std::vector<VariationResults>& levels,
                                   levels::OutputStructure outputStructure) {
  // Stops a number that was cast to the enum without being one of its values; it would otherwise
  // pass as the side-by-side layout.
  if (!base::IsDefined(outputStructure)) throw base::ArgumentOutOfRangeError("outputStructure");
  return outputStructure == levels::OutputStructure::Default ? FlatTable(levels) : SideBySideTable(levels);
}

}  // namespace devtools
