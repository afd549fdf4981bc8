#include "online/talk/ChatManager.h"

#include "platform/Characters.h"
#include "shared/services/Ads.h"

ChatManager::ChatListObject::ChatListObject(bool isOwn, bool hasMenu) {
    this->isOwn = isOwn;
    if (hasMenu) reportUserBtn.emplace(*this, "reportUserBtn");
}

ChatManager::ChatManager(bool isOldDesign)
    : TalkPanel(isOldDesign ? "OlderChat" : "ChatManager"), isOldDesign(isOldDesign) {
    sendBtn.onClick = [this] { SendMsg(); };
}

void ChatManager::enabled() {
    if (auto* ads = find<Ads>()) ads->showPanel(AdPanel::Banner, false);
}

void ChatManager::disabled() {
    if (auto* ads = find<Ads>()) ads->showPanel(AdPanel::Banner, true);
}

ChatManager::ChatListObject& ChatManager::add(const std::string& avatar, bool isOwn) {
    constexpr size_t MaxMessages = 200; // in case a player never stops writing
    if (content.size() == MaxMessages) content.remove(content[0]);
    bool hasMenu = isOldDesign && !isOwn;
    auto& message = content.add(isOwn, hasMenu);
    message.userImage.source = avatar;
    return message;
}

void ChatManager::SendMsg() {
    std::string message(firstCharacters(userMsg.text.get(), MaxLength));
    std::ranges::replace_if(
        message, [](unsigned char c) { return c < ' '; }, ' '); // a pasted text may contain line breaks
    bool isBlank = message.find_first_not_of(' ') == message.npos;
    if (isBlank || !onSubmit) return;
    bool isSent = onSubmit(message);
    if (!isSent) return; // the text stays in the field, for another attempt
    userMsg.text = "";
    if (isOldDesign) hide(); // the old design closes after each message
}
