#pragma once
// The tower on the home screen: its button, its lesson, and the intro that comes by itself.

#include <memory>

namespace framework {
class ActionFlow;
}

namespace tower {

class DeredIrUravediModel;

// The lesson, or else the intro popup. As it starts, it notes that today's has been shown.
std::shared_ptr<framework::ActionFlow> MakeAutoDisplayFlow(std::shared_ptr<DeredIrUravediModel> tower);

}  // namespace tower
