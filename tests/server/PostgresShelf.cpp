#include "server/PostgresShelf.h"

#include "server/storage/PostgresStorage.h"

#include <map>
#include <typeinfo>
#include <unistd.h>

namespace {

/// Key of a record that never exists.
constexpr const char* Nowhere = "none";

/// A database schema, and the storage of each server that uses it.
struct Users {
    std::string schema;
    std::map<int, PostgresShelf*> byNumber;
};

Users& usersOf(const std::shared_ptr<MemoryStorage::Database>& database) {
    static std::map<std::weak_ptr<MemoryStorage::Database>, Users, std::owner_less<>> all;
    auto& users = all[database];
    if (users.schema.empty())
        users.schema = "t" + std::to_string(getpid()) + "_" + std::to_string(all.size());
    return users;
}

} // namespace

const char* PostgresShelf::address() { return std::getenv("CARROM_TEST_POSTGRES"); }

bool PostgresShelf::isWantedFor(const Storage& storage) {
    return address() && typeid(storage) == typeid(MemoryStorage);
}

PostgresShelf::PostgresShelf(std::shared_ptr<MemoryStorage::Database> copy, int number)
    : database(std::move(copy)) {
    auto& users = usersOf(database);
    auto& current = users.byNumber[number];
    if (current) current->inner.reset(); // the test ends the old server right after this
    current = this;
    inner = std::make_unique<PostgresStorage>(
        PostgresStorage::Options{.address = address(), .number = number, .schema = users.schema});
    if (auto why = inner->refusal(); !why.empty()) throw std::runtime_error(why);
}

PostgresShelf::~PostgresShelf() {
    std::erase_if(usersOf(database).byNumber, [this](auto& user) { return user.second == this; });
}

void PostgresShelf::load(const std::string& key) {
    if (inner) inner->load(key);
}

void PostgresShelf::commit(Commit commit) {
    underWay = commit;
    if (inner) inner->commit(std::move(commit));
}

void PostgresShelf::findOverdue(int64_t upTo) {
    if (inner) inner->findOverdue(upTo);
}

void PostgresShelf::awaitAllResults() {
    if (!inner) return;
    // `awaitAllResults` waits for the answer to this request. The notifications of other servers arrive
    // before it.
    if (usersOf(database).byNumber.size() > 1) inner->load(Nowhere);
    inner->awaitAllResults();
}

std::optional<Storage::Results> PostgresShelf::takeResults() {
    auto results = inner ? inner->takeResults() : std::nullopt;
    if (!results) return {};
    std::erase_if(results->loaded, [](auto& row) { return row.key == Nowhere; });
    bool hasResults = results->opened || results->committed || results->hasMissedChanges ||
                      !results->loaded.empty() || !results->deadlines.empty() || !results->changed.empty() ||
                      !results->problems.empty();
    if (!hasResults) return {};
    if (results->committed != true) return results;
    for (auto& [row, before] : underWay.writes)
        if (row.text.empty())
            database->rows.erase(row.key);
        else
            database->rows[row.key] = row;
    for (auto& [log, line] : underWay.logLines) database->logs[log].push_back(line);
    database->serverTime = underWay.serverTime;
    return results;
}
