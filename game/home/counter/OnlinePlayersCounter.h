#pragma once

#include "shell/home/HomeScreen.h"

struct HttpResponse;

/// Says on the ways to play how many play them. The numbers are fetched once in a run, and kept for the next.
class OnlinePlayersCounter : public Object {
public:
    explicit OnlinePlayersCounter(HomeScreen& home);

private:
    void Init();
    void take(const HttpResponse& reply);
    void SetDataToTexts();

    HomeScreen& home;
};
