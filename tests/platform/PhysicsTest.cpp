#include "platform/Physics.h"

#include <gmock/gmock.h>

#include <functional>
#include <utility>

using testing::ElementsAre;
using testing::FloatNear;
using testing::IsEmpty;

namespace {

constexpr BodyMaterial Plain{.mass = 2, .bounciness = 1};

BodyDef disc(Vec2 at, float radius = 0.2f) { return {.radius = radius, .position = at, .material = Plain}; }

/// Records each event of a body as text: the body's tag, the event, and the other body's tag.
struct Diary : BodyOwner {
    explicit Diary(std::vector<std::string>& lines) : lines(lines) {}
    void touched(PhysicsBody& a, PhysicsBody& b, float speed) override {
        note("touched", a, b);
        lastSpeed = speed;
    }
    void triggerEntered(PhysicsBody& a, PhysicsBody& b) override { note("entered", a, b); }
    void triggerStayed(PhysicsBody& a, PhysicsBody& b) override { note("stayed", a, b); }
    void triggerLeft(PhysicsBody& a, PhysicsBody& b) override { note("left", a, b); }
    void note(const char* what, PhysicsBody& own, PhysicsBody& other) {
        lines.push_back(std::to_string(own.tag()) + " " + what + " " + std::to_string(other.tag()));
        if (auto once = std::exchange(onEvent, nullptr)) once();
    }
    std::vector<std::string>& lines;
    std::function<void()> onEvent;
    float lastSpeed = 0;
};

struct PhysicsTest : testing::Test {
    PhysicsBody& add(BodyDef def, int tag, BodyOwner* owner = nullptr) {
        def.tag = tag;
        def.owner = owner;
        return world.add(def);
    }
    std::vector<std::string> step(int steps = 1) {
        lines.clear();
        while (steps--) world.step();
        return lines;
    }
    PhysicsWorld world;
    std::vector<std::string> lines;
    Diary diary{lines};
};

TEST_F(PhysicsTest, PushChangesTheSpeedInTheNextStep) {
    auto& body = world.add(disc({0, 0}));
    body.applyForce({0, 500});
    EXPECT_EQ(body.velocity(), Vec2{});
    world.step();
    EXPECT_NEAR(body.velocity().z, 500 / 2.f * 0.02f, 1e-4);
    EXPECT_NEAR(body.position().z, 0.1f, 1e-4);
    EXPECT_NEAR(body.interpolated(0.25f).position.z, 0.025f, 1e-4);
    world.step();
    EXPECT_NEAR(body.velocity().z, 5, 1e-4) << "a push lasts one step";

    body.place({1, 1}, 90);
    EXPECT_EQ(body.interpolated(0).position, (Vec2{1, 1})) << "nothing to blend over a jump";
    body.applyForce({0, 500});
    body.stop();
    world.step();
    EXPECT_EQ(body.position(), (Vec2{1, 1}));
}

TEST_F(PhysicsTest, GlidingEndsInRest) {
    auto def = disc({0, 0});
    def.material.deceleration = 2;
    auto& body = world.add(def);
    body.setVelocity({4, 0});
    EXPECT_FALSE(body.isAtRest());
    for (int i = 0; i < 120; ++i) world.step();
    EXPECT_TRUE(body.isAtRest());
    EXPECT_NEAR(body.position().x, 4, 0.05) << "v^2 / 2a";
}

TEST_F(PhysicsTest, NothingIsTooFastToCollide) {
    auto& target = world.add(disc({0, 2}));
    auto& body = world.add(disc({0, 0}, 0.17f));
    world.add({.halfSize = {3, 0.05f}, .position = {0, 3}, .material = {.bounciness = 1}});
    body.setVelocity({0, 24});
    for (int i = 0; i < 50; ++i) {
        world.step();
        ASSERT_LT(body.position().z, target.position().z);
        ASSERT_LT(target.position().z, 2.8f);
    }
}

TEST_F(PhysicsTest, BothBodiesAreNotifiedOfAHit) {
    auto& a = add(disc({0, 0}), 1, &diary);
    auto& b = add(disc({0, 0.5f}), 2, &diary);
    a.setVelocity({0, 6});
    b.setVelocity({0, -1});
    EXPECT_THAT(step(3), testing::UnorderedElementsAre("1 touched 2", "2 touched 1"));
    EXPECT_NEAR(diary.lastSpeed, 7, 1e-3);
}

TEST_F(PhysicsTest, TriggerIsEnteredStayedInAndLeft) {
    auto trigger = disc({0, 0});
    trigger.solid = false;
    auto& area = add(trigger, 1, &diary);
    auto& body = add(disc({0, 0.3f}), 2);
    EXPECT_THAT(step(), ElementsAre("1 entered 2"));
    EXPECT_THAT(step(50), testing::AllOf(testing::SizeIs(50), testing::Each("1 stayed 2"))) << "at rest too";
    body.place({0, 1});
    EXPECT_THAT(step(), ElementsAre("1 left 2"));
    EXPECT_THAT(step(), IsEmpty());

    // The end of a contact must be reported, however the contact ends.
    std::pair<const char*, std::function<void(bool)>> ends[]{
        {"turned solid", [&](bool back) { area.setSolid(!back); }},
        {"trigger switched off", [&](bool back) { area.setActive(back); }},
        {"body switched off", [&](bool back) { body.setActive(back); }},
    };
    for (auto& [name, end] : ends) {
        SCOPED_TRACE(name);
        body.place({0, 0.39f});
        EXPECT_THAT(step(), ElementsAre("1 entered 2"));
        end(false);
        EXPECT_THAT(step(), testing::Contains("1 left 2"));
        end(true);
        body.place({0, 1});
        step();
    }
}

TEST_F(PhysicsTest, HoleCatchesFastBodies) {
    add({.radius = 0.25f, .position = {0, 0}, .hole = true}, 1, &diary);
    struct Case {
        const char* name;
        Vec2 from, velocity;
        float rail;
        bool falls;
    } cases[]{
        {"across within one step", {-0.3f, 0.1f}, {24, 0}, 5, true},
        {"only its rim over the hole", {-0.3f, 0.3f}, {24, 0}, 5, false},
        {"off a rail behind it within one step", {-0.1f, -0.3f}, {0, 24}, 0.2f, true},
        {"turned back before it", {0, -0.5f}, {0, 24}, -0.1f, false},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(c.name);
        auto& rail =
            add({.halfSize = {1, 0.1f}, .position = {0, c.rail + 0.1f}, .material = {.bounciness = 1}}, 3);
        auto& body = add(disc(c.from, 0.17f), 2);
        body.setVelocity(c.velocity);
        EXPECT_EQ(!step().empty(), c.falls);
        world.remove(body);
        world.remove(rail);
    }
}

TEST_F(PhysicsTest, OwnersMayChangeEverythingInAnEvent) {
    auto& a = add(disc({0, 0}), 1, &diary);
    auto& b = add(disc({0, 0.39f}), 2, &diary);
    auto& c = add(disc({0.39f, 0}), 3, &diary);
    a.setVelocity({1, 1});
    diary.onEvent = [&] {
        world.remove(b);
        world.remove(c);
        a.setActive(false);
        add(disc({0, 0}), 4);
    };
    EXPECT_THAT(step(), testing::SizeIs(1)) << "a removed body causes no events";
    EXPECT_THAT(step(5), IsEmpty());
}

TEST_F(PhysicsTest, CastsFindTheNearest) {
    auto& wall = add({.halfSize = {3, 0.5f}, .position = {0, 3}, .layers = 2}, 1);
    auto& ball = add(disc({0, 1}, 0.2f), 2);
    auto& hole = add({.radius = 0.25f, .position = {1, 1}, .hole = true}, 3);
    auto& post = add({.halfSize = {0.1f, 0.1f}, .position = {-1, 1}, .yaw = 45}, 4);
    struct Case {
        const char* name;
        Vec2 from, direction;
        float radius;
        QueryFilter seen;
        PhysicsBody* body;
        float distance;
        Vec2 normal;
    } cases[]{
        {"ray at a disc", {0, 0}, {0, 5}, 0, {}, &ball, 0.8f, {0, -1}},
        {"circle at a disc", {0, 0}, {0, 5}, 0.3f, {}, &ball, 0.5f, {0, -1}},
        {"circle past its middle", {0.3f, 0}, {0, 1}, 0.3f, {}, &ball, 0.6f, {0.6f, -0.8f}},
        {"other layer", {0, 0}, {0, 1}, 0.3f, {.layers = 2}, &wall, 2.2f, {0, -1}},
        {"without this one", {0, 0}, {0, 1}, 0, {.except = &ball}, &wall, 2.5f, {0, -1}},
        {"starts on it", {0, 0.5f}, {0, 1}, 0.3f, {}, &wall, 1.7f, {0, -1}},
        {"starts inside", {0, 1}, {0, 1}, 0, {}, &wall, 1.5f, {0, -1}},
        {"triggers unseen", {1, 0}, {0, 1}, 0.2f, {}, &wall, 2.3f, {0, -1}},
        {"a hole takes the centre", {1, 0}, {0, 1}, 0.2f, {.includesTriggers = true}, &hole, 0.75f, {0, -1}},
        {"round corner of a turned box", {-1, 0}, {0, 1}, 0.2f, {}, &post, 1 - 0.1414214f - 0.2f, {0, -1}},
        {"beyond its length", {0, -9}, {0, 1}, 0, {}, nullptr, 0, {}},
        {"no direction", {0, 0}, {0, 0}, 0.1f, {}, nullptr, 0, {}},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(c.name);
        auto hit = world.circleCast(c.from, c.radius, c.direction, 5, c.seen);
        ASSERT_EQ(hit.body, c.body);
        EXPECT_NEAR(hit.distance, c.distance, 1e-4);
        EXPECT_NEAR(::distance(hit.normal, c.normal), 0, 1e-3);
        if (!hit) continue;
        Vec2 centre = c.from + c.direction.unit() * hit.distance;
        EXPECT_NEAR(::distance(centre, hit.point), hit.body == &hole ? 0 : c.radius, 1e-3);
    }

    std::vector<int> tags;
    for (auto& hit : world.rayCastAll({0, 5}, {0, -1})) tags.push_back(hit.body->tag());
    EXPECT_THAT(tags, ElementsAre(1, 2));
    EXPECT_EQ(world.sweep(ball, {0, 1}).body, &wall);
    EXPECT_THAT(world.overlaps({0.3f, 1}, 0.15f), ElementsAre(&ball));
}

TEST_F(PhysicsTest, FreeSpotIsTheNearest) {
    world.add(disc({0, 0}));
    world.add(disc({0.3f, 0}));
    EXPECT_EQ(world.freeSpot({1, 0}, 0.2f), (Vec2{1, 0}));
    Vec2 spot = world.freeSpot({0, 0}, 0.2f);
    EXPECT_THAT(world.overlaps(spot, 0.2f), IsEmpty());
    EXPECT_THAT(spot.length(), FloatNear(0.4f, 0.02f));
}

} // namespace
