#pragma once

#include "competition/partner/KestroRecords.h"
#include "platform/Controls.h"
#include "platform/List.h"
#include "platform/Reply.h"
#include "shell/waiting/Loading.h"

/// A tournament to join: when it runs, and what it costs.
class TournamentCard : public Row {
public:
    /// Whole, as `KestroManager::openTournaments` gives it. One that `isOffered` can be joined before it
    /// begins.
    explicit TournamentCard(const KestroTournamentDataList& tournament, bool isOffered = false);

    /// `LOCKED`: it runs, and the player can't pay it.
    enum class CardTypeEnum { NONE, COMING_SOON, LIVE, LOCKED };
    Prop<CardTypeEnum> _cardType{*this, "_cardType"};
    Text title{*this, "title"};
    /// How many are in it.
    Text players{*this, "players"};
    /// What follows is when it begins, or ends.
    Text _timeFormat{*this, "_timeFormat"}, _timeText{*this, "_timeText"};
    Text _liveText{*this, "_liveText", "LIVE"};
    Text feeText{*this, "feeText", "City_Entry"}, _betAmount{*this, "_betAmount"};
    Text joinText{*this, "joinText", "join"};
    Button _joinBtn{*this, "_joinBtn"}, _infoObj{*this, "_infoObj"};
    Loading _joinBtnLoading{*this, "_joinBtnLoading"};

    /// Pays and joins, with all that the player is told; answers whether he is in it.
    void join(Reply<bool> done);
    /// Once a second. False when it is over.
    bool TimeInvoke();

private:
    const KestroTournamentDataList tournament;
    const bool isOffered;
    const int64_t _startTime, _endTime;
};
