#include "rules/ConstantsMp.h"
#include "server/account/Accounts.h"
#include "server/match/Matches.h"
#include "server/match/Rooms.h"
#include "server/match/Search.h"
#include "server/match/Talk.h"
#include "server/numbers/ConfiguredData.h"
#include "server/numbers/ServerData.h"
#include "server/records/Function.h"
#include "server/rewards/Rewards.h"
#include "server/rewards/Tasks.h"

#include <algorithm>

namespace {

struct MatchRequest {
    int seats = 0;
    int bet = 0;
    GameModeEnum variant = GameModeEnum::BW;
    bool goldMode = false;
    int version = 0, chat = 0, voice = 0;
    bool isRestart = false; ///< the client continues a search by itself, without the player
    int secondsLeft = 0;    ///< of the countdown on the player's screen

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"child", &Me::seats},       {"betKey", &Me::bet},      {"gm", &Me::variant},
        {"goldMode", &Me::goldMode}, {"v", &Me::version},       {"chat", &Me::chat},
        {"voice", &Me::voice},       {"again", &Me::isRestart}, {"left", &Me::secondsLeft}};
};

Json searchRefused(int why) { return {{"s", false}, {"e", why}}; }

} // namespace

/// Starts a search for opponents. Data that the server knows itself, such as the player's name and level,
/// isn't taken from the request.
Json commandFunc4p(Change& change, const Caller& caller, const Json& arguments) {
    auto request = readOrRefuse<MatchRequest>(arguments);
    if ((request.seats != 2 && request.seats != 4) || nameOf(request.variant).empty())
        throw Refusal("no such match");
    MatchKind kind{request.seats, request.variant, request.bet, request.goldMode};
    bool isOffered = kind.isOffered(change.data);
    if (request.goldMode && !isOffered) return searchRefused(ConstantsMp::GOLD_WITHOUT_BET);
    // Some kinds of matches have opening hours. Automatic players can join at any hour, because they only
    // come if a person is already searching.
    if (!kind.isOpen(change.data, change.now) && !Accounts::isAutomatic(change, caller.uid)) {
        // For `GOLD_WITHOUT_BET`, clients say that the gold room has no match now. This is also true if it is
        // closed.
        return searchRefused(request.goldMode ? ConstantsMp::GOLD_WITHOUT_BET : ConstantsMp::NOT_NOW);
    }
    auto* bet = findBet(change.data.bets, request.bet);
    if (!bet || !isOffered) throw Refusal("no such bet");
    // A client may repeat its request before it learns that the server has found a match. This must not
    // cancel the match.
    if (Matches::isWaitingFor(change, caller.uid, kind)) return {{"s", true}};
    if (request.isRestart) {
        // If only the connection was lost, the player keeps their place in the queue. But the search must
        // last as long as the countdown on their screen.
        if (Search::isRunning(change, caller, kind, request.secondsLeft)) return {{"s", true}};
        // The player may be in a room, search or match on another device by now. Nothing changes there. This
        // client receives the match that comes of it.
        Search::leave(change, caller.uid, caller.device); // only ends a search on this device
        if (Rooms::isBusy(change, caller.uid)) return {{"s", true}};
    }
    // A player can be in only one room, search or match.
    Rooms::leave(change, caller);
    Matches::abandon(change, caller.uid);
    if (change.read<int64_t>(Rewards::balancesOf(caller) / Accounts::Coins) < bet->fee)
        return searchRefused(ConstantsMp::TOO_FEW_COINS);
    Search::begin(change, kind,
                  {{.uid = caller.uid,
                    .version = request.version,
                    .chat = request.chat,
                    .voice = request.voice,
                    .address = caller.address,
                    .device = caller.device}});
    if (!request.isRestart) return {{"s", true}};
    return {{"s", true}, {"new", true}}; // the client restarts its countdown, too
}

/// Charges the player for a power aim, a preview of a shot, that they have already used. This uses up a free
/// power aim, or gems if the player has none.
///
/// `attempt` selects the price in gems: 1 is the first price in the list, and 0 means no price. If the player
/// has too few gems, they pay what they have.
Json PowerupUsed(Change& change, const Caller& caller, const Json& arguments) {
    auto balances = Rewards::balancesOf(caller);
    auto freeAims = balances / Rewards::PowerAims, gems = balances / Accounts::Gems;
    int attempt = readOrRefuse<int>(Tree::member(arguments, "attempt"));
    auto& prices = change.data.configured->powerAims; // the last price is also that of all further attempts
    int64_t price = attempt > 0 ? prices[std::min(size_t(attempt), prices.size()) - 1] : 0;
    if (change.read<int>(freeAims) > 0) {
        change.add(freeAims, -1);
    } else {
        price = std::min(price, change.read<int64_t>(gems));
        if (price <= 0) return success();
        change.add(gems, -price);
    }
    Tasks::count(change, caller.uid, TaskEntity::PowerAims);
    return success();
}

/// Charges the player for a gift to one or more of the other players. The client then writes the gift into
/// the match's record, where `Talk::acceptGift` checks that it is paid.
Json giftCoinsDeduction(Change& change, const Caller& caller, const Json& arguments) {
    constexpr int MostReceivers = 3;
    auto id = readOrRefuse<std::string>(Tree::member(arguments, "giftId"));
    int receivers = readOrRefuse<int>(Tree::member(arguments, "no"));
    auto* price = change.data.configured->giftConfig.find(id);
    if (!price || receivers < 1 || receivers > MostReceivers) throw Refusal("no such gift");
    Talk::pay(change, caller, Talk::Gift, id, receivers, Accounts::Coins, *price);
    return success();
}

/// Charges the player for an emoji. Prices on the result screen are different. The client then writes the
/// emoji into the match's record, where `Talk::acceptEmoji` checks that it is paid.
Json Emoji_sendFun(Change& change, const Caller& caller, const Json& arguments) {
    auto text = [&](const char* key) { return readOrRefuse<std::string>(Tree::member(arguments, key)); };
    auto gameId = text("gameId"); // has the form "<shard>/<match>"
    auto match = Match::nodeOf(gameId.substr(gameId.find('/') + 1));
    bool isOnResultScreen = text("go") == "1";
    auto emojiId = text("i");
    auto& configured = *change.data.configured;
    auto* price = (isOnResultScreen ? configured.resultEmoji : configured.emoji).find(emojiId);
    // Only the players of a match can read its chat.
    bool canSend = price && Match::canRead(change, caller, match / Match::Node::CHAT);
    if (!canSend) throw Refusal("no such emoji");
    auto* balance = price->isInGems ? Accounts::Gems : Accounts::Coins;
    Talk::pay(change, caller, Talk::Emoji, emojiId, /*count=*/1, balance, price->amount);
    return success();
}

/// Accepts a client's report about a match, and ignores it. The server follows each match itself.
Json grantsNothing(Change&, const Caller&, const Json&) { return success(); }
