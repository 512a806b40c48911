/*
 * Simulates one die with ODE, falling onto a plane, and reports when it bounces and when it has
 * come to rest. Each step finds the contacts, lets the world move, and then feeds the contact
 * points and their impulse to the collider, which decides whether this was a new hit. The same
 * step updates the count of calm steps that IsSleeping reads. Constructor and destructor bracket
 * the library's own setup and shutdown.
 */
#include "die_recorder/falling_die.h"

#include <array>
#include <numeric>
#include <utility>
#include <vector>

namespace die_recorder {
namespace {

using engine::Vec3;

constexpr int mostContacts = 4;
// 0.4 seconds in a row at 60 steps a second.
constexpr int stepsToFallAsleep = 24;
// A solid cube has a sixth of its mass times its squared edge about any axis through the centre,
// and both are 1 here.
constexpr float inertia = 1.0f / 6;
// The bounce applies only to impacts faster than `bounce_vel`, so the die can settle instead of
// hopping for ever.
constexpr dSurfaceParameters cloth{
    .mode = dContactBounce | dContactApprox1, .mu = 0.6, .bounce = 0.35, .bounce_vel = 1};

Vec3 ToVec3(const dReal* values) {
  return {values[0], values[1], values[2]};
}

float SquaredLength(Vec3 vector) {
  return glm::dot(vector, vector);
}

}  // namespace

void DiceCollider::OnContact(std::span<const Vec3> points, float impulse) {
  // Leaving the floor forgets the contact, so the next touch counts however soft or near it is.
  if (points.empty()) return contact.reset();
  const Vec3 middle = std::accumulate(points.begin(), points.end(), Vec3(0)) / static_cast<float>(points.size());
  const bool isNew = !contact || (SquaredLength(middle - *contact) > distanceThreshold && impulse > impulseThreshold);
  if (!isNew) return;
  // Moves only when a hit counts. A slow slide thus adds up its distance from the last hit, but
  // still needs a hard impulse to count.
  contact = middle;
  hasCollided = true;
}

bool DiceCollider::TryConsumeCollision() {
  return std::exchange(hasCollided, false);
}

FallingDie::FallingDie(float gravity, float sleepThreshold, Vec3 spin) : sleepThreshold(sleepThreshold) {
  dInitODE();
  world = dWorldCreate();
  dWorldSetGravity(world, 0, 0, gravity);
  contactJoints = dJointGroupCreate(0);
  // The plane is -z = -3, that is z = 3 with its free side towards the origin. Half an edge of 0.5
  // leaves the centre at 2.5.
  floor = dCreatePlane(nullptr, 0, 0, -1, -(dropHeight + 0.5));

  dMass mass;
  dMassSetBoxTotal(&mass, 1, 1, 1, 1);
  body = dBodyCreate(world);
  dBodySetMass(body, &mass);
  dBodySetAngularVel(body, spin.x, spin.y, spin.z);
  dBodySetMaxAngularSpeed(body, glm::length(spin));
  box = dCreateBox(nullptr, 1, 1, 1);
  dGeomSetBody(box, body);
}

FallingDie::~FallingDie() {
  dGeomDestroy(box);
  dGeomDestroy(floor);
  dJointGroupDestroy(contactJoints);
  // Destroys the body along with the world, so the body has no call of its own.
  dWorldDestroy(world);
  dCloseODE();
}

void FallingDie::Step() {
  std::array<dContactGeom, mostContacts> touches{};
  std::array<dJointFeedback, mostContacts> forces{};
  const auto count = static_cast<size_t>(dCollide(box, floor, mostContacts, touches.data(), sizeof(dContactGeom)));
  std::vector<Vec3> points;
  for (size_t index = 0; index < count; ++index) {
    const dContact contact{.surface = cloth, .geom = touches[index]};
    const dJointID joint = dJointCreateContact(world, contactJoints, &contact);
    dJointAttach(joint, body, nullptr);
    // ODE writes the forces here during dWorldStep, so the array has to outlive that call. Entries
    // without a contact stay zero and add nothing to the sum.
    dJointSetFeedback(joint, &forces[index]);
    points.push_back(ToVec3(touches[index].pos));
  }
  dWorldStep(world, stepSeconds);
  // Contacts hold for one step only. Without this the old joints would pile up and go on acting on
  // the die.
  dJointGroupEmpty(contactJoints);

  Vec3 force{};
  for (const dJointFeedback& feedback : forces) force += ToVec3(feedback.f1);
  // Force times time: 300 over a sixtieth of a second is an impulse of 5.
  collider.OnContact(points, glm::length(force) * stepSeconds);
  // One lively step starts the count again, so the top of a bounce doesn't pass for rest.
  calmSteps = KineticEnergy() < sleepThreshold ? calmSteps + 1 : 0;
}

bool FallingDie::IsSleeping() const {
  return calmSteps >= stepsToFallAsleep;
}

float FallingDie::KineticEnergy() const {
  const Vec3 speed = ToVec3(dBodyGetLinearVel(body));
  const Vec3 spin = ToVec3(dBodyGetAngularVel(body));
  return (SquaredLength(speed) + inertia * SquaredLength(spin)) / 2;
}

float FallingDie::Depth() const {
  return ToVec3(dBodyGetPosition(body)).z;
}

engine::Quat FallingDie::Rotation() const {
  const dReal* rotation = dBodyGetQuaternion(body);
  // ODE stores the scalar part first and the vector part after it.
  return {static_cast<float>(rotation[0]), ToVec3(rotation + 1)};
}

}  // namespace die_recorder
