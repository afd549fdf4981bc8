/*
 * open() stores the match's node and the own seat key, and a second call replaces both when the
 * match is found again. The other calls do nothing and return at once.
 */
#include "online/link/SideChannels.h"

void SideChannels::open(const DatabaseReference& node, const std::string& seatKey) {
    match = node;
    playerKey = seatKey;
}
void SideChannels::matchOver() {}
void SideChannels::close() {}
void SideChannels::Set_RecentList(const Users_Node&) {}
void SideChannels::sendChatUpdates(int) {}
void SideChannels::sendPrivateMessage(const std::string&) {}
void SideChannels::sendGift(const std::string&, int64_t) {}
void SideChannels::MarkReplay() {}
void SideChannels::AddTokenPotted(int) {}
void SideChannels::AddEmojiData(const std::string&) {}
void SideChannels::AddGiftData(const std::string&, const std::string&) {}
