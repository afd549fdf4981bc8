#include "app/ScreenRows.h"
#include "online/hud/OnlineTable.h"
#include "online/link/SideChannels.h"
#include "online/talk/ChatCallout.h"
#include "online/talk/ChatManager.h"
#include "online/talk/Emoji.h"
#include "online/talk/GiftFlight.h"
#include "online/talk/GiftPanel.h"
#include "online/talk/SmileyCallout.h"
#include "shell/language/LanguageTerms.h"

namespace {

struct Link : Object {
    SideChannels channels{*this};
};

/// Opens a chat with more messages than the panel can show, and with the widest message.
void openLongChat() {
    constexpr bool Own = true;
    auto& chat = app().make<ChatManager>();
    chat.add("avatars/leo.png", !Own).childText.term("THANKS!_TextChatCallout");
    chat.add("avatars/meera.png", Own).childText = std::string(50, 'W');
    for (int i = 0; i < 6; ++i)
        chat.add("avatars/leo.png", i % 2).childText = "Well, that was a lucky one! Wasn't it, dear?";
}

const ScreenRows talkScreens{
    {"GameMultiplayerUI/talk",
     [] {
         app().make<Link>();
         openOnlineTable(/*ownSeat=*/1, /*fourSeats=*/true);
         app().tick(0.1, 0);
         auto& hud = dynamic_cast<GameMultiplayerUI&>(*find<MatchHud>());
         hud.talk.MsgNotify = true;
         hud.talk.gifts[2].gift.source = Gift::find("c9")->picture();
         hud.player1UI.bubble.showLine("Well, that was a lucky one! Wasn't it, dear?");
         hud.player2UI.bubble.showChat(LanguageTerms::getChatTerm("THANKS!"));
         hud.partnerUI->bubble.showSmiley(Emoji::picture(32), /*large=*/true);
         hud.secondOpponentUI->bubble.showSmiley(Emoji::picture(5), /*large=*/false);
         for (int seat = 0; seat < 4; ++seat)
             hud.Get_CorrectPlayerUi_Ref(seat)->bubble.cancel("hideSmileyRecived"); // keeps the bubble open
     }},
    {"SmileyCallout", [] { app().make<SmileyCallout>(/*hasPaid=*/true); }},
    {"ChatCallout", [] { app().make<ChatCallout>(); }},
    {"GiftPanel", [] { app().make<GiftPanel>().show(dynamic_cast<GameUI&>(*find<MatchHud>()).player2UI); }},
    {"GiftFlight", [] { app().make<GiftFlight>(*Gift::find("c2"), "player1UI", "player2UI").cancelAll(); }},
    {"ChatManager", openLongChat},
};

} // namespace
