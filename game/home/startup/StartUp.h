#pragma once

#include "backend/cloud/Snapshot.h"
#include "home/startup/StartRoutes.h"
#include "platform/Reply.h"
#include "platform/Screen.h"

/// What is seen while the game starts, mostly for a few frames.
struct StartUpScene : Screen {
    StartUpScene() : Screen("StartUpScene", Layer::Scene) {}
};

/// Leads from the start of the program to the login scene, home, or the match that the player is in: sign-in,
/// the status record, the adverts.
///
/// Each of its waits ends with its answer, with its time, or when the game is offline. Nothing is lost by
/// going on without an answer: the hub goes on signing in, and the home screen listens to the status record.
class StartUp : public Object {
private:
    void started() override;

    void awaitSignIn();
    void followQuestion(bool isOpen);
    void getPsNodeData();
    void HandlePsNodeResponse();
    void rejoin(const PlayerStatus& match);
    void NogameIdFound();
    void InitAds(std::function<void()> then);
    void go(StartRoutes::Way way);

    SignInState::Route route = {};
    Reply<bool> signIn;
    bool isAsked = false; ///< the player is, which account he wants

    // The two answers of the status read.
    std::optional<Snapshot> dataSnapshotValue;
    std::optional<bool> isDailyBonusDataFetchSuccess;
};
