#include "features/profile/testing/typing.h"

#include "app/testing/screen_reader.h"
#include "engine/input/ui_events.h"
#include "engine/testing/finger.h"
#include "engine/widgets/text_field.h"

namespace profile {

void TypeInto(std::string_view field, const std::string& text) {
  app::ScreenReader::Tap(field);
  engine::UiEvents::Selected()->Get<engine::TextField>()->SetText("");
  engine::Finger::Type(text);
}

}  // namespace profile
