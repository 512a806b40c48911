#pragma once
// Numbers, dates and letters as the players of one language read them. Digits are always Latin.

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

namespace base {

struct DateTime;

class Culture {
 public:
  // Null for a name such as "xx-YY" that no culture has.
  static const Culture* Find(std::string_view name);
  // The current culture, with one warning, for an unknown name.
  static const Culture& Get(std::string_view name);
  // "en-US" until another is set.
  static const Culture& Current();
  static void SetCurrent(const Culture& culture);

  ~Culture();

  const std::string& Name() const;
  // In English: "German (Austria)".
  std::string DisplayName() const;
  // 1,234,567
  std::string Grouped(int64_t number) const;
  std::optional<int64_t> ParseGrouped(std::string_view text) const;
  // 12.4, without grouping and without zeros at the end.
  std::string Number(double number, int maxDecimals) const;
  // $1.99
  std::string DollarPrice(int64_t cents) const;
  std::string DateAndTime(const DateTime& time) const;
  std::string ShortDate(const DateTime& time) const;
  std::string TimeSeparator() const;
  std::string TitleCase(std::string_view text) const;
  std::string ToUpper(std::string_view text) const;
  std::string ToLower(std::string_view text) const;
  int Compare(std::string_view a, std::string_view b) const;

 private:
  struct Rules;

  explicit Culture(std::string_view name);

  std::unique_ptr<Rules> rules;
};

}  // namespace base
