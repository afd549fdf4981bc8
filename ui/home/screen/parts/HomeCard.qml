import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A card on the home page that starts a game mode.
//   `control`: a C++ `HomeEntry`.
Photo {
    id: card

    property var control
    readonly property bool isSmall: width < 420

    name: control.picture
    decodedWidth: 700
    keepsTop: true
    shadeOpacity: 0.95

    UiText {
        id: caption
        anchors.left: parent.left
        anchors.right: parent.right
        anchors.bottom: parent.bottom
        anchors.leftMargin: 22
        anchors.rightMargin: 22
        anchors.bottomMargin: card.isSmall ? 14 : 22
        height: 76
        horizontalAlignment: Text.AlignHCenter
        control: card.control.control("caption")
        size: card.isSmall ? Theme.body : Theme.heading - 2
        bold: true
        style: Text.Raised
        styleColor: "#c0000000"
    }
    Rectangle { // the fee for a match and the prize
        id: stakes
        anchors.horizontalCenter: parent.horizontalCenter
        anchors.bottom: caption.top
        anchors.bottomMargin: -6
        visible: card.control.control("prize").shown
        width: amounts.width + 28
        height: 48
        scale: Math.min(1, (card.width - 32) / width) // shrinks large amounts, so that all digits fit
        radius: height / 2
        color: "#b0060b1a"

        Row {
            id: amounts
            anchors.centerIn: parent
            spacing: 14

            Repeater {
                model: [["coin", "bet"], ["cup", "prize"]]
                Row {
                    id: stake
                    required property var modelData
                    spacing: 6
                    Picture {
                        width: 42
                        height: width
                        name: "icons/" + stake.modelData[0] + ".png"
                    }
                    UiText {
                        height: 42
                        control: card.control.control(stake.modelData[1])
                        size: Theme.small
                        bold: true
                        color: Theme.gold
                    }
                }
            }
        }
    }
    LiveNote { // placed on the card's frame, so that it doesn't cover the picture
        parent: card
        anchors.right: parent.right
        anchors.rightMargin: Math.max(0, Math.min(20, card.width - width * scale))
        y: -16
        scale: Math.max(0.8, Math.min(1, card.width / width)) // long texts shrink on a small card
        transformOrigin: LayoutMirroring.enabled ? Item.TopLeft : Item.TopRight
        sign: card.control.locked && !live.visible ? "lock" : ""
        control: card.control.control("note")
    }
    LiveTag {
        id: live
        anchors.left: parent.left
        anchors.leftMargin: 22
        y: 48
        control: card.control.control("live")
        blinksDark: true
    }
    HomeNote {
        anchors.right: parent.right
        anchors.top: parent.top
        anchors.margins: 22
        anchors.topMargin: card.control.control("note").shown ? 48 : 22
        showsDot: true
        control: card.control.control("players")
    }
    Glint {
        visible: card.control.glint
        pause: 3000
    }
    Touch {
        shrinks: card
        control: card.control
    }
}
