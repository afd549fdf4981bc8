#pragma once

#include "platform/Reply.h"
#include "platform/Signal.h"
#include "records/PiggyBankResponseData.h"
#include "shared/services/MatchGifts.h"

/// The player's money box. The server fills it with a share of each online match, and pays what is in it when
/// it is broken, which is a purchase.
///
/// What is known of it is kept until the server says something else: no failure hides it.
class PiggyBanks : public Object, public MatchSavings {
public:
    PiggyBanks();

    /// The box that is being filled: there are two, one after the other.
    struct Box {
        int number = 1, coins = 0, full = 0;
        std::string product; ///< breaks it

        double filled() const { return full > 0 ? std::min(1.0, double(coins) / full) : 0; }
    };
    /// None before the server has told, and after the last one.
    static std::optional<Box> box();
    Event<> OnRecievePiggyBankResponseData;

    /// Asks how it stands; unless it has to, not where nothing can change any more.
    void GetPiggyBankData(bool force = false);
    /// An account has come: what the server tells it of its matches is heard from now on.
    void begin();
    /// Nothing of the account that goes is left for the next one to see.
    void forget();

    int savedBy(const std::string& gameId) const override;
    void seen() override;
    const char* picture() const override;

private:
    void started() override;
    /// The store learns what breaks it.
    static void addProducts();

    /// What a match has brought, and its id.
    int saved = 0;
    std::string match;
};

/// That of the running game.
inline PiggyBanks& piggyBanks() { return *find<PiggyBanks>(); }
