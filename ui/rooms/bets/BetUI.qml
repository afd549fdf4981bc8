import QtQuick
import "qrc:/ui"
import "qrc:/ui/backend/profile/parts"
import "qrc:/ui/controls"
import "parts"

// A list of the bets for an online match. The player's balance is above it.
DesignSpace {
    Backdrop { name: "back/lamp.jpg" }
    Scroller {
        id: list
        readonly property real rowDistance: 320 // distance from one row to the next
        // The scroll position while the list scrolls automatically to the bet that suits the player's coins.
        property real autoScrollPosition: 0

        anchors.top: bar.bottom
        anchors.bottom: foot.top
        anchors.horizontalCenter: parent.horizontalCenter
        width: Math.min(parent.width, 1160)
        onAutoScrollPositionChanged: scrollTo(autoScrollPosition)
        onMovingChanged: autoScroll.stop()
        NumberAnimation on autoScrollPosition {
            id: autoScroll
            running: screen.suited > 1
            to: (screen.suited - 1) * list.rowDistance // the bet is then in the second row
            duration: 1500
            easing.type: Easing.OutQuad
        }

        Column {
            x: 40
            width: parent.width - 80
            topPadding: 40
            // Lets the player scroll the last row to the top.
            bottomPadding: Math.max(40, list.height - list.rowDistance)
            spacing: list.rowDistance - 300

            Repeater {
                model: screen.control("rooms").rows
                BetRow {
                    required property int index
                    width: list.width - 80
                    isPlain: screen.isPlain
                    // The row at the top is the largest. The others shrink with their distance from it.
                    scale: isPlain ? 1 : (1 + 0.2 * Math.max(0, 1 - Math.abs(list.scrollPosition / list.rowDistance - index))) / 1.2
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
