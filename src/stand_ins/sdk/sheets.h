#pragma once

#include <functional>
#include <list>

#include "native/sheets.h"

namespace stand_ins {

// The sheets and banners that wait for the player. A module adds its own through `Ask` and `Announce`.
class Sheets final : public native::ISheetDoor {
 public:
  static Sheets& Instance();

  int64_t Add(const void* owner, native::Sheet sheet, std::function<void(native::SheetAnswer)> onAnswer);
  int64_t Add(const void* owner, native::Banner banner, std::function<void()> onTap);
  // Takes a sheet or a banner away without an answer.
  void Withdraw(int64_t id);
  void WithdrawAllOf(const void* owner);
  void Reset();

  const native::Waiting<native::Sheet>* FrontSheet() const override;
  const native::Waiting<native::Banner>* FrontBanner() const override;
  void Answer(int64_t sheetId, const native::SheetAnswer& answer) override;
  void Dismiss(int64_t bannerId, bool wasTapped) override;
  void Ask(const native::Sheet& sheet, std::function<void(native::SheetAnswer)> onAnswer) override {
    Add(nullptr, sheet, std::move(onAnswer));
  }
  void Show(const native::Banner& banner) override;
  void AlwaysAnswer(const std::string& button) override { standingAnswer = button; }

 private:
  struct OpenSheet : native::Waiting<native::Sheet> {
    const void* owner;
    std::function<void(native::SheetAnswer)> onAnswer;
  };
  struct OpenBanner : native::Waiting<native::Banner> {
    const void* owner;
    std::function<void()> onTap;
  };

  std::list<OpenSheet> sheets;
  std::list<OpenBanner> banners;
  int64_t lastId = 0;
  std::string standingAnswer;
};

}  // namespace stand_ins
