import QtQuick
import "qrc:/ui"

// A round portrait in a frame. During the player's turn, a ring in the frame shows the remaining time.
//   `portrait`: the name of an image in assets/art, or a URL.
//   `frame`: the name of a file in assets/art/frames.
//   `asynchronous`: loads the images in the background.
//   `hasTurn`: true during this player's turn.
//   `timeLeft`: the remaining time, from 1 down to 0.
//   `level`: the number below the portrait, hidden if negative.
Item {
    id: avatar

    property string portrait: "avatars/tiger.png"
    property string frame: "brass"
    property bool asynchronous: false
    property bool hasTurn: false
    property real timeLeft: 0
    property int level: -1
    // True in the last fifth of the turn's time.
    readonly property bool isTimeShort: hasTurn && timeLeft > 0 && timeLeft < 0.2

    implicitWidth: 220
    implicitHeight: width

    Image {
        anchors.centerIn: parent
        width: parent.width * 1.3
        height: width
        source: Theme.imageUrl("ui/glow-gold.png")
        opacity: avatar.hasTurn ? 0.7 : 0
        Behavior on opacity { NumberAnimation { duration: Theme.longDuration } }
    }
    Image {
        anchors.centerIn: parent
        width: parent.width * 0.70
        height: width
        asynchronous: avatar.asynchronous
        sourceSize.width: Theme.devicePixels(width)
        source: avatar.portrait === "" ? "" : Theme.imageUrl(avatar.portrait)
    }
    Picture {
        anchors.fill: parent
        asynchronous: avatar.asynchronous
        name: "frames/" + avatar.frame + ".png"
    }
    ProgressRing {
        anchors.centerIn: parent
        visible: avatar.hasTurn && avatar.timeLeft > 0
        width: parent.width * 0.889
        value: avatar.timeLeft
    }
    // A red pulse over the portrait. It ends at the frame's edge, so that it doesn't cover a name beside the
    // frame.
    Rectangle {
        id: pulse
        anchors.centerIn: parent
        visible: avatar.isTimeShort
        width: parent.width
        height: width
        radius: width / 2
        color: "#38ea4a43"
        border.color: Theme.red
        border.width: parent.width * 0.05
        ParallelAnimation {
            running: pulse.visible
            loops: Animation.Infinite
            NumberAnimation { target: pulse; property: "scale"; from: 0.7; to: 1; duration: 1000; easing.type: Easing.OutQuart }
            NumberAnimation { target: pulse; property: "opacity"; from: 1; to: 0; duration: 1000; easing.type: Easing.InCubic }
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
            bold: true
        }
    }
}
