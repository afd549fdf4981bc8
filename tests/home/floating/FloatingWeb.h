#pragma once

#include "ReplaceService.h"
#include "home/floating/FloatingIconManager.h"
#include "platform/Device.h"
#include "platform/Scenes.h"
#include "shared/prefs/HomePrefs.h"
#include "shared/prefs/PrefsTables.h"
#include "shared/session/Tutorials.h"

#include <fstream>

/// Fake web client that returns the same image for every address.
struct FloatingWeb : Object, WebClient {
    static constexpr const char* Address = "https://pictures.example/icon.png";

    FloatingWeb() {
        replaceService<WebClient>(*this);
        std::ifstream file("assets/art/icons/chest.png", std::ios::binary);
        answer.body.assign(std::istreambuf_iterator<char>(file), {});
    }
    void send(HttpRequest request, Reply<HttpResponse> done) override {
        requests.push_back(std::move(request));
        later("answer", answerDelay, [this, done] { done(answer); });
    }

    HttpResponse answer{.status = 200};
    double answerDelay = 0;
    std::vector<HttpRequest> requests;
};

/// Opens the home screen with the floating icon that `data` describes. The player has finished the tutorials.
inline void openHomeWith(const FloatingAction::FloatingIconData& data) {
    tutorials().SetTutorial(false);
    tutorials().SetTutorial2(false);
    prefsTables().setOverride(*prefsTables().find("FloatingPrefs"), recordText(data));
    app().scenes().load("MainMenu_NewUI");
}
