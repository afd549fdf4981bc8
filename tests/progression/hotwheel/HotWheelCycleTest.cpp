#include "progression/hotwheel/HotWheelCycle.h"

#include <gmock/gmock.h>

#include <set>

using testing::ElementsAre;
using testing::IsEmpty;
using enum ColorCodeEnum;

namespace {

using Phase = HotWheelCycle::Phase;

/// The states of a lobby, which is one round of the wheel.
constexpr auto BetsOpen = BidStatus::BiddingAllow, WheelTurns = BidStatus::BiddingNoAllow,
               Over = BidStatus::BiddingOver;

/// A lobby that begins at `Start`: players can bet for 40 s, then the wheel turns for 10 s, and the next
/// lobby begins 10 s later.
constexpr int64_t Start = 1'767'225'600'000;
constexpr int BetSeconds = 40, TurnSeconds = 10, SecondsToNextLobby = 10;
constexpr int64_t Stake = 500, Prize = 2000;

/// The server's record of a lobby.
HotWheelBid lobbyRecord(const std::string& id, BidStatus status, ColorCodeEnum winner = NONE,
                        int64_t start = Start) {
    return {.BidStatus = status,
            .WinnerColorCode = winner,
            .LobbyId = id,
            .timestamp = start + BetSeconds * 1000,
            .RotationTime = TurnSeconds - HotWheelBid::SecondsToLand,
            .NextStart = start + (BetSeconds + TurnSeconds + SecondsToNextLobby) * 1000};
}
/// The server's record of the player's bet in a lobby. It also contains the state of the lobby.
HotWheelBid betRecord(ColorCodeEnum color, HotWheelBid lobby, int64_t paid = 0) {
    lobby.ColorCode = color;
    lobby.TotalBidAmount = Stake;
    lobby.Paid = paid;
    return lobby;
}

struct HotWheelCycleTest : testing::Test {
    HotWheelCycle cycle;
    int64_t now = Start;
    std::vector<int64_t> shownPrizes; ///< one for each result that the player has seen

    void receiveLobby(const std::string& id, BidStatus status, ColorCodeEnum winner = NONE) {
        cycle.receiveLobby(id, lobbyRecord(id, status, winner), now);
    }
    /// Reports all animations of `cycle` as finished, as the wheel's screen would do.
    void finishAnimations() {
        for (auto before = Phase::Wait; cycle.phase() != before;) {
            before = cycle.phase();
            if (before == Phase::Land) cycle.wheelStopped();
            if (before == Phase::Callout) {
                EXPECT_EQ(cycle.isWinner(), cycle.ownBid()->Paid > 0);
                shownPrizes.push_back(cycle.ownBid()->Paid);
                cycle.resultShown();
            }
            if (before == Phase::Coins) cycle.coinsMoved();
        }
    }
    void wait(int64_t seconds) {
        now += seconds * 1000;
        cycle.advanceTo(now);
        finishAnimations();
    }
};

/// The records of the lobby and those of the bet can arrive in any order and twice. Only the last record of
/// each always arrives.
TEST_F(HotWheelCycleTest, ResultIsShownOnceForAnyOrderOfRecords) {
    const HotWheelBid lobbyRecords[] = {lobbyRecord("1", BetsOpen), lobbyRecord("1", WheelTurns),
                                        lobbyRecord("1", Over, GOLDEN)};
    const HotWheelBid betRecords[] = {betRecord(GOLDEN, lobbyRecords[0]),
                                      betRecord(GOLDEN, lobbyRecords[2], Prize)};
    const HotWheelBid* canBeLost[] = {&lobbyRecords[0], &lobbyRecords[1], &betRecords[0]};

    std::string order = "BBLLL"; // B: the next record of the bet, L: the next record of the lobby
    do
        for (unsigned lostBits = 0; lostBits < 8; ++lostBits) {
            SCOPED_TRACE(order + ", lost " + std::to_string(lostBits));
            std::set<const HotWheelBid*> lost;
            for (unsigned i = 0; i < 3; ++i)
                if (lostBits >> i & 1) lost.insert(canBeLost[i]);
            cycle = {};
            now = Start;
            shownPrizes.clear();

            bool isBetTooLate = false; // the lobby was over before the bet's first record arrived
            auto *nextLobbyRecord = lobbyRecords, *nextBetRecord = betRecords;
            for (char source : order) {
                bool isBet = source == 'B';
                auto& record = isBet ? *nextBetRecord++ : *nextLobbyRecord++;
                if (lost.contains(&record)) continue;
                bool isLobbyOver = cycle.phase() == Phase::Wait && cycle.lobbyId() == "1";
                if (isBet && !cycle.ownBid() && isLobbyOver) isBetTooLate = true;
                for (int time = 0; time < 2; ++time) {
                    isBet ? cycle.receiveBet(record, now) : cycle.receiveLobby("1", record, now);
                    finishAnimations();
                }
                wait(4);
            }
            if (isBetTooLate)
                EXPECT_THAT(shownPrizes, IsEmpty()) << "home shows the result instead";
            else
                EXPECT_THAT(shownPrizes, ElementsAre(Prize));
            EXPECT_FALSE(cycle.showsResultOf("1")) << "home may show the result now";

            cycle.receiveBet({}, now);
            receiveLobby("2", BetsOpen);
            EXPECT_EQ(cycle.phase(), Phase::Bets);
            EXPECT_EQ(cycle.ownBid(), nullptr);
        }
    while (std::next_permutation(order.begin(), order.end()));
}

TEST_F(HotWheelCycleTest, EachPhaseHasItsLabelAndCountdown) {
    constexpr int Unknown = -1;
    auto expect = [&](Phase phase, const char* label, int secondsLeft) {
        EXPECT_EQ(cycle.phase(), phase);
        EXPECT_STREQ(cycle.label(), label);
        EXPECT_EQ(cycle.secondsLeft(now), secondsLeft);
    };
    expect(Phase::Wait, "Next_Bet", Unknown);
    receiveLobby("1", BetsOpen);
    expect(Phase::Bets, "Bet_Time", BetSeconds);
    wait(BetSeconds);
    expect(Phase::Bets, "Bet_Time", 0);
    receiveLobby("1", WheelTurns);
    expect(Phase::Draw, "Draw_Time", TurnSeconds);
    wait(TurnSeconds);
    receiveLobby("1", Over, PINK);
    expect(Phase::Land, "Draw_Time", 0);
    EXPECT_EQ(cycle.winner(), PINK);
    cycle.wheelStopped();
    expect(Phase::Coins, "Next_Bet", SecondsToNextLobby);
    now += 4000;
    cycle.coinsMoved();
    expect(Phase::Wait, "Next_Bet", SecondsToNextLobby - 4);

    // The player leaves the screen and returns. The result that they have already seen must not appear again.
    cycle.reset();
    receiveLobby("1", Over, PINK);
    expect(Phase::Wait, "Next_Bet", SecondsToNextLobby - 4);

    // The next lobby should have begun, but the server hasn't sent it.
    now += 8000;
    expect(Phase::Wait, "Next_Bet", Unknown);
}

/// The player opens the wheel when its colour is already drawn.
TEST_F(HotWheelCycleTest, LatePlayerSeesTheWheelTurnBriefly) {
    now += (BetSeconds + TurnSeconds + 2) * 1000;
    receiveLobby("1", Over, PURPLE);
    EXPECT_EQ(cycle.phase(), Phase::Draw);
    EXPECT_EQ(cycle.secondsLeft(now), 10) << "a new countdown, only for this player";

    // The wheel turns for 3 s, although the countdown is longer.
    now += 2900;
    cycle.advanceTo(now);
    EXPECT_EQ(cycle.phase(), Phase::Draw);
    now += 100;
    cycle.advanceTo(now);
    EXPECT_EQ(cycle.phase(), Phase::Land);
}

/// The server inside the app is paused with the app. After the pause, it moves all times of the lobby by the
/// length of the pause.
TEST_F(HotWheelCycleTest, PauseDoesNotReduceTheTimeForBets) {
    constexpr int64_t Pause = 600'000;
    receiveLobby("1", BetsOpen);
    now += Pause;
    cycle.advanceTo(now);
    cycle.receiveLobby("1", lobbyRecord("1", BetsOpen, NONE, Start + Pause), now);
    EXPECT_EQ(cycle.phase(), Phase::Bets);
    EXPECT_EQ(cycle.secondsLeft(now), BetSeconds) << "as many as before the pause";
    EXPECT_EQ(cycle.refusalReason(PINK, Stake, /*coins=*/Stake, now), nullptr);
}

/// The server deletes a lobby, which is one round of the wheel, before its result is known.
TEST_F(HotWheelCycleTest, DeletedLobbyIsReplacedByTheNext) {
    for (auto status : {BetsOpen, WheelTurns}) {
        cycle = {};
        receiveLobby("1", status);
        cycle.receiveBet(betRecord(PINK, lobbyRecord("1", BetsOpen)), now);
        cycle.receiveLobby("1", /*record=*/std::nullopt, now);
        EXPECT_EQ(cycle.phase(), Phase::Wait);
        EXPECT_FALSE(cycle.showsResultOf("1")) << "its winning colour is unknown";

        receiveLobby("9", BetsOpen);
        EXPECT_EQ(cycle.phase(), Phase::Bets);
        EXPECT_EQ(cycle.ownBid(), nullptr) << "the player's bet was for the deleted lobby";
    }
}

/// A second device of the player has already closed the result, which deletes the bet, or has bet in the next
/// lobby. This device must still show the result if it already knows the prize.
TEST_F(HotWheelCycleTest, SecondDeviceDoesNotHideTheResult) {
    const std::optional<HotWheelBid> deletedBet, nextBet = betRecord(PINK, lobbyRecord("2", BetsOpen));
    for (auto& newestBet : {nextBet, deletedBet}) {
        cycle = {};
        receiveLobby("1", WheelTurns);
        cycle.receiveBet(betRecord(GOLDEN, lobbyRecord("1", Over, GOLDEN), Prize), now);
        EXPECT_EQ(cycle.phase(), Phase::Land);
        cycle.receiveBet(newestBet, now);
        shownPrizes.clear();
        finishAnimations();
        EXPECT_THAT(shownPrizes, ElementsAre(Prize));
        receiveLobby("2", BetsOpen);
        EXPECT_EQ(cycle.ownBid() != nullptr, newestBet.has_value()) << "only `nextBet` is for this lobby";

        // This device was offline while the second device showed the result.
        cycle = {};
        cycle.receiveBet(betRecord(GOLDEN, lobbyRecord("1", BetsOpen)), now);
        receiveLobby("1", WheelTurns);
        receiveLobby("1", Over, GOLDEN);
        shownPrizes.clear();
        finishAnimations();
        EXPECT_EQ(cycle.phase(), Phase::Land) << "the prize hasn't arrived yet";
        cycle.receiveBet(newestBet, now);
        finishAnimations();
        EXPECT_EQ(cycle.phase(), Phase::Wait);
        EXPECT_THAT(shownPrizes, IsEmpty()) << "the player has seen the result on the second device";
    }
}

TEST_F(HotWheelCycleTest, RejectedBetHasAReason) {
    const std::string Accepted;
    auto refusal = [&](ColorCodeEnum color, int64_t coins = Stake) {
        auto* term = cycle.refusalReason(color, Stake, coins, now);
        return term ? term : Accepted;
    };
    EXPECT_EQ(refusal(PINK), "Wait_for_next") << "no lobby has begun";
    receiveLobby("1", BetsOpen);
    EXPECT_EQ(refusal(PINK), Accepted);
    EXPECT_EQ(refusal(PINK, /*coins=*/Stake - 1), "Insufficient_Coins");

    cycle.receiveBet(betRecord(PINK, lobbyRecord("1", BetsOpen)), now);
    EXPECT_EQ(refusal(PINK), Accepted) << "more bets on the same colour are allowed";
    EXPECT_EQ(refusal(GOLDEN), "you_can_select_only_one_color");

    now += BetSeconds * 1000;
    EXPECT_EQ(refusal(PINK), "Wait_for_next") << "rejected before the server closes the bets";
}

// The player leaves after the wheel has stopped, but before the payment of their bet is known.
TEST_F(HotWheelCycleTest, ResultWaitsForItsOwnWheel) {
    for (std::string lobby : {"1", "2"}) {
        SCOPED_TRACE(lobby);
        cycle.receiveBet(betRecord(GOLDEN, lobbyRecord(lobby, BetsOpen)), now);
        for (auto status : {BetsOpen, WheelTurns}) receiveLobby(lobby, status);
        receiveLobby(lobby, Over, GOLDEN);
        if (lobby == "1") {
            cycle.wheelStopped();
            cycle.reset();
        }
    }
    cycle.receiveBet(betRecord(GOLDEN, lobbyRecord("2", Over, GOLDEN), Prize), now);
    EXPECT_EQ(cycle.phase(), Phase::Land) << "the second wheel still turns";
    cycle.wheelStopped();
    EXPECT_EQ(cycle.phase(), Phase::Callout);
}

} // namespace
