import QtQuick

// A striker with its shadow, centred on its position. Its face turns, the light on it stays.
//   look: a file of assets/art/strikers    diameter    yaw: degrees, clockwise    shadow
//   thick: its side is seen, as that of the tokens beside it
Item {
    id: striker

    property string look: "ivory"
    property real diameter: 70
    property real yaw: 0
    property bool shadow: true
    property bool thick: false
    readonly property real lift: thick ? diameter * 0.05 : 0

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
            y: -height / 2 + striker.lift
            width: striker.diameter
            height: width
            name: "strikers/" + modelData + ".png"
        }
    }
    Picture {
        x: -width / 2
        y: -height / 2 - striker.lift
        width: striker.diameter
        height: width
        rotation: striker.yaw
        name: "strikers/" + striker.look + ".png"
    }
    Picture {
        x: -width / 2
        y: -height / 2 - striker.lift
        width: striker.diameter
        height: width
        name: "strikers/gloss.png"
    }
}
