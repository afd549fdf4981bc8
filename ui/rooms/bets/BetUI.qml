import QtQuick
import "qrc:/ui"
import "qrc:/ui/backend/profile/parts"
import "qrc:/ui/controls"
import "parts"

// The bets as a list, under what the player has.
DesignSpace {
    Backdrop { name: "back/lamp.jpg" }
    Scroller {
        id: list
        readonly property real step: 320 // from one bet to the next
        // It comes to rest where the bet that suits the player is the second one, unless he turns elsewhere.
        property real arrived: 0

        anchors.top: bar.bottom
        anchors.bottom: foot.top
        anchors.horizontalCenter: parent.horizontalCenter
        width: Math.min(parent.width, 1160)
        onArrivedChanged: scrollTo(arrived)
        onMovingChanged: coming.stop()
        NumberAnimation on arrived {
            id: coming
            running: screen.suited > 1
            to: (screen.suited - 1) * list.step
            duration: 1500
            easing.type: Easing.OutQuad
        }

        Column {
            x: 40
            width: parent.width - 80
            topPadding: 40
            bottomPadding: Math.max(40, list.height - list.step) // the last one can be the first in sight
            spacing: list.step - 300

            Repeater {
                model: screen.control("rooms").rows
                BetRow {
                    required property int index
                    width: list.width - 80
                    plain: screen.isPlain
                    scale: plain ? 1 : (1 + 0.2 * Math.max(0, 1 - Math.abs(list.scrolled / list.step - index))) / 1.2
                }
            }
        }
    }
    ProfileBar {
        id: bar
        width: parent.width
        node: screen.control("topBar")
    }
    Item {
        id: foot
        anchors.bottom: parent.bottom
        width: parent.width
        height: 180

        Band {
            anchors.fill: parent
            above: true
        }
        IconButton {
            anchors.left: parent.left
            anchors.leftMargin: Theme.margin
            anchors.verticalCenter: parent.verticalCenter
            width: 124
            sign: "back"
            control: screen.control("BackBtn")
        }
    }
}
