#pragma once

#include "platform/Record.h"

/// One of the player's two piggy banks, which fill with coins.
struct PiggyBank {
    int coins = 0;    ///< coins saved
    int capacity = 0; ///< coins in a full bank
    int state = 0;    ///< 2: the bank is broken

    bool isFull() const { return coins >= capacity; }
    bool isBroken() const { return state == 2; }

    template <class Me>
    static inline const Field<Me> fields[] = {{"c", &Me::coins}, {"rc", &Me::capacity}, {"s", &Me::state}};
};

struct PiggyBanksData {
    int currentBank = 0; ///< number of the current bank, 1 or 2; any other value: no bank is on offer
    std::optional<PiggyBank> bank1, bank2;
    int tbg = 0;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"c", &Me::currentBank}, {"p1", &Me::bank1}, {"p2", &Me::bank2}, {"tbg", &Me::tbg}};
};

/// The server's answer about the piggy banks.
struct PiggyBankResponseData {
    std::optional<PiggyBanksData> data;
    int code = 0;
    bool isSuccess = false;
    std::string sku1; ///< store product that breaks the first bank
    std::string sku2; ///< store product that breaks the second bank

    /// Returns the bank that is currently being filled, or null.
    const PiggyBank* current() const;
    /// Returns whether the player has already broken both piggy banks.
    bool allClaimed() const;
    bool currentIsFull() const { return current() && current()->isFull(); }

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"data", &Me::data}, {"m", &Me::code},    {"s", &Me::isSuccess},
        {"sku1", &Me::sku1}, {"sku2", &Me::sku2},
    };
};
