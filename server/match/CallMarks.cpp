#include "server/match/CallMarks.h"

#include "platform/Numbers.h"
#include "server/match/Calls.h"
#include "server/match/Match.h"
#include "server/numbers/ConfiguredData.h"
#include "server/numbers/ServerData.h"
#include "server/records/Values.h"

namespace {

constexpr int MostCalls = 50;
constexpr int Ready = 4;

/// Keys in a group of voice calls: the number of calls, and the calls themselves.
constexpr const char *CountKey = "a", *CallsKey = "r";
// Position of some pieces in the path of an answer, "default/A/<match>/O/U/vc/<group>/r/<call>/<seat>".
constexpr size_t GroupLength = 7, CallPiece = 8;

/// The author of a value about a voice call. Their seat letter is empty if they don't play in this match.
struct Writer {
    explicit Writer(const WriteRequest& request)
        : player(Match::playerIn(request.change, request.path, request.caller)),
          isMatchOfFour(!request.change.get(request.path.first(3) / Match::Node::USER[3]).is_null()) {}

    const int player;
    const bool isMatchOfFour;
    std::string key() const { return player < 0 ? "" : Match::keyOf(player); }
    /// Returns the letter of the player's side in a match of four players, otherwise an empty text.
    std::string side() const { return sideOf(player, isMatchOfFour); }
    /// Returns the seat letter of the player with whom the writer can talk.
    std::string partner() const {
        int opponent = 1 - player, teammate = (player + 2) % 4;
        return Match::keyOf(isMatchOfFour ? teammate : opponent);
    }
};

std::string_view pieceAtEnd(const Path& path) { return path[path.size() - 1]; }

/// Returns the number of a voice call from its key, such as "r3". Returns 0 if the key is invalid.
int callNumber(std::string_view key) {
    return key.starts_with('r') ? numberOf<int>(key.substr(1)).value_or(0) : 0;
}

/// Returns the path of the group of voice calls that the request changes: "v" between opponents, "vA" or "vB"
/// between partners. Returns an invalid path if the player isn't in that group.
Path ownCalls(const WriteRequest& request, const Writer& writer) {
    auto calls = request.path.first(GroupLength);
    bool isOwn = writer.player >= 0 && pieceAtEnd(calls) == "v" + writer.side();
    return isOwn ? calls : Path();
}

} // namespace

bool CallMarks::canAnswer(const WriteRequest& request) {
    Writer writer(request);
    auto calls = ownCalls(request, writer);
    bool isOwnAnswer = pieceAtEnd(request.path) == writer.key();
    if (!calls.isValid() || !isOwnAnswer || !isWholeNumber(request.value, 1, 2)) return false;
    int number = callNumber(request.path[CallPiece]);
    return number > 0 && number <= request.change.read<int>(calls / CountKey);
}

bool CallMarks::canStartCall(const WriteRequest& request) {
    Writer writer(request);
    auto calls = ownCalls(request, writer);
    bool hasOnlyOwnAnswer = request.value == Json{{writer.key(), 1}};
    if (!calls.isValid() || !hasOnlyOwnAnswer) return false;
    // The client writes the new number of calls in the same request, so `change` already has it.
    return callNumber(pieceAtEnd(request.path)) == request.change.read<int>(calls / CountKey);
}

bool CallMarks::canSetCallCount(const WriteRequest& request) {
    auto calls = ownCalls(request, Writer(request));
    if (!calls.isValid() || !isWholeNumber(request.value, 1, MostCalls)) return false;
    auto& all = Tree::member(request.change.get(calls), CallsKey);
    auto count = request.value.get<size_t>();
    auto lastCall = "r" + std::to_string(count);
    return all.size() == count && all.contains(lastCall);
}

void CallMarks::ring(const WriteRequest& request) {
    auto& change = request.change;
    Writer writer(request);
    if (writer.player < 0 || pieceAtEnd(request.path) != writer.partner())
        throw Refusal("a player can only ring for their partner");
    int rungBefore = change.read<int>(request.path);
    int mostRings = change.data.configured->voice_call.vc_rc;
    // The client counts the rings, and writes the new count.
    if (!isWholeNumber(request.value, rungBefore + 1, mostRings)) throw Refusal("invalid number of rings");
    change.set(request.path, request.value);
}

bool CallMarks::canSetStatus(const WriteRequest& request) {
    Writer writer(request);
    if (writer.player < 0) return false;
    auto key = pieceAtEnd(request.path);
    bool isOwnDevice = key == "v" + std::to_string(writer.player + 1);
    if (isOwnDevice) return request.value == Ready; // the device is ready for a voice call
    // "tA" and "tB" are 1 while the two partners of this side talk.
    bool isOwnSide = writer.isMatchOfFour && key == "t" + writer.side();
    return isOwnSide && isWholeNumber(request.value, 0, 1);
}
