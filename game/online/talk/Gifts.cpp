#include "online/talk/Gifts.h"

#include "platform/Numbers.h"
#include "platform/Record.h"
#include "shared/prefs/SocialPrefs.h"

const Gift Gift::all[12] = {
    {"c1", "tomato", -0.28}, {"c2", "wine", 0.3},    {"c3", "thumbs-up", 0},   {"c4", "timer", 0},
    {"c5", "heart", 0},      {"c6", "rose", 0},      {"c7", "skull", 0},       {"c8", "thumbs-down", 0},
    {"c9", "crown", 0},      {"c10", "donkey", 0.1}, {"c11", "dynamite", 0.4}, {"c12", "beer", 0.3},
};

const Gift* Gift::find(std::string_view id) {
    auto* found = std::ranges::find(all, id, &Gift::id);
    return found == std::end(all) ? nullptr : found;
}

int64_t Gift::price() const {
    constexpr int64_t DefaultPrice = 100;
    auto prices = readRecordText<TextMap<std::string>>(Prefs::Gifts.get());
    auto* text = prices ? prices->find(id) : nullptr;
    return text ? numberOf<int64_t>(*text).value_or(DefaultPrice) : DefaultPrice;
}
