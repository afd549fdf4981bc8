#pragma once

#include "competition/partner/KestroRecords.h"
#include "competition/ranking/RankList.h"
#include "records/AuthUser.h"

#include <map>

/// The ranking of a tournament. The tournament partner sends only the players' ids. So the app requests the
/// names and portraits of the visible players from its own server.
class Leaders : public RankList {
public:
    /// How the best three are shown: in the list, on a podium above the list, or on a podium without a list.
    enum class Podium { None, Above, Alone };
    Leaders(Node& parent, const char* name, Podium podium);

    void set(const KestroLeaderBoardResponse& board);
    /// Returns the player's rank, from 1; 0 if they have none.
    static int ownRank(const KestroLeaderBoardResponse& board);

private:
    void frame() override;
    void loadUser(const std::string& uid);
    /// Adds the player's name and portrait to an entry of the ranking, if the app's server has sent them.
    RankEntry withUserData(RankEntry entry) const;

    const Podium podium;
    std::vector<RankEntry> ranking;
    std::map<std::string, AuthUser> users;
};
