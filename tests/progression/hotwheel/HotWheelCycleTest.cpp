#include "progression/hotwheel/HotWheelCycle.h"

#include <gmock/gmock.h>

namespace {

using Phase = HotWheelCycle::Phase;
using C = ColorCodeEnum;

constexpr int64_t Start = 1'767'225'600'000;

/// Returns the record of a betting round that accepts bets for 40 seconds, beginning at `start`.
HotWheelBid stateOf(const std::string& id, BidStatus status, C winner = C::NONE, int64_t start = Start) {
    return {.BidStatus = status,
            .WinnerColorCode = winner,
            .LobbyId = id,
            .timestamp = start + 40'000,
            .RotationTime = 7,
            .NextStart = start + 60'000};
}
HotWheelBid betOn(C color, HotWheelBid of, int64_t paid = 0) {
    of.ColorCode = color;
    of.TotalBidAmount = 500;
    of.Paid = paid;
    return of;
}

struct HotWheelCycleTest : testing::Test {
    HotWheelCycle cycle;
    int64_t now = Start;
    std::vector<int64_t> told; ///< the prize in each callout that was shown

    void lobby(const std::string& id, BidStatus status, C winner = C::NONE) {
        cycle.receiveLobby(id, stateOf(id, status, winner), now);
    }
    /// Reports all animations of `cycle` as finished, as the wheel's screen would do.
    void show() {
        for (auto before = Phase::Wait; cycle.phase() != before;) {
            before = cycle.phase();
            if (before == Phase::Land) cycle.wheelStopped();
            if (before == Phase::Callout) {
                EXPECT_EQ(cycle.isWinner(), cycle.ownBid()->Paid > 0);
                told.push_back(cycle.ownBid()->Paid);
                cycle.resultShown();
            }
            if (before == Phase::Coins) cycle.coinsMoved();
        }
    }
    void wait(int64_t seconds) {
        now += seconds * 1000;
        cycle.advanceTo(now);
        show();
    }
};

/// Records can arrive twice and in any order, and older ones can be missing.
TEST_F(HotWheelCycleTest, ResultIsShownOnceForAnyOrderOfRecords) {
    const HotWheelBid states[] = {stateOf("1", BidStatus::BiddingAllow),
                                  stateOf("1", BidStatus::BiddingNoAllow),
                                  stateOf("1", BidStatus::BiddingOver, C::GOLDEN)};
    const HotWheelBid bets[] = {betOn(C::GOLDEN, states[0]), betOn(C::GOLDEN, states[2], 2000)};
    std::string order = "BBSSS";
    do
        for (int missed = 0; missed < 8; ++missed) {
            SCOPED_TRACE(order + ", missed " + std::to_string(missed));
            cycle = {};
            now = Start;
            told.clear();
            bool isTooLate = false; // the betting round was over before the bet's record arrived
            for (int i = 0, state = 0, bet = 0; i < 5; ++i) {
                bool isBet = order[size_t(i)] == 'B', isLast = isBet ? bet == 1 : state == 2;
                auto& record = isBet ? bets[bet++] : states[state++];
                if (!isLast && (missed >> (isBet ? 2 : state - 1) & 1)) continue;
                isTooLate |=
                    isBet && !cycle.ownBid() && cycle.phase() == Phase::Wait && cycle.lobbyId() == "1";
                for (int time = 0; time < 2; ++time) {
                    isBet ? cycle.receiveBet(record, now) : cycle.receiveLobby("1", record, now);
                    show();
                }
                wait(4);
            }
            EXPECT_EQ(told, isTooLate ? std::vector<int64_t>() : std::vector<int64_t>{2000});
            EXPECT_FALSE(cycle.showsResultOf("1")) << "home may show the result now";

            cycle.receiveBet({}, now);
            lobby("2", BidStatus::BiddingAllow);
            EXPECT_EQ(cycle.phase(), Phase::Bets);
            EXPECT_EQ(cycle.ownBid(), nullptr);
        }
    while (std::next_permutation(order.begin(), order.end()));
}

/// Checks the label and the countdown of each phase.
TEST_F(HotWheelCycleTest, CountdownShowsTheNextPhase) {
    auto expect = [&](Phase phase, const char* label, int seconds) {
        EXPECT_EQ(cycle.phase(), phase);
        EXPECT_STREQ(cycle.label(), label);
        EXPECT_EQ(cycle.secondsLeft(now), seconds);
    };
    expect(Phase::Wait, "Next_Bet", -1);
    lobby("1", BidStatus::BiddingAllow);
    expect(Phase::Bets, "Bet_Time", 40);
    wait(40);
    expect(Phase::Bets, "Bet_Time", 0);
    lobby("1", BidStatus::BiddingNoAllow);
    expect(Phase::Draw, "Draw_Time", 10);
    wait(10);
    lobby("1", BidStatus::BiddingOver, C::PINK);
    expect(Phase::Land, "Draw_Time", 0);
    EXPECT_EQ(cycle.winner(), C::PINK);
    cycle.wheelStopped();
    expect(Phase::Coins, "Next_Bet", 10);
    now += 4000;
    cycle.coinsMoved();
    expect(Phase::Wait, "Next_Bet", 6);

    // The player leaves the screen and returns. The result that they have already seen must not appear again.
    cycle.reset();
    lobby("1", BidStatus::BiddingOver, C::PINK);
    expect(Phase::Wait, "Next_Bet", 6);
    now += 8000;
    expect(Phase::Wait, "Next_Bet", -1);
}

TEST_F(HotWheelCycleTest, LatePlayerSeesTheWheelTurnBriefly) {
    now += 52'000;
    lobby("1", BidStatus::BiddingOver, C::PURPLE);
    EXPECT_EQ(cycle.phase(), Phase::Draw);
    EXPECT_EQ(cycle.secondsLeft(now), 10);
    now += 2900;
    cycle.advanceTo(now);
    EXPECT_EQ(cycle.phase(), Phase::Draw);
    now += 100;
    cycle.advanceTo(now);
    EXPECT_EQ(cycle.phase(), Phase::Land);
}

/// The server inside the app is paused with the app. After the pause, it moves all times of the betting round
/// by the length of the pause.
TEST_F(HotWheelCycleTest, PauseDoesNotReduceTheTimeForBets) {
    lobby("1", BidStatus::BiddingAllow);
    now += 600'000;
    cycle.advanceTo(now);
    cycle.receiveLobby("1", stateOf("1", BidStatus::BiddingAllow, C::NONE, Start + 600'000), now);
    EXPECT_EQ(cycle.phase(), Phase::Bets);
    EXPECT_EQ(cycle.secondsLeft(now), 40);
    EXPECT_EQ(cycle.refusalReason(C::PINK, 500, 500, now), nullptr);
}

TEST_F(HotWheelCycleTest, DeletedLobbyIsReplacedByTheNext) {
    for (bool turns : {false, true}) {
        cycle = {};
        lobby("1", turns ? BidStatus::BiddingNoAllow : BidStatus::BiddingAllow);
        cycle.receiveBet(betOn(C::PINK, stateOf("1", BidStatus::BiddingAllow)), now);
        cycle.receiveLobby("1", std::nullopt, now);
        EXPECT_EQ(cycle.phase(), Phase::Wait);
        EXPECT_FALSE(cycle.showsResultOf("1"));
        lobby("9", BidStatus::BiddingAllow);
        EXPECT_EQ(cycle.phase(), Phase::Bets);
        EXPECT_EQ(cycle.ownBid(), nullptr);
    }
}

/// A second device of the player has already closed the result, or bet on the next round. This device must
/// still show the result.
TEST_F(HotWheelCycleTest, SecondDeviceDoesNotHideTheResult) {
    auto next = betOn(C::PINK, stateOf("2", BidStatus::BiddingAllow));
    for (auto& meanwhile : {std::optional(next), std::optional<HotWheelBid>()}) {
        cycle = {};
        lobby("1", BidStatus::BiddingNoAllow);
        cycle.receiveBet(betOn(C::GOLDEN, stateOf("1", BidStatus::BiddingOver, C::GOLDEN), 2000), now);
        EXPECT_EQ(cycle.phase(), Phase::Land);
        cycle.receiveBet(meanwhile, now);
        told.clear();
        show();
        EXPECT_EQ(told, std::vector<int64_t>{2000});
        lobby("2", BidStatus::BiddingAllow);
        EXPECT_EQ(cycle.ownBid() != nullptr, meanwhile.has_value());

        // This device was offline while the second device showed the result.
        cycle = {};
        cycle.receiveBet(betOn(C::GOLDEN, stateOf("1", BidStatus::BiddingAllow)), now);
        lobby("1", BidStatus::BiddingNoAllow);
        lobby("1", BidStatus::BiddingOver, C::GOLDEN);
        told.clear();
        show();
        EXPECT_EQ(cycle.phase(), Phase::Land) << "the prize hasn't arrived yet";
        cycle.receiveBet(meanwhile, now);
        show();
        EXPECT_EQ(cycle.phase(), Phase::Wait);
        EXPECT_TRUE(told.empty());
    }
}

TEST_F(HotWheelCycleTest, RejectedBetHasAReason) {
    auto why = [&](C on, int64_t owned = 500) {
        auto* term = cycle.refusalReason(on, 500, owned, now);
        return std::string(term ? term : "");
    };
    EXPECT_EQ(why(C::PINK), "Wait_for_next");
    lobby("1", BidStatus::BiddingAllow);
    EXPECT_EQ(why(C::PINK), "");
    EXPECT_EQ(why(C::PINK, 499), "Insufficient_Coins");
    cycle.receiveBet(betOn(C::PINK, stateOf("1", BidStatus::BiddingAllow)), now);
    EXPECT_EQ(why(C::PINK), "") << "more bets on the same colour are allowed";
    EXPECT_EQ(why(C::GOLDEN), "you_can_select_only_one_color");
    now += 40'000;
    EXPECT_EQ(why(C::PINK), "Wait_for_next") << "rejected before the server closes the bets";
}

} // namespace
