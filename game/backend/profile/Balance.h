#pragma once

#include "platform/Controls.h"
#include "shared/services/ShopRedirection.h"

/// What the player has of a currency. It follows the account by itself; what comes in is counted up.
class Balance : public Text {
public:
    Balance(Node& parent, const char* name, ShopRedirection::Currency currency);
    using Text::operator=;

    /// While it waits, what comes in isn't counted: the player has yet to see what he has won.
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
