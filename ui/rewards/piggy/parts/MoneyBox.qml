import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The player's money box, which looks like an elephant. The coins are visible through a window in its side.
//   `number`: 1 or 2, for the first or second box.
//   `filled`: 0 to 1.
//   `broken`: the box shakes, bursts and disappears.
//   `belly`: the item where the coins are.
Item {
    id: box

    property int number: 1
    property real filled: 0
    property bool broken: false
    readonly property alias belly: pane
    property bool gone: false
    signal burst()
    readonly property string look: number === 1 ? "first" : "second"
    // Height of the coins in the money box, from 0 to 1. It changes slowly when coins are added.
    property real risen: 0

    width: 640
    height: width * 460 / 640

    onFilledChanged: Qt.callLater(rise.restart) // starts the animation later, when the new height is known
    onBrokenChanged: broken ? blow.restart() : gone = false

    SequentialAnimation {
        id: blow
        SequentialAnimation {
            loops: 2
            NumberAnimation { target: whole; property: "rotation"; to: -5; duration: 25 }
            NumberAnimation { target: whole; property: "rotation"; to: 5; duration: 50 }
            NumberAnimation { target: whole; property: "rotation"; to: 0; duration: 25 }
        }
        ScriptAction {
            script: {
                box.gone = true
                sparks.start()
                shards.restart()
                box.burst()
            }
        }
    }

    NumberAnimation { id: rise; target: box; property: "risen"; to: box.filled; duration: 1100; easing.type: Easing.OutCubic }

    Item {
        id: whole
        anchors.fill: parent
        visible: !box.gone
        transformOrigin: Item.Bottom

        Item {
            id: pane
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
                y: parent.height * (0.80 - 0.74 * box.risen)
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
            running: box.visible && !box.gone
            loops: Animation.Infinite
            NumberAnimation { target: breath; property: "yScale"; from: 1; to: 1.018; duration: 1300; easing.type: Easing.InOutSine }
            NumberAnimation { target: breath; property: "yScale"; to: 1; duration: 1300; easing.type: Easing.InOutSine }
        }
        transform: Scale {
            id: breath
            origin.x: whole.width / 2
            origin.y: whole.height * 0.93
        }
    }
    Sparks {
        id: sparks
        anchors.centerIn: parent
        radius: box.width * 0.8
    }

    // Progress of the fragments that fly from the broken money box, from 0 to 1.
    property real t: 0
    NumberAnimation { id: shards; target: box; property: "t"; from: 0; to: 1; duration: 900 }
    Repeater {
        model: shards.running ? 18 : 0
        Picture {
            required property int index
            readonly property real angle: index * 2.399
            readonly property real speed: 0.45 + 0.4 * ((index * 7) % 5) / 5
            x: box.width * (0.55 + 0.2 * Math.cos(angle) + speed * Math.cos(angle) * box.t) - width / 2
            y: box.height * (0.5 + 0.25 * Math.sin(angle) + speed * (Math.sin(angle) - 0.9) * box.t + 2.4 * box.t * box.t) - height / 2
            width: box.width * (0.09 + 0.05 * (index % 3))
            height: width
            rotation: angle * 57 + (index % 2 ? 500 : -420) * box.t
            opacity: Math.min(1, (1 - box.t) * 3)
            name: "piggy/" + box.look + "-shard-" + (index % 3 + 1) + ".png"
        }
    }
}
