import QtQuick
import "qrc:/ui"

// Draws a chest. The open lid extends above this item by a quarter of the width.
//   `kind`: the type of the chest: "p" (pro), "e" (elite), "m" (master) or "gm" (grand master).
//   `isOpen`: opens the lid.
//   `rattles`: the chest rattles now and then.
//   `asynchronous`: loads the images in the background.
Item {
    id: chest

    property string kind
    property bool isOpen: false
    property bool rattles: false
    property bool asynchronous: false

    // Number of the animation frame that shows the lid: 0 is closed, 3 is fully open.
    property real lid: isOpen ? 3 : 0
    Behavior on lid { NumberAnimation { duration: Theme.mediumDuration } }

    component Frame: Picture {
        width: chest.width
        height: Math.ceil(width * 1.25)
        y: chest.height - height
    }

    Item {
        id: body
        anchors.fill: parent
        transformOrigin: Item.Bottom

        Frame {
            visible: !frames.isReady || chest.lid < 0.5
            name: chest.kind !== "" ? "chests/" + chest.kind + "-0.png" : ""
            asynchronous: chest.asynchronous
        }
        // Loads the images of the opening lid before they are needed, while the closed chest still rattles.
        Repeater {
            id: frames
            readonly property bool isReady: count > 0 && itemAt(count - 1)?.status === Image.Ready
            model: chest.kind !== "" && (chest.rattles || chest.isOpen || chest.lid > 0) ? 3 : 0

            Frame {
                required property int index
                visible: frames.isReady && Math.round(chest.lid) === index + 1
                asynchronous: !chest.isOpen
                name: "chests/" + chest.kind + "-" + (index + 1) + ".png"
            }
        }
        Image { // golden light from the inside of the open chest
            anchors.horizontalCenter: parent.horizontalCenter
            y: parent.height * 0.42 - height / 2
            width: chest.width * 1.1
            height: width * 0.8
            visible: chest.lid > 0
            opacity: chest.lid / 4
            source: visible ? Theme.imageUrl("ui/glow-gold.png") : ""
        }
    }
    SequentialAnimation {
        running: chest.rattles && !chest.isOpen && chest.visible
        loops: Animation.Infinite
        onStopped: {
            body.rotation = 0
            body.scale = 1
        }
        PauseAnimation { duration: 150 }
        ParallelAnimation {
            SequentialAnimation {
                NumberAnimation { target: body; property: "scale"; to: 1.05; duration: 120; easing.type: Easing.OutQuad }
                PauseAnimation { duration: 240 }
                NumberAnimation { target: body; property: "scale"; to: 1; duration: 160; easing.type: Easing.InQuad }
            }
            SequentialAnimation {
                loops: 3
                NumberAnimation { target: body; property: "rotation"; to: -3; duration: 40 }
                NumberAnimation { target: body; property: "rotation"; to: 3; duration: 80 }
                NumberAnimation { target: body; property: "rotation"; to: 0; duration: 40 }
            }
        }
        PauseAnimation { duration: 1850 }
    }
}
