import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The button that starts the search for an online match. It shows the entry fee. If the player has too few
// coins, it also shows how many are missing.
//   `node`: a C++ `BetOffer`.
UiButton {
    id: button

    property var node
    readonly property var missing: node.control("missing")
    readonly property var betButton: node.control("betBtn")

    height: 160
    style: missing.shown ? Theme.secondary : Theme.primary
    sign: missing.shown ? "lock" : "play"
    caption: node.control("fee")
    chargesFee: true
    onClicked: betButton.press()

    Glint {
        visible: button.betButton.interactable && !button.missing.shown
        delay: 1200
        pause: 4200
        inset: 14
        corner: 40
        anchors.bottomMargin: 21 // the moving light must not cover the button's shadow
    }
    Rectangle { // the number of missing coins, on the lower edge of the button
        anchors.horizontalCenter: parent.horizontalCenter
        y: parent.height - 26
        visible: button.missing.shown
        width: Math.min(parent.width, missingText.implicitWidth + 48)
        height: 54
        radius: 27
        color: "#f00a1226"
        border { color: Theme.gold; width: 2 }

        UiText {
            id: missingText
            anchors.centerIn: parent
            width: parent.width - 40
            height: parent.height
            horizontalAlignment: Text.AlignHCenter
            text: button.missing.text
            size: Theme.small + 2
            color: Theme.gold
        }
    }
}
