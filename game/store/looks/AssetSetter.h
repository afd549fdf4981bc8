#pragma once

#include "platform/Object.h"
#include "shared/services/Cosmetics.h"
#include "store/looks/UsedAssets.h"

/// Decides how players and matches look, from the items that each player has equipped.
///
/// A match that is resumed after a restart looks the same as before, because each call reads the stored
/// records.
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

    /// Returns the board designs that the players of the match have equipped. The player can choose one of
    /// them.
    std::vector<UserTheme> themes() const;
    /// Uses the board design at `index` in `themes` for the rest of the match.
    void UpdateUserTheme(int index);

private:
    using Object::frame;
    void started() override;
    const PlayerStatus& match() const;
    UsedAssets used() const;

    /// The record of the last match, as text and parsed. The board is still drawn from it after the stored
    /// record has been deleted.
    mutable std::string matchText;
    mutable PlayerStatus lastMatch;
};
