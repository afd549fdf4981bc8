#pragma once

#include <variant>
#include <vector>

/// A short message over the board, such as "Foul". Its look and its position depend on this value.
enum class Callout {
    Foul,
    Combo,  ///< several tokens in one shot; `count` is their number
    Queen,  ///< the queen was covered, or fell together with a token
    Streak, ///< `count` scoring shots in a row
    YouWin,
    YouLose,
    PerfectWin, ///< `count` is the number of experience points
    OpponentSlayer,
    Oops,
    NiceShot,
    GoodShot,
    FantasticShot,
    BullsEye,
};

/// Decisions of the rules, to be carried out by the program that runs the match. Seats are numbered 0 to 3,
/// and pockets 0 ("PT1") to 3. Tokens and their kinds are numbered as in `Tokens`.
///
/// There are no decisions about scores, because the rules update the scores themselves.
namespace Decide {

// --- Tokens

/// Puts a token back in its initial position. In a level, the level defines that position.
struct ReturnToken {
    int token;
};
/// Adds `count` tokens of a kind to the seat's panel. A negative `count` removes tokens.
struct AddTokens {
    int seat, kind, count;
};
/// Lets a small copy of a token fly from its pocket to the panel of seat 0 or 2 (`panelSeat`). If several
/// copies leave the same pocket, they start one after the other, in the order of `order`.
struct FlyToken {
    int kind, panelSeat, pocket, order;
};
/// Marks on the panels which seat has the queen; -1 if no seat has her.
struct MarkQueen {
    int seat;
};

// --- Messages

/// Shows a callout and plays its sound. `seat` is the seat that earned the callout. The turn may already have
/// passed to another seat.
struct ShowCallout {
    Callout callout;
    int seat, count = 0;
};
/// Shows the player at this seat which colour is theirs, in a short message during the first turns.
/// `HideColour` hides the message.
struct ShowColour {
    int seat;
};
struct HideColour {};
/// Online: reminds the local player that the queen needs a cover.
struct RemindOfCover {
    int seat;
};

// --- Turns

/// The same seat plays again: its striker returns, and its time restarts.
struct SameShooter {
    int seat;
};
/// Gives the striker to this seat and starts its time. If `announce` is true, a sound announces the change.
struct NextShooter {
    int seat;
    bool announce;
};
/// Ends the match: removes the strikers and shows the result. This is always the last decision.
struct EndMatch {};

// --- Statistics and experience

/// Online: reports a pocketed token for the daily tasks. The server ignores this report, and counts by
/// itself.
struct CountDailyToken {};
/// Online: reports an event that earns experience for the player at this seat.
struct FireXpEvent {
    enum Event : char {
        QueenWithTokens = 'b', ///< the queen and own tokens in one shot
        QueenCovered = 'c',
        PerfectGame = 'd',
        FullStreak = 'e', ///< a streak of the length `Rules::LongestStreak`
    };
    char event; ///< an `Event`
    int seat;
};
/// Against the computer: adds `count` pocketed tokens to the player's statistics.
struct CountSoloPots {
    int count;
};

// --- Levels

/// Ends the level, and shows its result.
struct EndLevel {
    bool isWon;
};
/// Updates the numbers of remaining shots and tokens on the panel. If `isDelayed` is true, waits 1 s before
/// that.
struct ShowLevelCounts {
    bool isDelayed;
};
/// Shows a breaking striker on the panel, because the player has lost a shot.
struct BreakStriker {};
/// Fills the progress bar up to `value`, from 0 to 1. The value 0 empties the bar without an animation.
struct FillProgress {
    double value;
};
/// Removes unused boosters from the board before a shot. Sometimes places a new booster there, such as an
/// extra striker.
struct UpdateBoosters {};
/// Updates the player's campaign statistics. `tokens` is the number of pocketed tokens, negative if tokens go
/// back. `combos` is the number of shots that pocketed several tokens.
struct CountLevelPots {
    int tokens, combos;
};

// --- Tutorial

/// Lets the player try again, because the shot missed the token.
struct TryAgain {};
/// Ends the tutorial with fireworks, because the token was pocketed.
struct FinishTutorial {};

} // namespace Decide

using Decision =
    std::variant<Decide::ReturnToken, Decide::AddTokens, Decide::FlyToken, Decide::MarkQueen,
                 Decide::ShowCallout, Decide::ShowColour, Decide::HideColour, Decide::RemindOfCover,
                 Decide::SameShooter, Decide::NextShooter, Decide::EndMatch, Decide::CountDailyToken,
                 Decide::FireXpEvent, Decide::CountSoloPots, Decide::EndLevel, Decide::ShowLevelCounts,
                 Decide::BreakStriker, Decide::FillProgress, Decide::UpdateBoosters, Decide::CountLevelPots,
                 Decide::TryAgain, Decide::FinishTutorial>;

/// A list of decisions, in the order in which they must be carried out.
using Decisions = std::vector<Decision>;
