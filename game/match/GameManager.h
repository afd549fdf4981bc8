#pragma once

#include "match/MatchReports.h"
#include "match/Seating.h"
#include "match/TurnTimer.h"
#include "match/board/Board.h"
#include "match/roles.h"
#include "rules/LevelRules.h"
#include "rules/MatchRules.h"
#include "rules/ScoreManager.h"

#include <array>
#include <memory>

class StrikerDragger;
struct Users_Node;

/// One match: whose turn it is, what happens after each shot, and when it is over.
///
/// Others tell it what they did and ask it how things stand. It feeds the rules and carries out what they
/// decide, on the board, the strikers and the HUD. It lives as long as its scene, and does nothing before
/// somebody gives the first turn.
class GameManager : public Object {
public:
    /// What is played, `chosenMatch()` says.
    explicit GameManager(Board& board);

    Board& board;
    /// Who plays, by seat.
    Seating players;

    // --- Turns

    /// All rests after a shot, or its time was up: the next turn begins, or the match ends. The first call
    /// gives seat 0 the first turn.
    void changePlayerTurn();
    /// The striker goes to this seat, and its time runs. Online the server's records say whose turn it is.
    void startTurn(int seat);
    TurnTimer timer{*this};
    /// The turn ran out of time: no shot is taken from it any more.
    bool isTurnSkipped = false;

    /// A seat may shoot, for the first time or once more.
    Signal<int> onTurn;
    /// Who comes next is known. Set it to bring the striker there in another way than `startTurn`.
    Signal<int> onNextShooter;
    /// So long after that he is told his colour.
    double secondsToHint = 0.5;
    /// A shot is under way.
    Signal<> onShot;
    /// The result follows.
    Signal<> onGameOver;
    bool isGameOver = false;
    /// Its end is being shown, and nothing else should come in between.
    bool isCelebrated() const { return isPending("Celebration"); }

    // --- Striker sets, 0 for "Striker1". Each striker enters itself here.

    std::array<StrikerDragger*, BoardSheet::Seats> draggers{};
    /// Whoever serves a seat, or nothing.
    StrikerDragger* dragger(int seat) const;
    /// All strikers leave the board; none can be slid or shot.
    void ResetStrikerAttributes();

    /// Somebody at this device plays the seat, and no computer.
    bool isPlayedHere(int seat) const;
    /// Online, once the own seat is known: the board turns to it, and its striker plays as its player chose.
    void showProfile();

    // --- A shot, as its striker tells it

    /// It was let go with enough force: the clock stands still and the tokens stop shining.
    void shotFired();
    /// It fell into a pocket (0 is PT1).
    void strikerPotted(int pocket);

    // --- Rules and scores

    ScoreManager scores;
    /// The seat to shoot, 0 to 3; -1 before the first turn.
    int currentPlayerTurn() const { return played->shooter(); }
    /// The colour that a seat has to pocket; `COIN_ALL` where every token counts for everybody.
    int colourToPlay(int seat) const { return played->colourToPlay(seat); }
    /// How it stands.
    Outcome outcome() const { return played->outcome(); }

    /// Of a match between seats with a striker each: its state may be read at any time, and set between two
    /// shots. Null where others are played.
    std::unique_ptr<MatchRules> rules;
    /// Everything back to the start, with the same shooter.
    void resetGame();
    /// Plays by rules of another kind, which their owner keeps.
    void playBy(Rules& others) { played = &others; }

    /// Lays out a level, plays it by its rules, and gives the first turn.
    void startGameWithLevel(const LevelObjectClass& chosen);
    /// Null but in a level.
    LevelRules* level = nullptr;
    /// A level that was lost goes on as it lies, with so many shots.
    void continueLevel(int shots);
    /// The first lesson: one token to pocket, from `spot`.
    void startTutorial(Vec2 spot);

    MatchReports reports{*this};

    // --- For whoever decides: the rules, or from outside a record of the server

    void carryOut(const Decisions& decisions);
    /// Online: the shot under way comes to nothing, on the board and for the rules.
    void callOffShot();
    /// It is over from now on, once: nothing more is played. An offline match is booked at this moment, and
    /// its result follows.
    void endMatch();
    /// Online, the users record: how many tokens each side has, and how the strikers play.
    void on_node_U_response(const Users_Node& users);

    // --- Banners for a result

    /// In the words that suit how clear the win was.
    void showYouWinPanel();
    /// The same for a winner who never passed the turn on, or not, and others who got so many tokens.
    void showYouWinPanel(bool perfect, int potted);
    void showYouWinPanel(Callout callout);
    void showYouLosePanel();

private:
    struct Carry;

    bool runsOnTime() const;
    void tokenPocketed(CoinController& coin, PocketCoinAnimator& pocket);
    void timeUp();
    void endLevel(bool won);

    Rules* played;
    std::unique_ptr<Rules> ownRules;
};
