#include "backend/cloud/DatabaseReference.h"

#include "backend/cloud/TryWrite.h"
#include "platform/Json.h"
#include "wire/Protocol.h"

namespace {

const Snapshot InvalidPath = Snapshot::failure("no such path");

/// Changes a stored value that other clients may change at the same time.
struct Transaction {
    static constexpr int MaxTries = 25;

    Ref<Session> session;
    Path path;
    Ref<Object> owner;
    std::function<bool(Json&)> edit;
    std::function<void(bool, const Snapshot&)> done;
    int tries = 0;

    /// Edits the value `current`, and writes the result only if the stored value is still the same.
    /// Otherwise, tries again with the newer value.
    void attempt(const Snapshot& current) {
        if (!current.ok()) return done(false, current);
        if (!session || ++tries > MaxTries)
            return done(false, Snapshot::failure("too many conflicting writes"));
        Json value = current.value();
        bool shouldWrite = edit(value);
        if (!shouldWrite) return done(false, current);
        tryWrite(*session, path, current.value(), value, owner.get(),
                 [transaction = *this](bool written, const Snapshot& latest) mutable {
                     bool isConflict = !written && latest.ok(); // another client has written first
                     if (isConflict)
                         transaction.attempt(latest);
                     else
                         transaction.done(written, latest);
                 });
    }
};

} // namespace

/// Writes `value` only if the stored value still equals `expected`. `done` gets whether it was written, and
/// the value that is stored now.
void tryWrite(Session& session, const Path& path, const Json& expected, const Json& value, Object* owner,
              std::function<void(bool, const Snapshot&)> done) {
    auto onReply = [done](const Snapshot& answer) {
        if (!answer.ok()) return done(false, answer);
        auto& result = answer.value();
        bool written = result.value("done", false);
        done(written, Snapshot(result.value("value", Json())));
    };
    session.request({{"op", "try"}, {"at", path.text()}, {"expected", expected}, {"value", value}},
                    Session::Kind::Action, Reply<Snapshot>(owner, onReply));
}

DatabaseReference DatabaseReference::operator/(std::string_view key) const {
    auto child = *this;
    child.nodePath = nodePath / key;
    return child;
}

Json DatabaseReference::serverTime() { return {{Protocol::ServerValue, "now"}}; }

void DatabaseReference::get(Reply<Snapshot> done) const {
    if (!session || !nodePath.isValid()) return done(InvalidPath);
    session->request({{"op", "get"}, {"at", nodePath.text()}}, Session::Kind::Read, done);
}

Subscription DatabaseReference::listen(Object* owner, Session::Callback onValue) const {
    return session ? session->listen(nodePath, owner, std::move(onValue)) : Subscription();
}

void DatabaseReference::write(Json&& message, Reply<bool> done) const {
    if (!session || !nodePath.isValid()) return done(false);
    session->request(std::move(message), Session::Kind::Write, [done](auto& answer) { done(answer.ok()); });
}

void DatabaseReference::set(const Json& value, Reply<bool> done) const {
    Json message = {{"op", "write"}};
    message["values"][nodePath.text()] = value;
    write(std::move(message), done);
}

void DatabaseReference::update(const Json& children, Reply<bool> done) const {
    Json message = {{"op", "write"}, {"values", Json::object()}};
    for (auto& [key, value] : children.items()) {
        auto child = Path::parse(nodePath.text() + "/" + key);
        if (!child.isValid()) return done(false);
        message["values"][child.text()] = value;
    }
    write(std::move(message), done);
}

void DatabaseReference::remove(Reply<bool> done) const { set(nullptr, done); }

void DatabaseReference::setLive(const Json& value) const {
    if (session && nodePath.isValid())
        session->sendLive({{"op", "live"}, {"at", nodePath.text()}, {"value", value}});
}

void DatabaseReference::transaction(Object* owner, std::function<bool(Json&)> edit,
                                    std::function<void(bool, const Snapshot&)> done) const {
    Transaction first{session, nodePath, owner, std::move(edit), std::move(done)};
    get({owner, [first](Snapshot present) mutable { first.attempt(present); }});
}

void DatabaseReference::setWhenGone(const Json& value, Reply<bool> done) const {
    write({{"op", "gone"}, {"at", nodePath.text()}, {"value", value}}, done);
}

void DatabaseReference::cancelWhenGone(Reply<bool> done) const {
    write({{"op", "gone"}, {"at", nodePath.text()}}, done);
}
