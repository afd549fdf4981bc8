import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// Animates a reward card: it flies out of the chest, stops in front of the player, and flies to the player's
// balance.
//   `card`: a C++ `ChestCard`.
//   `from`, `rest`, `goal`: positions of the card's centre in the chest, in front of the player, and at the
//     balance.
Item {
    id: dealt

    property var card
    property point from
    property point rest
    property point goal
    readonly property string place: card.place

    // Progress of the card: 0 in the chest, 1 in front of the player, 2 at the balance.
    property real way: 0
    onPlaceChanged: if (place !== "InChest") go(place === "Taken" ? 2 : 1)

    readonly property real there: Math.min(1, way)
    readonly property real gone: Math.max(0, way - 1)
    readonly property real turn: Math.cos(Math.PI * Math.min(1, Math.max(0, 1.6 - there * 1.7)))

    function go(there) {
        flight.to = there
        flight.duration = there > 1 ? 500 : 420
        flight.easing.type = there > 1 ? Easing.InQuad : Easing.OutCubic
        flying.restart()
    }
    SequentialAnimation {
        id: flying
        PauseAnimation { duration: flight.to > 1 ? 0 : 500 } // waits until the chest has opened or jumped
        NumberAnimation { id: flight; target: dealt; property: "way" }
    }

    x: from.x + (rest.x - from.x) * there + (goal.x - rest.x) * gone
    y: from.y + (rest.y - from.y) * there + (goal.y - rest.y) * gone
    visible: way > 0 && way < 2
    scale: (0.15 + 0.95 * there) * (1 - 0.85 * gone)

    // Loads the card in the background while it is still in the chest.
    Loader {
        active: dealt.place !== "Taken" || dealt.way < 2
        asynchronous: dealt.place === "InChest"
        sourceComponent: Item {
            transform: Scale { xScale: Math.max(0.03, Math.abs(dealt.turn)) }

            Card {
                x: -290
                y: -400
                width: 580
                height: 800
                visible: dealt.turn < 0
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
                visible: dealt.turn >= 0
                card: dealt.card
                counting: dealt.there === 1

                Glint {
                    inset: 26
                    corner: 40
                    delay: 420
                }
            }
            Sparks {
                id: sparks
                radius: 460
                readonly property bool due: dealt.card.complete && dealt.way === 1
                onDueChanged: if (due) start()
            }
        }
    }
}
