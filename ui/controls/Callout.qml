import QtQuick
import "qrc:/ui"

// Large letters over the board that announce an event of the match. The board stays visible between the
// letters.
//   `text`, `control`: the text, or a C++ `Text`.
//   `tone`: the colour of the letters.
//   `grand`: true for events that occur once in a match. The text is larger then, and the icon glows.
//   `strip`, `across`: height and width of a dark strip behind the letters.
Item {
    id: callout

    property var control: null
    property string text: control ? control.text : ""
    property string icon: ""
    property color tone: "#ffcf4a"
    property bool grand: false
    property real strip: 0
    property real across: width

    visible: control ? control.shown : true
    implicitWidth: 1080
    implicitHeight: grand ? 270 : 164

    Rectangle {
        id: band
        anchors.centerIn: parent
        width: callout.across
        height: callout.strip
        color: "#a0000000"
    }
    Item {
        id: sign
        anchors.fill: parent

        Picture {
            anchors.horizontalCenter: parent.horizontalCenter
            y: (sign.height - words.fitted) / 2 - height - 4
            visible: name !== ""
            width: callout.grand ? 230 : 140
            height: width
            name: callout.icon
            Picture {
                anchors.centerIn: parent
                z: -1
                width: parent.width * 2
                height: width
                visible: callout.grand
                name: "ui/glow-gold.png"
            }
        }
        Lettering {
            id: words
            anchors.centerIn: parent
            widest: callout.width * 0.82
            text: callout.text
            size: callout.grand ? Theme.huge * 1.4 : Theme.huge
            tone: callout.tone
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
        duration: Theme.calm
        easing.type: Theme.spring
    }
}
