/*
 * Tells from an object's name what a task does to it, and holds the components that such objects
 * carry. A postcard's animation asks for the type, then has effects loaded or sounds fired to suit
 * it. Ambient sprites work apart from that and follow the update policy by themselves.
 */
#include "features/areas/postcard/postcard_parts.h"

#include <algorithm>
#include <array>

#include "base/text.h"
#include "contracts/device/postcard_settings.h"
#include "engine/animation/animator.h"
#include "engine/animation/tween.h"
#include "engine/core/registry.h"
#include "engine/drawing/renderer.h"
#include "engine_support/resources/resources.h"

namespace areas {

using engine::Ref;
using engine::SceneObject;

std::optional<PartType> TryGetPartType(const SceneObject& object) {
  constexpr std::array suffixes{"fixed", "enable", "disable", "vfxenable", "vfxdisable", "vfxfixed", "bounds", "audio"};
  // Without a hyphen rfind gives npos, and npos + 1 is 0, so the whole name is compared.
  const std::string suffix = object.Name().substr(object.Name().rfind('-') + 1);
  const auto found =
      std::ranges::find_if(suffixes, [&](const char* each) { return base::EqualsAnyCase(each, suffix); });
  // The index becomes the enum value, so the suffixes must stay in PartType's order: "Hut-enable"
  // finds index 1, Enable.
  return found == suffixes.end() ? std::nullopt : std::optional(static_cast<PartType>(found - suffixes.begin()));
}

DESCRIBE(PostcardStep) {
  type.FIELD(id).FIELD(subParts);
}

DESCRIBE(AreaVfxReference) {
  type.FIELD(Vfx);
}
COMPONENT(AreaVfxReference);

Ref<SceneObject> AreaVfxReference::InstantiateVfx(SceneObject& parent) {
  const auto templet = engine_support::LoadResource<SceneObject>(Vfx);
  Own(templet);
  const Ref<SceneObject> effect = engine_support::InstantiateChild(parent, templet.LoadedAsset());
  // It becomes a child of a sub part, so its name must end in its type.
  const std::string name = effect->Name().substr(0, effect->Name().rfind("(Clone)"));
  // "smoke-vfxenable 2(Clone)" becomes "smoke-vfxenable 2" and then "smoke-vfxenable". A name
  // without a space stays whole.
  effect->SetName(name.substr(0, name.rfind(' ')));
  return effect;
}

DESCRIBE(AudioEventsSelector) {
  type.FIELD(events).FIELD(triggerEvent).FIELD(delayInSeconds);
}
COMPONENT(AudioEventsSelector).Method<&AudioEventsSelector::TriggerAudioEvent>("TriggerAudioEvent");

void AudioEventsSelector::ManageTriggeredEvent(TriggerEvent trigger) {
  // TriggerAudioEvent passes None, so a selector set to OnEnable or OnDisable cannot be fired by
  // hand.
  if (trigger != triggerEvent) return;
  if (delayInSeconds > 0) {
    engine::Tweens::After(delayInSeconds, [this] { Fire(); }).Bind(this);
  } else {
    Fire();
  }
}

void AudioEventsSelector::Fire() const {
  for (const audio::SoundEventReference& event : events) {
    if (!event.IsEmpty()) event.Trigger();
  }
}

DESCRIBE(PostcardAmbientAnimation) {
  type.FIELD(staticLocalPosition).FIELD(animator).FIELD(spriteRenderer);
}
COMPONENT(PostcardAmbientAnimation);

void PostcardAmbientAnimation::OnCreated() {
  staticSprite = spriteRenderer->GetSprite();
  staticPose = Place().LocalPose();
}

void PostcardAmbientAnimation::OnEnabled() {
  policyChanges = device::PostcardSettings::UpdatePolicyChanged.Subscribe([this] { ApplyUpdatePolicy(); });
  // The subscription reports only later changes, so the present policy is applied here.
  ApplyUpdatePolicy();
}

void PostcardAmbientAnimation::ApplyUpdatePolicy() {
  animator->SetEnabled(device::PostcardSettings::IsAlwaysUpdated());
  // The rest pose is set only once the animator is off, as a running one would move the sprite
  // again. The position comes from the field, the rest from what OnCreated kept.
  if (animator->IsEnabled()) return;
  Place().SetLocalPosition(staticLocalPosition);
  Place().SetLocalRotation(staticPose.rotation);
  Place().SetLocalScale(staticPose.scale);
  spriteRenderer->SetSprite(staticSprite);
}

}  // namespace areas
