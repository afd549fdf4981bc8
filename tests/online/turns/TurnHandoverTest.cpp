#include "online/turns/TurnHandover.h"

#include <gtest/gtest.h>

#include <sstream>

namespace {

/// The device of the player in seat "i". The opponent sits in seat "j". The device gets events as short
/// words, and returns its actions as text.
///
/// Events:
///
///     T5j            a board record with counter 5 that gives the turn to "j"
///     T5             the last board record of the match
///     T5j!           a board record after a skipped turn
///     a5j            an aim of "j" in turn 5
///     s5j            a shot of "j" in turn 5
///     rest           the tokens on the board have stopped
///     ready          the striker is on the base line
///     aim, shoot     the player at this device aims or shoots
///     settled        the player's own shot is over
///     ranout         the turn has timed out
///     patience       the next board record is overdue
///     back           the app was paused and continues
///
/// Actions, with ">" if the device sends something to the server:
///
///     lay5, lay5!    places the tokens of board record 5; "!" after a skipped turn
///     last           places the tokens of the match's last board record
///     show, play5    shows the received aim, or plays the received shot of turn 5
///     aim>, shot5>   sends the player's aim, or the shot of turn 5
///     board5j>       sends the board after the shot of "j" in turn 5
///     board5j?>      sends the same board, because the device of "j" hasn't sent it
///     skip5j>        reports that "j" has let turn 5 time out
struct Device {
    TurnHandover handover{"i"};

    TurnActions told(const std::string& word) {
        int counter = word.size() > 1 ? std::atoi(word.c_str() + 1) : 0;
        auto at = word.find_first_of("ij", 1);
        std::string seat = at == word.npos ? "" : word.substr(at, 1);
        if (word[0] == 'T')
            return handover.receiveBoard(
                {.turnNumber = counter, .shooter = seat, .timeRanOut = word.back() == '!' ? "1" : "0"});
        if (word == "rest") return handover.startNextTurn();
        if (word == "ready") return handover.strikerIsReady();
        if (word == "aim") return handover.updateAim({}, now += 1, 0.2);
        if (word == "shoot") return handover.fireShot({});
        if (word == "settled") return handover.shotIsOver();
        if (word == "ranout") return handover.turnTimedOut();
        if (word == "patience") return handover.boardIsOverdue();
        if (word == "back") return handover.appResumed();
        return handover.receiveMove({.turnNumber = counter, .shooter = seat, .iF = word[0] == 's'});
    }

    /// Processes the events and returns the device's actions. Actions that only control clocks are left out.
    std::string after(const std::string& words) {
        std::string did;
        std::istringstream all(words);
        for (std::string word; all >> word;)
            for (auto& action : told(word)) std::visit([&](auto& it) { did += name(it); }, action);
        return did.empty() ? did : did.substr(0, did.size() - 1);
    }

    static std::string name(const TurnAction::StartTurn& it) {
        return "lay" + std::to_string(it.record.turnNumber) + (it.isAfterTimeout ? "! " : " ");
    }
    static std::string name(const TurnAction::ShowFinalBoard&) { return "last "; }
    static std::string name(const TurnAction::ShowAim&) { return "show "; }
    static std::string name(const TurnAction::ReplayShot& it) {
        return "play" + std::to_string(it.shot.turnNumber) + " ";
    }
    static std::string name(const TurnAction::SendAim&) { return "aim> "; }
    static std::string name(const TurnAction::SendShot& it) {
        return "shot" + std::to_string(it.shot.turnNumber) + "> ";
    }
    static std::string name(const TurnAction::SendBoard& it) {
        return "board" + std::to_string(it.counter) + it.shooter + (it.isFallback ? "?> " : "> ");
    }
    static std::string name(const TurnAction::SendSkip& it) {
        return "skip" + std::to_string(it.counter) + it.seat + "> ";
    }
    static std::string name(const TurnAction::StartTimer&) { return ""; }
    static std::string name(const TurnAction::StopTimer&) { return ""; }
    static std::string name(const TurnAction::SetBoardTimeout&) { return ""; }

    double now = 0;
};

TEST(TurnHandoverTest, RecordedOrdersOfEvents) {
    const std::pair<const char*, const char*> recorded[] = {
        // A turn of this player, then a turn of the opponent
        {"T0i rest ready aim shoot settled T1j rest ready a1j s1j T2i rest",
         "lay0 aim> shot0> board0i> lay1 show "
         "play1 lay2"},
        // Repeated, late and reordered events
        {"T0j rest ready s0j s0j a0j T0j", "lay0 play0"},
        {"T2j rest ready T1i rest s1i a1i", "lay2"},
        {"T0j rest s0j ready", "lay0 play0"},
        {"s0j T0j rest ready", "lay0 play0"},
        {"a0j T0j rest ready", "lay0 show"},
        {"T0j rest ready s0j T1i T2j rest", "lay0 play0 lay2"},
        {"T0j rest s0j T1i ready rest", "lay0 lay1"},
        // The device also receives its own records. Only the first shot of a turn counts.
        {"T0i rest ready aim a0i shoot s0i shoot aim", "lay0 aim> shot0>"},
        {"T0j rest ready aim shoot settled", "lay0"},
        {"T0i rest ready shoot T1j settled rest", "lay0 shot0> lay1"},
        // The app was restarted after the player's shot, and shows the shot again
        {"T4i s4i rest ready shoot settled", "lay4 play4"},
        // A turn has timed out. The device reports this only if there was no shot.
        {"T3j rest ready ranout T4i! ready", "lay3 skip3j> lay4!"},
        {"T3j rest s3j ranout", "lay3"},
        {"T3i rest ready shoot ranout T4j!", "lay3 shot3> lay4!"},
        {"T3j rest ready T-2- s3j aim T4i rest", "lay3 lay4"},
        // The shooter's device sends no board after its shot
        {"T3j rest ready s3j patience", "lay3 play3 board3j?>"},
        {"T3j rest ready s3j T4i patience rest patience", "lay3 play3 lay4"},
        // The end of the match
        {"T8i rest ready shoot settled T9 rest aim shoot ranout s9j", "lay8 shot8> board8i> last"},
    };
    for (auto& [events, actions] : recorded) EXPECT_EQ(Device().after(events), actions) << events;
}

TEST(TurnHandoverTest, AimsAreRateLimitedButTheLastAimIsSent) {
    Device device;
    device.after("T0i rest ready");
    auto& handover = device.handover;
    EXPECT_EQ(handover.updateAim({.slider = 1}, 10, 0.2).size(), 1);
    EXPECT_EQ(handover.updateAim({.slider = 2}, 10.1, 0.2).size(), 0);
    EXPECT_EQ(handover.updateAim({.slider = 3}, 10.15, 0.2).size(), 0);
    EXPECT_EQ(handover.sendPendingAim(10.19, 0.2).size(), 0);
    auto late = handover.sendPendingAim(10.21, 0.2);
    ASSERT_EQ(late.size(), 1);
    EXPECT_EQ(std::get<TurnAction::SendAim>(late[0]).aim.slider, 3);
    EXPECT_EQ(handover.sendPendingAim(11, 0.2).size(), 0);
}

} // namespace
