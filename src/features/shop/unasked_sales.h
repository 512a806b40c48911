#pragma once

#include "base/clock.h"
#include "contracts/services.h"
#include "framework/persistence/persisted.h"

namespace shop {

struct UnaskedSalesData : framework::IClientOnlyData {
  static void Describe(base::Describing<UnaskedSalesData>& type);

  base::DateTime lastOpened;
};

// One popup a day may open by itself to sell something. Whoever has one asks here first, unless it can't wait for
// another day, and tells when it opens.
class UnaskedSales final : public virtual base::Object, private framework::ServiceWithPersistedData<UnaskedSalesData> {
 public:
  UnaskedSales(framework::Persisted<UnaskedSalesData> data, const base::ITimeProvider& time)
      : ServiceWithPersistedData(data), time(time) {}

  bool MayOpen() const;
  void OnOpened() { SaveOpening(time.UtcNow()); }

 private:
  void SaveOpening(base::DateTime moment) const;

  const base::ITimeProvider& time;
};

}  // namespace shop

SERVICE_GETTER(UnaskedSales, shop::UnaskedSales)
