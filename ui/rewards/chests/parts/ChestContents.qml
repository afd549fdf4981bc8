import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// Shows all rewards of a chest side by side, after the last card. Players who skipped cards can see them
// here.
Item {
    // The light doesn't move. Otherwise, everything in front of it would be redrawn in each frame.
    Repeater {
        model: ["ui/rays.png", "ui/glow-gold.png"]
        Picture {
            required property string modelData
            anchors.centerIn: parent
            width: 1200
            height: width
            opacity: 0.7
            name: modelData
        }
    }
    Lettering {
        id: title
        anchors.horizontalCenter: parent.horizontalCenter
        y: shelf.y - height - 60
        text: screen.control("collectAllAssets").text
        size: Theme.huge * 1.2
        maximumWidth: 980
        opacity: 0
        SequentialAnimation on opacity {
            PauseAnimation { duration: Theme.mediumDuration }
            NumberAnimation { to: 1; duration: Theme.mediumDuration }
        }
    }
    Item {
        id: shelf
        readonly property int columns: cards.count === 4 ? 2 : Math.min(3, cards.count)
        readonly property int rows: Math.ceil(cards.count / columns)

        anchors.centerIn: parent
        anchors.verticalCenterOffset: 80
        height: rows * 470

        Repeater {
            id: cards
            model: screen.control("cards").rows

            CardFace {
                required property var modelData
                required property int index
                readonly property int row: Math.floor(index / shelf.columns)
                readonly property int cardsInRow: Math.min(shelf.columns, cards.count - row * shelf.columns)
                property real appearScale: 1

                x: (index % shelf.columns - (cardsInRow - 1) / 2) * 344 - width / 2
                y: row * 470 + 235 - height / 2
                z: card.isBest ? 1 : 0
                scale: (card.isBest && cards.count > 1 ? 0.57 : 0.53) * appearScale
                card: modelData
                isSmall: true

                Sparks { // the most valuable card appears last, with sparks
                    id: sparks
                    x: parent.width / 2
                    y: parent.height / 2
                    radius: 560
                }

                NumberAnimation on appearScale {
                    from: 0.3
                    to: 1
                    duration: Theme.mediumDuration + index * 50 + (card.isBest ? 260 : 0)
                    easing.type: Theme.spring
                    onFinished: if (card.isBest) sparks.start()
                }
            }
        }
    }
}
