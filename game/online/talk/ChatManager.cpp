#include "online/talk/ChatManager.h"

#include "platform/Characters.h"
#include "shared/services/Ads.h"

ChatManager::ChatListObject::ChatListObject(bool isOwn, bool hasMenu) {
    this->isOwn = isOwn;
    if (hasMenu) reportUserBtn.emplace(*this, "reportUserBtn");
}

ChatManager::ChatManager(bool isOlder) : TalkPanel(isOlder ? "OlderChat" : "ChatManager"), isOlder(isOlder) {
    sendBtn.onClick = [this] { SendMsg(); };
}

void ChatManager::enabled() {
    if (auto* ads = find<Ads>()) ads->showPanel(AdPanel::Banner, false);
}

void ChatManager::disabled() {
    if (auto* ads = find<Ads>()) ads->showPanel(AdPanel::Banner, true);
}

ChatManager::ChatListObject& ChatManager::add(const std::string& avatar, bool isOwn) {
    constexpr size_t MostLines = 200; // in case a player never stops writing
    if (content.size() == MostLines) content.remove(content[0]);
    auto& line = content.add(isOwn, isOlder && !isOwn);
    line.userImage.source = avatar;
    return line;
}

void ChatManager::SendMsg() {
    std::string line(firstCharacters(userMsg.text.get(), LongestLine));
    std::ranges::replace_if(
        line, [](unsigned char c) { return c < ' '; }, ' '); // a pasted text may contain line breaks
    if (line.find_first_not_of(' ') == line.npos || !submit || !submit(line)) return;
    userMsg.text = "";
    if (isOlder) hide();
}
