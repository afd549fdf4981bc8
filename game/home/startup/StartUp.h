#pragma once

#include "backend/cloud/Snapshot.h"
#include "home/startup/StartRoutes.h"
#include "platform/Reply.h"
#include "platform/Screen.h"

/// The screen that is visible while the app starts, usually for a few frames.
struct StartUpScene : Screen {
    StartUpScene() : Screen("StartUpScene", Layer::Scene) {}
};

/// Runs the start of the app: it signs the player in, reads their match status and loads the adverts. Then it
/// opens the login scene, the home screen, or the player's running match.
///
/// Each step has a time limit, so that the app also starts without a connection.
class StartUp : public Object {
private:
    void started() override;

    void awaitSignIn();
    void handleAccountQuestion(bool isOpen);
    void getPsNodeData();
    void HandlePsNodeResponse();
    void rejoin(const PlayerStatus& match);
    void NogameIdFound();
    void InitAds(std::function<void()> done);
    void goTo(StartRoutes::NextStep step);

    SignInState::NextStep signInStep = {};
    Reply<bool> onSignIn;
    bool isChoosingAccount = false; ///< the player is being asked which account to use

    // The server's answers about the player's match status and daily bonus. Empty until they arrive.
    std::optional<Snapshot> dataSnapshotValue;
    std::optional<bool> isDailyBonusDataFetchSuccess;
};
