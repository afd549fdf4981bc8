#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <vector>

struct pg_conn;
struct pg_result;

/// One connection to a PostgreSQL database. Throws a `std::runtime_error` when it is lost.
class PostgresLine {
public:
    class Answer {
    public:
        explicit Answer(pg_result* result) : result(result) {}

        explicit operator bool() const { return bool(result); }
        bool isGood() const;
        bool isSync() const;
        std::string problem() const;
        /// What kind of problem it is, by the five letters that SQL has for it.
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
    struct Note {
        int process; ///< the other end's, of whoever sent it
        std::string text;
    };

    /// `address` as libpq wants it: "host=… dbname=…" or "postgresql://…". `name` is for whoever looks at the
    /// database's list of connections.
    PostgresLine(const std::string& address, const std::string& name);
    /// Whoever reads the address has the password, too.
    static bool tellsPassword(const std::string& address);

    /// Waits for the answer, but not for ever, and throws its problem.
    Answer run(const std::string& sql);
    void prepare(const char* name, const char* sql);

    // --- Without waiting; values are made by `PostgresValue`

    /// Statements are sent without the answers to those before, each followed by a `sync`.
    void beginPipeline();
    void send(const char* name, const std::vector<std::string>& values);
    void sync();
    /// Takes what has arrived.
    void read();
    /// What comes next is whole.
    bool hasAnswer();
    Answer answer();
    std::optional<Note> note();

    int file() const;
    /// For the log: the database, and the machine that it has been found on.
    std::string name() const;
    std::string keepsNothing() const {
        return name() + " keeps nothing: is that machine cut off, or has its standby gone?";
    }
    /// Which of several addresses it has found.
    std::string place() const;
    /// Of the database's process at the other end.
    int process() const;

private:
    struct Close {
        void operator()(pg_conn* handle) const;
    };
    [[noreturn]] void fail();
    Answer last();

    const std::unique_ptr<pg_conn, Close> handle;
};

/// Values in the form that the database has them in.
namespace PostgresValue {

std::string number(int64_t value);
std::string numbers(size_t count, const std::function<int64_t(size_t)>& at);
std::string texts(size_t count, const std::function<const std::string&(size_t)>& at);

} // namespace PostgresValue
