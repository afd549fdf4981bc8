#pragma once

#include "platform/App.h"
#include "records/Node_P.h"
#include "records/TokensFinalPosition.h"
#include "records/Users_Node.h"

#include <optional>
#include <string>

struct PlayerStatus;

/// The current online match, as far as many classes share it, and what is stored of it to find the way back
/// after a restart.
///
/// The fields start anew with each run. Whoever starts, leaves or ends a match sets and empties them.
class LocalStorage {
public:
    // --- The running match

    int online_current_playerIndex = -1; ///< seat to shoot, 0 to 3
    int online_me_playerIndex = -1;      ///< own seat
    int fakeBetId = -1;                  ///< the bet of a `FakeOnline` match

    // The last records received; empty between matches.
    std::optional<Users_Node> node_U;
    std::optional<Node_P> node_P;
    std::optional<TokensFinalPosition> tokensFinalPosition;

    /// The running match is the one of this record: that is kept, and `chosenMatch()` says what it says.
    void takeMatch(const PlayerStatus& match);

    // --- Stored: the way back into a match

    /// The PlayerStatus record of the match, as text.
    std::string getPsNodeData() const;
    void setPsNodeData(std::string text = {});
    std::string getLastGameId() const;
    void setLastGameId(std::string id);
    int getLastServerId() const;
    void setLastServerId(int id);
    /// The own seat, "i" to "l".
    std::string getPlayerKey() const;
    void setPlayerKey(std::string key);
    /// The user id of the opponent at a seat, "i" to "l".
    std::string get_Oppenent_UserId(const std::string& seatKey) const;
    void set_Oppenent_UserId(const std::string& userId, const std::string& seatKey);

    /// Counter of the last move sent or seen, and of the last board seen.
    void set_C_from_NODE_M(int counter);
    void set_C_from_NODE_T(int counter);

    // --- Stored: the player

    /// Entry fee of the last match. Above 16,777,216 the lowest digits are lost.
    float getLastGameCoinsValue() const;
    void setLastGameCoinsValue(int64_t coins);
    /// The striker chosen; 1 where none is.
    int get_Me_StrikerID() const;
    void set_Me_StrikerID(int id);

    /// The bet of a `FakeOnline` match is settled, for the next start too.
    void clearLastFakeBetId();
    /// Forgets who is signed in and the way back into his match.
    void clearAuthData();

    /// Date and time of the first visit to the home screen, and which days' return has been counted since.
    std::string getStartDateTime() const;
    void setStartDateTime(std::string text);
    int isDay1EvetLogged() const;
    void setD1EventLogged(int logged);
    int isDay7EvetLogged() const;
    void setD7EventLogged(int logged);
    int isDay15EvetLogged() const;
    void setD15EventLogged(int logged);
    int isDay30EvetLogged() const;
    void setD30EventLogged(int logged);
};

/// The online match of the running game.
inline LocalStorage& localStorage() { return app().the<LocalStorage>(); }
