#pragma once

#include <optional>
#include <string>

/// Provides the sales that the home screen offers.
class HomeSales {
public:
    virtual ~HomeSales() = default;

    // The next two functions are for the limited sale, which is offered for a limited time.
    virtual bool isSaleActive() const = 0;
    virtual void showSalePopup() = 0;

    /// Returns the id of the first product of the one-time sale. Returns nothing if the sale isn't active,
    /// has no products, or isn't offered to this player.
    virtual std::optional<std::string> oneTimeProduct() const = 0;
    virtual void OnBtnClick_OneTimeSale() = 0;
};
