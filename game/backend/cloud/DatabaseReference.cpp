#include "backend/cloud/DatabaseReference.h"

#include "backend/cloud/TryWrite.h"
#include "platform/Json.h"
#include "wire/Protocol.h"

namespace {

const Snapshot NoPath = Snapshot::failure("no such path");

struct Transaction {
    static constexpr int MostTries = 25;

    Ref<Session> session;
    Path place;
    Ref<Object> owner;
    std::function<bool(Json&)> edit;
    std::function<void(bool, const Snapshot&)> done;
    int tries = 0;

    void tryOn(const Snapshot& present) {
        if (!present.ok()) return done(false, present);
        if (!session || ++tries > MostTries)
            return done(false, Snapshot::failure("too many conflicting writes"));
        Json value = present.value();
        if (!edit(value)) return done(false, present);
        tryWrite(*session, place, present.value(), value, owner.get(),
                 [next = *this](bool written, const Snapshot& now) mutable {
                     written || !now.ok() ? next.done(written, now) : next.tryOn(now);
                 });
    }
};

} // namespace

void tryWrite(Session& session, const Path& place, const Json& expected, const Json& value, Object* owner,
              std::function<void(bool, const Snapshot&)> done) {
    auto take = [done](const Snapshot& answer) {
        if (!answer.ok()) return done(false, answer);
        done(answer.value().value("done", false), Snapshot(answer.value().value("value", Json())));
    };
    session.request({{"op", "try"}, {"at", place.text()}, {"expected", expected}, {"value", value}},
                    Session::Kind::Deed, Reply<Snapshot>(owner, take));
}

DatabaseReference DatabaseReference::operator/(std::string_view key) const {
    auto child = *this;
    child.place = place / key;
    return child;
}

Json DatabaseReference::serverTime() { return {{Protocol::ServerValue, "now"}}; }

void DatabaseReference::get(Reply<Snapshot> done) const {
    if (!session || !place.isValid()) return done(NoPath);
    session->request({{"op", "get"}, {"at", place.text()}}, Session::Kind::Read, done);
}

Listening DatabaseReference::listen(Object* owner, Session::Take take) const {
    return session ? session->listen(place, owner, std::move(take)) : Listening();
}

void DatabaseReference::write(Json&& message, Reply<bool> kept) const {
    if (!session || !place.isValid()) return kept(false);
    session->request(std::move(message), Session::Kind::Write, [kept](auto& answer) { kept(answer.ok()); });
}

void DatabaseReference::set(const Json& value, Reply<bool> kept) const {
    Json message = {{"op", "write"}};
    message["values"][place.text()] = value;
    write(std::move(message), kept);
}

void DatabaseReference::update(const Json& children, Reply<bool> kept) const {
    Json message = {{"op", "write"}, {"values", Json::object()}};
    for (auto& [key, value] : children.items()) {
        auto child = Path::parse(place.text() + "/" + key);
        if (!child.isValid()) return kept(false);
        message["values"][child.text()] = value;
    }
    write(std::move(message), kept);
}

void DatabaseReference::remove(Reply<bool> kept) const { set(nullptr, kept); }

void DatabaseReference::setLive(const Json& value) const {
    if (session && place.isValid())
        session->sendLive({{"op", "live"}, {"at", place.text()}, {"value", value}});
}

void DatabaseReference::transaction(Object* owner, std::function<bool(Json&)> edit,
                                    std::function<void(bool, const Snapshot&)> done) const {
    Transaction first{session, place, owner, std::move(edit), std::move(done)};
    get({owner, [first](Snapshot present) mutable { first.tryOn(present); }});
}

void DatabaseReference::setWhenGone(const Json& value, Reply<bool> kept) const {
    write({{"op", "gone"}, {"at", place.text()}, {"value", value}}, kept);
}

void DatabaseReference::cancelWhenGone(Reply<bool> kept) const {
    write({{"op", "gone"}, {"at", place.text()}}, kept);
}
