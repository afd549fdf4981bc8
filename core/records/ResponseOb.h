#pragma once

#include "platform/Record.h"

/// The shop service's answer: the catalogue of one shop.
struct ResponseOb {
    /// A card of the shop.
    struct ShopDetails {
        std::string limitedShopImgUrl; ///< its picture in a limited sale
        std::string skuId;             ///< the store's product
        std::string itemType; ///< "coins", "gems", "booster", "voice", "buddy", "recent", "buddy+recent"
        std::string imageUrl;
        long long quantity = 0;  ///< coins, gems, days or places
        long long quantity1 = 0; ///< places for recent players, on a "buddy+recent" card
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
        int hours = 0; ///< how long a limited sale lasts
        int level = 0;
        std::string header_link;
        std::string isLimited;
        std::vector<ShopDetails> shopDetail; ///< in the order they are shown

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

/// Its answer for several shops at once.
struct ResponseObject2 {
    int responseCode = -1; ///< 200: success
    std::string errorMessage;
    /// By the id of each shop's configuration.
    TextMap<ResponseOb> multiResponse_extra_params;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"responseCode", &Me::responseCode},
        {"errorMessage", &Me::errorMessage},
        {"multiResponse_extra_params", &Me::multiResponse_extra_params},
    };
};
