#pragma once

#include "competition/partner/KestroPopups.h"

/// The tournament that the player is in: who leads it, and how long it lasts.
class KestroLeaderBoardUI : public Group {
public:
    explicit KestroLeaderBoardUI(Node& screen);

    Text timeFormat{*this, "timeFormat", "ends_in"}, _timerText{*this, "_timerText"};
    /// In the tournament before; "-" if he had none there.
    Text _lastWeekRank{*this, "_lastWeekRank"};
    Leaders leaders{*this, "leaders", Leaders::Podium::None};
    PartnerNote note{*this};

    void open();
    /// Once a second. False when it is over.
    bool TimeInvoke();

private:
    void SetLastWeekRank();
    void FetchLeaderBoardData();
};

/// What the partner knows of how the player has played.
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

/// What has come into the wallet, and a way out of it.
class KestroWalletUI : public Group {
public:
    explicit KestroWalletUI(Node& screen);

    Text _thresholdText{*this, "_thresholdText"};
    Button infoBtn{*this, "infoBtn"};
    /// One of them is there.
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

/// The partner's lobby: the player's tournament or those that he can join, what the partner knows of him, how
/// it goes, and his wallet there.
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

    /// He is in one that runs.
    Prop<bool> isInTournament{*this, "isInTournament"};
    List<TournamentCard> cards{*this, "cards"};
    /// About these.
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
    void show(Tab which);
    void choose(Tab which);
    void SetWalletAmount();
    void SetTournamentCard();
    void ShowLeaderBoard();
    void FetchTournamentCard();
    void addCard(const KestroTournamentDataList& tournament);
    void OnClickLastWeekLeaderBoard();

    SecondHand second;
};
