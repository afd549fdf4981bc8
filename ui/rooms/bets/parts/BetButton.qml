import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The button that starts the search for an online match. It shows the entry fee. If the player has too few
// coins, it also shows how many are missing.
//   `node`: a C++ `BetOffer`.
UiButton {
    id: way

    property var node
    readonly property var missing: node.control("missing")
    readonly property var bet: node.control("betBtn")

    height: 160
    style: missing.shown ? Theme.secondary : Theme.primary
    sign: missing.shown ? "lock" : "play"
    caption: node.control("fee")
    chargesFee: true
    onClicked: bet.press()

    Glint {
        visible: way.bet.interactable && !way.missing.shown
        delay: 1200
        pause: 4200
        inset: 14
        corner: 40
        anchors.bottomMargin: 21 // the moving light must not cover the button's shadow
    }
    Rectangle { // the number of missing coins, on the lower edge of the button
        anchors.horizontalCenter: parent.horizontalCenter
        y: parent.height - 26
        visible: way.missing.shown
        width: Math.min(parent.width, more.implicitWidth + 48)
        height: 54
        radius: 27
        color: "#f00a1226"
        border { color: Theme.gold; width: 2 }

        UiText {
            id: more
            anchors.centerIn: parent
            width: parent.width - 40
            height: parent.height
            horizontalAlignment: Text.AlignHCenter
            text: way.missing.text
            size: Theme.small + 2
            color: Theme.gold
        }
    }
}
