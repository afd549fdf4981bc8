#pragma once

#include "backend/cloud/Session.h"
#include "platform/App.h"
#include "platform/Record.h"
#include "platform/Signal.h"

/// Events that the server stores for a player until the player's game has handled them.
struct EventData {
    struct PiggyBankEventData {
        int coins = 0;         ///< coins that were added to the piggy bank
        std::string matchPath; ///< the match that the coins come from, as "<shard>/<match>"

        template <class Me>
        static inline const Field<Me> fields[] = {{"c", &Me::coins}, {"i", &Me::matchPath}};
    };
    std::optional<PiggyBankEventData> piggyBank;
    /// Rewards that the server has paid although the player hadn't collected them, such as the gems of a
    /// league.
    struct PaidRewards {
        int64_t coins = 0, gems = 0, bumperSpins = 0;

        template <class Me>
        static inline const Field<Me> fields[] = {
            {"c", &Me::coins}, {"g", &Me::gems}, {"b", &Me::bumperSpins}};
    };
    std::optional<PaidRewards> paidRewards;

    template <class Me>
    static inline const Field<Me> fields[] = {{"p", &Me::piggyBank}, {"r", &Me::paidRewards}};
};

/// Notifies other features of the events that the server has stored for the player.
class ServerEvents : public Object {
public:
    ServerEvents() { provide<ServerEvents>(*this); }

    void AddEventListener();
    void ClearEventData(const std::string& child);
    Event<const EventData&> EventCallback;

private:
    void started() override;
    Subscription _eventRef;
};

inline ServerEvents& serverEvents() { return *find<ServerEvents>(); }
