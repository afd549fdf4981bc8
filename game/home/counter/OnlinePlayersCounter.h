#pragma once

#include "shell/home/HomeScreen.h"

struct HttpResponse;

/// Shows on the home screen's play buttons how many players are online. The numbers are loaded once after
/// each start of the app, and stored for the next start.
class OnlinePlayersCounter : public Object {
public:
    explicit OnlinePlayersCounter(HomeScreen& home);

private:
    void Init();
    void take(const HttpResponse& reply);
    void SetDataToTexts();

    HomeScreen& home;
};
