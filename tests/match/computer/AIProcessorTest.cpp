#include "match/computer/AIProcessor.h"

#include "platform/Random.h"
#include "records/StrikerAttributes.h"

#include <gtest/gtest.h>

using namespace BoardSheet;

namespace {

/// A board with some tokens. Their positions are given from the view of seat 0, and rotated for the other
/// seats.
struct Position {
    PhysicsWorld world;
    BoardBodies bodies{world};
    int seat, coins = 0;
    float force = ForceFactor;

    explicit Position(const std::vector<Vec2>& spots, int seat = 0) : seat(seat) {
        for (auto* token : bodies.tokens) token->setActive(false);
        for (Vec2 spot : spots) {
            for (int i = 0; i < seat; ++i) spot = {-spot.z, spot.x};
            bodies.tokens[size_t(coins)]->setActive(true);
            bodies.tokens[size_t(coins++)]->place(spot);
        }
    }
    AIProcessor searched(AITier tier) const {
        AIProcessor searcher(*AIModel::of(tier), world, bodies, seat);
        searcher.setStriker(bodies.striker->material(), force);
        for (int pocket = 0; pocket < PocketCount; ++pocket)
            for (int coin = 0; coin < coins; ++coin) searcher.evaluate(pocket, coin);
        return searcher;
    }
    struct Fall : BodyOwner {
        PhysicsBody* pocket = nullptr;
        void triggerEntered(PhysicsBody& own, PhysicsBody& other) override {
            if (other.tag() != Tag::PocketTrigger) return;
            pocket = &other;
            own.setActive(false);
        }
    };
    /// Plays a shot as the computer does. `token` and `striker` record the pockets that these pieces fall
    /// into.
    void play(const PossibleHit& hit, Fall& token, Fall& striker) {
        auto& body = *bodies.striker;
        bodies.tokens[size_t(hit.coin)]->owner = &token;
        body.owner = &striker;
        body.place(hit.strikingPosition);
        body.setSolid(true);
        body.applyForce((hit.hitPosition - hit.strikingPosition).unit() *
                        thrust(hit.pull(), body.material().mass, force));
        do world.step();
        while (!bodies.isAtRest());
    }
};

TEST(AIProcessorTest, FindsTheExpectedShot) {
    enum Way { Straight, Cut, OffRail, None };
    const struct {
        const char* what;
        std::vector<Vec2> tokens;
        AITier tier;
        Way way;
        int coin = 0, pocketId = 0;
    } drawn[] = {
        {"straight into the far left", {{-1.2f, 0.9f}}, AITier::EASY, Straight},
        {"straight into the far right", {{1.2f, 0.9f}}, AITier::EASY, Straight, 0, 1},
        {"no straight shot from the base line", {{-1.5f, 2.3f}}, AITier::EASY, Cut},
        {"the nearer of two", {{-0.5f, 0}, {1.9f, 1.7f}}, AITier::EASY, Straight, 1, 1},
        {"a straight shot would also pocket the striker",
         {{-0.5f, 0}, {1.9f, 1.7f}},
         AITier::HARD,
         Cut,
         1,
         1},
        {"at the rim of a pocket", {{-0.5f, 0}, {2.3f, 2.28f}}, AITier::EASY, Straight, 1, 1},
        {"another token blocks the straight shot", {{-1.2f, 0.9f}, {-1.9f, 1.7f}}, AITier::EASY, Cut, 1},
        {"at the far rail", {{1, 2.3f}}, AITier::EASY, None},
        {"at the far rail, with a tier that uses rebounds", {{1, 2.3f}}, AITier::HARD, OffRail, 0, 1},
    };
    for (auto& position : drawn)
        for (int seat = 0; seat < SeatCount; ++seat) {
            SCOPED_TRACE(std::string(position.what) + ", seat " + std::to_string(seat));
            auto hit = Position(position.tokens, seat).searched(position.tier).bestHit();
            ASSERT_EQ(hit ? hit->rebound ? OffRail : hit->cutAngle > 0 ? Cut : Straight : None, position.way);
            if (!hit) continue;
            EXPECT_EQ(hit->coin, position.coin);
            EXPECT_EQ(hit->pocketId, position.pocketId);
        }
}

// Plays the computer's shots on random boards, with light and heavy strikers.
TEST(AIProcessorTest, HardTierPocketsTokensButNotTheStriker) {
    const StrikerAttributes strikers[] = {
        {.mass = 3.5f, .forceFactor = 275, .friction = 0.02f, .bounciness = 0.97f},
        {.mass = 2.2f, .forceFactor = 320, .friction = 0.02f, .bounciness = 0.7f},
        {.mass = 5, .forceFactor = 230, .friction = 0.02f, .bounciness = 1}};
    for (auto& own : strikers) {
        SCOPED_TRACE(testing::Message() << "mass " << own.mass);
        Random random;
        int played[2] = {}, fallen[2] = {}, lost = 0;
        for (int board = 0; board < 300; ++board) {
            std::vector<Vec2> spots;
            while (spots.size() < 6) {
                Vec2 spot{float(random.between(-2.3, 2.3)), float(random.between(-2.3, 2.3))};
                if (std::ranges::none_of(spots, [&](Vec2 other) { return distance(spot, other) < 0.35f; }))
                    spots.push_back(spot);
            }
            Position position(spots, board % SeatCount);
            position.bodies.striker->setMaterial(strikerMaterial(own));
            position.force = own.forceFactor;
            auto hits = position.searched(AITier::HARD).possibleHits;
            if (hits.empty()) continue;
            auto& hit = hits[size_t(random.range(0, int(hits.size())))];
            Position::Fall token, striker;
            position.play(hit, token, striker);
            auto pocket = SeatPockets[size_t(position.seat)][size_t(hit.pocketId)];
            ++played[hit.rebound];
            fallen[hit.rebound] += token.pocket == position.bodies.pockets[size_t(pocket)];
            lost += striker.pocket != nullptr;
        }
        for (bool rebound : {false, true}) {
            EXPECT_GT(played[rebound], 50);
            EXPECT_GT(fallen[rebound], played[rebound] * 0.9)
                << "of " << played[rebound] << ", rebound " << rebound;
        }
        EXPECT_LT(lost, 300 * 0.1);
    }
}

// The computer excludes a shot after playing it. Otherwise, it could repeat the same failed shot forever.
TEST(AIProcessorTest, PlaysNoBarredShot) {
    Position position({{-1.2f, 0.9f}, {1.2f, 0.9f}});
    auto searcher = position.searched(AITier::HARD);
    auto first = searcher.bestHit();
    ASSERT_TRUE(first);
    EXPECT_TRUE(first->isSameShot(*searcher.bestHit()));
    searcher.exclude(*first);
    auto second = searcher.bestHit();
    ASSERT_TRUE(second);
    EXPECT_FALSE(first->isSameShot(*second));
}

} // namespace
