import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The pot with the coins that the winner gets. At the start of the match, the entry fees fly from the
// players' portraits to the pot. If the player's own side wins, the coins fly from the pot to that side.
//   `node`: a C++ `GameMultiplayerUI`.
//   `faces`: the portraits of the players, beginning with the player's own side.
Item {
    id: pot

    property var node
    property var faces: []
    readonly property var prize: node.control("prize")
    readonly property int payments: node.payments
    readonly property bool out: node.paysOut
    // Seconds since the coins began to fly, or 0 while no coins fly.
    property real t: 0
    // Opacity of the pot. It fades out from 1 to 0 when the prize is paid.
    property real rest: out ? 0 : 1
    Behavior on rest { NumberAnimation { duration: 700 } }

    onPaymentsChanged: paying.restart()
    onOutChanged: if (out) paying.restart()

    width: 150
    height: 104
    visible: prize.shown

    SequentialAnimation {
        id: paying
        NumberAnimation { target: pot; property: "t"; from: 0.001; to: 1.4; duration: 1400 }
        PropertyAction { target: pot; property: "t"; value: 0 }
    }
    Picture {
        anchors.horizontalCenter: parent.horizontalCenter
        opacity: pot.rest
        width: 66
        height: width
        name: "icons/coin.png"
        // The coin of the pot pulses while other coins fly.
        scale: pot.t > 0.45 && pot.t < 1.2 ? 1.12 + 0.1 * Math.sin(pot.t * 40) : 1
    }
    Repeater {
        model: pot.t <= 0 ? [] : pot.out ? pot.faces.filter((face, index) => index % 2 === 0) : pot.faces
        Item {
            id: payer

            required property var modelData
            readonly property real far: modelData.width / 2
            readonly property point spot: pot.mapFromItem(modelData, far, far)

            Repeater {
                model: 6
                Picture {
                    required property int index
                    readonly property real part: (pot.t - 0.09 * index) / 0.5
                    readonly property real gone: part * part * (3 - 2 * part)
                    readonly property real eased: pot.out ? 1 - gone : gone

                    visible: part > 0 && part < 1
                    width: 54
                    height: width
                    x: payer.spot.x + (pot.width / 2 - payer.spot.x) * eased - width / 2
                    y: payer.spot.y + (33 - payer.spot.y) * eased - 70 * Math.sin(part * Math.PI) * (1 + index % 3) / 2 - width / 2
                    name: "icons/coin.png"
                }
            }
            Rectangle {
                x: payer.spot.x - width / 2
                y: payer.spot.y - payer.far * 0.6 - height / 2 - 40 * pot.t
                width: amount.contentWidth + 40
                height: 56
                radius: height / 2
                color: Theme.deep
                border.width: 3
                border.color: Theme.gold
                opacity: Math.min(1, 8 * pot.t, 5 * (1.4 - pot.t))

                UiText {
                    id: amount
                    anchors.centerIn: parent
                    text: pot.out ? "+" + pot.prize.text : "−" + pot.node.control("fee").text
                    bold: true
                    color: Theme.gold
                }
            }
        }
    }
    Rectangle {
        anchors.horizontalCenter: parent.horizontalCenter
        anchors.bottom: parent.bottom
        opacity: pot.rest
        width: Math.max(96, sum.contentWidth + 36)
        height: 46
        radius: height / 2
        color: Theme.deep
        border.width: 2
        border.color: Theme.brass
    }
    UiText {
        id: sum
        anchors.bottom: parent.bottom
        opacity: pot.rest
        width: parent.width
        height: 46
        horizontalAlignment: Text.AlignHCenter
        text: pot.prize.text
        size: Theme.small + 2
        bold: true
        color: Theme.gold
    }
}
