#pragma once

#include "platform/Record.h"

/// products.json: everything that is sold for money.
struct ShopData {
    struct Product {
        std::string price;         ///< price in the test store, as the player sees it
        TextMap<int64_t> goods;    ///< amounts by the kinds of goods in `server/store/Products.cpp`
        std::string repeatProduct; ///< if it can be bought only once: the product that further purchases give

        template <class Me>
        static inline const Field<Me> fields[] = {
            {"price", &Me::price}, {"gives", &Me::goods}, {"again", &Me::repeatProduct, WhenEmpty::LeftOut}};
    };
    /// The offers of a shop or a sale.
    struct Catalogue {
        int hours = -1;          ///< duration of a limited sale
        std::string header_link; ///< the banner of the shop or sale
        TextMap<int> cards;      ///< number of the card for each product, in the order on the screen

        template <class Me>
        static inline const Field<Me> fields[] = {
            {"hours", &Me::hours}, {"header_link", &Me::header_link}, {"cards", &Me::cards}};
    };

    /// The kinds of goods that a product can contain. `server/store/Products.cpp` credits them.
    static constexpr std::string_view Kinds[] = {"coins", "gems",   "booster",    "voice",
                                                 "buddy", "recent", "bumperspin", "bumpershot",
                                                 "asset", "deal",   "piggy"};

    TextMap<Product> products;
    TextMap<Catalogue> catalogues; ///< by the configuration ids that clients request

    template <class Me>
    static inline const Field<Me> fields[] = {{"products", &Me::products}, {"catalogues", &Me::catalogues}};
};
