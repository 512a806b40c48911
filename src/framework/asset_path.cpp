#include "framework/asset_path.h"

#include "base/type.h"

namespace framework {

DESCRIBE(AssetPath) {
  type.Shorthand().FIELD(path).FIELD(guid);
}

}  // namespace framework
