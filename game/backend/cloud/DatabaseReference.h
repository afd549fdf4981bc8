#pragma once

#include "backend/cloud/Session.h"
#include "platform/Reply.h"

/// A place in one of the server's databases: `root / "Y" / uid / "m"`. It costs nothing until it is used.
///
/// Each step is one key. With a step that is none, such as an empty id or one with a "/", all operations
/// fail.
class DatabaseReference {
public:
    DatabaseReference() = default;
    DatabaseReference(Session& session, Path place) : session(&session), place(std::move(place)) {}

    DatabaseReference operator/(std::string_view key) const;
    const Path& path() const { return place; }
    /// As a value, or inside one: the server's time of the write, in Unix milliseconds.
    static Json serverTime();

    /// The value as the server has it now. Fails offline.
    void get(Reply<Snapshot> done) const;
    /// The present value, also when there is none, and then each change; own writes too.
    [[nodiscard]] Listening listen(Object* owner, Session::Take take) const;

    // Writes answer whether they are kept. Offline they wait, for as long as the game runs.

    void set(const Json& value, Reply<bool> kept = {}) const;
    /// Sets these children together, and leaves the others. A key like "a/b" leads deeper.
    void update(const Json& children, Reply<bool> kept = {}) const;
    void remove(Reply<bool> kept = {}) const;
    /// For what changes many times a second, like an aim: it goes at once or not at all, nobody answers, and
    /// it doesn't come back to this game's own listeners. Only places that the server keeps in memory take
    /// it.
    void setLive(const Json& value) const;
    /// Has `edit` change the value, again with the newer one when somebody else came first. It says false to
    /// leave it. Answers whether it was written, and the value that there is.
    void transaction(Object* owner, std::function<bool(Json& value)> edit,
                     std::function<void(bool written, const Snapshot& value)> done) const;

    /// Written by the server when this game's session ends; the own presence alone may be. A short cut is no
    /// end.
    void setWhenGone(const Json& value, Reply<bool> kept = {}) const;
    void cancelWhenGone(Reply<bool> kept = {}) const;

private:
    void write(Json&& message, Reply<bool> kept) const;

    Ref<Session> session;
    Path place;
};
