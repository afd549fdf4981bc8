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

/// Runs one match: whose turn it is, what happens after each shot, and when the match is over.
///
/// `GameManager` passes events on the board to the rules. It carries out their decisions on the board, the
/// strikers and the HUD. It lives as long as its scene, and does nothing until the first turn begins.
class GameManager : public Object {
public:
    /// Creates the kind of match that `chosenMatch()` describes.
    explicit GameManager(Board& board);

    Board& board;
    /// The players, by seat.
    Seating players;

    // --- Turns

    /// Ends the current turn, and then begins the next turn or ends the match. The first call begins the
    /// first turn.
    void changePlayerTurn();
    /// Gives the turn to this seat, shows its striker and starts the timer.
    void startTurn(int seat);
    TurnTimer timer{*this};
    /// True if the turn has run out of time. No shot is accepted in this turn any more.
    bool isTurnSkipped = false;

    /// Emitted when a seat may shoot, also if the same seat shoots again.
    Signal<int> onTurnStart;
    /// Emitted with the seat that shoots next. By default, its turn starts at once. Team-up matches can
    /// rotate the board first.
    Signal<int> onNextShooter;
    /// Delay in seconds before a toast tells the next shooter which colour to pocket.
    double colourHintDelay = 0.5;
    /// Emitted when a shot begins.
    Signal<> onShot;
    /// Emitted when the match is over, before the result is shown.
    Signal<> onGameOver;
    bool isGameOver = false;
    /// True while the end of the match is being shown. Invitations and other notifications must wait until
    /// this is false.
    bool isShowingEnd() const { return isPending("Celebration"); }

    // --- Striker sets. Set 0 is "Striker1". Each `StrikerDragger` adds itself here.

    std::array<StrikerDragger*, BoardSheet::SeatCount> draggers{};
    /// Returns the `StrikerDragger` of a seat, or null if there is none.
    StrikerDragger* dragger(int seat) const;
    /// Despite its name, removes all strikers from the board and locks their sliders.
    void ResetStrikerAttributes();

    /// True if a person at this device plays the seat, not the computer or a remote player.
    bool isLocalPlayer(int seat) const;
    /// Online: turns the board to the local player, and applies the properties of the player's striker.
    void showProfile();

    // --- Called by the striker during a shot

    /// Handles the start of a shot: stops the timer and the highlighting of tokens.
    void shotFired();
    /// Tells the rules that the striker fell into a pocket. `pocket` is 0 to 3, for the pockets "PT1" to
    /// "PT4".
    void strikerPotted(int pocket);

    // --- Rules and scores

    ScoreManager scores;
    /// Seat of the player whose turn it is, 0 to 3. -1 before the first turn.
    int currentPlayerTurn() const { return activeRules->shooter(); }
    /// Returns the colour that a seat has to pocket, or `COIN_ALL` if every token counts for every player.
    int colourToPlay(int seat) const { return activeRules->colourToPlay(seat); }
    /// Returns the current score of both sides, and the winner.
    Outcome outcome() const { return activeRules->outcome(); }

    /// The rules of an online match, or of an offline match of two players. Null for all other matches.
    /// Change their state only between two shots.
    std::unique_ptr<MatchRules> rules;
    /// Resets the match to its start. The current player keeps the turn.
    void resetGame();
    /// Uses other rules for this match. `GameManager` doesn't own them.
    void useRules(Rules& newRules) { activeRules = &newRules; }

    /// Starts a level: places its tokens, creates its rules and begins the first turn.
    void startGameWithLevel(const LevelObjectClass& chosen);
    /// The rules of the level. Null if the match isn't a level.
    LevelRules* levelRules = nullptr;
    /// Continues a lost level with the given number of shots. The tokens stay where they are.
    void continueLevel(int shots);
    /// Starts the first lesson, in which the player must pocket a single token that lies at `position`.
    void startTutorial(Vec2 position);

    MatchReports reports{*this};

    // --- Decisions, made by the rules or by a record from the server

    void carryOut(const Decisions& decisions);
    /// Online: cancels the current shot, on the board and in the rules.
    void cancelShot();
    /// Ends the match; no more shots are possible. An offline match is added to the statistics immediately,
    /// and its result is shown shortly after. Further calls do nothing.
    void endMatch();
    /// Online: applies the server's record of the players. It has the number of tokens for each side and the
    /// attributes of the strikers.
    void on_node_U_response(const Users_Node& users);

    // --- Banners at the end of a match

    /// Shows the banner for a win. Its text depends on how clear the win was.
    void showYouWinPanel();
    /// Shows the banner for a win. `isPerfect` is true if the winner never lost the turn. `opponentPotted` is
    /// the number of tokens that the opponent has pocketed.
    void showYouWinPanel(bool isPerfect, int opponentPotted);
    void showYouWinPanel(Callout callout);
    void showYouLosePanel();

private:
    struct DecisionHandler;

    bool hasTimeLimit() const;
    void tokenPocketed(CoinController& coin, PocketCoinAnimator& pocket);
    void handleTimeUp();
    void endLevel(bool won);

    Rules* activeRules;
    std::unique_ptr<Rules> ownedRules;
};
