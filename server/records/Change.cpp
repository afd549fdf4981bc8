#include "server/records/Change.h"

#include "server/records/Records.h"

#include <algorithm>

bool Change::isShared() const { return records.isShared(); }

Change::Draft* Change::findDraft(const Path& record) {
    for (auto& draft : drafts)
        if (draft.record == record) return &draft;
    return nullptr;
}

Change::Draft& Change::edit(const Path& path) {
    auto key = Tree::recordOf(path);
    if (auto* draft = findDraft(key)) return *draft;
    auto& record = records.get(key.text(), isRepeated);
    latestBatch = std::max(latestBatch, record.batch);
    return drafts.emplace_back(Draft{std::move(key), record.value, record.deadline});
}

const Json& Change::get(const Path& path) {
    auto key = Tree::recordOf(path);
    if (auto* draft = findDraft(key)) return Tree::valueAt(draft->value, path, key.size());
    auto& record = records.get(key.text(), isRepeated);
    latestBatch = std::max(latestBatch, record.batch); // results of this value must wait for its commit
    return Tree::valueAt(record.value, path, key.size());
}

void Change::prefetch(const Path& path) { records.prefetch(Tree::recordOf(path).text()); }

void Change::set(const Path& path, Json value) {
    Tree::normalize(value, path.size(), now);
    auto& draft = edit(path);
    Tree::setValue(draft.value, path, draft.record.size(), std::move(value));
}

void Change::requireUnchanged(const Path& path) {
    if (isShared()) edit(path).mustBeUnchanged = true;
}

bool Change::takeFromRateLimit(const std::string& action) {
    constexpr int64_t Interval = 1000, BurstSize = 10; // milliseconds for each; how many at once
    Path path{"system", "pace", action};
    // Each action moves the stored time forward by one interval, but never beyond `now`. After a pause, the
    // time moves on from `burstStart` instead, so a whole burst is allowed again.
    int64_t burstStart = now - BurstSize * Interval;
    int64_t usedUntil = std::max(read<int64_t>(path), burstStart) + Interval;
    if (usedUntil > now) return false;
    set(path, usedUntil);
    return true;
}

int64_t Change::add(const Path& path, int64_t amount) {
    auto& oldValue = get(path);
    int64_t count = 0;
    if (__builtin_add_overflow(readOrRefuse<int64_t>(oldValue), amount, &count))
        throw Refusal("a count is too large");
    bool isStoredAsText = oldValue.is_string();
    set(path, isStoredAsText ? Json(std::to_string(count)) : Json(count));
    return count;
}

std::string Change::newKey(const Path& parent, size_t length) {
    // Leaves out letters and digits that look alike.
    constexpr std::string_view alphabet = "ABCDEFGHJKLMNPQRSTUVWXYZabcdefghijkmnopqrstuvwxyz23456789";
    std::string key(length, ' ');
    do {
        for (char& c : key) c = alphabet[size_t(random.range(0, int(alphabet.size())))];
    } while (!get(parent / key).is_null());
    return key;
}

void Change::setDeadline(const Path& path, int64_t deadline) { edit(path).deadline = deadline; }

int64_t Change::deadline(const Path& path) {
    auto key = Tree::recordOf(path);
    auto* draft = findDraft(key);
    return draft ? draft->deadline : records.get(key.text(), isRepeated).deadline;
}

void Change::appendToLog(std::string log, const Json& line) {
    logLines.push_back({std::move(log), jsonText(line)});
}

bool Change::attempt(const std::function<void()>& part, std::string* reason) {
    auto before = std::pair(drafts, logLines);
    try {
        part();
        return true;
    } catch (const Refusal& refusal) {
        if (reason) *reason = refusal.what();
        std::tie(drafts, logLines) = std::move(before);
        return false;
    }
}

void Change::apply() {
    for (auto& [path, value, deadline, mustBeUnchanged] : drafts) {
        records.replace(path.text(), std::move(value), deadline);
        auto& record = records.get(path.text());
        // Writes the record even without a change. The commit then fails if another server has changed it.
        if (mustBeUnchanged) records.addToCommit(path.text(), record);
        latestBatch = std::max(latestBatch, record.batch); // results must wait for the commit of this batch
    }
    for (auto& line : logLines) records.appendToLog(std::move(line));
    discard();
}

void Change::discard() {
    drafts.clear();
    logLines.clear();
}
