import QtQuick
import "qrc:/ui"

// Large letters over the board that announce an event of the match. The board stays visible between the
// letters.
//   `text`, `control`: the text, or a C++ `Text`.
//   `textColor`: the colour of the letters.
//   `isRare`: true for events that occur once in a match. The text is larger then, and the icon glows.
//   `stripHeight`, `stripWidth`: height and width of a dark strip behind the letters.
Item {
    id: callout

    property var control: null
    property string text: control ? control.text : ""
    property string icon: ""
    property color textColor: "#ffcf4a"
    property bool isRare: false
    property real stripHeight: 0
    property real stripWidth: width

    visible: control ? control.shown : true
    implicitWidth: 1080
    implicitHeight: isRare ? 270 : 164

    Rectangle {
        id: band
        anchors.centerIn: parent
        width: callout.stripWidth
        height: callout.stripHeight
        color: "#a0000000"
    }
    Item {
        id: sign
        anchors.fill: parent

        Picture {
            anchors.horizontalCenter: parent.horizontalCenter
            y: (sign.height - words.fittedSize) / 2 - height - 4
            visible: name !== ""
            width: callout.isRare ? 230 : 140
            height: width
            name: callout.icon
            Picture {
                anchors.centerIn: parent
                z: -1
                width: parent.width * 2
                height: width
                visible: callout.isRare
                name: "ui/glow-gold.png"
            }
        }
        Lettering {
            id: words
            anchors.centerIn: parent
            maximumWidth: callout.width * 0.82
            text: callout.text
            size: callout.isRare ? Theme.huge * 1.4 : Theme.huge
            textColor: callout.textColor
        }
    }
    SequentialAnimation {
        running: callout.visible
        NumberAnimation { target: band; property: "scale"; from: 1; to: 1.2; duration: 200 }
        NumberAnimation { target: band; property: "scale"; to: 1; duration: 200 }
    }
    NumberAnimation {
        running: callout.visible
        target: sign
        property: "scale"
        from: 0.4
        to: 1
        duration: Theme.longDuration
        easing.type: Theme.spring
    }
}
