import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The content of a lobby card whose seat is free.
//   `isTall`: true in a tall card.
//   `caption`: a C++ `Text` that says that the seat is free.
//   `inviteCaption`: a C++ `Text` for the button that invites a friend.
//   `hasArrow`: true to let an arrow point at that button.
Item {
    id: seat

    property bool isTall: false
    property var caption
    property var inviteCaption
    property bool hasArrow: false
    readonly property var invite: parent.node.control("BTN_invite")

    UiText {
        width: parent.width
        height: seat.invite.shown ? parent.height * 0.36 : parent.height
        horizontalAlignment: Text.AlignHCenter
        wrapMode: Text.WordWrap
        text: phrased(seat.caption.text)
        size: seat.isTall ? Theme.body : Theme.heading
        opacity: 0.75
    }
    UiButton {
        anchors.horizontalCenter: parent.horizontalCenter
        anchors.bottom: parent.bottom
        width: parent.width
        height: parent.height * 0.6
        size: seat.isTall ? Theme.body : Theme.heading
        style: Theme.positive
        sign: "add-friend"
        control: seat.invite
        caption: seat.inviteCaption

        HintArrow {
            visible: seat.hasArrow
            isBelow: !seat.isTall
            // Moves the arrow to the side, so that it doesn't cover the caption.
            offset: seat.isTall ? parent.width * 0.4 : 0
        }
    }
}
