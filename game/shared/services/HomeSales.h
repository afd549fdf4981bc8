#pragma once

#include <optional>
#include <string>

/// Provides the sales that the home screen offers.
class HomeSales {
public:
    virtual ~HomeSales() = default;

    // --- The limited sale, which ends after some hours

    virtual bool isSaleActive() const = 0;
    virtual void showSalePopup() = 0;

    /// Returns the product id of the first pack in the one-time sale, or nothing if this sale isn't offered
    /// now.
    virtual std::optional<std::string> oneTimeProduct() const = 0;
    virtual void OnBtnClick_OneTimeSale() = 0;
};
