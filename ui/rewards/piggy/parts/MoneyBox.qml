import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The player's money box, which looks like an elephant. The coins are visible through a window in its side.
//   `number`: 1 or 2, for the first or second box.
//   `filled`: 0 to 1.
//   `isBroken`: the box shakes, bursts and disappears.
//   `coinWindow`: the item where the coins are.
Item {
    id: box

    property int number: 1
    property real filled: 0
    property bool isBroken: false
    readonly property alias coinWindow: window
    property bool isGone: false
    signal burst()
    readonly property string look: number === 1 ? "first" : "second"
    // Height of the coins in the money box, from 0 to 1. It changes slowly when coins are added.
    property real coinLevel: 0

    width: 640
    height: width * 460 / 640

    onFilledChanged: Qt.callLater(rising.restart) // starts the animation later, when the new height is known
    onIsBrokenChanged: isBroken ? breaking.restart() : isGone = false

    SequentialAnimation {
        id: breaking
        SequentialAnimation {
            loops: 2
            NumberAnimation { target: body; property: "rotation"; to: -5; duration: 25 }
            NumberAnimation { target: body; property: "rotation"; to: 5; duration: 50 }
            NumberAnimation { target: body; property: "rotation"; to: 0; duration: 25 }
        }
        ScriptAction {
            script: {
                box.isGone = true
                sparks.start()
                shardFlight.restart()
                box.burst()
            }
        }
    }

    NumberAnimation { id: rising; target: box; property: "coinLevel"; to: box.filled; duration: 1100; easing.type: Easing.OutCubic }

    Item {
        id: body
        anchors.fill: parent
        visible: !box.isGone
        transformOrigin: Item.Bottom

        Item {
            id: window
            x: parent.width * 0.688 - width / 2
            y: parent.height * 0.578 - height / 2
            width: box.width * 0.30
            height: width
            clip: true

            Rectangle {
                anchors.fill: parent
                radius: width / 2
                color: "#24120a"
            }
            Picture {
                // Some coins are always visible, even if the box is almost empty.
                y: parent.height * (0.80 - 0.74 * box.coinLevel)
                width: parent.width
                height: width * 360 / 320
                visible: box.filled > 0
                name: "piggy/heap.png"
            }
        }
        Picture {
            anchors.fill: parent
            name: "piggy/" + box.look + ".png"
        }
        SequentialAnimation { // the box grows and shrinks slightly, as if it breathes
            running: box.visible && !box.isGone
            loops: Animation.Infinite
            NumberAnimation { target: breath; property: "yScale"; from: 1; to: 1.018; duration: 1300; easing.type: Easing.InOutSine }
            NumberAnimation { target: breath; property: "yScale"; to: 1; duration: 1300; easing.type: Easing.InOutSine }
        }
        transform: Scale {
            id: breath
            origin.x: body.width / 2
            origin.y: body.height * 0.93
        }
    }
    Sparks {
        id: sparks
        anchors.centerIn: parent
        radius: box.width * 0.8
    }

    // Progress of the fragments that fly from the broken money box, from 0 to 1.
    property real shardProgress: 0
    NumberAnimation { id: shardFlight; target: box; property: "shardProgress"; from: 0; to: 1; duration: 900 }
    Repeater {
        model: shardFlight.running ? 18 : 0
        Picture {
            required property int index
            readonly property real angle: index * 2.399 // the golden angle spreads the shards evenly
            readonly property real speed: 0.45 + 0.4 * ((index * 7) % 5) / 5
            // The shards fly apart and upwards, and then fall.
            x: box.width * (0.55 + 0.2 * Math.cos(angle) + speed * Math.cos(angle) * box.shardProgress) - width / 2
            y: box.height * (0.5 + 0.25 * Math.sin(angle) + speed * (Math.sin(angle) - 0.9) * box.shardProgress
                             + 2.4 * box.shardProgress * box.shardProgress) - height / 2
            width: box.width * (0.09 + 0.05 * (index % 3))
            height: width
            rotation: angle * 57 + (index % 2 ? 500 : -420) * box.shardProgress
            opacity: Math.min(1, (1 - box.shardProgress) * 3)
            name: "piggy/" + box.look + "-shard-" + (index % 3 + 1) + ".png"
        }
    }
}
