#pragma once

#include "competition/partner/KestroPopups.h"

/// Shows the tournament that the player is in: its ranking and the time left.
class KestroLeaderBoardUI : public Group {
public:
    explicit KestroLeaderBoardUI(Node& screen);

    Text timeFormat{*this, "timeFormat", "ends_in"}, _timerText{*this, "_timerText"};
    /// The player's rank in their previous tournament, or "-" if they had none.
    Text _lastWeekRank{*this, "_lastWeekRank"};
    Leaders leaders{*this, "leaders", Leaders::Podium::None};
    PartnerNote note{*this};

    void open();
    /// Updates the displayed time until the tournament ends. Called once a second. Returns false if the
    /// tournament is over.
    bool TimeInvoke();

private:
    void SetLastWeekRank();
    void FetchLeaderBoardData();
};

/// Shows the player's statistics from the tournament partner.
class KestroProfileUI : public Group {
public:
    explicit KestroProfileUI(Node& screen);

    struct KestroStats : Row {
        Text _heading{*this, "_heading"}, _value{*this, "_value"};
    };
    List<KestroStats> stats{*this, "stats"};
    PartnerNote note{*this};

    void open();
};

/// Shows the player's wallet at the tournament partner: its history, and buttons to transfer or add coins.
class KestroWalletUI : public Group {
public:
    explicit KestroWalletUI(Node& screen);

    Text _thresholdText{*this, "_thresholdText"};
    Button infoBtn{*this, "infoBtn"};
    /// Only one of these buttons is visible: the first if the wallet has enough coins for a transfer,
    /// otherwise the second.
    Button _transferBtn{*this, "_transferBtn"}, _addBtn{*this, "_addBtn"};
    Text transferText{*this, "transferText", "partner_transfer"}, addText{*this, "addText", "partner_add"};

    struct WalletHistoryPrefab : Row {
        Text _headingText{*this, "_headingText"}, _resultText{*this, "_resultText"},
            _occuredAtText{*this, "_occuredAtText"}, _amountWonText{*this, "_amountWonText"};
    };
    List<WalletHistoryPrefab> history{*this, "history"};
    PartnerNote note{*this};

    void open();
    void showBalance();
};

/// The lobby for tournaments. Its tabs show the player's tournament or those that they can join, their
/// statistics, the rules and prizes, and their wallet at the tournament partner.
class KestroJoinRoomUI : public Screen {
public:
    KestroJoinRoomUI();

    Text _name{*this, "_name"}, _walletAmount{*this, "_walletAmount"};
    Picture _profileImg{*this, "_profileImg"}, frameImg{*this, "frameImg"};
    Loading _walletLoading{*this, "_walletLoading"};
    Button backBtn{*this, "backBtn"};

    enum class Tab { Leaderboard, Profile, Info, Wallet };
    Prop<Tab> tab{*this, "tab"};
    Button _leaderBoardBtn{*this, "_leaderBoardBtn"}, _profileToggle{*this, "_profileToggle"},
        _infoToggle{*this, "_infoToggle"}, _walletToggle{*this, "_walletToggle"};
    Text leaderBoardText{*this, "leaderBoardText", "Tournament"},
        profileText{*this, "profileText", "partner_stats"}, infoText{*this, "infoText", "INFO"},
        walletText{*this, "walletText", "partner_wallet"};

    /// True if the player is in a running tournament.
    Prop<bool> isInTournament{*this, "isInTournament"};
    List<TournamentCard> cards{*this, "cards"};
    /// Shows that `cards` is loading, or why it is empty.
    PartnerNote note{*this};
    KestroLeaderBoardUI leaderBoard{*this};
    Button lastBtn{*this, "lastBtn"};
    Text lastText{*this, "lastText", "partner_last"};

    KestroProfileUI profile{*this};
    RewardClasses info{*this};
    KestroWalletUI wallet{*this};

    bool back() override;

private:
    void frame() override;
    void showTab(Tab newTab);
    void selectTab(Tab newTab);
    void SetWalletAmount();
    void SetTournamentCard();
    void ShowLeaderBoard();
    void FetchTournamentCard();
    void addCard(const KestroTournamentDataList& tournament);
    void OnClickLastWeekLeaderBoard();

    SecondHand secondHand;
};
