#pragma once

#include "backend/internet/Check_Internet_Connection.h"
#include "matchui/hud/GameUI.h"
#include "online/talk/MatchTalk.h"
#include "records/PlayerStatus.h"
#include "records/WinnerNode.h"
#include "shared/session/ChosenMatch.h"

class RealTimeMultiplayer;
class ThemePopup;
class MatchExit;

/// The HUD of an online match with two or four players. It shows the players, the entry fee and the prize,
/// lets the player leave, and opens the result. The local player always has the first panel and the near side
/// of the board.
class GameMultiplayerUI : public GameUI {
public:
    explicit GameMultiplayerUI(GameManager& match);

    // --- Players

    Prop<bool> fourSeats{*this, "fourSeats", chosenMatch().HasFourSeats()};
    /// Only in a match of four players. The first opponent has `player2UI`.
    std::optional<PlayerUI> partnerUI, secondOpponentUI;
    /// Returns the player panel of a seat, including the local player's. Null for an empty seat.
    PlayerUI* Get_CorrectPlayerUi_Ref(int seat) const { return panelOf(seat); }
    MatchTalk talk{*this, gameManager, [this](int seat) { return Get_CorrectPlayerUi_Ref(seat); }};

    // --- Entry fee and prize

    /// The coins that the winner gets.
    Text prize{*this, "prize"};
    /// Incremented when the entry fees fly from the player panels to the pot. `fee` is the amount for each
    /// player.
    Prop<int> payments{*this, "payments", 0};
    Text fee{*this, "fee"};
    /// True once the local player's side has won. The prize then flies from the pot to the panels of that
    /// side.
    Prop<bool> paysOut{*this, "paysOut", false};

    // --- Gems, connection and board

    Text Gems{*this, "Gems"};
    /// Opens the gem shop. Visible when the player will soon have too few gems for a power aim.
    Button GemButton{*this, "GemButton"};
    Check_Internet_Connection connectionCheck{*this, "connectionCheck"};
    /// Lets the player choose another player's board design. Hidden if all players have the same design.
    Button themeBtnRef{*this, "themeBtnRef"};

    /// Asks whether the player really wants to leave. The match continues meanwhile.
    void ShowPauseUi() override;

    // --- Called by the match

    void setProfile() override;
    void updateScores() override;
    void hideExit() override;
    void handlePopup(PopupAnimation& popup) override;

private:
    void started() override;
    void subscribeTo(RealTimeMultiplayer& link);
    /// Opens a mail to the developers about this match, with a screenshot.
    void Report();
    void LoadThemeCardData();
    void ShowThemePopup();
    void updateLives();
    void setGems();
    void Start_CoinDeductionAnim();
    Routine animatePrize();
    void payPrize();

    void on_node_W_response(const WinnerNode& winner, int privateType);
    void showYouWinPanel() override;
    void showResult() override;
    void gameOver() override {} // only for offline matches

    /// A copy of the player's status record, because the stored record is deleted at the end of the match.
    const PlayerStatus status;
    MatchExit& matchExit;
    Ref<ThemePopup> themePopup;
    Ref<PopupAnimation> coveringPopup; ///< the popup that covers the board, such as a player's profile card
    int64_t entryFee = 0, prizePool = 0;
    WinnerNode node_WGlo;
    int privategameovertype = 0;
};
