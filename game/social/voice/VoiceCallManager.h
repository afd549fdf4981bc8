#pragma once

#include "backend/cloud/DatabaseReference.h"
#include "social/voice/CallSignals.h"

#include <set>

class CallAppUi;
struct Users_Node;

/// Arranges the calls of an online match: it tells the panel what the partner wants, and the partner what the
/// player does. There is nothing to be seen of it where no call is possible.
class VoiceCallManager : public Object {
public:
    VoiceCallManager();

    // --- For the panel

    /// The player can be called from now on.
    void updateStatusForVoiceChat();
    /// Calls the partner, who may have called himself meanwhile.
    void startSilentCalling();
    /// The player joins the latest call.
    void AcceptCall();
    /// Who can't be called yet hears a ring. False when he was rung for often enough.
    bool startRinging();
    /// Tells the other team whether this one talks.
    void SetCallStatus(bool talks);
    const CallSignals& signals() const { return heard; }

private:
    void paused(bool on) override;
    void init(const Users_Node& users);
    void CheckForVoiceChat();
    void hear(const Snapshot& value);
    void UserBlocked(const std::string& uid, bool on);
    void ShutDownVoiceCall();

    CallAppUi& callAppUi;
    DatabaseReference node;
    Listening listening;
    CallSignals heard;
    /// The match has voice; and for one of the two it has ended.
    bool isOffered = false, isOver = false;
    /// Players of this match whom the player has blocked since it began.
    std::set<std::string> blocked;
};
