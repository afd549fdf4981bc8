#include "server/storage/PostgresConnection.h"

#include <libpq-fe.h>

#include <chrono>
#include <endian.h>
#include <poll.h>
#include <sstream>

using namespace std::chrono_literals;

namespace {

constexpr auto LongestSilence = 10s;

/// Joins the lines of a libpq message to one line. libpq writes a line for each address that it has tried and
/// for each detail. Indented lines are left out, because they only guess at the cause.
std::string joinLines(const char* text) {
    std::string joined;
    std::istringstream lines(text);
    for (std::string line; std::getline(lines, line);)
        if (!line.starts_with('\t')) joined += (joined.empty() ? "" : "; ") + line;
    return joined;
}

} // namespace

// --- Results

void PostgresConnection::Answer::Clear::operator()(PGresult* result) const { PQclear(result); }

bool PostgresConnection::Answer::isGood() const {
    auto status = PQresultStatus(result.get());
    return status == PGRES_COMMAND_OK || status == PGRES_TUPLES_OK;
}
bool PostgresConnection::Answer::isSync() const {
    return PQresultStatus(result.get()) == PGRES_PIPELINE_SYNC;
}

std::string PostgresConnection::Answer::problem() const {
    return joinLines(PQresultErrorMessage(result.get()));
}
std::string PostgresConnection::Answer::state() const {
    auto* state = PQresultErrorField(result.get(), PG_DIAG_SQLSTATE);
    return state ? state : "";
}

int PostgresConnection::Answer::rows() const { return PQntuples(result.get()); }
bool PostgresConnection::Answer::isNull(int row, int column) const {
    return PQgetisnull(result.get(), row, column);
}
std::string PostgresConnection::Answer::text(int row, int column) const {
    return {PQgetvalue(result.get(), row, column), size_t(PQgetlength(result.get(), row, column))};
}
int64_t PostgresConnection::Answer::number(int row, int column) const {
    return std::atoll(PQgetvalue(result.get(), row, column));
}

// --- The connection

void PostgresConnection::Close::operator()(PGconn* handle) const { PQfinish(handle); }

namespace {

PGconn* connect(const std::string& address, const std::string& name) {
    // Default options, which `address` can override because it comes last. Without the timeouts, the server
    // may not notice for hours that the database's machine has lost power.
    const std::pair<const char*, const char*> options[] = {{"client_encoding", "UTF8"},
                                                           {"connect_timeout", "2"},
                                                           {"keepalives_idle", "5"},
                                                           {"keepalives_interval", "2"},
                                                           {"keepalives_count", "3"},
                                                           {"tcp_user_timeout", "10000"},
                                                           {"target_session_attrs", "read-write"},
                                                           {"application_name", name.c_str()},
                                                           {"dbname", address.c_str()},
                                                           {nullptr, nullptr}};
    std::vector<const char*> names, values;
    for (auto [option, value] : options) {
        names.push_back(option);
        values.push_back(value);
    }
    constexpr int ExpandsAddress = 1; // "dbname" contains a whole connection string
    return PQconnectdbParams(names.data(), values.data(), ExpandsAddress);
}

} // namespace

PostgresConnection::PostgresConnection(const std::string& address, const std::string& name)
    : handle(connect(address, name)) {
    if (PQstatus(handle.get()) != CONNECTION_OK) // the message already names all tried addresses
        throw std::runtime_error("the database: " + joinLines(PQerrorMessage(handle.get())));
    // Ignores the database's notices, which libpq would print.
    PQsetNoticeProcessor(
        handle.get(), [](void*, const char*) {}, nullptr);
    // Leaves the context out of error messages, because it contains whole SQL statements.
    PQsetErrorContextVisibility(handle.get(), PQSHOW_CONTEXT_NEVER);
    // The same settings for the database's end, so that it notices if this server's machine is lost.
    run("SET tcp_keepalives_idle = 5; SET tcp_keepalives_interval = 2; SET tcp_keepalives_count = 3");
}

bool PostgresConnection::containsPassword(const std::string& address) {
    std::unique_ptr<PQconninfoOption, decltype(&PQconninfoFree)> options(
        PQconninfoParse(address.c_str(), nullptr), PQconninfoFree);
    for (auto* option = options.get(); option && option->keyword; ++option)
        if (option->keyword == std::string_view("password") && option->val) return true;
    return false;
}

void PostgresConnection::throwError() {
    throw std::runtime_error(name() + ": " + joinLines(PQerrorMessage(handle.get())));
}

PostgresConnection::Answer PostgresConnection::run(const std::string& sql) {
    if (!PQsendQuery(handle.get(), sql.c_str())) throwError();
    return awaitAnswer();
}

void PostgresConnection::prepare(const char* name, const char* sql) {
    if (!PQsendPrepare(handle.get(), name, sql, 0, nullptr)) throwError();
    awaitAnswer();
}

/// Waits for the answer to a statement. Throws if the statement fails, or if the database is silent for too
/// long.
PostgresConnection::Answer PostgresConnection::awaitAnswer() {
    Answer latest(nullptr);
    for (;;) {
        // Reads from the connection until it has a complete answer.
        for (pollfd socket{file(), POLLIN, 0}; !hasAnswer(); read())
            if (::poll(&socket, 1, int(LongestSilence / 1ms)) == 0)
                throw std::runtime_error(silenceProblem());
        Answer next(PQgetResult(handle.get()));
        if (!next) break; // null marks the end of a statement's results
        latest = std::move(next);
    }
    if (!latest.isGood()) throw std::runtime_error(name() + ": " + latest.problem());
    return latest;
}

void PostgresConnection::beginPipeline() { PQenterPipelineMode(handle.get()); }

void PostgresConnection::send(const char* name, const std::vector<std::string>& values) {
    std::vector<const char*> pointers;
    constexpr int BinaryFormat = 1;
    std::vector<int> sizes, formats(values.size(), BinaryFormat);
    for (auto& value : values) {
        pointers.push_back(value.data());
        sizes.push_back(int(value.size()));
    }
    if (!PQsendQueryPrepared(handle.get(), name, int(values.size()), pointers.data(), sizes.data(),
                             formats.data(), /*resultFormat: text*/ 0))
        throwError();
}

void PostgresConnection::sync() {
    if (!PQpipelineSync(handle.get())) throwError();
}

void PostgresConnection::read() {
    if (!PQconsumeInput(handle.get())) throwError();
}

bool PostgresConnection::hasAnswer() { return !PQisBusy(handle.get()); }

PostgresConnection::Answer PostgresConnection::answer() {
    Answer answer(PQgetResult(handle.get()));
    // True if the connection is about to end or has become useless, because the database shuts down, has
    // crashed or is now read-only.
    bool isUseless =
        answer && !answer.isGood() && (answer.state().starts_with("57P") || answer.state() == "25006");
    if (isUseless) throw std::runtime_error(name() + ": " + answer.problem());
    if (PQstatus(handle.get()) != CONNECTION_OK) throwError();
    return answer;
}

std::optional<PostgresConnection::Notification> PostgresConnection::nextNotification() {
    std::unique_ptr<PGnotify, decltype(&PQfreemem)> note(PQnotifies(handle.get()), PQfreemem);
    if (!note) return {};
    return Notification{note->be_pid, note->extra};
}

int PostgresConnection::file() const { return PQsocket(handle.get()); }
std::string PostgresConnection::name() const {
    std::string machine = PQhostaddr(handle.get()); // empty for a local socket
    return "the database" + (machine.empty() ? "" : " on " + machine);
}
std::string PostgresConnection::endpoint() const {
    return PQhostaddr(handle.get()) + std::string(" ") + PQport(handle.get());
}
int PostgresConnection::process() const { return PQbackendPID(handle.get()); }

// --- Values in PostgreSQL's binary format: big-endian numbers and one-dimensional arrays

namespace {

constexpr uint32_t TextType = 25, NumberType = 20; // PostgreSQL's ids of `text` and `int8`

void appendNumber(std::string& bytes, uint32_t value) {
    value = htobe32(value);
    bytes.append(reinterpret_cast<char*>(&value), sizeof value);
}

/// Returns the beginning of an array in PostgreSQL's binary format.
std::string arrayHeader(uint32_t type, size_t count) {
    std::string bytes;
    appendNumber(bytes, count ? 1 : 0); // number of dimensions
    appendNumber(bytes, 0);             // no element is null
    appendNumber(bytes, type);
    if (!count) return bytes;
    appendNumber(bytes, uint32_t(count));
    appendNumber(bytes, 1); // index of the first element
    return bytes;
}

} // namespace

std::string PostgresValue::number(int64_t value) {
    auto swapped = htobe64(uint64_t(value));
    return {reinterpret_cast<char*>(&swapped), sizeof swapped};
}

/// Returns an array of numbers in PostgreSQL's binary format.
std::string PostgresValue::numbers(size_t count, const std::function<int64_t(size_t)>& valueAt) {
    auto bytes = arrayHeader(NumberType, count);
    for (size_t i = 0; i < count; ++i) {
        appendNumber(bytes, sizeof(int64_t));
        bytes += number(valueAt(i));
    }
    return bytes;
}

/// Returns an array of texts in PostgreSQL's binary format.
std::string PostgresValue::texts(size_t count, const std::function<const std::string&(size_t)>& valueAt) {
    auto bytes = arrayHeader(TextType, count);
    for (size_t i = 0; i < count; ++i) {
        auto& text = valueAt(i);
        appendNumber(bytes, uint32_t(text.size()));
        bytes += text;
    }
    return bytes;
}
