#include "levels/catalogue/LevelManager.h"
#include "shared/Ranks.h"
#include "shared/services/Campaign.h"

namespace {

class Levels : public Object, public Campaign {
public:
    Levels() { provide<Campaign>(*this); }
    bool hasLevels() const override { return levelManager().blockCount() > 0; }
    void cancelRatingRequest() override { levelManager().CanShowReviewPopup = false; }
};

} // namespace

void installCatalogue(App& app) {
    auto& manager = app.make<LevelManager>();
    app.make<Levels>();
    steps<BackendStart>().add(BackendStart::LevelStats, [&manager] { manager.listenToServer(); });
}
