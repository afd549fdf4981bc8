#include "rooms/friends/JoinRoom.h"

#include "platform/Characters.h"
#include "shared/services/PrivateRooms.h"
#include "shared/services/Toasts.h"

namespace {

constexpr size_t RoomIdLength = 8;

std::string digitsOf(const std::string& text) {
    std::string digits;
    for (char32_t c : toCharacters(text))
        if (int digit = digitOf(c); digit >= 0 && digits.size() < RoomIdLength) digits += char('0' + digit);
    return digits;
}

} // namespace

JoinRoom::JoinRoom(int privateRoomType) : PopupAnimation("JoinRoom"), privateRoomType(privateRoomType) {
    roomIdField.text.onChange.connect(this, [this](auto& text) { roomIdField.text = digitsOf(text); });
    for (auto& digit : keypad.digits) // the buttons have the names "0" to "9"
        digit.onClick = [this, &digit] { roomIdField.text = roomIdField.text.get() + digit.name(); };
    keypad.deleteBtn.onClick = [this] {
        auto text = roomIdField.text.get();
        if (!text.empty()) text.pop_back();
        roomIdField.text = text;
    };
    joinNowBtn.onClick = [this] { JoinNowBtn_OnClick(); };
    closeBtn.onClick = [this] { ClosePopup(); };
}

void JoinRoom::JoinNowBtn_OnClick() {
    auto& roomId = roomIdField.text.get();
    if (roomId.empty()) return showToast("Room_id_is_blank_Please_enter_a_valid_8_digit_Room_ID_JoinRoom");
    if (roomId.size() < RoomIdLength) return showToast("Please_enter_a_valid_8_digit_Room_ID_JoinRoom");
    constexpr Loading* NoIndicator = nullptr;
    Reply<int> onMissingCoins; // nothing to do, because `Join` itself offers the missing coins
    if (auto* rooms = find<PrivateRooms>()) rooms->Join(roomId, NoIndicator, onMissingCoins, privateRoomType);
}
