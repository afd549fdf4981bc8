import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "parts"

// A card that slides in from below if the player has too few coins or gems. It shows the missing amount, and
// offers a pack that covers it.
DesignSpace {
    id: view

    readonly property var item: screen.control("shopItem").rows
    // Position of the card: 0 is below the screen, 1 is the final position. The card moves slightly too high
    // before it stops.
    property real slideProgress: 0

    Rectangle {
        anchors.fill: parent
        color: Theme.screenDimming
        opacity: screen.leaving ? 0 : view.slideProgress
        MultiPointTouchArea { anchors.fill: parent }
    }
    Panel {
        id: panel
        anchors.horizontalCenter: parent.horizontalCenter
        width: 1000
        height: moreButton.y + moreButton.height + 52
        y: parent.height - view.slideProgress * (height + 28)

        UiText {
            id: title
            anchors.horizontalCenter: parent.horizontalCenter
            y: 44
            width: parent.width - 220
            height: 84
            horizontalAlignment: Text.AlignHCenter
            control: screen.control("titleLocale")
            size: Theme.title
            bold: true
            color: Theme.gold
        }
        Row {
            anchors.horizontalCenter: parent.horizontalCenter
            y: 144
            spacing: 32

            Counter {
                id: purse
                control: screen.control("balance")
                icon: screen.icon
            }
            UiText {
                width: Math.min(implicitWidth, 590)
                height: purse.height
                control: screen.control("quantityRequired")
                color: Theme.secondaryText
            }
        }
        Repeater {
            model: view.item
            PackCard {
                required property var node
                anchors.horizontalCenter: parent.horizontalCenter
                y: 268
                width: 640
                height: 500
                pack: node
                onPurchased: flight.fly(this, screen.icon, purse)
            }
        }
        UiButton {
            id: moreButton
            anchors.horizontalCenter: parent.horizontalCenter
            y: 792
            width: 600
            height: 132
            style: Theme.secondary
            size: Theme.body + 4
            caption: screen.control("viewMoreTxt")
            control: screen.control("viewMoreBtn")
        }
        IconButton {
            anchors.right: parent.right
            anchors.top: parent.top
            anchors.margins: -34
            width: 124
            face: "red"
            sign: "close"
            control: screen.control("closeBtn")
        }
    }
    CoinFlight { id: flight }
    SequentialAnimation on slideProgress {
        running: !screen.leaving
        NumberAnimation { from: 0; to: 1.03; duration: 450 }
        NumberAnimation { to: 1; duration: 150 }
    }
    NumberAnimation on slideProgress { to: 0; duration: 450; easing.type: Theme.easeOut; running: screen.leaving }
}
