/*
 * Adds the sticker tracker to the mock services through a static object's constructor.
 */
#include "contracts/devtools/mock_services.h"

#include "features/stickers/sticker_tracker.h"

namespace stickers {
namespace {

const devtools::MockServices mocks([](framework::GameContext& tool) { tool.Add<StickerCollectionTracker>(); });

}  // namespace
}  // namespace stickers
