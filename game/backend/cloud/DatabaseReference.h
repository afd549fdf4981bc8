#pragma once

#include "backend/cloud/Session.h"
#include "platform/Reply.h"

/// A path in one of the server's databases: `root / "Y" / uid / "m"`. Nothing is sent until a function is
/// called on it.
///
/// Each part must be one valid key. If a part is invalid, such as an empty id or one with a "/", all
/// operations fail.
class DatabaseReference {
public:
    DatabaseReference() = default;
    DatabaseReference(Session& session, Path nodePath) : session(&session), nodePath(std::move(nodePath)) {}

    DatabaseReference operator/(std::string_view key) const;
    const Path& path() const { return nodePath; }
    /// Returns a placeholder to use as a value, or inside one. The server replaces it with the time of the
    /// write, in Unix milliseconds.
    static Json serverTime();

    /// Reads the current value from the server. Fails if the game is offline.
    void get(Reply<Snapshot> done) const;
    /// Calls `onValue` with the current value, which may be empty, and then after each change. Changes by
    /// this app count, too.
    [[nodiscard]] Subscription listen(Object* owner, Session::Callback onValue) const;

    // Functions that write: `done` gets true if the server has committed the value. Offline, a write waits as
    // long as the app runs.

    void set(const Json& value, Reply<bool> done = {}) const;
    /// Writes these children together, and leaves the others unchanged. A key can be a relative path, such as
    /// "a/b".
    void update(const Json& children, Reply<bool> done = {}) const;
    void remove(Reply<bool> done = {}) const;
    /// Sends a short-lived value, such as the position of the striker while the player aims. The value isn't
    /// stored, and is dropped if there is no connection.
    void setLive(const Json& value) const;
    /// Changes the stored value with `edit`. If another client writes at the same time, `edit` is called
    /// again with the newer value. `edit` returns false to cancel.
    void transaction(Object* owner, std::function<bool(Json& value)> edit,
                     std::function<void(bool written, const Snapshot& value)> done) const;

    /// Sets the value that the server writes after the game was closed or has lost its connection for long.
    /// Only the player's presence supports this.
    void setWhenGone(const Json& value, Reply<bool> done = {}) const;
    void cancelWhenGone(Reply<bool> done = {}) const;

private:
    void write(Json&& message, Reply<bool> done) const;

    Ref<Session> session;
    Path nodePath;
};
