#include "stand_ins/sdk/sheets.h"

#include <algorithm>

namespace stand_ins {

using namespace native;

Sheets& Sheets::Instance() {
  static auto* instance = new Sheets;
  return *instance;
}

int64_t Sheets::Add(const void* owner, Sheet sheet, std::function<void(SheetAnswer)> onAnswer) {
  const int64_t id = ++lastId;
  const bool isAnswered = std::ranges::count(sheet.buttons, standingAnswer, &SheetButton::name) > 0;
  sheets.push_back({{id, std::move(sheet)}, owner, std::move(onAnswer)});
  if (isAnswered) Answer(id, {standingAnswer});
  return id;
}

int64_t Sheets::Add(const void* owner, Banner banner, std::function<void()> onTap) {
  banners.push_back({{++lastId, std::move(banner)}, owner, std::move(onTap)});
  return lastId;
}

void Sheets::Withdraw(int64_t id) {
  sheets.remove_if([id](const OpenSheet& each) { return each.id == id; });
  banners.remove_if([id](const OpenBanner& each) { return each.id == id; });
}

void Sheets::WithdrawAllOf(const void* owner) {
  sheets.remove_if([owner](const OpenSheet& each) { return each.owner == owner; });
  banners.remove_if([owner](const OpenBanner& each) { return each.owner == owner; });
}

void Sheets::Reset() {
  sheets.clear();
  banners.clear();
  standingAnswer.clear();
}

const Waiting<Sheet>* Sheets::FrontSheet() const {
  return sheets.empty() ? nullptr : &sheets.front();
}

const Waiting<Banner>* Sheets::FrontBanner() const {
  const auto passing = std::ranges::find_if(banners, [](const OpenBanner& each) { return each.content.seconds > 0; });
  if (passing != banners.end()) return &*passing;
  return banners.empty() ? nullptr : &banners.front();
}

void Sheets::Answer(int64_t sheetId, const SheetAnswer& answer) {
  const auto found = std::ranges::find(sheets, sheetId, &OpenSheet::id);
  if (found == sheets.end()) return;
  const auto onAnswer = std::move(found->onAnswer);
  sheets.erase(found);
  onAnswer(answer);
}

void Sheets::Dismiss(int64_t bannerId, bool wasTapped) {
  const auto found = std::ranges::find(banners, bannerId, &OpenBanner::id);
  if (found == banners.end()) return;
  const auto onTap = std::move(found->onTap);
  banners.erase(found);
  if (wasTapped && onTap) onTap();
}

void Sheets::Show(const Banner& banner) {
  Add(this, banner, {});
}

}  // namespace stand_ins

extern "C" __attribute__((visibility("default"))) native::ISheetDoor* ystra_stand_in_sheets() {
  return &stand_ins::Sheets::Instance();
}
