import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// Animates a reward card: it flies out of the chest, stops in front of the player, and flies to the player's
// balance.
//   `card`: a C++ `ChestCard`.
//   `chestPoint`, `frontPoint`, `balancePoint`: positions of the card's centre in the chest, in front of
//     the player, and at the balance.
Item {
    id: dealt

    property var card
    property point chestPoint
    property point frontPoint
    property point balancePoint
    readonly property string place: card.place

    // Progress of the card: 0 in the chest, 1 in front of the player, 2 at the balance.
    property real progress: 0
    onPlaceChanged: if (place !== "InChest") moveTo(place === "Taken" ? 2 : 1)

    // The two parts of the progress, each from 0 to 1: to the player, and on to the balance.
    readonly property real toFront: Math.min(1, progress)
    readonly property real toBalance: Math.max(0, progress - 1)
    // The card turns over on its way to the player: -1 is its back, 1 is its face.
    readonly property real flip: Math.cos(Math.PI * Math.min(1, Math.max(0, 1.6 - toFront * 1.7)))

    function moveTo(position) {
        flight.to = position
        flight.duration = position > 1 ? 500 : 420
        flight.easing.type = position > 1 ? Easing.InQuad : Easing.OutCubic
        flying.restart()
    }
    SequentialAnimation {
        id: flying
        PauseAnimation { duration: flight.to > 1 ? 0 : 500 } // waits until the chest has opened or jumped
        NumberAnimation { id: flight; target: dealt; property: "progress" }
    }

    x: chestPoint.x + (frontPoint.x - chestPoint.x) * toFront + (balancePoint.x - frontPoint.x) * toBalance
    y: chestPoint.y + (frontPoint.y - chestPoint.y) * toFront + (balancePoint.y - frontPoint.y) * toBalance
    visible: progress > 0 && progress < 2
    scale: (0.15 + 0.95 * toFront) * (1 - 0.85 * toBalance)

    // Loads the card in the background while it is still in the chest.
    Loader {
        active: dealt.place !== "Taken" || dealt.progress < 2
        asynchronous: dealt.place === "InChest"
        sourceComponent: Item {
            transform: Scale { xScale: Math.max(0.03, Math.abs(dealt.flip)) }

            Card {
                x: -290
                y: -400
                width: 580
                height: 800
                visible: dealt.flip < 0
                chosen: true

                Picture {
                    anchors.centerIn: parent
                    width: 300
                    height: width
                    name: "icons/crown.png"
                }
            }
            CardFace {
                id: face
                x: -width / 2
                y: -height / 2
                visible: dealt.flip >= 0
                card: dealt.card
                countsNewPieces: dealt.toFront === 1

                Glint {
                    inset: 26
                    corner: 40
                    delay: 420
                }
            }
            Sparks {
                id: sparks
                radius: 460
                readonly property bool celebrates: dealt.card.complete && dealt.progress === 1
                onCelebratesChanged: if (celebrates) start()
            }
        }
    }
}
