#pragma once

#include "platform/Object.h"
#include "shared/services/Cosmetics.h"
#include "store/looks/UsedAssets.h"

/// Dresses players and matches in what the accounts have on. It asks the records anew each time, so that a
/// match that is found again after a restart looks as before.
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

    /// The boards of the match's players, to choose from.
    std::vector<UserTheme> themes() const;
    /// Plays on one of these for the rest of the match.
    void UpdateUserTheme(int index);

private:
    using Object::frame;
    void started() override;
    const PlayerStatus& match() const;
    UsedAssets used() const;

    /// The last one: its board is still seen when the match is over and its record gone.
    mutable std::string matchText;
    mutable PlayerStatus lastMatch;
};
