#include "server/records/SecretHash.h"

#include <gtest/gtest.h>

#include <unordered_set>

namespace {

// If the hash were just a sum of letters, anybody could choose thousands of names with the same hash.
TEST(SecretHashTest, SimilarNamesHaveDifferentHashes) {
    std::unordered_set<std::string, SecretHash> names;
    names.rehash(10'000);
    for (uint64_t n = 0; n < 2000; ++n) {
        uint64_t number = n * names.bucket_count();
        names.insert("default/E/" + std::string(reinterpret_cast<char*>(&number), 4));
    }
    EXPECT_EQ(names.size(), 2000u);
    size_t largest = 0;
    for (size_t i = 0; i < names.bucket_count(); ++i) largest = std::max(largest, names.bucket_size(i));
    EXPECT_LE(largest, 20u);
}

} // namespace
