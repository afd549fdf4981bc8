#pragma once

#include "platform/Object.h"
#include "shared/services/Cosmetics.h"
#include "store/looks/UsedAssets.h"

/// Provides the look of players and matches, according to the assets that each account has equipped.
///
/// Each call reads the current records. So a match that is resumed after a restart looks the same as before.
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

    /// Returns the boards of all players in the match. The player can choose one of them.
    std::vector<UserTheme> themes() const;
    /// Uses the board at `index` in `themes` for the rest of the match.
    void UpdateUserTheme(int index);

private:
    using Object::frame;
    void started() override;
    const PlayerStatus& match() const;
    UsedAssets used() const;

    /// The last match. Its board is still visible when the match is over and its record has been deleted.
    mutable std::string matchText;
    mutable PlayerStatus lastMatch;
};
