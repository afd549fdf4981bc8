#pragma once

#include <variant>
#include <vector>

/// What a callout says; how it looks and where it stands follows from it.
enum class Callout {
    Foul,
    Combo,  ///< several tokens in one shot; `count` of them
    Queen,  ///< she is covered, or fell together with a token
    Streak, ///< `count` scoring shots in a row
    YouWin,
    YouLose,
    PerfectWin, ///< `count` experience points
    OpponentSlayer,
    Oops,
    NiceShot,
    GoodShot,
    FantasticShot,
    BullsEye,
};

/// What the rules ask of whoever runs the match. Seats are 0 to 3, tokens and kinds as in `Tokens`, pockets 0
/// ("PT1") to 3.
///
/// Scores are not among them: the rules have already booked them.
namespace Decide {

// --- Tokens

/// The token goes back to its spot (of the level, in a level).
struct ReturnToken {
    int token;
};
/// A seat's panel shows so many tokens of that kind more; a token taken back makes it less.
struct AddTokens {
    int seat, kind, count;
};
/// A small copy of a token flies from its pocket to the side of seat 0 or 2. `turn` counts the copies that
/// leave this pocket after this shot, from 0: they start one after the other.
struct FlyToken {
    int kind, side, pocket, turn;
};
/// The panels mark who has the queen; -1 is nobody.
struct MarkQueen {
    int seat;
};

// --- Words

/// A callout with its sound. `seat` earned it, who may no longer be the one to play.
struct ShowCallout {
    Callout callout;
    int seat, count = 0;
};
/// Tells the seat which colour is its own, or no longer: the toast of the first turns.
struct ShowColour {
    int seat;
};
struct HideColour {};
/// Online: reminds the local player that the queen needs a cover.
struct RemindOfCover {
    int seat;
};

// --- Turns

/// The seat that just played plays again: its striker comes back, its time starts anew.
struct SameShooter {
    int seat;
};
/// The striker goes to this seat, and its time starts. `announce`: bounce its panel, with the sound of it.
struct NextShooter {
    int seat;
    bool announce;
};
/// The match is over: strikers leave, the result follows. Nothing comes after this.
struct EndMatch {};

// --- Books

/// Online: one more for the local player's tally of the day.
struct TallyToken {};
/// Online: experience for a seat, "b" to "e". With "c" the queen's own sound is heard.
struct FireXpEvent {
    char event;
    int seat;
};
/// Against the computer: so many tokens more in the player's statistics.
struct CountSoloPots {
    int count;
};

// --- Levels

/// The level is over. Lost: the striker stops and the result waits 1.5 s. Won: it waits only for a callout.
struct EndLevel {
    bool won;
};
/// The panel shows shots and tokens left, now or 1 s later.
struct ShowLevelCounts {
    bool later;
};
/// The panel's striker breaks: a shot is lost.
struct BreakStriker {};
/// The progress bar rises to this, 0 to 1; 0 empties it at once.
struct FillProgress {
    double value;
};
/// The panel applies what it has to say about extra lives between two turns.
struct ApplyExtraLife {};
/// The player's campaign statistics: tokens pocketed (less, when they go back), and shots with several.
struct CountLevelPots {
    int tokens, awesome;
};

// --- Tutorial

/// The token was missed: the player may try again.
struct TryAgain {};
/// The token is in: fireworks, and the way out.
struct FinishTutorial {};

} // namespace Decide

using Decision =
    std::variant<Decide::ReturnToken, Decide::AddTokens, Decide::FlyToken, Decide::MarkQueen,
                 Decide::ShowCallout, Decide::ShowColour, Decide::HideColour, Decide::RemindOfCover,
                 Decide::SameShooter, Decide::NextShooter, Decide::EndMatch, Decide::TallyToken,
                 Decide::FireXpEvent, Decide::CountSoloPots, Decide::EndLevel, Decide::ShowLevelCounts,
                 Decide::BreakStriker, Decide::FillProgress, Decide::ApplyExtraLife, Decide::CountLevelPots,
                 Decide::TryAgain, Decide::FinishTutorial>;

/// To be carried out in this order.
using Decisions = std::vector<Decision>;
