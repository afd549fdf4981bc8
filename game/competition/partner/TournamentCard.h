#pragma once

#include "competition/partner/KestroRecords.h"
#include "platform/Controls.h"
#include "platform/List.h"
#include "platform/Reply.h"
#include "shell/waiting/Loading.h"

/// A card for a tournament that the player can join. It shows the time and the fee.
class TournamentCard : public Row {
public:
    /// `tournament` must be valid, see `KestroManager::openTournaments`. If `joinsEarly` is true, the card
    /// has a join button even before the tournament begins.
    explicit TournamentCard(const KestroTournamentDataList& tournament, bool joinsEarly = false);

    /// `LOCKED` means that the tournament is running, but the player has too few coins for its fee.
    enum class CardTypeEnum { NONE, COMING_SOON, LIVE, LOCKED };
    Prop<CardTypeEnum> _cardType{*this, "_cardType"};
    Text title{*this, "title"};
    /// The number of players in the tournament.
    Text players{*this, "players"};
    /// The time until the tournament begins or ends, and its label: "starts in" or "ends in".
    Text _timeFormat{*this, "_timeFormat"}, _timeText{*this, "_timeText"};
    Text _liveText{*this, "_liveText", "LIVE"};
    Text feeText{*this, "feeText", "City_Entry"}, _betAmount{*this, "_betAmount"};
    Text joinText{*this, "joinText", "join"};
    Button _joinBtn{*this, "_joinBtn"}, _infoObj{*this, "_infoObj"};
    Loading _joinBtnLoading{*this, "_joinBtnLoading"};

    /// Pays the fee and joins. Shows errors to the player. Answers whether the player is in the tournament
    /// now.
    void join(Reply<bool> done);
    /// Updates the time on the card. Called once a second. Returns false if the tournament is over.
    bool TimeInvoke();

private:
    const KestroTournamentDataList tournament;
    const bool canJoinEarly;
    const int64_t _startTime, _endTime;
};
