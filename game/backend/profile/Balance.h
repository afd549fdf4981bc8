#pragma once

#include "platform/Controls.h"
#include "shared/services/ShopRedirection.h"

/// `Balance` shows how much the player has of one currency. It updates itself, and counts up when the amount
/// grows.
class Balance : public Text {
public:
    Balance(Node& parent, const char* name, ShopRedirection::Currency currency);
    using Text::operator=;

    /// `setFrozen(true)` freezes the shown amount until `setFrozen(false)`, so that the balance doesn't
    /// reveal a prize too early.
    void setFrozen(bool on);

private:
    void enabled() override { showAmount(ownedAmount()); }
    int64_t ownedAmount() const;
    void showAmount(int64_t amount);
    void refresh();
    Routine countUp();

    const ShopRedirection::Currency currency;
    int64_t shownAmount = 0;
    bool isFrozen = false;
};
