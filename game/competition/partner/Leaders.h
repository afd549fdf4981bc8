#pragma once

#include "competition/partner/KestroRecords.h"
#include "competition/ranking/RankList.h"
#include "records/AuthUser.h"

#include <map>

/// Who leads a tournament. The partner knows them by their ids; who they are is asked of the game's own
/// server, for those who are in sight.
class Leaders : public RankList {
public:
    /// Alone: nobody stands below it.
    enum class Podium { None, Above, Alone };
    Leaders(Node& parent, const char* name, Podium podium);

    void set(const KestroLeaderBoardResponse& board);
    /// The player's place, from 1; 0 if he has none.
    static int ownRank(const KestroLeaderBoardResponse& board);

private:
    void frame() override;
    void lookUp(const std::string& uid);
    /// By his name and face in the game, once they are known.
    Ranked introduced(Ranked one) const;

    const Podium podium;
    std::vector<Ranked> all;
    std::map<std::string, AuthUser> asked;
};
