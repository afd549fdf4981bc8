#include "server/match/Talk.h"

#include "platform/CleanLine.h"
#include "records/TalkIndex.h"
#include "rules/Seats.h"
#include "server/account/Accounts.h"
#include "server/match/Search.h"
#include "server/records/Values.h"
#include "server/rewards/Tasks.h"

#include <regex>

namespace {

/// Returns the letter of the caller's seat, "i" to "l", or an empty text if they don't play in this match.
std::string writerOf(const WriteRequest& request) {
    int player = Match::playerIn(request.change, request.path, request.caller);
    return player < 0 ? "" : Match::keyOf(player);
}

bool matchesPattern(const Json& value, const char* pattern) {
    return isText(value, 32) && std::regex_match(value.get_ref<const std::string&>(), std::regex(pattern));
}

std::string_view lastPiece(const Path& path) { return path[path.size() - 1]; }

Path paidOf(const Caller& caller, Talk::Kind kind, std::string_view id) {
    return {"system", "paid", caller.uid, kind == Talk::Gift ? "gifts" : "emoji", id};
}

/// Returns false if the player sends messages too fast.
bool takeFromRateLimit(const WriteRequest& request) {
    return request.change.takeFromRateLimit("talk " + request.caller.uid);
}

/// Uses up one paid gift or emoji. Returns false if the player had none left.
bool usePaid(const WriteRequest& request, Talk::Kind kind, const std::string& id) {
    auto path = paidOf(request.caller, kind, id);
    int left = request.change.read<int>(path) - 1;
    request.change.set(path, left > 0 ? Json(left) : Json());
    return left >= 0;
}

} // namespace

void Talk::pay(Change& change, const Caller& caller, Kind kind, const std::string& id, int count,
               const char* balance, int64_t price) {
    auto path = paidOf(caller, kind, id);
    int unpaid = count - change.read<int>(path);
    if (unpaid <= 0) return;
    Accounts::pay(change, caller, balance, price * unpaid);
    change.add(path, unpaid);
}

bool Talk::acceptEmoji(const WriteRequest& request) {
    // "<index>-<count>-<seat letter>". The index stands for an emoji or a quick message. The count makes each
    // value differ from the one before, because clients are notified only of changed values.
    constexpr const char* Pattern = "\\d{1,3}-\\d+-[ijkl]";
    if (lastPiece(request.path) != writerOf(request) || !matchesPattern(request.value, Pattern)) return false;
    int index = std::stoi(request.value.get<std::string>()); // reads the text up to the first "-"
    bool isPaid = index >= TalkIndex::FirstPaid;
    auto paidId = "c" + std::to_string(index - TalkIndex::FirstPaid + 1);
    bool isAllowed = isPaid ? usePaid(request, Emoji, paidId) : takeFromRateLimit(request);
    if (!isAllowed) return false;
    // Tasks number the emojis without the quick messages, which are between the free and the paid emojis.
    int emoji = isPaid ? index - TalkIndex::QuickMessages : index;
    Tasks::countTalk(request.change, request.caller.uid, request.path,
                     TalkIndex::isMessage(index) ? TaskEntity::Chat : TaskEntity::Emoji, emoji);
    return true;
}

bool Talk::acceptGift(const WriteRequest& request) {
    constexpr const char* Pattern = "p[1-4]#[01]#c\\d+~?"; // "<receiver>#0#<gift>", such as "p2#0#c5"
    // The path ends with the sender's key, "p1" to "p4".
    bool isOwnSeat = lastPiece(request.path) == Seats::getPlayerKeyFromId(writerOf(request));
    if (!isOwnSeat || !matchesPattern(request.value, Pattern)) return false;
    auto text = request.value.get<std::string>();
    auto gift = text.substr(text.rfind('#') + 1);
    gift = gift.substr(0, gift.find('~')); // "~" only marks a repeated gift
    if (!usePaid(request, Gift, gift)) return false;
    int number = std::atoi(gift.c_str() + 1); // after the letter "c"
    Tasks::countTalk(request.change, request.caller.uid, request.path, TaskEntity::Gifts, number);
    return true;
}

bool Talk::acceptMessage(const WriteRequest& request) {
    constexpr int MostLines = 100;      // limit for each player
    constexpr size_t LongestLine = 200; // in bytes
    constexpr const char *SenderKey = "s", *TextKey = "m";
    auto writer = writerOf(request);
    // The key of a message is the time, followed by the letter of the sender's seat.
    if (writer.empty() || !lastPiece(request.path).ends_with(writer)) return false;
    bool hasOtherMembers = request.value.size() != 2;
    if (Tree::member(request.value, SenderKey) != writer ||
        !isText(Tree::member(request.value, TextKey), LongestLine) || hasOtherMembers)
        return false;
    auto text = cleanLine(request.value[TextKey].get<std::string>());
    request.change.set(request.path / TextKey, text);
    if (text.empty() || !takeFromRateLimit(request)) return false;
    auto& all = request.change.get(request.path.first(request.path.size() - 1));
    auto isOwn = [&](auto& line) { return line.first.ends_with(writer); };
    if (std::ranges::count_if(all.get_ref<const Json::object_t&>(), isOwn) > MostLines) return false;
    Tasks::countTalk(request.change, request.caller.uid, request.path, TaskEntity::Chat);
    return true;
}

void Talk::requestRematch(const WriteRequest& request) {
    if (lastPiece(request.path) != Seats::getPlayerKeyFromId(writerOf(request)) || request.value != 1)
        throw Refusal("a player can't ask for a rematch for another");
    request.change.set(request.path, 1);
    Search::requestRematch(request.change, request.caller.uid, request.path);
}

bool Talk::acceptTaskCounter(const WriteRequest& request) {
    // Kinds of counters, which are the second-to-last piece of the path.
    constexpr const char *PottedTokens = "T", *EmojiReceivers = "C", *GiftReceivers = "G";
    constexpr int MostTokens = 10'000;
    constexpr size_t MostItems = 100, LongestId = 4;
    if (lastPiece(request.path) != writerOf(request)) return false;
    auto kind = request.path[request.path.size() - 2];
    if (kind == PottedTokens) return isWholeNumber(request.value, 0, MostTokens);
    if (kind != EmojiReceivers && kind != GiftReceivers) return false;

    // Each member is an emoji or gift, with the seat letters of the players who have received it.
    auto isReceiver = [](auto& seat, auto& mark) {
        return Seats::getPlayerId(seat, /*fourSeats=*/true) >= 0 && mark == 1;
    };
    auto isItem = [&](auto& id, auto& receivers) {
        return id.size() <= LongestId && hasOnly(receivers, isReceiver);
    };
    return request.value.size() <= MostItems && hasOnly(request.value, isItem);
}
