import QtQuick

// Draws a striker, centred on its position. The striker's face rotates, but the light on it doesn't.
//   `look`: the name of a file in assets/art/strikers.
//   `yaw`: the rotation in degrees, clockwise.
//   `thick`: also draws the striker's side, so that it looks like a thick disc.
Item {
    id: striker

    property string look: "ivory"
    property real diameter: 70
    property real yaw: 0
    property bool shadow: true
    property bool thick: false
    readonly property real halfThickness: thick ? diameter * 0.05 : 0

    Picture {
        visible: striker.shadow
        anchors.centerIn: parent
        width: striker.diameter * 1.6
        height: width
        name: "discs/shadow.png"
    }
    Repeater {
        model: striker.thick ? [striker.look, "side"] : []
        Picture {
            required property string modelData
            x: -width / 2
            y: -height / 2 + striker.halfThickness
            width: striker.diameter
            height: width
            name: "strikers/" + modelData + ".png"
        }
    }
    Picture {
        x: -width / 2
        y: -height / 2 - striker.halfThickness
        width: striker.diameter
        height: width
        rotation: striker.yaw
        name: "strikers/" + striker.look + ".png"
    }
    Picture {
        x: -width / 2
        y: -height / 2 - striker.halfThickness
        width: striker.diameter
        height: width
        name: "strikers/gloss.png"
    }
}
