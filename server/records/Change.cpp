#include "server/records/Change.h"

#include "server/records/Records.h"

#include <algorithm>

bool Change::isShared() const { return records.isShared(); }

Change::Draft* Change::draftOf(const Path& record) {
    for (auto& draft : drafts)
        if (draft.record == record) return &draft;
    return nullptr;
}

Change::Draft& Change::edit(const Path& place) {
    auto key = Tree::recordOf(place);
    if (auto* draft = draftOf(key)) return *draft;
    auto& record = records.get(key.text(), isAgain);
    latest = std::max(latest, record.batch);
    return drafts.emplace_back(Draft{std::move(key), record.value, record.due});
}

const Json& Change::get(const Path& place) {
    auto key = Tree::recordOf(place);
    if (auto* draft = draftOf(key)) return Tree::at(draft->value, place, key.size());
    auto& record = records.get(key.text(), isAgain);
    latest = std::max(latest, record.batch);
    return Tree::at(record.value, place, key.size());
}

void Change::prefetch(const Path& place) { records.prefetch(Tree::recordOf(place).text()); }

void Change::set(const Path& place, Json value) {
    Tree::tidy(value, place.size(), now);
    auto& draft = edit(place);
    Tree::put(draft.value, place, draft.record.size(), std::move(value));
}

void Change::requireUnchanged(const Path& place) {
    if (isShared()) edit(place).isHeld = true;
}

bool Change::takeFromRateLimit(const std::string& what) {
    constexpr int64_t Each = 1000, AtOnce = 10; // milliseconds for each; how many at once
    Path place{"system", "pace", what};
    int64_t next = std::max(read<int64_t>(place), now - AtOnce * Each) + Each;
    if (next > now) return false;
    set(place, next);
    return true;
}

int64_t Change::add(const Path& place, int64_t amount) {
    auto& before = get(place);
    int64_t count = 0;
    if (__builtin_add_overflow(readOrRefuse<int64_t>(before), amount, &count))
        throw Refusal("a count is too large");
    set(place, before.is_string() ? Json(std::to_string(count)) : Json(count));
    return count;
}

std::string Change::freeKey(const Path& parent, size_t length) {
    constexpr std::string_view alphabet = "ABCDEFGHJKLMNPQRSTUVWXYZabcdefghijkmnopqrstuvwxyz23456789";
    std::string key(length, ' ');
    do {
        for (char& c : key) c = alphabet[size_t(random.range(0, int(alphabet.size())))];
    } while (!get(parent / key).is_null());
    return key;
}

void Change::setDue(const Path& place, int64_t moment) { edit(place).due = moment; }

int64_t Change::due(const Path& place) {
    auto key = Tree::recordOf(place);
    auto* draft = draftOf(key);
    return draft ? draft->due : records.get(key.text(), isAgain).due;
}

void Change::appendToLog(std::string log, const Json& line) {
    logLines.push_back({std::move(log), jsonText(line)});
}

bool Change::attempt(const std::function<void()>& part) {
    auto before = std::pair(drafts, logLines);
    try {
        part();
        return true;
    } catch (const Refusal&) {
        std::tie(drafts, logLines) = std::move(before);
        return false;
    }
}

void Change::apply() {
    for (auto& [place, value, due, isHeld] : drafts) {
        records.replace(place.text(), std::move(value), due);
        auto& record = records.get(place.text());
        if (isHeld) records.touch(place.text(), record);
        latest = std::max(latest, record.batch);
    }
    for (auto& line : logLines) records.appendToLog(std::move(line));
    discard();
}

void Change::discard() {
    drafts.clear();
    logLines.clear();
}
