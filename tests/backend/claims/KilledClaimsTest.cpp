#include "backend/claims/RewardClaims.h"
#include "backend/hub/FirebaseHelper.h"
#include "platform/Json.h"
#include "server/KilledGame.h"
#include "server/numbers/AssetsData.h"

#include <fstream>

namespace {

/// A player who earns rewards, while the game is killed again and again.
struct KilledClaims : KilledGame {
    /// The rewards alternate between 24 items. With only one item, a reward that is paid twice could hide a
    /// lost one.
    static constexpr int First = 5000, Assets = 24;
    const std::string notes = scratch.path / "notes";

    KilledClaims() {
        data->assets->videosADay = 1'000'000;
        for (int id = First; id < First + Assets; ++id)
            data->assets->catalogue[std::to_string(id)] = {.id = id,
                                                           .assetCost = {.type = "w", .value = 1'000'000}};
    }
    void note(int claim) const { std::ofstream(notes, std::ios::app) << claim << std::endl; }
    /// Counts the lines for each claim in the file `notes`. A claim has only one line if the game was killed
    /// while storing it.
    std::map<int, int> noted() const {
        std::map<int, int> all;
        std::ifstream lines(notes);
        for (int claim; lines >> claim;) ++all[claim];
        return all;
    }
    void play(Random& random) override {
        if (random.uniform() > 0.1 || !hub().isUserLoggedIn()) return;
        int next = int(noted().size());
        note(next);
        find<RewardClaims>()->add("assetStoreRelateFunctions-purchaseAsset",
                                  {{"assetId", First + next % Assets}});
        note(next);
    }
};

TEST_F(KilledClaims, EarnedRewardsArePaidOnce) {
    int kills = liveAndDie(), lost = 0, twice = 0;
    std::vector<int> earned(Assets), unsure(Assets); // `unsure`: killed while the claim was stored
    for (auto [claim, notes] : noted()) ++(notes == 2 ? earned : unsure)[size_t(claim % Assets)];
    for (size_t i = 0; i < Assets; ++i) {
        auto part = serverValue("system/assets/" + game->uid() + "/" + std::to_string(First + int(i)));
        int paid = part.is_null() ? 0 : part.value("vw", 0);
        lost += std::max(0, earned[i] - paid);
        twice += std::max(0, paid - earned[i] - unsure[i]);
    }
    int all = int(noted().size());
    std::cout << kills << " kills, " << all << " claims: " << lost << " lost, " << twice << " paid twice\n";
    EXPECT_GT(all, kills / 2);
    EXPECT_EQ(lost + twice, 0);
}

} // namespace
