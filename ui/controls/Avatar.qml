import QtQuick
import "qrc:/ui"

// A round portrait in a frame. During the player's turn, a ring in the frame shows the remaining time.
//   `portrait`: the name of an image in assets/art, or a URL.
//   `frame`: the name of a file in assets/art/frames.
//   `late`: loads the images in the background.
//   `active`: true during this player's turn.
//   `time`: the remaining time, from 1 down to 0.
//   `level`: the number below the portrait, hidden if negative.
Item {
    id: avatar

    property string portrait: "avatars/tiger.png"
    property string frame: "brass"
    property bool late: false
    property bool active: false
    property real time: 0
    property int level: -1
    // True in the last fifth of the turn's time.
    readonly property bool hurried: active && time > 0 && time < 0.2

    implicitWidth: 220
    implicitHeight: width

    Image {
        anchors.centerIn: parent
        width: parent.width * 1.3
        height: width
        source: Theme.art("ui/glow-gold.png")
        opacity: avatar.active ? 0.7 : 0
        Behavior on opacity { NumberAnimation { duration: Theme.calm } }
    }
    Image {
        anchors.centerIn: parent
        width: parent.width * 0.70
        height: width
        asynchronous: avatar.late
        sourceSize.width: Theme.sharp(width)
        source: avatar.portrait === "" ? "" : Theme.art(avatar.portrait)
    }
    Picture {
        anchors.fill: parent
        asynchronous: avatar.late
        name: "frames/" + avatar.frame + ".png"
    }
    ProgressRing {
        anchors.centerIn: parent
        visible: avatar.active && avatar.time > 0
        width: parent.width * 0.889
        value: avatar.time
    }
    // A red pulse over the portrait. It ends at the frame's edge, so that it doesn't cover a name beside the
    // frame.
    Rectangle {
        id: beat
        anchors.centerIn: parent
        visible: avatar.hurried
        width: parent.width
        height: width
        radius: width / 2
        color: "#38ea4a43"
        border.color: Theme.red
        border.width: parent.width * 0.05
        ParallelAnimation {
            running: beat.visible
            loops: Animation.Infinite
            NumberAnimation { target: beat; property: "scale"; from: 0.7; to: 1; duration: 1000; easing.type: Easing.OutQuart }
            NumberAnimation { target: beat; property: "opacity"; from: 1; to: 0; duration: 1000; easing.type: Easing.InCubic }
        }
    }
    Rectangle {
        anchors.horizontalCenter: parent.horizontalCenter
        anchors.bottom: parent.bottom
        anchors.bottomMargin: -height * 0.2
        visible: avatar.level >= 0
        width: Math.max(height, level.implicitWidth + height * 0.5)
        height: Math.max(40, avatar.width * 0.25)
        radius: height * 0.46 // at exactly half the height, small images would show a line across the badge
        color: Theme.surface
        border.color: Theme.gold
        border.width: 3
        UiText {
            id: level
            anchors.centerIn: parent
            text: avatar.level
            size: Math.max(24, avatar.width * 0.15)
            strong: true
        }
    }
}
