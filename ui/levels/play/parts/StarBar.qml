import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The progress bar towards a level's three stars. An earned star lights up when the bar reaches it.
//   `value`: the progress, from 0 to 1.
//   `marks`: the positions of the stars, from 0 to 1.
//   `earned`: the number of earned stars.
Item {
    id: bar

    property real value: 0
    property var marks: []
    property int earned: 0
    property real shownValue: value
    readonly property real trackWidth: width - height / 2
    readonly property real trackHeight: Math.round(height * 0.44)

    Behavior on shownValue { SmoothedAnimation { velocity: 1; maximumEasingTime: 60 } }

    NinePatch {
        id: track
        anchors.left: parent.left
        anchors.verticalCenter: parent.verticalCenter
        width: bar.trackWidth
        height: bar.trackHeight
        name: "track"
        slice: 21
        sourceHeight: 44

        NinePatch {
            anchors.left: parent.left
            anchors.leftMargin: 4
            anchors.verticalCenter: parent.verticalCenter
            visible: bar.shownValue > 0
            width: Math.max(height, bar.trackWidth * bar.shownValue - 8)
            height: bar.trackHeight - 8
            name: "fill-gold"
            slice: 22
            sourceHeight: 44
        }
    }
    Repeater {
        model: 3
        Picture {
            id: star

            required property int index
            readonly property bool isLit: index < bar.earned && bar.shownValue > bar.marks[index] - 0.02

            anchors.horizontalCenter: track.left
            anchors.horizontalCenterOffset: bar.trackWidth * bar.marks[index]
            y: -height * 0.02
            width: bar.height
            height: width
            name: isLit ? "icons/star-gold.png" : "icons/star-grey.png"
            onIsLitChanged: if (isLit) bounce.restart()

            Picture { // golden outline of a star that isn't earned yet
                anchors.fill: parent
                z: -1
                visible: !star.isLit
                name: "icons/star-gold.png"
                scale: 1.24
            }
            Picture {
                anchors.centerIn: parent
                z: -1
                visible: star.isLit
                width: parent.width * 2
                height: width
                name: "ui/glow-gold.png"
            }
            SequentialAnimation {
                id: bounce
                NumberAnimation { target: star; property: "scale"; to: 1.5; duration: 100 }
                NumberAnimation { target: star; property: "scale"; to: 1; duration: 260; easing.type: Theme.spring }
            }
        }
    }
}
