#pragma once

#include "store/ads/AdTable.h"

#include <vector>

/// Manages one advert of `AdTable.cpp`: loads it, keeps it until it expires, shows it, and loads the next
/// one.
class AdUnit : public Object {
public:
    AdUnit(const AdRow& row, std::string unit) : row(row), unit(std::move(unit)) {}

    /// Loads the advert, and answers whether it is available. If it is loaded already, answers immediately.
    /// Several callers can wait for the same advert.
    void load(Reply<bool> done = {});
    /// True if the advert is loaded and hasn't expired.
    bool isLoaded() const;
    bool isExpired() const;
    /// Shows the advert, and answers whether the reward was earned. If no advert is loaded, answers false
    /// immediately, and loads one for the next time.
    void show(Reply<bool> done);
    /// Shows or hides an advert that covers a part of the screen. If the advert is still loading, it appears
    /// later.
    void showPanel(bool on);
    /// Releases the advert. Callers that are waiting for it get the answer false.
    void release();
    /// Changes the ad unit. If an advert is loaded or loading, it is replaced with one from the new unit.
    void setUnit(const std::string& newUnit);

    const AdRow& row;

private:
    void onLoaded(std::shared_ptr<Advert> newAdvert);

    std::string unit;
    std::shared_ptr<Advert> advert;
    std::vector<std::shared_ptr<Advert>> shownAdverts; ///< shown adverts that haven't answered yet
    std::vector<Reply<bool>> callbacks;
    Ref<Object> request; ///< set while an advert is loading
    int64_t loadedAt = 0;
    bool isPanelShown = false;
};
