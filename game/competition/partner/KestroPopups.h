#pragma once

#include "competition/partner/Leaders.h"
#include "competition/partner/PartnerNote.h"
#include "competition/partner/TournamentCard.h"
#include "shared/time/Countdown.h"
#include "shell/popups/PopupAnimation.h"

/// Explains how a tournament is scored, and which multiple of their fee the best players win.
class RewardClasses : public Group {
public:
    explicit RewardClasses(Node& parent);

    Text how{*this, "how", "partner_how"};
    Text _firstHeadingText{*this, "_firstHeadingText"}, _secondHeadingText{*this, "_secondHeadingText"},
        _thirdHeadingText{*this, "_thirdHeadingText"}, _forthHeadingText{*this, "_forthHeadingText"};
};

class KestroInfoPopup : public PopupAnimation {
public:
    KestroInfoPopup();

    Text title{*this, "title", "Rewards"};
    RewardClasses classes{*this};
    Button closeBtn{*this, "closeBtn"};
};

/// Popup that introduces the tournament partner. The app sends nothing to the partner until the player
/// accepts the partner's terms here.
class KestroJoinPopup : public PopupAnimation {
public:
    KestroJoinPopup();

    Text title{*this, "title", "Tournament"}, message{*this, "message", "partner_invite"};
    Text termsText{*this, "termsText", "partner_accept"};
    Toggle _checkBox{*this, "_checkBox"};
    Button termsBtn{*this, "termsBtn"}, infoBtn{*this, "infoBtn"};
    Text termsBtnText{*this, "termsBtnText", "settings_terms"}, infoBtnText{*this, "infoBtnText", "Rewards"};
    Button _button{*this, "_button"};
    Text buttonText{*this, "buttonText", "join"};
    Loading _loading{*this, "_loading"};
    Button closeBtn{*this, "closeBtn"};

    void ClosePopup() override;

private:
    void OnClickJoinBtn();
    void SuccessfullyJoined(bool hasJoined);

    bool hasPressedJoin = false;
};

/// Popup that offers one tournament to join.
class KestroTournamentJoinPopup : public PopupAnimation {
public:
    explicit KestroTournamentJoinPopup(const KestroTournamentDataList& tournament);

    Text title{*this, "title", "Tournament"};
    /// The card of the offered tournament is the only element of this list.
    List<TournamentCard> card{*this, "card"};
    Button closeBtn{*this, "closeBtn"};

private:
    void frame() override;

    SecondHand secondHand;
};

/// Popup with the result of the player's tournament: the best three players, the player's rank and the prize
/// pool.
class KestroWinLossPopup : public PopupAnimation {
public:
    KestroWinLossPopup();

    Text title{*this, "title", "partner_over"};
    /// True if the player has a rank in the tournament.
    Prop<bool> isRanked{*this, "isRanked"};
    Text _rankText{*this, "_rankText"}, _pricePoolingText{*this, "_pricePoolingText"};
    /// The prize that was paid into the player's wallet. Hidden if there is none.
    Text reward{*this, "reward"};
    Leaders leaders{*this, "leaders", Leaders::Podium::Alone};
    PartnerNote note{*this};
    Button viewBtn{*this, "viewBtn"}, closeBtn{*this, "closeBtn"};
    Text viewText{*this, "viewText", "partner_results"};

    void ClosePopup() override;

private:
    void load();
    void SetupWinnersData(const KestroLeaderBoardResponse& board);

    const std::string tournamentId;
};

/// Shows the full ranking of a finished tournament.
class KestroLastWeekResultPopup : public PopupAnimation {
public:
    explicit KestroLastWeekResultPopup(std::string id);

    Text title{*this, "title", "partner_results"};
    Leaders leaders{*this, "leaders", Leaders::Podium::Above};
    PartnerNote note{*this};
    Button closeBtn{*this, "closeBtn"};

private:
    void ShowLastWeekResult();

    const std::string tournamentId;
};

/// Popup to transfer coins from the player's wallet at the tournament partner into the app. Transfers aren't
/// possible yet.
class KestroWalletRechargeUI : public PopupAnimation {
public:
    KestroWalletRechargeUI();

    Text title{*this, "title", "partner_transfer"}, balance{*this, "balance"};
    Text rule{*this, "rule", "you_need_mini_400_coins"};
    Button sendBtn{*this, "sendBtn"}, closeBtn{*this, "closeBtn"};
    Text sendText{*this, "sendText", "feedback_send"};
};
