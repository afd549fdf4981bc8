#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <vector>

struct pg_conn;
struct pg_result;

/// A connection to a PostgreSQL database. Its functions throw a `std::runtime_error` if the connection is
/// lost.
class PostgresConnection {
public:
    class Answer {
    public:
        explicit Answer(pg_result* result) : result(result) {}

        explicit operator bool() const { return bool(result); }
        bool isGood() const;
        bool isSync() const;
        std::string problem() const;
        /// Returns the SQLSTATE code of the error, which has five characters.
        std::string state() const;

        int rows() const;
        bool isNull(int row, int column) const;
        std::string text(int row, int column) const;
        int64_t number(int row, int column) const;

    private:
        struct Clear {
            void operator()(pg_result* result) const;
        };
        std::unique_ptr<pg_result, Clear> result;
    };
    struct Notification {
        int process; ///< id of the database process that serves the sender
        std::string text;
    };

    /// `address` is a libpq connection string: "host=… dbname=…" or "postgresql://…". `name` appears in the
    /// database's list of connections.
    PostgresConnection(const std::string& address, const std::string& name);
    /// True if the address contains a password. Such an address must not be passed on the command line,
    /// because all users of the machine can read it there.
    static bool containsPassword(const std::string& address);

    /// Runs a statement and waits for its result, with a time limit. Throws if the statement fails.
    Answer run(const std::string& sql);
    void prepare(const char* name, const char* sql);

    // --- Functions that don't wait; `PostgresValue` makes their values

    /// From now on, statements are sent without waiting for earlier results. Call `sync` after each
    /// statement.
    void beginPipeline();
    void send(const char* name, const std::vector<std::string>& values);
    void sync();
    /// Reads the data that has arrived from the database.
    void read();
    /// True if the next result has arrived completely, so that `answer` doesn't wait.
    bool hasAnswer();
    Answer answer();
    std::optional<Notification> nextNotification();

    int file() const;
    /// Returns the name for log messages: "the database", with the address of its machine.
    std::string name() const;
    std::string silenceProblem() const {
        return name() + " keeps nothing: is that machine cut off, or has its standby gone?";
    }
    /// Returns the address and port in use, because the connection string may contain several.
    std::string endpoint() const;
    /// Returns the id of the database process that serves this connection.
    int process() const;

private:
    struct Close {
        void operator()(pg_conn* handle) const;
    };
    [[noreturn]] void throwError();
    Answer awaitAnswer();

    const std::unique_ptr<pg_conn, Close> handle;
};

/// Converts values to PostgreSQL's binary format.
namespace PostgresValue {

std::string number(int64_t value);
std::string numbers(size_t count, const std::function<int64_t(size_t)>& valueAt);
std::string texts(size_t count, const std::function<const std::string&(size_t)>& valueAt);

} // namespace PostgresValue
