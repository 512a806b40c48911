#pragma once
// The texts of a feature that are chosen or filled in by code, in one table. Templates name its rows, and no popup
// needs a field for them. A text that is only a key needs no table: that is +Localized.
//
//   const kit::TextTable texts("Chase", {
//       {"FeatureName", "Meta.EpisodeChase.Title"},
//       {"Rank", [] { return Localization::Get("Chase.Rank").WithParameter("rank", Services::Chase().Rank()); }},
//   });
//
//   Rank  +Label  +TableText row=Chase.Rank

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "ui/localization/localized.h"

namespace kit {

// At namespace level.
class TextTable {
 public:
  struct Row {
    Row(std::string name, const char* key);
    Row(std::string name, std::function<std::string()> text) : name(std::move(name)), text(std::move(text)) {}

    std::string name;
    std::function<std::string()> text;
  };

  TextTable(std::string name, std::vector<Row> rows);
  TextTable(const TextTable&) = delete;
  ~TextTable();

  // By table and row: "Chase.Rank". Null if there is none.
  static const Row* Find(std::string_view fullName);
  // A KeyNotFoundError if there is none.
  static std::string TextOf(std::string_view fullName);

 private:
  std::string name;
  std::vector<Row> rows;
};

// Shows a row in the label of its node, and keeps it true: it asks again once a second. Field: row.
// It takes the place of a kit template's +Localized, as in `@Title +TableText row=Chase.FeatureName`.
class TableText final : public ui::Localized {
 public:
  static void Describe(base::Describing<TableText>& type);
  // For a change that must show at once.
  static void RefreshAllBelow(const engine::SceneObject& root);

 private:
  void Refresh();
  void OnCreated() override {}
  void OnEnabled() override { Refresh(); }
  void OnStarted() override { Refresh(); }
  void OnUpdate(float seconds) override;
  void OnFieldsChanged() override;
  void OnCheck(engine::Problems& problems) const override;

  std::string row;
  int64_t secondOfRefresh = 0;
};

}  // namespace kit
