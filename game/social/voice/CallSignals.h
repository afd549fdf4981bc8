#pragma once

#include "records/VoiceChatPojo.h"

/// The shared record with which the devices of a match start and accept voice calls.
struct VoiceNode {
    int v1 = 0, v2 = 0, v3 = 0, v4 = 0; ///< whether the players "i" to "l" are ready for calls
    VoiceChatInnerPojo v;               ///< the calls in a match of two players
    VoiceChatInnerPojo vA, vB;          ///< the calls of each team in a match of four
    TextMap<int> rings;                 ///< how often each player was rung, by seat letter
    int tA = 0, tB = 0;                 ///< 1 while that team is in a call

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"v1", &Me::v1}, {"v2", &Me::v2}, {"v3", &Me::v3},    {"v4", &Me::v4}, {"v", &Me::v},
        {"vA", &Me::vA}, {"vB", &Me::vB}, {"nr", &Me::rings}, {"tA", &Me::tA}, {"tB", &Me::tB},
    };
};

/// Changes to a voice call that the panel must show to the player.
enum class CallState {
    NONE = 0,                         ///< nothing new
    SHOW_DEFAULT_UI = 2,              ///< the partner can be called
    OPPONET_NOT_READY = 4,            ///< the partner's game has no voice calls
    OPPONET_SILENT_CALLING = 5,       ///< the partner is calling
    OPPONET_ACCEPTED_CALL = 6,        ///< both have accepted the latest call, so the player can join it
    OPPONET_REJECTED_CALL = 7,        ///< the partner has ended the latest call before it was connected
    OPPONET_PERMISSION_NOT_GIVEN = 8, ///< the partner has no microphone yet, so the player can only ring
    OPPONET_RING_RECIVED = 9,         ///< the partner has rung
};

/// Interprets the record of voice calls for one player. It doesn't write to the record.
class CallSignals {
public:
    /// `seat` is the seat number, from 0 to 3. In a match of four, seats 0 and 2 are one team, and seats 1
    /// and 3 the other. Once the number of calls reaches `mostCalls`, calls are ignored.
    CallSignals(int player, bool fourSeats, int mostCalls);

    const int seat, partnerSeat;
    const std::string ownKey, partnerKey; ///< seat letters of the player and the partner
    const std::string team;               ///< "A" or "B"; empty in a match of two
    /// The field of `VoiceNode` with the calls of this player: "v", "vA" or "vB".
    const std::string callsField;

    /// Processes a new version of the record. Returns what has changed for the player, or `NONE`.
    CallState receive(const VoiceNode& node);
    /// Makes the next `receive` ignore calls that are already in the record.
    void ignoreOldCalls() { lastState = CallState::NONE; }

    /// The last received status of both players, such as `VoiceController::Ready`.
    int ownStatus = 0, opponentStatus = 0;
    /// The calls between the two players in this match.
    VoiceChatInnerPojo calls;
    int ringsSent = 0; ///< how often the player has rung to ask the other player to allow calls
    /// Returns whether the other player has called and the local player hasn't accepted. Stays true if the
    /// caller gives up.
    bool isCalled() const { return latestCallState() == CallState::OPPONET_SILENT_CALLING; }
    /// Returns whether the local player has made, accepted or declined the latest call.
    bool isInLatestCall() const;
    bool othersTalk = false; ///< the other team is in a call

private:
    CallState latestCallState() const;
    /// Returns a number that is higher after each new call, and after a call is accepted or declined.
    /// `receive` uses it to report each change only once.
    int callProgress() const { return 10 * calls.attemptCount + int(latestCallState()); }

    const int mostCalls;
    int reportedProgress = 0, ringsReceived = 0;
    CallState lastState = CallState::NONE;
};
