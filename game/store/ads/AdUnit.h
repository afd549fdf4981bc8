#pragma once

#include "store/ads/AdTable.h"

#include <vector>

/// One advert of the table while the game runs: asked for, loaded, kept for a while, shown and renewed.
class AdUnit : public Object {
public:
    AdUnit(const AdRow& row, std::string unit) : row(row), unit(std::move(unit)) {}

    /// Answers whether it is there, at once if it is; everybody who asks while it loads.
    void load(Reply<bool> done = {});
    /// There, and not too old.
    bool isLoaded() const;
    bool isExpired() const;
    /// Answers whether the reward was earned; no at once when it isn't loaded, which it then is for the next
    /// time.
    void show(Reply<bool> done);
    /// For one that takes up a part of the screen: also one that is still on its way.
    void place(bool on);
    /// Lets go of it. Whoever waits for it hears no.
    void release();
    /// The publisher has another one in its place: what is there, or on its way, comes anew.
    void rename(const std::string& to);

    const AdRow& row;

private:
    void loaded(std::shared_ptr<Advert> fresh);

    std::string unit;
    std::shared_ptr<Advert> advert;
    std::vector<std::shared_ptr<Advert>> running; ///< those that have yet to answer
    std::vector<Reply<bool>> waiting;
    Ref<Object> request; ///< while it loads
    int64_t loadedAt = 0;
    bool isPlaced = false;
};
