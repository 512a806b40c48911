/*
 * Ends an object's life separately from its memory: destruction runs TearDown and sets flags,
 * while the last reference to let go deletes the object.
 */
#include "engine/core/object.h"

#include "base/errors.h"
#include "engine/core/world.h"

namespace engine {

void Object::Destroy(float afterSeconds) {
  if (!objectDying) {
    World::Get().MarkForDestruction(*this, afterSeconds);
  }
}

void Object::DestroyNow() {
  if (objectDying) {
    return;
  }
  // TearDown may drop the last other reference; without this one, objectGone would then be written
  // to freed memory.
  Ref<Object> held(this);
  objectDying = true;
  TearDown();
  objectGone = true;
}

void AnyRef::Release(Object* object) {
  if (object->holderCount.fetch_sub(1, std::memory_order_acq_rel) == 1) {
    delete object;
  }
}

void* AnyRef::FailAbsent() {
  throw base::NullReferenceError("The reference points at no object.");
}

}  // namespace engine
