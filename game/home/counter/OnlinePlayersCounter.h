#pragma once

#include "shell/home/HomeScreen.h"

struct HttpResponse;

/// Shows how many players are online on home's buttons to play. The numbers are requested once in a run of
/// the game, and stored for the next run.
class OnlinePlayersCounter : public Object {
public:
    explicit OnlinePlayersCounter(HomeScreen& home);

private:
    void Init();
    void take(const HttpResponse& reply);
    void SetDataToTexts();

    HomeScreen& home;
};
