/*
 * Creates the redirection manager and registers a callback that adds the shop page to a home
 * screen.
 */
#include "shared/Ranks.h"
#include "shell/home/HomeScreen.h"
#include "store/shop/ShopPage.h"
#include "store/shop/ShopRedirectionManager.h"

void installShop(App& app) {
    app.make<ShopRedirectionManager>();
    homeBuild().add(HomeBuild::Shop, [](HomeScreen& home) { home.addPage<ShopPage>(); });
}
