import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "parts"

// Screen on which a chest opens and deals its rewards as cards.
DesignSpace {
    id: view

    readonly property bool isIdle: screen.stage === "Idle"
    readonly property bool isOver: screen.reached("stage", "Collected")
    // Fades in everything around the chest. The chest itself is already visible, because it has flown here
    // from the home screen.
    property real fadeProgress: 0
    NumberAnimation on fadeProgress { from: 0; to: 1; duration: Theme.mediumDuration }
    opacity: screen.stage === "Leaving" ? 0 : 1
    Behavior on opacity { NumberAnimation { duration: Theme.mediumDuration } }

    Backdrop { opacity: view.fadeProgress }
    Rectangle {
        anchors.fill: parent
        opacity: view.fadeProgress
        color: "#80040814"
    }
    Item {
        id: page
        anchors.fill: parent

        readonly property real middle: width / 2
        // The y coordinates of the reward card and of the chest. The card is above the chest, and the chest
        // is near the lower edge.
        readonly property real cardY: 176 + 462 + Math.max(0, height - 1920) * 0.35
        readonly property real chestY: height - 360 - Math.max(0, height - 1920) * 0.2

        Radiance {
            x: page.middle - width / 2
            y: chest.y + (chest.height - height) / 2
            width: 980
            opacity: view.fadeProgress
            visible: !view.isOver
        }
        ChestLook {
            id: chest
            x: page.middle - width / 2
            y: (view.isIdle ? page.height * 0.52 : page.chestY) - height / 2
            width: 560
            height: width
            kind: screen.ChestType
            isOpen: !view.isIdle
            rattles: view.isIdle
            // At first, the chest has the size that it had at the end of its flight from the home screen.
            scale: view.isIdle ? 0.84 : view.isOver ? 0 : 1
            Behavior on y { NumberAnimation { duration: Theme.mediumDuration; easing.type: Easing.OutQuad } }
            Behavior on scale { NumberAnimation { duration: Theme.mediumDuration; easing.type: Easing.OutQuad } }

            // Number of cards that are still in the chest.
            readonly property int remainingCards: screen.remainingAssets
            // The chest jumps for each card that comes out, except the first.
            onRemainingCardsChanged: if (remainingCards < cards.count - 1 && !view.isOver) jump.restart()
            transform: Translate { id: hop }
            SequentialAnimation {
                id: jump
                NumberAnimation { target: hop; property: "y"; to: -90; duration: 250; easing.type: Easing.OutQuad }
                NumberAnimation { target: hop; property: "y"; to: 0; duration: 250; easing.type: Easing.InQuad }
            }
        }
        Badge {
            x: page.middle + 210
            y: page.chestY - 210
            scale: 1.6
            count: screen.remainingAssets
            opacity: view.isIdle ? 0 : 1
        }
        Ribbon {
            anchors.horizontalCenter: parent.horizontalCenter
            y: page.height * 0.16
            visible: view.isIdle
            scale: view.fadeProgress
            tint: "blue"
            caption: screen.control("chestName")
        }

        Loader { // shows a spinner if the server's answer takes long
            x: page.middle - width / 2
            y: page.height * 0.76
            active: view.isIdle && screen.isAwaited
            sourceComponent: Spinner {
                NumberAnimation on opacity { from: 0; to: 1; duration: 900; easing.type: Easing.InCubic }
            }
        }

        // Blocks touches on the home screen below this screen.
        MultiPointTouchArea { anchors.fill: parent }
        Touch { control: screen.control("ChestOpenButton"); shrinks: null }

        // The player's coins, collection and gems. The cards fly to these counters.
        Row {
            id: counters
            anchors.horizontalCenter: parent.horizontalCenter
            y: 56
            opacity: view.fadeProgress
            spacing: 48

            Counter { id: coins; control: screen.control("coins") }
            Picture {
                id: collection
                anchors.verticalCenter: parent.verticalCenter
                width: 116
                height: width
                name: "ui/round-blue.png"
                Picture { anchors.centerIn: parent; width: 62; height: width; name: "signs/board.png" }
            }
            Counter { id: gems; control: screen.control("gems"); icon: "icons/gem.png" }
        }
        Repeater {
            id: cards
            model: screen.control("cards").rows

            DealtCard {
                id: dealt
                required property var modelData
                readonly property Item counter: card.icon === "" ? collection : card.icon === "icons/gem.png" ? gems : coins

                card: modelData
                chestPoint: Qt.point(page.middle, page.chestY - 90)
                frontPoint: Qt.point(page.middle, page.cardY)
                balancePoint: Qt.point(counters.x + counter.x + (counter === collection ? counter.width : counter.height) / 2,
                                       counters.y + counter.y + counter.height / 2)
                onPlaceChanged: {
                    if (place !== "Taken" || counter === collection) return
                    const flight = counter === gems ? gemFlight : coinFlight
                    flight.fly(cardCenter, card.icon, counter)
                }
            }
        }
        Item { id: cardCenter; x: page.middle; y: page.cardY }
        CoinFlight { id: coinFlight }
        CoinFlight { id: gemFlight }

        UiText {
            anchors.horizontalCenter: parent.horizontalCenter
            y: page.height - height - 40
            width: 900
            height: 70
            horizontalAlignment: Text.AlignHCenter
            control: screen.control("tapToGetAssetCallout")
            size: Theme.heading
            bold: true
        }
        Loader {
            anchors.fill: parent
            active: view.isOver
            sourceComponent: ChestContents {}
        }
        IconButton {
            anchors.right: parent.right
            anchors.bottom: parent.bottom
            anchors.margins: Theme.margin
            control: screen.control("shareBtn")
            sign: "share"
        }
    }
}
