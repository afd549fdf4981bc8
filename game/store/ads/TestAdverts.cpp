#include "store/ads/TestAdverts.h"

#include "store/ads/AdPanels.h"
#include "store/ads/TestAdPrefs.h"
#include "store/ads/TestAdvert.h"

namespace {

constexpr double SlowSeconds = 8;

class FullScreen : public Advert {
public:
    FullScreen(AdKind kind, std::string unit) : kind(kind), unit(std::move(unit)) {}
    void show(Reply<bool> done) override {
        // Developers can choose with this setting how the test adverts fail.
        if (Prefs::TestAdverts == "broken") return done(false);
        app().make<TestAdvert>(kind, std::move(done));
        if (auto* network = find<AdNetwork>()) network->onPaid({unit, 0, "USD", "test", "TestAdverts"});
    }

private:
    const AdKind kind;
    const std::string unit;
};

template <class Panel> class PanelAdvert : public Advert {
public:
    ~PanelAdvert() override { hide(); }
    void show(Reply<bool>) override {
        if (!panel) panel = &app().make<Panel>();
    }
    void hide() override {
        if (panel) panel->destroy();
        panel = {};
    }

private:
    Ref<Panel> panel;
};

std::shared_ptr<Advert> createAdvert(AdKind kind, const std::string& unit) {
    if (kind == AdKind::Banner) return std::make_shared<PanelAdvert<AdBanner>>();
    if (kind == AdKind::Rectangle) return std::make_shared<PanelAdvert<AdRectangle>>();
    return std::make_shared<FullScreen>(kind, unit);
}

} // namespace

void TestAdverts::load(AdKind kind, const std::string& unit, Reply<std::shared_ptr<Advert>> done) {
    std::string behaviour = Prefs::TestAdverts;
    if (behaviour == "none") return done(nullptr);
    if (behaviour != "slow") return done(createAdvert(kind, unit));
    later("load", SlowSeconds, [kind, unit, done] { done(createAdvert(kind, unit)); });
}
