#pragma once

#include "platform/Object.h"
#include "shared/services/Cosmetics.h"
#include "store/looks/UsedAssets.h"

/// Decides how players and matches look, from the items that each player has equipped.
///
/// The other players' items are read from the stored match record, so they are still known after a restart.
class AssetSetter : public Object, public Cosmetics {
public:
    AssetSetter();

    std::string blackToken() const override;
    std::string whiteToken() const override;
    std::string queenToken() const override;
    std::string board() const override;
    std::string striker(int seat) const override;
    std::string avatar(const std::string& id) const override;
    std::string frame(int id) const override;

    /// Returns the board designs of all players in the match. The local player can use any of them.
    std::vector<UserTheme> themes() const;
    /// Uses the board design at `index` in `themes` for the rest of the match.
    void UpdateUserTheme(int index);

private:
    using Object::frame;
    void started() override;
    const PlayerStatus& match() const;
    UsedAssets usedAssets() const;

    /// A copy of the last match record, as text and parsed. The stored record is deleted at the end of the
    /// match, while the board is still visible.
    mutable std::string matchText;
    mutable PlayerStatus lastMatch;
};
