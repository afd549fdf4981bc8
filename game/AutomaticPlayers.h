#pragma once

#include "AutomaticPlayer.h"
#include "platform/Object.h"
#include "platform/TextMap.h"
#include "server/numbers/AutomaticData.h"
#include "server/numbers/ServerData.h"

#include <list>
#include <memory>

struct MatchKind;

/// Sends automatic players to the server inside the game as soon as somebody waits there alone, and whoever
/// of them is challenged. Each comes for one match, or more when it is asked, and comes back to it when the
/// game's end has broken it off.
class AutomaticPlayers : public Object {
public:
    AutomaticPlayers();
    ~AutomaticPlayers() override;

private:
    using Roster = AutomaticData;
    struct Look;
    struct Guest;

    void started() override;
    void frame() override;
    void paused(bool on) override;

    void lookAround();
    /// Those who are on their way to such a match.
    int expected(const MatchKind& kind) const;
    void invite(const Look& seen, const MatchKind& kind, int count);
    /// `fee` is what it has to bring.
    void admit(const Roster::Player& who, const AutomaticPlayer::Wish& wish, int64_t fee);
    void callBack(const Roster& roster);
    void rememberGuests();
    bool isHere(const std::string& name) const;

    std::string secret;
    /// What the server calls the device of each name, as far as it has been worked out.
    std::shared_ptr<TextMap<std::string>> devices = std::make_shared<TextMap<std::string>>();
    std::shared_ptr<Look> look;
    std::list<Guest> guests;
    bool hasCalledBack = false;
    /// Seconds that the next one lets a player wait.
    double patience = 3;
};
