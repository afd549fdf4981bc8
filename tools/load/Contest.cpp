#include "load/Contest.h"

#include "board/BoardSheet.h"
#include "platform/Json.h"
#include "records/DbSchema.h"
#include "rules/ConstantsMp.h"
#include "rules/Seats.h"
#include "rules/TurnRecord.h"
#include "wire/Path.h"

using Node = DbSchema::Match;

namespace {

/// Indexes in `Match::sentAt`. A turn's messages are 30 aims, then the shot, then the board.
constexpr size_t ShotIndex = 30, Board = ShotIndex + 1;
constexpr double AimSeconds = 0.2, ShotSeconds = 4, TurnSeconds = ShotIndex * AimSeconds + ShotSeconds;

constexpr int Bet = 9; ///< the bet of a city that plays with nine tokens of each colour

Path matchPath(const std::string& match) { return {"default", Node::MATCH, match}; }

std::string listenTo(const Path& path) { return R"("op":"listen","at":")" + path.text() + '"'; }
std::string write(const Path& path, const Json& value) {
    return R"("op":"write","values":{")" + path.text() + "\":" + jsonText(value) + "}";
}

bool isFree(const TokensFinalPosition& board, Vec2 position) {
    return std::ranges::none_of(board.tokens, [&](auto& text) {
        auto token = TokenState::decode(text);
        return token && token->kind == TokenState::OnBoard &&
               distance(token->position, position) <= BoardSheet::StrikerRadius + BoardSheet::TokenRadius;
    });
}

} // namespace

Waits::Clock::duration Contest::toDuration(double seconds) const {
    return std::chrono::microseconds(int64_t(seconds * 1e6));
}

// Runs all players until `isDone` returns true. Meanwhile, sends the aims, shots and boards that are due.
void Contest::runUntil(const std::function<bool()>& isDone) {
    crowd.runUntil([&] {
        for (auto now = Clock::now(); !dueMessages.empty() && dueMessages.top().time <= now;) {
            auto due = dueMessages.top();
            dueMessages.pop();
            bool isTurnRunning = due.turn == due.match->board.turnNumber;
            if (isTurnRunning) send(due); // messages of an earlier turn are no longer needed
        }
        return isDone();
    });
}

// --- Joining a match

void Contest::joinMatches() {
    constexpr size_t MaxSeeking = 200;
    players.resize(crowd.size());
    crowd.onMessage = [this](size_t player, int64_t number, std::string_view message) {
        handleMessage(player, number, message);
    };
    // Limit how many players look for a match at the same time. `next` is the next player who begins to look.
    size_t next = 0;
    runUntil([&] {
        size_t playing = 2 * runningMatches;
        for (; next < std::min(players.size(), playing + MaxSeeking); ++next) {
            players[next].statusListener = crowd.sendRequest(next, listenTo({"lobby", "S", crowd.uid(next)}));
            // Look for a match of two players ("child"). "gm" is the variant, and "v" the version of the app.
            // 3 means that the player doesn't use voice chat.
            crowd.sendRequest(
                next, R"("op":"call","name":"MatchRequestFunctions-commandFunc4p","arguments":)" +
                          jsonText({{"child", 2}, {"gm", 0}, {"betKey", Bet}, {"v", 1}, {"voice", 3}}));
        }
        return playing == players.size();
    });
}

// Called when the server has found a match for the player. Joins this match.
void Contest::join(size_t index, const PlayerStatus& status) {
    auto node = matchPath(status.matchId);
    auto& player = players[index];
    player.match = &matches[status.matchId];
    player.match->id = status.matchId;
    player.match->server = int(status.shard);
    size_t seat = status.ownSeat == "j" ? 1 : 0; // the seats have the letters "i" and "j"
    player.match->players[seat] = index;
    player.stateListener = crowd.sendRequest(index, listenTo(node / Node::STATE));
    crowd.sendRequest(index, write(node / Node::JOIN, {{status.ownSeat, crowd.uid(index)}}));
    crowd.sendRequest(index, write({"presence", "P", crowd.uid(index)}, ConstantsMp::PRESENCE_IN_A_MATCH));
}

// Lets a player listen to the same records of the running match as the app.
void Contest::listen(size_t index) {
    auto& player = players[index];
    auto node = matchPath(player.match->id);
    player.boardListener = crowd.sendRequest(index, listenTo(node / Node::TOKENS));
    player.moveListener = crowd.sendRequest(index, listenTo(node / Node::NEW_MOVE));
    for (auto& path : {node / Node::PLAYERS, node / Node::CHAT, node / Node::GIFTS,
                       node / Node::PRIVATE_CHAT_RANDOM_MULTI_PLAYER, node / Node::OTHERS / Node::WINNERS})
        crowd.sendRequest(index, listenTo(path));
}

std::vector<Contest::CallTicket> Contest::callTickets(size_t calls) {
    // A player needs a ticket to join the voice call of their match. "gid" is the match, and "call" is empty
    // in matches of two. Request the tickets one by one, so that they arrive in the order of the matches.
    size_t wanted = 0;
    for (auto& [id, match] : matches) {
        if (wanted == 2 * calls) break;
        for (size_t index : match.players) {
            players[index].ticketRequest =
                crowd.sendRequest(index, R"("op":"call","name":"callTicket","arguments":)" +
                                             jsonText({{"gid", id}, {"call", ""}}));
            ++wanted;
            runUntil([&] { return tickets.size() == wanted; }); // `handleMessage` adds the ticket
        }
    }
    return std::exchange(tickets, {});
}

// --- Turns

Contest::Deliveries Contest::playFor(double seconds) {
    deliveries = {};
    runUntil([end = Clock::now() + std::chrono::duration<double>(seconds)] { return Clock::now() >= end; });
    return std::move(deliveries);
}

// Handles a message to a player. `number` is the number of the request that the message answers, or of the
// request with which the player began to listen to a record.
void Contest::handleMessage(size_t index, int64_t number, std::string_view message) {
    auto& player = players[index];
    if (number == player.moveListener) {
        // Aims and shots are the most frequent messages. To save time, read only the number "s" instead of
        // parsing the JSON. `send` writes the index of the message there.
        constexpr std::string_view Key = R"("s":)";
        auto at = message.find(Key);
        if (at != message.npos && index != player.match->shooter())
            recordArrival(*player.match, size_t(std::atoi(message.data() + at + Key.size())));
        return;
    }
    if (number != player.statusListener && number != player.stateListener && number != player.boardListener &&
        number != player.ticketRequest)
        return;
    auto value = Json::parse(message)["value"];
    if (number == player.ticketRequest) {
        tickets.push_back({value.value("t", ""), player.match->server});
    } else if (number == player.boardListener) {
        if (auto board = readRecord<TokensFinalPosition>(value); board && index != player.match->shooter())
            startTurn(*player.match, std::move(*board));
    } else if (number == player.stateListener) {
        if (value == int(Node::Running)) // both players have joined the match
            listen(index);
        else if (value != int(Node::Waiting))
            throw std::runtime_error("a match doesn't begin");
    } else if (auto status = readRecord<PlayerStatus>(value); status && status->hasMatch() && !player.match) {
        crowd.move(index, int(status->shard)); // to the server where the match is
        join(index, *status);
    }
}

// Called when a player has received the board of a new turn. Chooses a random shot, which `send` will send.
void Contest::startTurn(Match& match, TokensFinalPosition board) {
    if (board.turnNumber <= match.board.turnNumber) return;
    bool isFirst = match.board.turnNumber < 0;
    // The new turn begins with the board that the last shooter has sent. So that message has arrived.
    if (match.sentAt.size() > Board) recordArrival(match, Board);
    // All messages of the last turn that haven't arrived by now are lost.
    for (size_t message = 0; message < match.sentAt.size(); ++message)
        if (match.sentAt[message]) deliveriesOf(message).addLost();
    match.sentAt.clear();
    match.board = std::move(board);
    if (!match.board.hasShooter()) return; // the match is over

    runningMatches += isFirst;
    int seat = Seats::getPlayerId(match.board.shooter, /*fourSeats=*/false);
    auto& move = match.move = {
        .turnNumber = match.board.turnNumber, .shooter = match.board.shooter, .timeRanOut = "0"};
    int tries = 0;
    do {
        if (++tries > 100) return; // no room for the striker: let the player's time run out
        move.slider = float(random.between(-1, 1) * BoardSheet::SliderRange);
    } while (!isFree(match.board, BoardSheet::strikerPosition(seat, move.slider)));
    move.yaw = BoardSheet::seatYaw(seat) + float(random.between(-30, 30));
    move.thrust = BoardSheet::thrust(float(random.between(0.5, 1.5)));
    // Spread the first aims, so that not all matches begin in the same second.
    double delay = isFirst ? random.between(0, TurnSeconds) : AimSeconds;
    dueMessages.push({Clock::now() + toDuration(delay), &match, match.board.turnNumber});
}

// Sends the next message of a turn: first 30 aims, then the shot, and then the board after the shot.
void Contest::send(const DueMessage& due) {
    auto& match = *due.match;
    auto message = match.sentAt.size();
    match.sentAt.emplace_back(Clock::now());
    if (message == Board) {
        // Send the old board instead of simulating the shot. The server ignores the tokens in this message.
        constexpr const char *Action = "ac", *NextShooter = "nu";
        constexpr int ShotIsOver = 0;
        auto board = recordJson(match.board);
        board[Action] = ShotIsOver;
        board[NextShooter] = match.board.shooter;
        crowd.sendRequest(match.shooter(), write(matchPath(match.id) / Node::COMMAND_NODE, board));
        return;
    }
    // The server forwards the scale of the power circle unchanged. So use this field for the message's index,
    // by which the opponent recognises the message.
    match.move.powerScale = float(message);
    match.move.iF = message == ShotIndex; // true if the striker is released
    auto path = matchPath(match.id) / Node::NEW_MOVE;
    auto move = recordJson(match.move);
    if (message == ShotIndex)
        crowd.sendRequest(match.shooter(), write(path, move));
    else
        crowd.sendMessage(match.shooter(),
                          R"({"op":"live","at":")" + path.text() + "\",\"value\":" + jsonText(move) + "}");
    dueMessages.push(
        {due.time + toDuration(message == ShotIndex ? ShotSeconds : AimSeconds), &match, due.turn});
}

// Records how long a message has taken to the opponent. `message` is its index in `Match::sentAt`.
void Contest::recordArrival(Match& match, size_t message) {
    bool isAwaited = message < match.sentAt.size() && match.sentAt[message];
    if (!isAwaited) return;
    deliveriesOf(message).add(*match.sentAt[message]);
    match.sentAt[message].reset();
}

Waits& Contest::deliveriesOf(size_t message) {
    return message < ShotIndex    ? deliveries.aims
           : message == ShotIndex ? deliveries.shots
                                  : deliveries.boards;
}
