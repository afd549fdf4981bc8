#include "levels/catalogue/LevelManager.h"
#include "shared/Ranks.h"
#include "shared/services/Campaign.h"

namespace {

class Levels : public Object, public Campaign {
public:
    Levels() { provide<Campaign>(*this); }
    bool hasLevels() const override { return levelManager().blocks() > 0; }
    void Load(Reply<> done) override { run("Load", answerWhenRead(done)); }
    void forgetWin() override { levelManager().CanShowReviewPopup = false; }

private:
    Routine answerWhenRead(Reply<> done) {
        while (levelManager().parsing()) co_await nextFrame();
        done();
    }
};

} // namespace

void installCatalogue(App& app) {
    auto& manager = app.make<LevelManager>();
    app.make<Levels>();
    steps<BackendStart>().add(BackendStart::LevelStats, [&manager] { manager.followBackend(); });
}
