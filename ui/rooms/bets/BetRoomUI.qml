import QtQuick
import "qrc:/ui"
import "qrc:/ui/backend/profile/parts"
import "qrc:/ui/controls"
import "qrc:/ui/matchui/chooser/parts"
import "parts"

// A row of cards with the cities in which an online match can be played. The player's balance is above it.
DesignSpace {
    Backdrop { name: "back/lamp.jpg" }
    CardRow {
        id: cities
        readonly property int cardWidth: Math.min(860, height / 1.3)
        readonly property int cardHeight: Math.min(height - 36, cardWidth * 1.5)

        anchors.top: head.bottom
        anchors.bottom: parent.bottom
        anchors.topMargin: 70
        anchors.bottomMargin: dots.visible ? 110 : 60
        width: parent.width
        node: screen.control("cardScrollRect")
        pitch: cardWidth + 28
        model: screen.control("rooms").rows
        snapMode: ListView.SnapOneItem
        Component.onCompleted: enter()

        delegate: CardRow.Card {
            id: slot

            BetCard {
                anchors.horizontalCenter: parent.horizontalCenter
                y: Math.round((cities.height - height) / 2 + 36 * slot.distanceFromMiddle)
                width: cities.cardWidth
                height: cities.cardHeight
                node: slot.node
            }
            // Ignores taps on a city's card while the card moves away. Otherwise, the player could pay the
            // fee of the wrong city.
            MultiPointTouchArea {
                anchors.fill: parent
                visible: slot.isLeaving
            }
        }
    }
    Row { // dots for the number of cities and the selected city, between two arrows
        id: dots
        anchors.horizontalCenter: parent.horizontalCenter
        y: Math.min(cities.y + (cities.height + cities.cardHeight) / 2 + 30, parent.height - height - 16)
        visible: cities.count > 1
        spacing: 22

        component Arrow: IconButton {
            width: 92
            opacity: enabled ? 1 : 0
        }
        Arrow {
            sign: "back"
            control: cities.node.control("LeftButton")
        }
        Repeater {
            model: cities.count
            Rectangle {
                required property int index
                readonly property bool chosen: index === cities.currentIndex
                anchors.verticalCenter: parent.verticalCenter
                width: 22
                height: width
                radius: width / 2
                color: chosen ? Theme.gold : Theme.border
                scale: chosen ? 1.3 : 1
            }
        }
        Arrow {
            sign: "forward"
            control: cities.node.control("RightButton")
        }
    }
    IconButton { // button for the choice of strikers, near the thumb
        id: striker
        anchors.right: parent.right
        anchors.rightMargin: Math.max(Theme.margin, (parent.width - cities.cardWidth) / 2)
        anchors.verticalCenter: dots.verticalCenter
        width: 140
        icon: screen.striker + ".png"
        control: screen.control("strikerBtn")
    }
    ProfileBar {
        id: bar
        width: parent.width
        node: screen.control("topBar")
    }
    Item {
        id: head
        anchors.top: bar.bottom
        anchors.topMargin: 24
        anchors.horizontalCenter: parent.horizontalCenter
        width: Math.min(parent.width, 1360) - 48
        height: 124

        IconButton {
            anchors.left: parent.left
            width: 124
            sign: "back"
            control: screen.control("BackBtn")
        }
        Lettering {
            anchors.centerIn: parent
            text: screen.control("vsmode").text + " · " + screen.control("variant").text
            size: Theme.title
            maximumWidth: parent.width - 300
        }
        IconButton {
            anchors.right: parent.right
            width: 124
            icon: control.picture
            control: screen.control("_kestroIcon")

            Glint {
                pause: 2400
                inset: 20
                corner: 0
            }
            Spinner {
                anchors.fill: parent
                visible: parent.control.control("loading").shown
            }
        }
    }
}
