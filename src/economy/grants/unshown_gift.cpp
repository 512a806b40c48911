/*
 * Saves a gift as an owed reward whose details are its own JSON; an empty gift leaves no record.
 */
#include "economy/grants/unshown_gift.h"

#include "base/json.h"
#include "base/type.h"
#include "economy/payments/payments.h"

namespace economy {

DESCRIBE(UnshownGift) {
  type.FIELD(popupType).FIELD(items).FIELD(customPopupPrefix);
}

void UnshownGift::Note() const {
  if (!items.empty()) Owe({.kind = owedKind, .details = base::ToJson(*this)}, noMark);
}

}  // namespace economy
