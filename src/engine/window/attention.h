#pragma once

namespace engine {

// Has the desktop mark the game's window until it gets the focus. Without a window nothing happens.
void AskForAttention();

}  // namespace engine
