#pragma once

#include "shell/home/HomeScreen.h"

struct HttpResponse;

/// Shows on the home screen's play buttons how many players are online. Until the current numbers are loaded,
/// the buttons show the numbers from the previous run of the app.
class OnlinePlayersCounter : public Object {
public:
    explicit OnlinePlayersCounter(HomeScreen& home);

private:
    void Init();
    void applyReply(const HttpResponse& reply);
    void SetDataToTexts();

    HomeScreen& home;
};
