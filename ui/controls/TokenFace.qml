import QtQuick

// A token with the shadow it throws, centred on its position.
//   kind: "white", "black" or "queen", or that of a set: "azure/white"    diameter
//   shadow: off where it lies on no surface    worth: one of the three, to bear the points of; empty for no number
//   asynchronous: its face is read beside the frames
Item {
    id: token

    property string kind: "white"
    property real diameter: 56
    property bool shadow: true
    property string worth: ""
    property bool asynchronous: false

    Picture {
        visible: token.shadow
        anchors.centerIn: parent
        width: token.diameter * 1.6
        height: width
        name: "discs/shadow.png"
    }
    Picture {
        anchors.centerIn: parent
        width: token.diameter
        height: width
        asynchronous: token.asynchronous
        name: "discs/" + token.kind + ".png"
    }
    Picture {
        anchors.centerIn: parent
        width: token.diameter
        height: width
        name: token.worth && "discs/" + token.kind.replace(/[^/]*$/, "worth-") + token.worth + ".png"
    }
}
