#pragma once

#include "backend/internet/Check_Internet_Connection.h"
#include "matchui/hud/GameUI.h"
#include "online/talk/MatchTalk.h"
#include "records/PlayerStatus.h"
#include "records/WinnerNode.h"
#include "shared/session/ChosenMatch.h"

class RealTimeMultiplayer;
class ThemePopup;
class WayOut;

/// The surroundings of an online match of two or four: who plays, what is at stake, the way out, and how it
/// ends. Whoever sits at this device has the first panel and the near side of the board.
class GameMultiplayerUI : public GameUI {
public:
    explicit GameMultiplayerUI(GameManager& match);

    // --- Players

    Prop<bool> fourSeats{*this, "fourSeats", chosenMatch().HasFourSeats()};
    /// Of four, `player2UI` is the next one to shoot, and these are there too.
    std::optional<PlayerUI> partnerUI, secondOpponentUI;
    /// The panel of a seat, the own one too; null where nobody sits.
    PlayerUI* Get_CorrectPlayerUi_Ref(int seat) const { return panelOf(seat); }
    MatchTalk talk{*this, gameManager, [this](int seat) { return Get_CorrectPlayerUi_Ref(seat); }};

    // --- What is at stake

    /// What the winner gets.
    Text prize{*this, "prize"};
    /// Grows when the entry fees leave the panels for the pot: `fee` of each player.
    Prop<int> payments{*this, "payments", 0};
    Text fee{*this, "fee"};
    /// The pot goes to the player's own side, which has won.
    Prop<bool> paysOut{*this, "paysOut", false};

    // --- The player's own

    Text Gems{*this, "Gems"};
    /// Leads to the shop when they will soon be too few for a power aim.
    Button GemButton{*this, "GemButton"};
    Check_Internet_Connection connectionCheck{*this, "connectionCheck"};
    /// Offers the other players' boards; there where one is unlike the own.
    Button themeBtnRef{*this, "themeBtnRef"};

    /// Asks whether the player is sure to leave. The match goes on.
    void ShowPauseUi() override;

    // --- As the match tells it

    void setProfile() override;
    void updateScores() override;
    void hideExit() override;
    void coveredBy(PopupAnimation& popup) override;

private:
    void started() override;
    void follow(RealTimeMultiplayer& link);
    /// Writes to the makers about this match, with a picture of it.
    void Report();
    void LoadThemeCardData();
    void ShowThemePopup();
    void updateLives();
    void setGems();
    void Start_CoinDeductionAnim();
    Routine countPrize();
    void payOut();

    void on_node_W_response(const WinnerNode& winner, int privateType);
    void showYouWinPanel() override;
    void showResult() override;
    void gameOver() override {} // an offline match's

    /// The record that led into the match, which is forgotten at its end.
    const PlayerStatus status;
    WayOut& way;
    Ref<ThemePopup> themePopup;
    Ref<PopupAnimation> card; ///< that of a player
    int64_t entryFee = 0, prizePool = 0;
    WinnerNode node_WGlo;
    int privategameovertype = 0;
};
