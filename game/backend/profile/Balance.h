#pragma once

#include "platform/Controls.h"
#include "shared/services/ShopRedirection.h"

/// `Balance` shows how much the player has of one currency. It updates itself, and counts up when the amount
/// grows.
class Balance : public Text {
public:
    Balance(Node& parent, const char* name, ShopRedirection::Currency currency);
    using Text::operator=;

    /// `wait(true)` freezes the shown amount until `wait(false)`, so that the balance doesn't reveal a prize
    /// too early.
    void wait(bool on);

private:
    void enabled() override { write(written = owned()); }
    int64_t owned() const;
    void write(int64_t amount);
    void follow();
    Routine count();

    const ShopRedirection::Currency currency;
    int64_t written = 0;
    bool waits = false;
};
