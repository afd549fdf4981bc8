#pragma once

#include "backend/cloud/Session.h"
#include "platform/App.h"
#include "platform/Record.h"
#include "platform/Signal.h"

/// What the server leaves for a player until his game has taken it.
struct EventData {
    struct PiggyBankEventData {
        int c = 0;     ///< coins that went into the piggy bank
        std::string i; ///< the match they came from, "<shard>/<match>"

        template <class Me> static inline const Field<Me> fields[] = {{"c", &Me::c}, {"i", &Me::i}};
    };
    std::optional<PiggyBankEventData> p;
    /// Paid though he hadn't collected it: the chests of his tasks, and gems of a league.
    struct Arrived {
        int64_t coins = 0, gems = 0, bumperSpins = 0;

        template <class Me>
        static inline const Field<Me> fields[] = {
            {"c", &Me::coins}, {"g", &Me::gems}, {"b", &Me::bumperSpins}};
    };
    std::optional<Arrived> r;

    template <class Me> static inline const Field<Me> fields[] = {{"p", &Me::p}, {"r", &Me::r}};
};

/// Tells other features what the server has left.
class ServerEvents : public Object {
public:
    ServerEvents() { provide<ServerEvents>(*this); }

    void AddEventListener();
    void ClearEventData(const std::string& child);
    Event<const EventData&> EventCallback;

private:
    void started() override;
    Listening _eventRef;
};

/// Those of the running game.
inline ServerEvents& serverEvents() { return *find<ServerEvents>(); }
