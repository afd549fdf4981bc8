import QtQuick

// A striker with its shadow, centred on its position. Its face turns, the light on it stays.
//   look: a file of assets/art/strikers    diameter    yaw: degrees, clockwise    shadow
Item {
    id: striker

    property string look: "ivory"
    property real diameter: 70
    property real yaw: 0
    property bool shadow: true

    Picture {
        visible: striker.shadow
        anchors.centerIn: parent
        width: striker.diameter * 1.6
        height: width
        name: "discs/shadow.png"
    }
    Picture {
        anchors.centerIn: parent
        width: striker.diameter
        height: width
        rotation: striker.yaw
        name: "strikers/" + striker.look + ".png"
    }
    Picture {
        anchors.centerIn: parent
        width: striker.diameter
        height: width
        name: "strikers/gloss.png"
    }
}
