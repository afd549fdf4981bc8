/*
 * Answers the web requests of a tournament service from data in memory. Each request passes
 * through `answer`, which first moves the clock on and pays the tournaments that have ended, then
 * checks the keys and the session token, and finally chooses a handler by the path. Nothing runs
 * between requests: the current tournament, the automatic players' points and the prizes all
 * follow from `now`, `startedAt` and the duration. A player has to open a session, then join a
 * tournament, and only then can add scores to it. The helpers at the top take URLs apart and
 * format times.
 */
#include "partner/SmallPartner.h"

#include "platform/Crypto.h"
#include "platform/Json.h"
#include "platform/Numbers.h"

#include <algorithm>
#include <chrono>
#include <cmath>

namespace {

/// Names of the automatic players in each tournament.
constexpr const char* AutomaticPlayers[] = {"Meera", "Kabir", "Noor",  "Lena", "Tomas", "Ravi",
                                            "Asha",  "Jin",   "Sofia", "Omar", "Priya"};

/// Prizes of a tournament, for the best players first. Each row is for the next `share` percent of the
/// players. Each of them wins `multiple` times the fee.
constexpr struct { double share, multiple; } PrizeClasses[] = {{1, 6}, {10, 4}, {20, 1.5}, {9, 1}};

HttpResponse reply(const Json& body, int status = 200) { return {.status = status, .body = jsonText(body)}; }
HttpResponse refuse(int status, const char* reason) { return reply({{"message", reason}}, status); }

/// Replaces codes such as "%20" by their characters.
std::string decodeUrl(std::string_view text) {
    std::string plain;
    for (size_t i = 0; i < text.size(); ++i) {
        int byte = 0;
        // Both characters after the "%" must be hexadecimal digits, so parsing has to stop exactly
        // behind the second one. Otherwise the "%" is copied as it stands, for example in "100%".
        // In "a%20b", the digits give 32, which is a space, and the loop goes on at "b".
        if (text[i] == '%' && i + 2 < text.size() &&
            std::from_chars(&text[i + 1], &text[i + 3], byte, 16).ptr == &text[i + 3]) {
            plain += char(byte);
            i += 2; // skips the two digits
        } else {
            plain += text[i];
        }
    }
    return plain;
}

/// The path and the query of a URL.
struct Address {
    std::string path;
    std::map<std::string, std::string> query;

    explicit Address(std::string_view url) {
        if (auto scheme = url.find("://"); scheme != url.npos) url.remove_prefix(scheme + 3);
        url.remove_prefix(std::min(url.find('/'), url.size()));
        auto question = std::min(url.find('?'), url.size());
        path = decodeUrl(url.substr(0, question));
        // At the start of each round, `rest` begins with the "?" or "&" before the next parameter,
        // which is removed first. `std::min` turns the `npos` of a failed search into the end of
        // the text.
        for (auto rest = url.substr(question); !rest.empty();) {
            rest.remove_prefix(1);
            auto end = std::min(rest.find('&'), rest.size()), equals = std::min(rest.find('='), end);
            // A parameter without "=" is skipped. If a name occurs twice, the last value counts.
            if (equals < end)
                query[decodeUrl(rest.substr(0, equals))] =
                    decodeUrl(rest.substr(equals + 1, end - equals - 1));
            rest.remove_prefix(end);
        }
    }
    /// Returns the rest of the path after `start`, or nothing if the path doesn't begin with `start`.
    std::optional<std::string> after(std::string_view start) const {
        return path.starts_with(start) ? std::optional(path.substr(start.size())) : std::nullopt;
    }
};

/// Returns a time such as "2026-01-01T00:00:00Z". `instant` is in Unix milliseconds.
std::string isoTime(int64_t instant) {
    using namespace std::chrono;
    sys_time<milliseconds> time{milliseconds(instant)};
    // `floor` rounds down even for times before 1970, so the time of day that remains is never
    // negative.
    year_month_day day(floor<days>(time));
    hh_mm_ss clock(time - floor<days>(time));
    char text[40];
    std::snprintf(text, sizeof text, "%04d-%02u-%02uT%02d:%02d:%02dZ", int(day.year()), unsigned(day.month()),
                  unsigned(day.day()), int(clock.hours().count()), int(clock.minutes().count()),
                  int(clock.seconds().count()));
    return text;
}

// The reverse of `nameOf`: "t12" gives 12. The caller has to check that a tournament with this
// number exists.
std::optional<int> tournamentOf(const std::string& name) {
    return name.starts_with('t') ? numberOf<int>(std::string_view(name).substr(1)) : std::nullopt;
}

/// Returns an entry of a player's history: a paid entry fee or a won prize.
Json historyOf(const char* type, const std::string& result, int64_t when, double fee, double won) {
    // The first 10 characters of the time are its date, such as "2026-01-01".
    return {{"type", type},     {"typeValue", 1},
            {"result", result}, {"occurredAtText", isoTime(when).substr(0, 10)},
            {"mode", "1v1"},    {"buyInStake", fee},
            {"amountWon", won}};
}

} // namespace

// The pointer stays valid when more players sign in, because a `std::map` doesn't move its
// entries.
const SmallPartner::Player* SmallPartner::player(const std::string& id) const {
    auto found = players.find(id);
    return found == players.end() ? nullptr : &found->second;
}

HttpResponse SmallPartner::answer(const HttpRequest& request, int64_t utc) {
    // Time never runs backwards here, even if `utc` does. Otherwise a tournament that has already
    // been paid could become the current one again.
    now = std::max(now, utc);
    // The first request starts the first tournament, at a whole second, like all times in the answers.
    if (startedAt < 0) startedAt = now / 1000 * 1000;
    // This needs `startedAt`, and must come before the request is handled, so that balances and
    // histories in the answer already contain the prizes.
    payWinners();

    Address address(request.url);
    if (address.path.starts_with("/terms-and-conditions"))
        return {.status = 200, .body = "Play fair. This partner keeps nothing once it is stopped."};
    if (!std::ranges::count(request.headers, std::pair{std::string("apiKey"), options.headerKey}))
        return refuse(401, "The key in the header is wrong.");
    if (address.path == "/events") return reply({});
    if (address.query["apiKey"] != options.key) return refuse(401, "The key is wrong.");

    // Invalid JSON gives a discarded value instead of an exception. It isn't an object, so the
    // handlers that need a body refuse it with status 400.
    auto body = Json::parse(request.body, nullptr, false);
    bool isPost = request.method == "POST";
    // This must come before the token is checked, because a player gets the first token here.
    if (address.path == "/api/v1/session" && isPost) return openSession(body);
    auto token = tokens.find(address.query["token"]);
    if (token == tokens.end()) return refuse(401, "Nobody has this token.");
    // `at` finds the player of every token, because `openSession` adds the player before the token
    // and nothing removes players.
    auto& player = players.at(token->second);

    if (address.path == "/api/v1/session") return reply({{"wallet_address", "wallet-of-" + player.id}});
    if (address.path == "/api/v1/wallet/balance") return reply({{"amount", player.balance}});
    if (address.path == "/api/v1/eventing" && isPost) return addScore(body, player);
    if (address.path == "/api/v1/statistics/_summary")
        return reply({{{"id", "m"}, {"name", "Matches"}, {"value", player.matches}},
                      {{"id", "w"}, {"name", "Wins"}, {"value", player.wins}},
                      {{"id", "t"}, {"name", "Tournaments"}, {"value", player.points.size()}}});
    if (address.path == "/api/v1/statistics/_historic") return reply(player.history);
    if (address.path == "/api/v1/tournaments/_session") return reply(tournamentsOf(player));
    if (address.path == "/api/v1/tournaments/_active")
        return reply({describe(currentTournament()), describe(currentTournament() + 1)});
    if (address.path == "/api/v1/leaderboards/_byDateRange") {
        // Looks for the latest tournament that is over and started within the range, including
        // both days. Dates in this format can be compared as text, because the year comes first
        // and all parts have a fixed width.
        for (int ended = currentTournament() - 1; ended >= 0; --ended) {
            auto day = isoTime(startedAt + ended * options.duration).substr(0, 10);
            if (address.query["startDate"] <= day && day <= address.query["endDate"])
                return reply(leaderBoard(ended));
        }
        return refuse(404, "None has ended then.");
    }

    auto board = address.after("/api/v1/leaderboards/_byTournament/");
    // The fixed paths such as "_active" have been handled above, so what follows the prefix is
    // taken as a tournament's name. A path with neither prefix gives an empty name, which ends in
    // status 404. For a POST to "/api/v1/tournaments/t3/_join", the name is first "t3/_join" and
    // then "t3".
    auto name = address.after("/api/v1/tournaments/").value_or(board.value_or(""));
    bool isJoin = isPost && name.ends_with("/_join");
    if (isJoin) name.resize(name.size() - std::string_view("/_join").size());
    auto tournament = tournamentOf(name);
    // The highest valid number is that of the announced tournament, the one after the current.
    if (!tournament || *tournament < 0 || *tournament > currentTournament() + 1)
        return refuse(404, "There is no such tournament.");
    return isJoin  ? join(*tournament, body, player)
           : board ? reply(leaderBoard(*tournament))
                   : reply(describe(*tournament));
}

// Signs a player in, and returns a token for the player's further requests.
HttpResponse SmallPartner::openSession(const Json& body) {
    // The order of these checks matters: `value` throws if the body isn't an object, and `[]` on a
    // constant object needs an existing key.
    if (!body.is_object() || !body.value("gamer_id", Json()).is_string() || body["gamer_id"] == "")
        return refuse(400, "Who is it?");
    std::string id = body["gamer_id"];
    // A player who signs in again keeps the balance, points and history. Only the name can change.
    auto [entry, isNew] = players.try_emplace(id);
    if (isNew) entry->second = {.id = id, .balance = options.balance};
    if (body.value("username", Json()).is_string()) entry->second.name = body["username"];
    // The number of tokens goes into the hash, so a further session of the same player gets a
    // different token. The earlier tokens remain valid.
    auto token = sha256Text(options.key + id + std::to_string(tokens.size())).substr(0, 32);
    tokens[token] = id;
    return reply({{"token", token}}, 201);
}

// Lets a player join a tournament for its entry fee.
HttpResponse SmallPartner::join(int tournament, const Json& body, Player& player) {
    if (player.points.contains(tournament)) return refuse(409, "You are in this tournament already.");
    if (tournament < currentTournament()) return refuse(410, "This tournament is over.");
    // A missing stake is read as null, which differs from any fee.
    if (!body.is_object() || body.value("joiningStake", Json()) != options.fee)
        return refuse(400, "That isn't the entry fee.");
    if (player.balance < options.fee) return refuse(402, "Your balance is too small.");
    player.balance -= options.fee;
    // The entry itself marks the player as a participant, even with 0 points.
    player.points[tournament] = 0;
    player.history.insert(player.history.begin(), historyOf("Entry fee", describe(tournament)["title"], now,
                                                            options.fee, -options.fee));
    return reply({{"joined", true}});
}

// Adds the result of a match to the player's points in the current tournament.
HttpResponse SmallPartner::addScore(const Json& body, Player& player) {
    // Missing parts become empty objects or null, so that the checks below can refuse them.
    auto metadata = body.is_object() ? body.value("metadata", Json::object()) : Json::object();
    auto payload = body.is_object() ? body.value("payload", Json::object()) : Json::object();
    auto id = metadata.value("tournamentId", Json());
    auto tournament = id.is_string() ? tournamentOf(id) : std::nullopt;
    auto score = payload.value("score", Json());
    if (!score.is_object() || !score.value("value", Json()).is_number_integer())
        return refuse(400, "There is no score.");
    // Results count only while the tournament runs, so a ranking can't change after its prizes
    // have been paid. Without the test for participation, `[]` below would enter the player
    // without a fee.
    if (!tournament || *tournament != currentTournament() || !player.points.contains(*tournament))
        return refuse(409, "You aren't in this tournament.");
    int won = score["value"] == 1; // the score is 1 for a win, and 0 for a loss
    player.points[*tournament] += won;
    player.wins += won;
    ++player.matches;
    return reply({});
}

Json SmallPartner::tournamentsOf(const Player& player) const {
    auto names = Json::array();
    // The map is sorted by number, so going backwards gives the newest first.
    for (auto one = player.points.rbegin(); one != player.points.rend(); ++one)
        names.push_back(nameOf(one->first));
    return names;
}

// Returns the public data of a tournament, such as its entry fee and times.
Json SmallPartner::describe(int tournament) const {
    auto start = startedAt + tournament * options.duration;
    int joined = int(std::size(AutomaticPlayers));
    for (auto& [id, player] : players) joined += player.points.contains(tournament);
    return {{"tournament_uid", nameOf(tournament)},
            {"game_uid", "carrom"},
            {"title", "Cup " + std::to_string(tournament + 1)},
            {"buy_in_price", options.fee},
            {"participants_count", joined},
            {"moves_to_lobby_at_timestamp", isoTime(start - options.duration)},
            {"starts_at_timestamp", isoTime(start)},
            {"ends_at_timestamp", isoTime(start + options.duration)}};
}

// Returns the ranking of a tournament, and the prizes if it is over. The automatic players' points grow
// evenly until the end.
Json SmallPartner::leaderBoard(int tournament) const {
    struct Ranked {
        std::string id, name;
        int points;
    };
    std::vector<Ranked> ranking;
    // 0 at the start of the tournament and 1 at its end. With a duration of 300,000 ms, tournament
    // 1 is at 450,000 / 300,000 - 1 = 0.5 when 450,000 ms have passed. The value is negative
    // before the start and above 1 after the end, hence the `clamp` below.
    auto progress = double(now - startedAt) / double(options.duration) - tournament;
    for (size_t i = 0; i < std::size(AutomaticPlayers); ++i) {
        constexpr size_t Best = 3; // points of the best automatic players at the end
        // Gives 0 to 3 points that depend only on the player and the tournament, so repeated
        // requests agree. In tournament 0, the first five players end with 0, 1, 2, 3 and 0.
        // Halfway, a final 3 shows as 1, because fractions are cut off.
        auto finalPoints = (i * 5 + size_t(tournament) * 3) % (Best + 1);
        ranking.push_back({"partner-" + std::to_string(i), AutomaticPlayers[i],
                           int(std::clamp(progress, 0.0, 1.0) * double(finalPoints))});
    }
    for (auto& [id, player] : players)
        if (auto in = player.points.find(tournament); in != player.points.end())
            ranking.push_back({id, player.name, in->second});
    // Among equal points the order of insertion remains: automatic players first, then the others
    // by id.
    std::ranges::stable_sort(ranking, std::greater(), &Ranked::points);

    auto board = Json::array(), winners = Json::array();
    for (auto& entry : ranking)
        board.push_back({{"user_id", entry.id}, {"username", entry.name}, {"score", entry.points}});
    bool isOver = tournament < currentTournament();
    double share = 0; // percentage of the players up to this class
    size_t rank = 0;
    for (auto& [percent, multiple] : PrizeClasses) {
        share += percent;
        // With 12 players, the shares add up to 1, 11, 31 and 40 percent, which round up to 1, 2,
        // 4 and 5 ranks. For a fee of 100, the prizes are therefore 600, 400, 150, 150 and 100.
        // `rank` carries on from class to class, so nobody wins twice.
        double ranksInPrizes = std::ceil(double(ranking.size()) * share / 100);
        for (; rank < ranking.size() && double(rank) < ranksInPrizes; ++rank)
            if (isOver)
                winners.push_back({{"user_id", ranking[rank].id},
                                   {"score", ranking[rank].points},
                                   {"reward", multiple * options.fee}});
    }
    return {{"price_pool", options.fee * int(ranking.size())}, {"leaderboard", board}, {"winners", winners}};
}

// Pays the prizes of all tournaments that have ended since the last call.
void SmallPartner::payWinners() {
    // The counter moves past each tournament once, so no prize is paid twice. After a long pause
    // between requests, this catches up on all tournaments in between. Paying late doesn't change
    // the ranking, because the progress stops at 1.
    for (; paidTournaments < currentTournament(); ++paidTournaments) {
        bool hasPlayers = std::ranges::any_of(
            players, [&](auto& one) { return one.second.points.contains(paidTournaments); });
        if (!hasPlayers) continue;
        auto board = leaderBoard(paidTournaments);
        // The winners include automatic players. Those without an entry in `players` are passed
        // over.
        for (auto& winner : board["winners"])
            if (auto player = players.find(winner["user_id"]); player != players.end()) {
                player->second.balance += double(winner["reward"]);
                player->second.history.insert(player->second.history.begin(),
                                              historyOf("Prize", describe(paidTournaments)["title"], now,
                                                        options.fee, winner["reward"]));
            }
    }
}
