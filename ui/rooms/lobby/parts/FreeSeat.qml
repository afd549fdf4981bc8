import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// On the card of a seat that nobody has taken yet.
//   tall    caption    inviteCaption: a friend can be called to it    pointed: an arrow shows where
Item {
    id: seat

    property bool tall: false
    property var caption
    property var inviteCaption
    property bool pointed: false
    readonly property var invite: parent.node.control("BTN_invite")

    UiText {
        width: parent.width
        height: seat.invite.shown ? parent.height * 0.36 : parent.height
        horizontalAlignment: Text.AlignHCenter
        wrapMode: Text.WordWrap
        text: phrased(seat.caption.text)
        size: seat.tall ? Theme.body : Theme.heading
        opacity: 0.75
    }
    UiButton {
        anchors.horizontalCenter: parent.horizontalCenter
        anchors.bottom: parent.bottom
        width: parent.width
        height: parent.height * 0.6
        size: seat.tall ? Theme.body : Theme.heading
        style: Theme.positive
        sign: "add-friend"
        control: seat.invite
        caption: seat.inviteCaption

        HintArrow {
            visible: seat.pointed
            below: !seat.tall
            aside: seat.tall ? parent.width * 0.4 : 0 // beside the caption
        }
    }
}
