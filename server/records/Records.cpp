#include "server/records/Records.h"

namespace {

/// If another server hasn't handled a deadline after `OthersGrace` milliseconds, this server handles it. It
/// looks for such deadlines every `LookEvery` milliseconds.
constexpr int64_t OthersGrace = 5000, LookEvery = 2000;

} // namespace

Records::Record& Records::get(const std::string& key, bool anew) {
    auto [it, isNew] = records.try_emplace(key);
    auto& record = it->second;
    record.used = round;
    if (isNew && Tree::isTransient(key))
        record.state = Record::There;
    else if (isNew)
        storage->load(key);
    if (isNew) record.loss = losses;
    if (anew && record.loss != losses) loadAnew(key, record);
    hasMissed |= record.state == Record::Loading;
    if (record.state == Record::Loading) throw NotLoaded();
    if (record.state == Record::Failed) throw Unreadable();
    return record;
}

void Records::prefetch(const std::string& key) {
    if (records.try_emplace(key).second) storage->load(key);
}

void Records::refresh(const std::string& key) {
    if (auto it = records.find(key); isShared() && it != records.end()) loadAnew(key, it->second);
}

void Records::touch(const std::string& key, Record& record) {
    if (Tree::isTransient(key)) return;
    if (std::exchange(record.batch, filling) != filling) changed.push_back(key);
}

void Records::replace(const std::string& key, Json value, int64_t due) {
    auto& record = get(key);
    if (value.is_null()) due = 0;
    if (record.value == value && record.due == due) return;
    std::swap(record.value, value);
    if (std::exchange(record.due, due) != due) setDue(key, due);
    touch(key, record);
    onChanged(key, &value, record);
}

void Records::appendToLog(Storage::Commit::LogLine line) { logLines.push_back(std::move(line)); }

// --- The storage

void Records::commit(int64_t now) {
    if (isCommitting || (changed.empty() && logLines.empty())) return;
    Storage::Commit commit{.logLines = std::exchange(logLines, {}), .moment = now};
    for (auto& key : changed) {
        auto& record = records.at(key);
        // Versions start at the current time instead of 1. So a record that is deleted and created again
        // can't reuse an old version.
        int64_t version = record.value.is_null() ? 0 : std::max(record.version + 1, now);
        commit.writes.push_back({{key, version ? jsonText(record.value) : "", version, record.due},
                                 std::exchange(record.version, version)});
    }
    onItsWay = std::exchange(changed, {});
    ++filling;
    isCommitting = true;
    storage->commit(std::move(commit));
}

void Records::lookAfterOthers(int64_t now) {
    if (isShared() && now - looked >= LookEvery) storage->findOverdue((looked = now) - OthersGrace);
}

void Records::awaitMissed(std::chrono::microseconds atMost) {
    if (std::exchange(hasMissed, false) && atMost.count()) storage->awaitNews(atMost);
}

bool Records::processStorageNews() {
    auto news = storage->news();
    if (!news) return false;
    for (auto& problem : news->problems) onProblem(problem);
    if (news->opened) {
        opened = true;
        for (auto& row : news->opened->deadlines) setDue(row.key, row.due);
        onOpened(*news->opened);
    }
    for (auto& row : news->loaded) take(std::move(row));
    for (auto& row : news->deadlines) {
        if (auto it = records.find(row.key); it != records.end() && it->second.version != row.version)
            loadAnew(row.key, it->second);
        setDue(row.key, row.due);
    }
    for (auto& key : news->unreadable)
        if (auto it = records.find(key); it != records.end() && it->second.state == Record::Loading)
            it->second.state = Record::Failed;
    if (news->committed) {
        isCommitting = false;
        writeError = !*news->committed && !news->conflicted;
        if (*news->committed)
            committed = filling - 1;
        else
            undo(news->conflicted);
    }
    if (news->hasMissed)
        for (auto& [key, record] : records) loadAnew(key, record);
    for (auto& key : news->changed)
        if (auto it = records.find(key); it != records.end()) loadAnew(key, it->second);
    return true;
}

void Records::loadAnew(const std::string& key, Record& record) {
    // Doesn't load a record with uncommitted changes, because loading would overwrite them. If their commit
    // fails, `undo` loads the record.
    if (record.state == Record::Failed || !isCommitted(record.batch) || Tree::isTransient(key)) return;
    record.state = Record::Loading;
    record.loss = losses;
    storage->load(key);
}

void Records::take(Storage::Row row) {
    auto it = records.find(row.key);
    if (it == records.end()) return;
    auto& record = it->second;
    if (!isCommitted(record.batch)) return; // has uncommitted changes, as in `loadAnew`
    setDue(row.key, row.due && row.isOthers ? row.due + OthersGrace : row.due);
    if (record.version && record.version == row.version && !record.isUndone) {
        record.state = Record::There;
        return;
    }
    auto value = row.text.empty() ? Json() : Json::parse(row.text, nullptr, false);
    if (value.is_discarded()) {
        record.state = Record::Failed;
        return onProblem("the record " + row.key + " can't be read");
    }
    record.state = Record::There;
    record.version = row.version;
    record.due = row.due;
    std::swap(record.value, value);
    onChanged(row.key, std::exchange(record.isUndone, false) ? nullptr : &value, record);
}

void Records::undo(bool conflicted) {
    onRolledBack(conflicted);
    ++losses;
    for (auto* keys : {&onItsWay, &changed})
        for (auto& key : *keys)
            if (auto& record = records.at(key); !isCommitted(record.batch)) {
                record.state = Record::Loading;
                record.batch = 0;
                record.isUndone = true;
                record.loss = losses;
                storage->load(key);
            }
    changed.clear();
    logLines.clear();
    committed = filling++;
}

// --- Deadlines and eviction

void Records::setDue(const std::string& key, int64_t due) {
    if (auto before = dues.extract(key)) deadlines.erase({before.mapped(), key});
    if (!due) return;
    dues.emplace(key, due);
    deadlines.emplace(due, key);
}

std::vector<std::string> Records::dueBy(int64_t moment) const {
    std::vector<std::string> keys;
    for (auto it = deadlines.begin(); it != deadlines.end() && it->first <= moment; ++it)
        keys.push_back(it->second);
    return keys;
}

void Records::tidyUp(double part, const std::function<bool(const std::string&)>& wanted) {
    for (bucketsDue += part * double(records.bucket_count()); bucketsDue >= 1; --bucketsDue) {
        if (++bucket >= records.bucket_count()) {
            bucket = 0;
            ++round;
        }
        for (auto next = records.begin(bucket); next != records.end(bucket);) {
            auto& [key, record] = *next++;
            bool isOld =
                record.state == Record::There && record.used + 1 < round && isCommitted(record.batch);
            bool hasFailed = record.state == Record::Failed;
            if ((hasFailed || isOld) && !wanted(key)) {
                records.erase(records.find(key));
            } else if (hasFailed) { // has listeners, which don't request it again
                record.state = Record::Loading;
                storage->load(key);
            }
        }
    }
}
