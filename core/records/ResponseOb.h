#pragma once

#include "platform/Record.h"

/// The shop service's answer: the catalogue of one shop.
struct ResponseOb {
    /// An item of the shop, shown as a card.
    struct ShopDetails {
        std::string limitedShopImgUrl; ///< image of the card during a limited sale
        std::string skuId;             ///< store product
        std::string itemType; ///< "coins", "gems", "booster", "voice", "buddy", "recent", "buddy+recent"
        std::string imageUrl;
        long long quantity = 0;  ///< number of coins, gems or days, or of additional friends allowed
        long long quantity1 = 0; ///< number of additional recent players allowed, on a "buddy+recent" card
        int cardId = 0;
        bool isConsumable = false;

        template <class Me>
        static inline const Field<Me> fields[] = {
            {"limitedShopImgUrl", &Me::limitedShopImgUrl, WhenEmpty::Null},
            {"skuId", &Me::skuId},
            {"itemType", &Me::itemType},
            {"imageUrl", &Me::imageUrl},
            {"quantity", &Me::quantity},
            {"quantity1", &Me::quantity1},
            {"cardId", &Me::cardId},
            {"isConsumable", &Me::isConsumable},
        };
    };

    struct ExtraParams {
        int hours = 0; ///< duration of a limited sale
        int level = 0;
        std::string header_link;
        std::string isLimited;
        std::vector<ShopDetails> shopDetail; ///< cards in the order on the screen

        template <class Me>
        static inline const Field<Me> fields[] = {
            {"hours", &Me::hours},         {"level", &Me::level},           {"header_link", &Me::header_link},
            {"isLimited", &Me::isLimited}, {"shopDetail", &Me::shopDetail},
        };
    };

    int errorCode = -1; ///< anything but 0 is a failure
    std::string errorMessage;
    ExtraParams extra_params;

    std::string toString() const {
        return "errorCode:" + std::to_string(errorCode) +
               " shopDetail:" + std::to_string(extra_params.shopDetail.size());
    }

    template <class Me>
    static inline const Field<Me> fields[] = {{"errorCode", &Me::errorCode},
                                              {"errorMessage", &Me::errorMessage},
                                              {"extra_params", &Me::extra_params}};
};

/// The shop service's answer to a request for several catalogues.
struct ResponseObject2 {
    int responseCode = -1; ///< 200: success
    std::string errorMessage;
    /// Catalogues by id, as requested in `Relay::Config::configIds`.
    TextMap<ResponseOb> multiResponse_extra_params;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"responseCode", &Me::responseCode},
        {"errorMessage", &Me::errorMessage},
        {"multiResponse_extra_params", &Me::multiResponse_extra_params},
    };
};
