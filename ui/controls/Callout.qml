import QtQuick
import "qrc:/ui"

// What just happened, in large letters over the board, on a dark band that fades to both sides.
//   text, or control: a Text's state    icon    tone: colour of the letters
//   grand: for what happens once in a match
Item {
    id: callout

    property var control: null
    property string text: control ? control.text : ""
    property string icon: ""
    property color tone: Theme.gold
    property bool grand: false

    visible: control ? control.shown : true
    implicitWidth: 1080
    implicitHeight: grand ? 270 : 164

    Item {
        id: band
        anchors.fill: parent

        Rectangle {
            anchors.fill: parent
            gradient: Gradient {
                orientation: Gradient.Horizontal
                GradientStop { position: 0.0; color: "#00060b1a" }
                GradientStop { position: callout.grand ? 0.12 : 0.3; color: "#cc060b1a" }
                GradientStop { position: callout.grand ? 0.88 : 0.7; color: "#cc060b1a" }
                GradientStop { position: 1.0; color: "#00060b1a" }
            }
        }
        Repeater {
            model: 2
            Rectangle {
                y: index === 0 ? 0 : band.height - height
                width: band.width
                height: 3
                gradient: Gradient {
                    orientation: Gradient.Horizontal
                    GradientStop { position: 0.08; color: "#00f4c566" }
                    GradientStop { position: 0.5; color: "#f4c566" }
                    GradientStop { position: 0.92; color: "#00f4c566" }
                }
            }
        }
        Row {
            anchors.centerIn: parent
            spacing: 28
            Picture {
                id: mark
                anchors.verticalCenter: parent.verticalCenter
                visible: name !== ""
                width: callout.grand ? 200 : 118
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
            UiText {
                id: label
                anchors.verticalCenter: parent.verticalCenter
                width: Math.min(measure.advanceWidth + 4, callout.width - 260 - (mark.visible ? 160 : 0))
                height: band.height - 40
                text: callout.text
                size: callout.grand ? Theme.huge + 10 : Theme.title + 10
                strong: true
                color: callout.tone
                style: Text.Raised
                styleColor: "#a0000000"
            }
        }
    }
    TextMetrics {
        id: measure
        text: callout.text
        font: label.font
    }
    ParallelAnimation {
        running: callout.visible
        NumberAnimation { target: band; property: "opacity"; from: 0; to: 1; duration: Theme.swift }
        NumberAnimation { target: band; property: "scale"; from: 1.25; to: 1; duration: Theme.calm; easing.type: Theme.easeIn }
    }
}
