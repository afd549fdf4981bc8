#include "backend/claims/RewardClaims.h"
#include "backend/hub/FirebaseHelper.h"
#include "platform/Json.h"
#include "server/KilledGame.h"
#include "server/numbers/AssetsData.h"

#include <fstream>

namespace {

/// A player who earns rewards, while the game is killed again and again. Each reward is a video that counts
/// towards an item. The server stores how many videos it has counted for each item.
struct KilledClaims : KilledGame {
    /// The rewards alternate between 24 items. With only one item, a reward that is paid twice could hide a
    /// lost one.
    static constexpr int FirstItem = 5000, Items = 24;
    static constexpr int Unlimited = 1'000'000;
    const std::string journal = scratch.path / "journal";

    KilledClaims() {
        data->assets->videosADay = Unlimited;
        for (int id = FirstItem; id < FirstItem + Items; ++id)
            data->assets->catalogue[std::to_string(id)] = {
                .id = id, .assetCost = {.type = "w", .value = Unlimited}}; // "w": costs watched videos
    }
    /// Appends the number of a claim to the file `journal`, which survives each kill.
    void write(int claim) const { std::ofstream(journal, std::ios::app) << claim << std::endl; }
    /// Returns the number of lines for each claim. `play` writes one line before it stores a claim, and one
    /// after that. So a claim has only one line if the game was killed in between.
    std::map<int, int> linesOfClaims() const {
        std::map<int, int> lines;
        std::ifstream file(journal);
        for (int claim; file >> claim;) ++lines[claim];
        return lines;
    }
    void play(Random& random) override {
        if (random.uniform() > 0.1 || !hub().isUserLoggedIn()) return;
        int claim = int(linesOfClaims().size());
        write(claim);
        find<RewardClaims>()->add("assetStoreRelateFunctions-purchaseAsset",
                                  {{"assetId", FirstItem + claim % Items}});
        write(claim);
    }
    /// Returns how many videos the server has counted for an item.
    int countedVideos(int item) {
        auto progress = serverValue("system/assets/" + game->uid() + "/" + std::to_string(FirstItem + item));
        return progress.is_null() ? 0 : progress.value("vw", 0);
    }
};

TEST_F(KilledClaims, EarnedRewardsArePaidOnce) {
    int kills = playAndKill();

    // The number of claims for each item. The journal has two lines for a claim that was certainly stored. It
    // has only one if the game was killed meanwhile, so that the claim may have been paid or not.
    std::vector<int> certain(Items), uncertain(Items);
    auto claims = linesOfClaims();
    for (auto [claim, lines] : claims) ++(lines == 2 ? certain : uncertain)[size_t(claim % Items)];

    int lost = 0, paidTwice = 0;
    for (size_t item = 0; item < Items; ++item) {
        int paid = countedVideos(int(item));
        lost += std::max(0, certain[item] - paid);
        paidTwice += std::max(0, paid - certain[item] - uncertain[item]);
    }
    std::cout << kills << " kills, " << claims.size() << " claims: " << lost << " lost, " << paidTwice
              << " paid twice\n";
    EXPECT_GT(int(claims.size()), kills / 2) << "too few claims to find a fault";
    EXPECT_EQ(lost, 0);
    EXPECT_EQ(paidTwice, 0);
}

} // namespace
