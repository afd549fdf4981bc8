#pragma once

#include "platform/Record.h"

/// One of the player's two piggy banks, which fill with coins.
struct PiggyBank {
    int c = 0;  ///< coins saved
    int rc = 0; ///< coins in a full bank
    int s = 0;  ///< 2: the bank is broken

    bool isFull() const { return c >= rc; }
    bool isBroken() const { return s == 2; }

    template <class Me>
    static inline const Field<Me> fields[] = {{"c", &Me::c}, {"rc", &Me::rc}, {"s", &Me::s}};
};

struct PiggyBanksData {
    int c = 0; ///< number of the current bank, 1 or 2; any other value: no bank is on offer
    std::optional<PiggyBank> p1, p2;
    int tbg = 0;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"c", &Me::c}, {"p1", &Me::p1}, {"p2", &Me::p2}, {"tbg", &Me::tbg}};
};

/// The server's answer about the piggy banks.
struct PiggyBankResponseData {
    std::optional<PiggyBanksData> data;
    int m = 0;
    bool s = false;
    std::string sku1; ///< store product that breaks the first bank
    std::string sku2; ///< store product that breaks the second bank

    /// Returns the bank that is currently being filled, or null.
    const PiggyBank* current() const;
    /// Returns whether the player has already broken both piggy banks.
    bool allClaimed() const;
    bool currentIsFull() const { return current() && current()->isFull(); }

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"data", &Me::data}, {"m", &Me::m}, {"s", &Me::s}, {"sku1", &Me::sku1}, {"sku2", &Me::sku2},
    };
};
