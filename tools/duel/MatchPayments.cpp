#include "duel/MatchPayments.h"

#include "platform/Json.h"
#include "records/WinnerNode.h"

int64_t MatchPayments::paidOut() const {
    int64_t sum = 0;
    for (auto& payout : payouts) sum += payout.coins;
    return sum;
}

std::optional<MatchPayments> MatchPayments::of(const Json& match, const Bets& bets) {
    // A `Users_Node`: "b" is the bet, and "t" is 1 for a private match.
    auto users = match.value("/O/U"_json_pointer, Json());
    if (users.is_null()) return {};
    auto fee = findBet(bets, users["b"])->fee;
    auto result = readRecord<WinnerNode>(match["O"].value("W", Json::object())).value();
    int64_t prize = result.winAmount[0];
    size_t seats = match.contains("u4") ? 4 : 2;
    MatchPayments payments{.fees = fee * int64_t(seats)};
    for (size_t seat = 0; seat < seats; ++seat) {
        auto& payout =
            payments.payouts.emplace_back(match["u" + std::to_string(seat + 1)].get<std::string>());
        std::string key{"ijkl"[seat]};
        // Players who leave the match early are listed in "/P/T".
        bool isOut = match.value(Json::json_pointer("/P/T/" + key), 0) == 1;
        if (result.winner_id.empty() || isOut) continue;
        bool hasWon = (result.winner_id[0] - key[0]) % 2 == 0; // partners sit opposite each other
        // A winner above the daily limit gets the fee back. In a private match, the loser does, too.
        bool isPrivate = users["t"] == 1;
        size_t opponent = (seat + 3) % seats; // the neighbouring seat
        bool getsFeeBack = isPrivate && (!prize || result.isUnpaid[opponent]);
        if (hasWon && !result.isUnpaid[seat])
            payout.coins = prize;
        else if (hasWon || getsFeeBack)
            payout.coins = fee;
    }
    return payments;
}
