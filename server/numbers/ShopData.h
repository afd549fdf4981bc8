#pragma once

#include "platform/Record.h"

/// products.json: what is sold for money.
struct ShopData {
    struct Product {
        std::string price;      ///< at the test store, as the player reads it
        TextMap<int64_t> gives; ///< amounts by the kinds in `server/store/Products.cpp`
        std::string again;      ///< of what can be had once: the product that any further one gives

        template <class Me>
        static inline const Field<Me> fields[] = {
            {"price", &Me::price}, {"gives", &Me::gives}, {"again", &Me::again, WhenEmpty::LeftOut}};
    };
    /// What a shop or a sale offers.
    struct Catalogue {
        int hours = -1;          ///< how long a limited sale lasts
        std::string header_link; ///< its banner
        TextMap<int> cards;      ///< the cards' numbers by their products, in the order they are shown

        template <class Me>
        static inline const Field<Me> fields[] = {
            {"hours", &Me::hours}, {"header_link", &Me::header_link}, {"cards", &Me::cards}};
    };

    /// What a product can give; `server/store/Products.cpp` says how.
    static constexpr std::string_view Kinds[] = {"coins", "gems",   "booster",    "voice",
                                                 "buddy", "recent", "bumperspin", "bumpershot",
                                                 "asset", "deal",   "piggy"};

    TextMap<Product> products;
    TextMap<Catalogue> catalogues; ///< by the configuration ids that games ask for

    template <class Me>
    static inline const Field<Me> fields[] = {{"products", &Me::products}, {"catalogues", &Me::catalogues}};
};
