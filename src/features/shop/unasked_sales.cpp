/*
 * Keeps the moment of the last unasked popup and holds the next one back for a day; asking doesn't
 * count as opening, so OnOpened has to follow.
 */
#include "features/shop/unasked_sales.h"

#include "base/type.h"
#include "framework/calendar/wait.h"

namespace shop {

DESCRIBE(UnaskedSalesData) {
  type.FIELD(lastOpened);
}

bool UnaskedSales::MayOpen() const {
  const auto save = [this](base::DateTime moment) { SaveOpening(moment); };
  return framework::Wait(Data().lastOpened, base::TimeSpan::FromDays(1), time.UtcNow(), save).IsOver();
}

void UnaskedSales::SaveOpening(base::DateTime moment) const {
  ModifyData([moment](UnaskedSalesData& data) { data.lastOpened = moment; });
}

}  // namespace shop
