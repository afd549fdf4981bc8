#include "platform/EnumNames.h"

#include <algorithm>
#include <cassert>

// Reads the names from the text of `listedByCompiler`. Compilers list a member as "Stage::Wait", and a value
// without a member as "(Stage)7".
EnumNames::EnumNames(std::string_view listed) {
    constexpr std::string_view Word = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ_0123456789";
    for (auto& name : names) {
        auto value = listed.substr(0, listed.find(','));
        listed.remove_prefix(std::min(value.size() + 1, listed.size()));
        // Keep only the last word, such as "Wait" or "7".
        value = value.substr(0, value.find_last_of(Word) + 1);
        value.remove_prefix(value.find_last_not_of(Word) + 1);
        bool isNumber = !value.empty() && value[0] >= '0' && value[0] <= '9';
        if (!value.empty() && !isNumber) name = value;
    }
    assert(listed.empty());
}

std::optional<int> EnumNames::valueOf(std::string_view name) const {
    auto found = std::ranges::find(names, name);
    if (name.empty() || found == names.end()) return {};
    return Least + int(found - names.begin());
}
