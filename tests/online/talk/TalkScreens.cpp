#include "app/ScreenRows.h"
#include "matchui/hud/GameUI.h"
#include "online/talk/ChatManager.h"
#include "online/talk/GiftFlight.h"
#include "online/talk/GiftPanel.h"
#include "online/talk/SmileyCallout.h"

namespace {

/// The opponent of the match that is open.
PlayerUI& opponent() {
    for (auto* screen : app().screens())
        if (auto* hud = dynamic_cast<GameUI*>(screen)) return hud->player2UI;
    throw std::runtime_error("no match is open");
}

const ScreenRows rows{
    {"SmileyCallout", [] { app().make<SmileyCallout>(true); }},
    {"GiftPanel", [] { app().make<GiftPanel>().show(opponent()); }},
    {"GiftFlight",
     [] {
         auto& to = opponent();
         app().make<GiftFlight>(*Gift::find("c2"), static_cast<GameUI*>(to.parent())->player1UI, to);
     }},
    {"ChatManager",
     [] {
         auto& chat = app().make<ChatManager>();
         chat.add("avatars/leo.png", false).childText.term("THANKS!_TextChatCallout");
         chat.add("avatars/meera.png", true).childText = "WWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWW";
         for (int i = 0; i < 6; ++i)
             chat.add("avatars/leo.png", i % 2).childText = "Well, that was a lucky one! Wasn't it, dear?";
     }},
};

} // namespace
