#pragma once

#include <optional>
#include <string>

/// The sales that the home screen offers.
class HomeSales {
public:
    virtual ~HomeSales() = default;

    // The limited sale.
    virtual bool isSaleActive() const = 0;
    virtual void showSalePopup() = 0;

    /// The id of the one-time sale's first product; none unless the player is marked for that sale, it is
    /// active and it has products.
    virtual std::optional<std::string> oneTimeProduct() const = 0;
    virtual void OnBtnClick_OneTimeSale() = 0;
};
