/*
 * Runs a PhysicsWorld step by step and checks movement, collisions, triggers, holes and queries.
 * Bodies are added with a BodyName as their tag; those added with addRecorded() also have the
 * recorder as their owner, which turns their events into text by means of the tags.
 * eventsOfSteps() clears that text, runs the steps and returns what they caused. The bodies are
 * discs and boxes whose positions are their centres, so the expected distances follow from radii
 * and half sizes.
 */
#include "platform/Physics.h"
#include "platform/EnumNames.h"

#include <gmock/gmock.h>

#include <functional>
#include <utility>

using testing::ElementsAre;
using testing::FloatNear;
using testing::IsEmpty;

namespace {

constexpr float Mass = 2;
constexpr BodyMaterial Elastic{.mass = Mass, .bounciness = 1};

// Two discs with the default radius touch when their centres are 0.4 apart. Many positions in the
// tests lie just within or beyond that distance.
BodyDef disc(Vec2 at, float radius = 0.2f) { return {.radius = radius, .position = at, .material = Elastic}; }

/// The names of the bodies in these tests. They are stored as the bodies' tags.
enum class BodyName { Disc, Disc2, Disc3, Trigger, Hole, Wall, Post };

/// Records the events of its bodies as text, such as "Trigger: Disc entered".
struct EventRecorder : BodyOwner {
    void touched(PhysicsBody& own, PhysicsBody& other, float speed) override {
        record(own, other, "touched");
        lastSpeed = speed;
    }
    void triggerEntered(PhysicsBody& own, PhysicsBody& other) override { record(own, other, "entered"); }
    void triggerStayed(PhysicsBody& own, PhysicsBody& other) override { record(own, other, "stayed"); }
    void triggerLeft(PhysicsBody& own, PhysicsBody& other) override { record(own, other, "left"); }

    void record(PhysicsBody& own, PhysicsBody& other, const std::string& event) {
        auto name = [](PhysicsBody& body) { return std::string(nameOf(BodyName(body.tag()))); };
        events.push_back(name(own) + ": " + name(other) + " " + event);
        // Empties `onFirstEvent` before calling it, so the action runs once even if it leads to
        // further events. The event itself is already recorded by then.
        if (auto action = std::exchange(onFirstEvent, nullptr)) action();
    }
    std::vector<std::string> events;
    std::function<void()> onFirstEvent;
    float lastSpeed = 0;
};

struct PhysicsTest : testing::Test {
    // `def` is a copy, so setting the tag doesn't change the caller's definition.
    PhysicsBody& add(BodyName name, BodyDef def) {
        def.tag = int(name);
        return world.add(def);
    }
    /// Adds a body whose events are recorded.
    PhysicsBody& addRecorded(BodyName name, BodyDef def) {
        def.owner = &recorder;
        return add(name, def);
    }
    /// Runs the physics, and returns the events of these steps.
    std::vector<std::string> eventsOfSteps(int steps) {
        recorder.events.clear();
        while (steps--) world.step();
        return recorder.events;
    }

    // Declared before the world, and so destroyed after it, because bodies in the world point to
    // it as their owner.
    EventRecorder recorder;
    PhysicsWorld world;
};

TEST_F(PhysicsTest, ForceChangesTheSpeedInTheNextStep) {
    // A force of 500 on a mass of 2 accelerates by 250. The step first changes the speed and then
    // moves the body with the new speed, hence the distance of a full step.
    const float force = 500, speed = force / Mass * PhysicsWorld::StepSeconds;
    const float distance = speed * PhysicsWorld::StepSeconds;
    auto& body = world.add(disc({0, 0}));
    body.applyForce({0, force});
    EXPECT_EQ(body.velocity(), Vec2{});
    world.step();
    EXPECT_NEAR(body.velocity().z, speed, 1e-4);
    EXPECT_NEAR(body.position().z, distance, 1e-4);
    // 0 is the position before the last step and 1 the one after it, so 0.25 is a quarter of the
    // way.
    EXPECT_NEAR(body.interpolated(0.25f).position.z, distance / 4, 1e-4);
    world.step();
    EXPECT_NEAR(body.velocity().z, speed, 1e-4) << "a force lasts one step";

    body.place({1, 1}, 90);
    // place() must also replace the position before the last step, or the body would be drawn
    // between the old and the new place.
    EXPECT_EQ(body.interpolated(0).position, (Vec2{1, 1})) << "a placed body isn't drawn on the way there";
    body.applyForce({0, force});
    body.stop();
    world.step();
    EXPECT_EQ(body.position(), (Vec2{1, 1})) << "the body was stopped before the force had an effect";
}

TEST_F(PhysicsTest, SlidingBodyComesToRest) {
    const float speed = 4, deceleration = 2;
    auto def = disc({0, 0});
    def.material.deceleration = deceleration;
    auto& body = world.add(def);
    body.setVelocity({speed, 0});
    EXPECT_FALSE(body.isAtRest());
    // The disc needs 4 / 2 = 2 seconds to stop, which these steps have to cover. It slides 4 * 4 /
    // (2 * 2) = 4 units; the tolerance is there because the speed changes in steps.
    for (int i = 0; i < 120; ++i) world.step();
    EXPECT_TRUE(body.isAtRest());
    EXPECT_NEAR(body.position().x, speed * speed / (2 * deceleration), 0.05);
}

// In one step, the disc moves by more than the diameter of the target. It must hit the target nevertheless,
// and the target must hit the wall.
TEST_F(PhysicsTest, FastBodiesDoNotPassThroughOthers) {
    auto& target = world.add(disc({0, 2}));
    auto& fastDisc = world.add(disc({0, 0}, 0.17f));
    world.add({.halfSize = {3, 0.05f}, .position = {0, 3}, .material = {.bounciness = 1}});
    fastDisc.setVelocity({0, 24});
    for (int i = 0; i < 50; ++i) {
        world.step();
        ASSERT_LT(fastDisc.position().z, target.position().z);
        // The near side of the wall is at 3 - 0.05 = 2.95, so the centre of a disc with radius 0.2
        // can get to 2.75. The limit leaves 0.05 for inaccuracy.
        ASSERT_LT(target.position().z, 2.8f) << "the target is in the wall";
    }
}

TEST_F(PhysicsTest, BothBodiesAreNotifiedOfAHit) {
    auto& disc1 = addRecorded(BodyName::Disc, disc({0, 0}));
    // The gap between the discs is 0.5 - 0.4 = 0.1, and they approach at 6 + 1 = 7, so they meet
    // after about 0.014 seconds. The recorder owns both and gets one event for each, in either
    // order.
    auto& disc2 = addRecorded(BodyName::Disc2, disc({0, 0.5f}));
    disc1.setVelocity({0, 6});
    disc2.setVelocity({0, -1});
    EXPECT_THAT(eventsOfSteps(3),
                testing::UnorderedElementsAre("Disc: Disc2 touched", "Disc2: Disc touched"));
    EXPECT_NEAR(recorder.lastSpeed, 6 + 1, 1e-3) << "the speed relative to each other";
}

TEST_F(PhysicsTest, TriggerIsEnteredStayedInAndLeft) {
    auto triggerDef = disc({0, 0});
    // A body that isn't solid is a trigger: others can overlap it, and its owner learns of that.
    triggerDef.solid = false;
    auto& trigger = addRecorded(BodyName::Trigger, triggerDef);
    // Overlaps the trigger from the start, as 0.3 is less than 0.4. This disc has no owner, so
    // only the trigger's side is recorded.
    auto& body = add(BodyName::Disc, disc({0, 0.3f}));
    EXPECT_THAT(eventsOfSteps(1), ElementsAre("Trigger: Disc entered"));
    EXPECT_THAT(eventsOfSteps(50), testing::AllOf(testing::SizeIs(50), testing::Each("Trigger: Disc stayed")))
        << "reported in each step, although both rest";
    body.place({0, 1});
    EXPECT_THAT(eventsOfSteps(1), ElementsAre("Trigger: Disc left"));
    EXPECT_THAT(eventsOfSteps(1), IsEmpty());

    // The end of a contact must be reported, even if no body moves.
    const std::pair<const char*, std::function<void(bool)>> causes[]{
        {"trigger becomes solid", [&](bool isPossible) { trigger.setSolid(!isPossible); }},
        {"trigger is deactivated", [&](bool isPossible) { trigger.setActive(isPossible); }},
        {"body is deactivated", [&](bool isPossible) { body.setActive(isPossible); }},
    };
    // Each cause ends the contact while the disc stays at 0.39, just inside the trigger.
    for (auto& [name, setContactPossible] : causes) {
        SCOPED_TRACE(name);
        body.place({0, 0.39f});
        EXPECT_THAT(eventsOfSteps(1), ElementsAre("Trigger: Disc entered"));
        setContactPossible(false);
        // Looks for this event among others, because a cause can bring its own: a trigger that
        // becomes solid overlaps the disc at that moment.
        EXPECT_THAT(eventsOfSteps(1), testing::Contains("Trigger: Disc left"));

        // Restores the start for the next cause. The disc is moved away and a step is run, so that
        // the next contact counts as a new one.
        setContactPossible(true);
        body.place({0, 1});
        world.step();
    }
}

// A disc falls into a hole if its centre passes over it, even if it enters and leaves the hole within one
// step.
TEST_F(PhysicsTest, HoleCatchesFastBodies) {
    addRecorded(BodyName::Hole, {.radius = 0.25f, .position = {0, 0}, .hole = true});
    // The centre decides, not the rim: at z = 0.3 a disc of radius 0.17 overlaps the hole of
    // radius 0.25, but its centre passes outside. With the wall at 0.2, the centre gets to 0.2 -
    // 0.17 = 0.03, which is in the hole. With the wall at -0.1, it stops at -0.27, just before the
    // hole.
    const struct {
        const char* name;
        Vec2 from, velocity;
        float wallZ = 5; ///< the wall's near side; 5 is too far away for this test
        bool falls;
    } cases[]{
        {.name = "centre crosses the hole", .from = {-0.3f, 0.1f}, .velocity = {24, 0}, .falls = true},
        {.name = "only the rim crosses it", .from = {-0.3f, 0.3f}, .velocity = {24, 0}, .falls = false},
        {.name = "wall behind it", .from = {-0.1f, -0.3f}, .velocity = {0, 24}, .wallZ = 0.2f, .falls = true},
        {.name = "wall before it", .from = {0, -0.5f}, .velocity = {0, 24}, .wallZ = -0.1f, .falls = false},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(c.name);
        const float halfDepth = 0.1f;
        auto& wall = add(BodyName::Wall, {.halfSize = {1, halfDepth},
                                          .position = {0, c.wallZ + halfDepth},
                                          .material = {.bounciness = 1}});
        auto& body = add(BodyName::Disc, disc(c.from, 0.17f));
        body.setVelocity(c.velocity);
        // Only the hole has an owner, so an event of any kind means that it noticed the disc.
        EXPECT_EQ(!eventsOfSteps(1).empty(), c.falls);
        // The hole stays for all cases, but the disc and the wall of one case must not get in the
        // way of the next.
        world.remove(body);
        world.remove(wall);
    }
}

TEST_F(PhysicsTest, OwnersMayChangeEverythingInAnEvent) {
    auto& disc1 = addRecorded(BodyName::Disc, disc({0, 0}));
    // Both neighbours are 0.39 from the first disc and so already overlap it by 0.01. The step
    // thus has several contacts to report when the first event changes the world.
    auto& disc2 = addRecorded(BodyName::Disc2, disc({0, 0.39f}));
    auto& disc3 = addRecorded(BodyName::Disc3, disc({0.39f, 0}));
    disc1.setVelocity({1, 1}); // hits both other discs
    recorder.onFirstEvent = [&] {
        world.remove(disc2);
        world.remove(disc3);
        disc1.setActive(false);
        // Added without an owner at the place of the deactivated disc, so it causes no recorded
        // events of its own.
        add(BodyName::Disc2, disc({0, 0}));
    };
    EXPECT_THAT(eventsOfSteps(1), testing::SizeIs(1)) << "a removed body causes no events";
    EXPECT_THAT(eventsOfSteps(5), IsEmpty());
}

// On the line x = 0, there are a disc (z from 0.8 to 1.2) and a wall (z from 2.5). A hole is at x = 1, and a
// post at x = -1. A cast moves a point or a circle until it touches a body. It ignores bodies that it touches
// at its start.
TEST_F(PhysicsTest, CastsFindTheNearestBody) {
    // The wall gets the same `layers` value as this filter, so the filter finds the wall but not
    // the disc in front of it.
    const QueryFilter wallLayer{.layers = 2}, withHoles{.includesTriggers = true};
    auto& wall = add(BodyName::Wall, {.halfSize = {3, 0.5f}, .position = {0, 3}, .layers = wallLayer.layers});
    auto& body = add(BodyName::Disc, disc({0, 1}, 0.2f));
    auto& hole = add(BodyName::Hole, {.radius = 0.25f, .position = {1, 1}, .hole = true});
    auto& post = add(BodyName::Post, {.halfSize = {0.1f, 0.1f}, .position = {-1, 1}, .yaw = 45});
    const float postCornerZ = 1 - 0.1414214f; // half the post's diagonal before its centre
    // For the side of the disc, the radii add up to 0.5 and the centres are 0.3 apart in x, so
    // they touch 0.4 before the disc's centre, at z = 0.6, with the normal {0.3, -0.4} / 0.5. A
    // circle of radius 0.3 that starts at z = 0.5 already touches the disc, so it goes on to the
    // wall: 2.5 - 0.3 - 0.5 = 1.7. For a hole, the circle's radius doesn't count: 1 - 0.25 = 0.75.
    const struct {
        const char* name;
        Vec2 from = {0, 0}, direction = {0, 1};
        float radius = 0; ///< 0: a ray
        QueryFilter filter = {};
        PhysicsBody* hit;
        float distance = 0;
        Vec2 normal = {0, -1};
    } cases[]{
        {.name = "ray to the disc", .direction = {0, 5}, .hit = &body, .distance = 0.8f},
        {.name = "circle to the disc", .direction = {0, 5}, .radius = 0.3f, .hit = &body, .distance = 0.5f},
        {.name = "circle to the side of the disc",
         .from = {0.3f, 0},
         .radius = 0.3f,
         .hit = &body,
         .distance = 0.6f,
         .normal = {0.6f, -0.8f}},
        {.name = "only walls", .radius = 0.3f, .filter = wallLayer, .hit = &wall, .distance = 2.2f},
        {.name = "all but the disc", .filter = {.except = &body}, .hit = &wall, .distance = 2.5f},
        {.name = "touches the disc", .from = {0, 0.5f}, .radius = 0.3f, .hit = &wall, .distance = 1.7f},
        {.name = "starts in the disc", .from = {0, 1}, .hit = &wall, .distance = 1.5f},
        {.name = "passes over the hole", .from = {1, 0}, .radius = 0.2f, .hit = &wall, .distance = 2.3f},
        {.name = "its centre reaches the hole",
         .from = {1, 0},
         .radius = 0.2f,
         .filter = withHoles,
         .hit = &hole,
         .distance = 0.75f},
        {.name = "corner", .from = {-1, 0}, .radius = 0.2f, .hit = &post, .distance = postCornerZ - 0.2f},
        {.name = "too far away", .from = {0, -9}, .hit = nullptr, .normal = {}},
        {.name = "no direction", .direction = {0, 0}, .radius = 0.1f, .hit = nullptr, .normal = {}},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(c.name);
        const float length = 5;
        auto hit = world.circleCast(c.from, c.radius, c.direction, length, c.filter);
        // Ends the test if the body is wrong, since the other values would then belong to a
        // different hit.
        ASSERT_EQ(hit.body, c.hit);
        EXPECT_NEAR(hit.distance, c.distance, 1e-4);
        EXPECT_NEAR(::distance(hit.normal, c.normal), 0, 1e-3);
        // A miss has no point to compare. Its distance of 0 and its empty normal were checked
        // above.
        if (!hit) continue;
        // Some cases have a direction of length 5. Only the direction counts, so it is reduced to
        // length 1 before it is multiplied by the distance.
        Vec2 centre = c.from + c.direction.unit() * hit.distance;
        // The point lies on the edge of the circle, one radius from its centre. With a hole, it is
        // the centre itself.
        EXPECT_NEAR(::distance(centre, hit.point), hit.body == &hole ? 0 : c.radius, 1e-3);
    }

    std::vector<PhysicsBody*> hitFromBehind;
    for (auto& hit : world.rayCastAll({0, 5}, {0, -1})) hitFromBehind.push_back(hit.body);
    // The nearest comes first: the far side of the wall is at z = 3.5, and that of the disc at
    // 1.2.
    EXPECT_THAT(hitFromBehind, ElementsAre(&wall, &body));
    // The swept body is left out of its own search.
    EXPECT_EQ(world.sweep(body, {0, 1}).body, &wall);
    // The circle is 0.3 from the disc's centre, less than 0.2 + 0.15. The hole is 0.7 away, too
    // far to overlap.
    EXPECT_THAT(world.overlaps({0.3f, 1}, 0.15f), ElementsAre(&body));
}

TEST_F(PhysicsTest, FreeSpotIsTheNearest) {
    const float radius = 0.2f;
    world.add(disc({0, 0}, radius));
    world.add(disc({0.3f, 0}, radius));
    EXPECT_EQ(world.freeSpot({1, 0}, radius), (Vec2{1, 0})) << "the wanted spot is free";
    Vec2 spot = world.freeSpot({0, 0}, radius);
    EXPECT_THAT(world.overlaps(spot, radius), IsEmpty());
    // The second disc blocks the way to the right, but above or below the first one there is room:
    // from {0, 0.4}, it is 0.5 away.
    EXPECT_THAT(spot.length(), FloatNear(2 * radius, 0.02f)) << "directly beside the disc at {0, 0}";

    // A disc falls into a hole when its centre reaches the hole.
    const float holeRadius = 0.5f;
    world.add({.radius = holeRadius, .position = {3, 0}, .hole = true});
    // The wanted spot is 0.4 from the hole's centre, and so inside it. The nearest edge is at x =
    // 3.5; the disc may overlap the hole there, as long as its centre is outside.
    Vec2 besideHole = world.freeSpot({3.4f, 0}, radius);
    EXPECT_THAT(besideHole.x - 3, FloatNear(holeRadius, 0.02f));
}

} // namespace
