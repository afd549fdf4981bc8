#include "matchui/hud/GameUI.h"

#include "shared/AvatarsList.h"

GameUI::GameUI(GameManager& match) : MatchUI("GameUI", match) { isShared = userPrefs().IsLocalType(); }

// --- Players

void GameUI::setProfile(bool computerMatch) {
    auto& texts = app().the<Texts>();
    auto say = [&](const char* term) { return texts.translate(term).value_or(term); };
    auto& avatars = AvatarsList::avatars();

    auto own = PlayerIdentity::getUserAvatar();
    // A friend at the same device has no account here, but a face of their own.
    int friends = app().random().range(1, int(avatars.size()) - 1);
    if (avatars[size_t(friends)] == AvatarsList::getImage(own)) friends += 1;

    player1UI.InitialSetProfileUI(computerMatch ? say("YOU") : say("PLAYER") + " 1",
                                  AvatarsList::getImage(own), "", 0);
    player2UI.InitialSetProfileUI(computerMatch ? say("CPU") : say("PLAYER") + " 2",
                                  computerMatch ? avatarsList().BotAvatar() : avatars[size_t(friends)], "",
                                  0);
    if (int frame = PlayerIdentity::getUserFrameId(); frame != 0) player1UI.SetFrame(frame);
}

PlayerUI* GameUI::panelOf(int seat) {
    for (auto* panel : {&player1UI, &player2UI})
        if (panel->playerIndex == seat) return panel;
    return nullptr;
}

void GameUI::addTokens(int seat, int kind, int count) {
    if (auto* panel = panelOf(seat)) panel->AddTokens(kind, count);
}

void GameUI::setQueen(int seat) {
    for (auto* panel : {&player1UI, &player2UI}) panel->SetRedActive(panel->playerIndex == seat);
}

// --- The turn

void GameUI::bounceProfile(int seat) {
    for (auto* panel : {&player1UI, &player2UI}) {
        panel->ActiveTurn = panel->playerIndex == seat;
        panel->ProgressUI = panel->ActiveTurn ? 1 : 0;
    }
    bolt = "blue";
}

void GameUI::setProgress(int seat, double left) {
    if (auto* panel = panelOf(seat)) panel->ProgressUI = left;
}

/// The match is decided: nobody's time runs any more.
void GameUI::hideExit() {
    MatchUI::hideExit();
    player1UI.ProgressUI = 0;
    player2UI.ProgressUI = 0;
}
