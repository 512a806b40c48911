#include "engine/testing/gallery.h"
#include "features/promotions/testing/returns.h"

namespace promotions {
namespace {

using app::ScriptedPlayer;

GALLERY(ScriptedPlayer, promotion) {
  StartAtHome(21, {.features = {"promotions"}});
  Run(2);
  PretendReturns(20);
}

}  // namespace
}  // namespace promotions
