import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The power-aim button of a match. A label shows how many power aims are left, or the price of one. A glow
// shows that a power aim is active for the next shot.
//   `control`: a C++ `PowerUp`.
IconButton {
    id: button

    readonly property string badge: control.badge
    readonly property bool loading: badge === "Loading"

    face: "gold"
    sign: "target"
    looksEnabled: enabled || control.IsPowerUp
    // A separate transform, because `scale` already changes when a finger presses the button.
    transform: Scale {
        id: swell
        origin { x: button.width / 2; y: button.height / 2 }
    }

    Picture { // glow while a power aim is active
        id: halo
        anchors.centerIn: parent
        z: -1
        visible: button.control.IsPowerUp
        width: button.width * 1.5
        height: width
        name: "aim/ready-power.png"

        SequentialAnimation on scale {
            running: halo.visible
            loops: Animation.Infinite
            NumberAnimation { from: 0.92; to: 1.04; duration: 600; easing.type: Easing.InOutSine }
            NumberAnimation { from: 1.04; to: 0.92; duration: 600; easing.type: Easing.InOutSine }
        }
    }
    Spinner {
        anchors.centerIn: parent
        visible: button.loading
        width: button.width * 0.8
    }
    Rectangle {
        anchors.horizontalCenter: parent.horizontalCenter
        anchors.bottom: parent.bottom
        anchors.bottomMargin: -10
        visible: !button.loading
        width: Math.max(height, content.width + 28)
        height: 50
        radius: height / 2
        color: button.badge === "Warning" ? Theme.red : button.badge === "Free" ? Theme.green : Theme.raised
        border.color: "#fff1dc"
        border.width: 3

        Row {
            id: content
            anchors.centerIn: parent
            spacing: 4

            Picture {
                anchors.verticalCenter: parent.verticalCenter
                visible: name !== ""
                width: 34
                height: width
                name: ({ Price: "icons/gem.png", Advert: "signs/video.png", Free: "signs/gift.png" })[button.badge] || ""
            }
            UiText {
                anchors.verticalCenter: parent.verticalCenter
                visible: button.badge !== "Advert"
                text: button.badge === "Warning" ? "!" : button.control.control("value").text
                size: Theme.small + 2
                bold: true
            }
        }
    }
    Row { // "+1" rises when the player wins a power aim
        id: won

        readonly property int collected: button.control.collected

        anchors.horizontalCenter: parent.horizontalCenter
        y: -height
        opacity: 0
        onCollectedChanged: cheer.restart()

        UiText {
            anchors.verticalCenter: parent.verticalCenter
            text: "+1"
            size: Theme.title
            bold: true
            color: Theme.gold
            style: Text.Outline
            styleColor: Theme.textOnGold
        }
        ParallelAnimation {
            id: cheer
            SequentialAnimation {
                NumberAnimation { target: swell; properties: "xScale,yScale"; to: 1.2; duration: 170; easing.type: Easing.OutCubic }
                NumberAnimation { target: swell; properties: "xScale,yScale"; to: 0.9; duration: 200 }
                NumberAnimation { target: swell; properties: "xScale,yScale"; to: 1; duration: 80 }
            }
            NumberAnimation { target: won; property: "y"; from: -won.height; to: -won.height - 260; duration: 1300; easing.type: Easing.OutCubic }
            SequentialAnimation {
                NumberAnimation { target: won; property: "opacity"; from: 0; to: 1; duration: 200 }
                PauseAnimation { duration: 600 }
                NumberAnimation { target: won; property: "opacity"; to: 0; duration: 500 }
            }
        }
    }
}
