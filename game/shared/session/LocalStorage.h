#pragma once

#include "platform/App.h"
#include "records/Node_P.h"
#include "records/TokensFinalPosition.h"
#include "records/Users_Node.h"

#include <optional>
#include <string>

struct PlayerStatus;

/// Holds the state of the current online match. A part of the state is stored on the device, so that the
/// player can return to the match after a restart.
class LocalStorage {
public:
    // --- The running match

    int online_current_playerIndex = -1; ///< seat of the player whose turn it is, 0 to 3
    int online_me_playerIndex = -1;      ///< seat of the player on this device
    int fakeBetId = -1;                  ///< bet of a `FakeOnline` match

    // Records about the current match, as last received from the server.
    std::optional<Users_Node> node_U;
    std::optional<Node_P> node_P;
    std::optional<TokensFinalPosition> tokensFinalPosition;

    /// Makes the match of this record the current one: stores the record, and updates `chosenMatch()` from
    /// it.
    void setMatch(const PlayerStatus& match);

    // --- Stored: data for returning to a match

    /// Returns the match's `PlayerStatus` record as JSON text.
    std::string getPsNodeData() const;
    void setPsNodeData(std::string text = {});
    /// Returns the stored record if the match is running. After a missed match, the record may have its result.
    std::optional<PlayerStatus> runningMatch() const;
    std::string getLastGameId() const;
    void setLastGameId(std::string id);
    int getLastServerId() const;
    void setLastServerId(int id);
    /// Returns the seat letter of the player on this device, "i" to "l".
    std::string getPlayerKey() const;
    void setPlayerKey(std::string key);
    /// Returns the user id of the opponent at a seat. The seats are "i" to "l".
    std::string get_Oppenent_UserId(const std::string& seatKey) const;
    void set_Oppenent_UserId(const std::string& userId, const std::string& seatKey);

    /// Stores the number of the current turn (`TokensFinalPosition::c`).
    void set_C_from_NODE_M(int counter);
    void set_C_from_NODE_T(int counter);

    // --- Stored: the player

    /// Returns the entry fee of the last match. The fee is stored as a float, so fees above 16,777,216 lose
    /// their lowest digits.
    float getLastGameCoinsValue() const;
    void setLastGameCoinsValue(int64_t coins);
    /// Returns the id of the chosen striker, or 1 if none is chosen.
    int get_Me_StrikerID() const;
    void set_Me_StrikerID(int id);

    /// Deletes the stored bet of a simulated online match. Must be called when the server has processed the
    /// match's result.
    void clearLastFakeBetId();
    /// Deletes the record of the signed-in player, and the data for returning to their match.
    void clearAuthData();

    /// Returns the date and time of the first visit to the home screen.
    std::string getStartDateTime() const;
    void setStartDateTime(std::string text);

    /// Returns 1 if the app has already logged that the player came back after one day, otherwise 0.
    int isDay1EvetLogged() const;
    void setD1EventLogged(int logged);
    int isDay7EvetLogged() const;
    void setD7EventLogged(int logged);
    int isDay15EvetLogged() const;
    void setD15EventLogged(int logged);
    int isDay30EvetLogged() const;
    void setD30EventLogged(int logged);
};

inline LocalStorage& localStorage() { return app().singleton<LocalStorage>(); }
