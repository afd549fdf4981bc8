#pragma once

#include "platform/Record.h"

#include <iterator>

/// The wheel's colours, as they are numbered between game and server.
enum class ColorCodeEnum { NONE, PURPLE, GOLDEN, PINK };

/// How far a turn of the wheel has come.
enum class BidStatus {
    None,
    BiddingAllow,   ///< bets are taken
    BiddingNoAllow, ///< the wheel turns
    BiddingOver,    ///< its colour is known
};

/// The hot wheel's 20 segments, each as likely as the others, in the order in which they come to the pointer.
struct HotWheelSegments {
    static constexpr auto P = ColorCodeEnum::PURPLE, G = ColorCodeEnum::GOLDEN, K = ColorCodeEnum::PINK;
    static constexpr ColorCodeEnum colors[] = {K, P, G, P, K, P, K, G, K, P, K, P, G, P, K, P, K, G, K, P};
    static constexpr int Count = int(std::size(colors));
    static constexpr int Colors = 3;
};

/// A turn of the wheel, called a lobby: its own state, the same for all, or what one player has bet in it.
struct HotWheelBid {
    /// From `RotationTime` after the last bets until the colour is told. The wheel lands then.
    static constexpr int SecondsToLand = 3;

    int d = 0;
    ::BidStatus BidStatus = ::BidStatus::None;
    ColorCodeEnum WinnerColorCode = ColorCodeEnum::NONE; ///< once it is over
    int TotalWinner = 0, TotalJoiner = 0;
    std::string LobbyId;
    int64_t timestamp = 0;  ///< until when bets are taken, by the server's clock in Unix milliseconds
    float RotationTime = 0; ///< seconds
    int64_t NextStart = 0;  ///< of a lobby: when the next one begins
    // Of a player's bet
    ColorCodeEnum ColorCode = ColorCodeEnum::NONE;
    int64_t TotalBidAmount = 0;
    int64_t Paid = 0; ///< what the server has credited, once it is over

    /// When the colour is told.
    int64_t end() const { return timestamp + int64_t(RotationTime * 1000) + SecondsToLand * 1000; }

    template <class Me>
    static inline const Field<Me> fields[] = {{"d", &Me::d},
                                              {"s", &Me::BidStatus},
                                              {"wo", &Me::WinnerColorCode},
                                              {"w", &Me::TotalWinner},
                                              {"p", &Me::TotalJoiner},
                                              {"a", &Me::TotalBidAmount},
                                              {"l", &Me::LobbyId},
                                              {"c", &Me::ColorCode},
                                              {"t", &Me::timestamp},
                                              {"r", &Me::RotationTime},
                                              {"n", &Me::NextStart},
                                              {"x", &Me::Paid}};
};

struct HotWheelConfig {
    std::vector<int> BetCards;        ///< coins that can be bet at once
    std::vector<int> BettingCategory; ///< how often each colour pays them, from `PURPLE` on

    template <class Me>
    static inline const Field<Me> fields[] = {{"b", &Me::BetCards}, {"c", &Me::BettingCategory}};
};

/// Which lobby it is now. Without an id the wheel stands still until `Timestamp`.
struct CurrentLobby {
    std::string LobbyId;
    int64_t Timestamp = 0; ///< its first moment
    int CurrentPlayers = 0;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"l", &Me::LobbyId}, {"t", &Me::Timestamp}, {"p", &Me::CurrentPlayers}};
};

/// A time of a weekday at which the wheel turns: two hours and minutes, as texts, up to "24" and "0".
struct TournamentSlotDetail {
    std::string startHours, startMins, endHours, endMins;

    template <class Me>
    static inline const Field<Me> fields[] = {{"startHours", &Me::startHours},
                                              {"startMins", &Me::startMins},
                                              {"endHours", &Me::endHours},
                                              {"endMins", &Me::endMins}};
};
/// By the weekday's number, "0" for Sunday.
using HotWheelHours = TextMap<std::vector<TournamentSlotDetail>>;
/// By UTC, in Unix milliseconds.
bool isHotWheelOpen(const HotWheelHours& hours, int64_t moment);
/// When that changes next; a week later at the latest.
int64_t nextHotWheelSwitch(const HotWheelHours& hours, int64_t moment);

/// What the server answers about the hot wheel.
enum class HotWheelResponseCode {
    OK = 200,
    IN_SUFFICIENT_AMOUNT = 107,
    UNKOWN_STATE = 114,
    /// That lobby takes no more bets.
    BETS_CLOSED = 116,
    /// The player has bet on another colour in it, on another device say.
    OTHER_COLOR = 117,
};
