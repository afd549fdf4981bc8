#include "board/BoardBodies.h"

#include <benchmark/benchmark.h>
#include <box2d/box2d.h>
#include <vector>

// Benchmarks for a physics step of a full board, during the first second of a break shot. For comparison,
// `bareBox2dStep` uses Box2D alone, with the same discs and rails. It has no pockets and no callbacks, and
// only approximates the friction of the board.

namespace {

using namespace BoardSheet;

constexpr int StepsOfABreak = 50;
constexpr Vec2 From{0.2f, -1.75f};
const Vec2 Force = (Vec2{0, 0} - From).unit() * thrust(MaxPull);

/// Measures a physics step with the game's own physics, which is based on Box2D.
void boardStep(benchmark::State& state) {
    for (auto _ : state) {
        state.PauseTiming();
        PhysicsWorld world;
        BoardBodies board(world);
        board.striker->place(From);
        board.striker->setSolid(true);
        board.striker->applyForce(Force);
        state.ResumeTiming();
        for (int i = 0; i < StepsOfABreak; ++i) world.step();
    }
    state.SetItemsProcessed(state.iterations() * StepsOfABreak);
}
BENCHMARK(boardStep);

/// Measures a physics step with Box2D alone.
void bareBox2dStep(benchmark::State& state) {
    constexpr float Scale = 4; // the same scale as in `PhysicsWorld`
    auto build = [&](b2World& world) {
        auto add = [&](b2BodyType type, Vec2 at, const b2Shape& shape, const BodyMaterial& material) {
            b2BodyDef def;
            def.type = type;
            def.bullet = true;
            def.position = {at.x * Scale, at.z * Scale};
            def.linearDamping = material.drag + 0.3f; // approximates the friction of the board
            b2Body* body = world.CreateBody(&def);
            b2FixtureDef fixture;
            fixture.shape = &shape;
            fixture.density = 1;
            fixture.restitution = 0.9f;
            fixture.restitutionThreshold = 0;
            fixture.friction = material.friction;
            body->CreateFixture(&fixture);
            b2MassData mass;
            body->GetMassData(&mass);
            mass.I *= material.mass / mass.mass;
            mass.mass = material.mass;
            if (type == b2_dynamicBody) body->SetMassData(&mass);
            return body;
        };
        for (Vec2 outward : {Vec2{1, 0}, {-1, 0}, {0, 1}, {0, -1}}) {
            float half = RailThickness / 2 * Scale, length = (FieldHalfWidth + RailThickness) * Scale;
            b2PolygonShape box;
            box.SetAsBox(outward.x != 0 ? half : length, outward.x != 0 ? length : half);
            add(b2_staticBody, outward * (FieldHalfWidth + RailThickness / 2), box, RailMaterial);
        }
        b2CircleShape disc;
        disc.m_radius = TokenRadius * Scale;
        for (Vec2 spot : StartPositions) add(b2_dynamicBody, spot, disc, TokenMaterial);
        disc.m_radius = StrikerRadius * Scale;
        add(b2_dynamicBody, From, disc, StrikerMaterial)
            ->ApplyForceToCenter({Force.x * Scale, Force.z * Scale}, true);
    };
    for (auto _ : state) {
        state.PauseTiming();
        b2World world({0, 0});
        build(world);
        state.ResumeTiming();
        constexpr int VelocityIterations = 8, PositionIterations = 3; // as Box2D recommends
        for (int i = 0; i < StepsOfABreak; ++i)
            world.Step(PhysicsWorld::StepSeconds, VelocityIterations, PositionIterations);
    }
    state.SetItemsProcessed(state.iterations() * StepsOfABreak);
}
BENCHMARK(bareBox2dStep);

/// Measures the search for the first thing that the striker would hit in a direction.
void circleCastOverFullBoard(benchmark::State& state) {
    PhysicsWorld world;
    BoardBodies board(world);
    float yaw = 0;
    // Looks for the same kinds of bodies as the computer player's search.
    for (auto _ : state)
        benchmark::DoNotOptimize(world.circleCast(From, StrikerRadius, directionOf(yaw += 7),
                                                  PhysicsWorld::Unbounded,
                                                  {.layers = BodyLayer::Striking, .includesTriggers = true}));
}
BENCHMARK(circleCastOverFullBoard);

} // namespace
