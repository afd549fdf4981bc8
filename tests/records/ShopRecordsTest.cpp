#include "records/ResponseOb.h"
#include "shared/prefs/PrefsDefaults.h"

#include <gtest/gtest.h>

// The game has these catalogues until it has loaded those of the server. They are ordinary shops, without the
// time limit of a sale.
TEST(ShopRecords, BuiltInCataloguesSurviveWritingAndReading) {
    for (auto* text :
         {DefaultShop, DefaultShopGems, DefaultShopBooster, DefaultShopVoice, DefaultShopFriends}) {
        auto shop = readRecordText<ResponseOb>(text);
        ASSERT_TRUE(shop) << shop.problem;
        EXPECT_EQ(shop->extra_params.isLimited, "0");
        EXPECT_EQ(shop->extra_params.level, -1) << "the text \"-1\" is read as a number";
        EXPECT_GT(shop->extra_params.shopDetail.at(0).cardId, 0);
        const auto written = recordText(*shop);
        EXPECT_EQ(recordText(*readRecordText<ResponseOb>(written)), written);
    }
    EXPECT_EQ(readRecordText<ResponseOb>(DefaultShop)->toString(), "errorCode:0 shopDetail:5")
        << "no error, and five products";
}

TEST(ShopRecords, OneAnswerCanHaveSeveralShopsByTheirIds) {
    const char* shopId = "218";
    std::string text =
        R"({"responseCode":200,"errorMessage":"","multiResponse_extra_params":{"218":{"errorCode":0,)"
        R"("errorMessage":"ok","extra_params":{"hours":24,"level":2,"header_link":"h","isLimited":"1",)"
        R"("shopDetail":[{"limitedShopImgUrl":"l","skuId":"s","itemType":"coins","imageUrl":"i",)"
        R"("quantity":5000000000,"quantity1":3,"cardId":7,"isConsumable":true}]}}}})";
    auto answer = readRecordText<ResponseObject2>(text);
    ASSERT_TRUE(answer) << answer.problem;
    EXPECT_EQ(answer->multiResponse_extra_params[shopId].extra_params.shopDetail.at(0).quantity,
              5'000'000'000);
    EXPECT_EQ(recordText(*answer), text);

    auto empty = readRecordText<ResponseObject2>("{}");
    EXPECT_EQ(empty->responseCode, -1) << "no success";
    EXPECT_TRUE(empty->multiResponse_extra_params.empty());
}
