/*
 * Keeps one list of the text tables and lets a label show a row by its full name. A table joins
 * the list when it is constructed and leaves it when it is destroyed, and a lookup walks the list
 * in order of joining. The component calls the row's function again when the clock's second
 * changes, so the label follows whatever that function reads.
 */
#include "kit/text_table.h"

#include <algorithm>

#include "contracts/services.h"
#include "engine/core/registry.h"
#include "engine/widgets/label.h"

namespace kit {
namespace {

// A static inside a function is made on first use, so tables at namespace level can join from
// other source files, in whatever order those are initialised.
std::vector<const TextTable*>& Tables() {
  static std::vector<const TextTable*> tables;
  return tables;
}

int64_t CurrentSecond() {
  return Services::TimeProvider().GetUnixTimeInSeconds();
}

}  // namespace

TextTable::Row::Row(std::string name, const char* key)
    : Row(std::move(name), [key = std::string(key)] { return ui::Localization::Get(key); }) {}

TextTable::TextTable(std::string name, std::vector<Row> rows) : name(std::move(name)), rows(std::move(rows)) {
  Tables().push_back(this);
}

TextTable::~TextTable() {
  std::erase(Tables(), this);
}

// The first dot parts table from row, and later dots belong to the row's name. Tables may share a
// name: the search goes on until one of them has the row.
const TextTable::Row* TextTable::Find(std::string_view fullName) {
  const size_t dot = fullName.find('.');
  if (dot == std::string_view::npos) return nullptr;
  for (const TextTable* table : Tables()) {
    if (table->name != fullName.substr(0, dot)) continue;
    const auto row = std::ranges::find(table->rows, fullName.substr(dot + 1), &Row::name);
    if (row != table->rows.end()) return &*row;
  }
  return nullptr;
}

std::string TextTable::TextOf(std::string_view fullName) {
  const Row* row = Find(fullName);
  if (!row) throw base::KeyNotFoundError("No table of texts has the row " + std::string(fullName) + ".");
  return row->text();
}

DESCRIBE(TableText) {
  type.From<ui::Localized>().FIELD(row);
}
COMPONENT(TableText);

void TableText::RefreshAllBelow(const engine::SceneObject& root) {
  for (const engine::Ref<TableText>& text : root.Below<TableText>()) text->Refresh();
}

void TableText::Refresh() {
  // Noted before the text is made, so a row that throws is not asked again by `OnUpdate` until the
  // next second.
  secondOfRefresh = CurrentSecond();
  if (row.empty()) return;
  const std::string text = TextTable::TextOf(row);
  if (text != TextComponent().Text()) SetText(text);
}

void TableText::OnUpdate(float /*seconds*/) {
  if (CurrentSecond() != secondOfRefresh) Refresh();
}

void TableText::OnFieldsChanged() {
  if (IsEffective()) Refresh();
}

void TableText::OnCheck(engine::Problems& problems) const {
  ui::Localized::OnCheck(problems);
  if (!row.empty() && !TextTable::Find(row)) problems.push_back("No table of texts has the row " + row + ".");
}

}  // namespace kit
