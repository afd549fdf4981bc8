import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The pot with the coins that the winner gets. At the start of the match, the entry fees fly from the
// players' portraits to the pot. If the player's own side wins, the coins fly from the pot to that side.
//   `node`: a C++ `GameMultiplayerUI`.
//   `avatars`: the portraits of the players, beginning with the player's own side.
Item {
    id: pot

    property var node
    property var avatars: []
    readonly property var ownAvatars: avatars.filter((avatar, index) => index % 2 === 0) // the two sides alternate
    readonly property var prize: node.control("prize")
    readonly property int payments: node.payments
    readonly property bool paysOut: node.paysOut
    // Seconds since the coins began to fly, or 0 while no coins fly.
    property real elapsed: 0
    // Opacity of the pot. It fades out from 1 to 0 when the prize is paid.
    property real potOpacity: paysOut ? 0 : 1
    Behavior on potOpacity { NumberAnimation { duration: 700 } }

    onPaymentsChanged: flight.restart()
    onPaysOutChanged: if (paysOut) flight.restart()

    width: 150
    height: 104
    visible: prize.shown

    SequentialAnimation {
        id: flight
        NumberAnimation { target: pot; property: "elapsed"; from: 0.001; to: 1.4; duration: 1400 }
        PropertyAction { target: pot; property: "elapsed"; value: 0 }
    }
    Picture {
        anchors.horizontalCenter: parent.horizontalCenter
        opacity: pot.potOpacity
        width: 66
        height: width
        name: "icons/coin.png"
        // The coin of the pot pulses while other coins fly.
        scale: pot.elapsed > 0.45 && pot.elapsed < 1.2 ? 1.12 + 0.1 * Math.sin(pot.elapsed * 40) : 1
    }
    Repeater {
        model: pot.elapsed <= 0 ? [] : pot.paysOut ? pot.ownAvatars : pot.avatars
        Item {
            id: payer

            required property var modelData
            readonly property real radius: modelData.width / 2
            readonly property point center: pot.mapFromItem(modelData, radius, radius)

            Repeater {
                model: 6
                Picture {
                    required property int index
                    readonly property real flightProgress: (pot.elapsed - 0.09 * index) / 0.5 // each coin flies for half a second
                    readonly property real easedProgress: flightProgress * flightProgress * (3 - 2 * flightProgress)
                    // Position of the coin: 0 at the player, 1 at the pot.
                    readonly property real towardsPot: pot.paysOut ? 1 - easedProgress : easedProgress

                    visible: flightProgress > 0 && flightProgress < 1
                    width: 54
                    height: width
                    x: payer.center.x + (pot.width / 2 - payer.center.x) * towardsPot - width / 2
                    y: payer.center.y + (33 - payer.center.y) * towardsPot - 70 * Math.sin(flightProgress * Math.PI) * (1 + index % 3) / 2 - width / 2
                    name: "icons/coin.png"
                }
            }
            Rectangle {
                x: payer.center.x - width / 2
                y: payer.center.y - payer.radius * 0.6 - height / 2 - 40 * pot.elapsed
                width: amount.contentWidth + 40
                height: 56
                radius: height / 2
                color: Theme.deep
                border.width: 3
                border.color: Theme.gold
                opacity: Math.min(1, 8 * pot.elapsed, 5 * (1.4 - pot.elapsed))

                UiText {
                    id: amount
                    anchors.centerIn: parent
                    text: pot.paysOut ? "+" + pot.prize.text : "−" + pot.node.control("fee").text
                    bold: true
                    color: Theme.gold
                }
            }
        }
    }
    Rectangle {
        anchors.horizontalCenter: parent.horizontalCenter
        anchors.bottom: parent.bottom
        opacity: pot.potOpacity
        width: Math.max(96, total.contentWidth + 36)
        height: 46
        radius: height / 2
        color: Theme.deep
        border.width: 2
        border.color: Theme.brass
    }
    UiText {
        id: total
        anchors.bottom: parent.bottom
        opacity: pot.potOpacity
        width: parent.width
        height: 46
        horizontalAlignment: Text.AlignHCenter
        text: pot.prize.text
        size: Theme.small + 2
        bold: true
        color: Theme.gold
    }
}
