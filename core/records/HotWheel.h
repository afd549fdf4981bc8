#pragma once

#include "platform/Record.h"

#include <iterator>

/// Colours of the hot wheel, on which players bet coins. The app and the server exchange these numbers.
enum class ColorCodeEnum { NONE, PURPLE, GOLDEN, PINK };

/// State of one round of the hot wheel.
enum class BidStatus {
    None,
    BiddingAllow,   ///< players can bet
    BiddingNoAllow, ///< the wheel is turning
    BiddingOver,    ///< the winning colour is known
};

/// The 20 segments of the hot wheel, in the order in which they pass the pointer. All segments are equally
/// likely to win.
struct HotWheelSegments {
    static constexpr auto P = ColorCodeEnum::PURPLE, G = ColorCodeEnum::GOLDEN, K = ColorCodeEnum::PINK;
    static constexpr ColorCodeEnum colors[] = {K, P, G, P, K, P, K, G, K, P, K, P, G, P, K, P, K, G, K, P};
    static constexpr int Count = int(std::size(colors));
    static constexpr int Colors = 3;
};

/// The state of a round of the hot wheel, or a player's bet in that round. A round is also called a lobby.
struct HotWheelBid {
    /// Seconds that the wheel needs to stop, after it has turned for `RotationTime`.
    static constexpr int SecondsToLand = 3;

    int d = 0;
    ::BidStatus BidStatus = ::BidStatus::None;
    ColorCodeEnum WinnerColorCode = ColorCodeEnum::NONE; ///< set when the round is over
    int TotalWinner = 0, TotalJoiner = 0;
    std::string LobbyId;
    int64_t timestamp = 0;  ///< end of the time for bets, by the server's clock in Unix milliseconds
    float RotationTime = 0; ///< in seconds
    int64_t NextStart = 0;  ///< only for a lobby: start of the next lobby
    // Colour and coins of the player's bet. Not set in the record of a round.
    ColorCodeEnum ColorCode = ColorCodeEnum::NONE;
    int64_t TotalBidAmount = 0;
    int64_t Paid = 0; ///< coins that the server has credited; set when the round is over

    /// Returns the time at which the winning colour is announced.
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
    std::vector<int> BetCards;        ///< amounts of coins that a player can bet at once
    std::vector<int> BettingCategory; ///< payout factor of a winning bet, by colour from `PURPLE` on

    template <class Me>
    static inline const Field<Me> fields[] = {{"b", &Me::BetCards}, {"c", &Me::BettingCategory}};
};

/// The current lobby of the hot wheel. If `LobbyId` is empty, the wheel is closed until `Timestamp`.
struct CurrentLobby {
    std::string LobbyId;
    int64_t Timestamp = 0; ///< start of the lobby
    int CurrentPlayers = 0;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"l", &Me::LobbyId}, {"t", &Me::Timestamp}, {"p", &Me::CurrentPlayers}};
};

/// Opening hours of the hot wheel on one weekday. Hours and minutes are texts; the latest possible end is
/// "24" and "0".
struct TournamentSlotDetail {
    std::string startHours, startMins, endHours, endMins;

    template <class Me>
    static inline const Field<Me> fields[] = {{"startHours", &Me::startHours},
                                              {"startMins", &Me::startMins},
                                              {"endHours", &Me::endHours},
                                              {"endMins", &Me::endMins}};
};
/// Opening hours of the hot wheel. The keys are weekday numbers, "0" for Sunday.
using HotWheelHours = TextMap<std::vector<TournamentSlotDetail>>;
/// Returns whether the hot wheel is open at `moment`, in Unix milliseconds. `hours` are in UTC.
bool isHotWheelOpen(const HotWheelHours& hours, int64_t moment);
/// Returns the time at which the hot wheel next opens or closes. If it never does, returns the time a week
/// after `moment`.
int64_t nextHotWheelSwitch(const HotWheelHours& hours, int64_t moment);

/// Result codes in the server's answers about the hot wheel.
enum class HotWheelResponseCode {
    OK = 200,
    IN_SUFFICIENT_AMOUNT = 107,
    UNKOWN_STATE = 114,
    /// The time for bets in this lobby is over.
    BETS_CLOSED = 116,
    /// The player has already bet on another colour in this lobby, for example on another device.
    OTHER_COLOR = 117,
};
