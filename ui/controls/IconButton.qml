import QtQuick
import "qrc:/ui"

// A round button with an icon.
//   `sign`: the name of an image in assets/art/signs.
//   `icon`: the name of any other image, drawn in its own colours.
//   `face`: "blue", "gold", "green" or "red".
//   `count`: the number in a badge, hidden at 0.
//   `control`: a C++ `Button`.
//   `looksEnabled`: if false, the button looks disabled.
//   `minimumSize`: see `Touch`.
Item {
    id: button

    property var control: null
    property string sign: ""
    property string icon: ""
    property string face: "blue"
    property int count: 0
    property bool looksEnabled: enabled
    property alias minimumSize: finger.minimumSize
    readonly property alias isPressed: finger.isPressed
    signal clicked()

    visible: control ? control.shown : true
    enabled: control ? control.interactable : true
    implicitWidth: Theme.touchSize
    implicitHeight: width

    Picture {
        anchors.fill: parent
        name: "ui/round-" + button.face + ".png"
        opacity: button.looksEnabled ? 1 : 0.5
    }
    Picture {
        mirror: button.LayoutMirroring.enabled && Theme.mirroredSigns.includes(button.sign)
        anchors.centerIn: parent
        anchors.verticalCenterOffset: -button.width * 0.013
        width: button.width * (button.icon !== "" ? 0.62 : 0.5)
        height: width
        name: button.icon !== "" ? button.icon : (button.face === "gold" ? "signs/dark/" : "signs/") + button.sign + ".png"
        opacity: button.looksEnabled ? 1 : 0.5
    }
    Badge {
        anchors.right: parent.right
        anchors.top: parent.top
        count: button.count
    }
    Touch {
        id: finger
        control: button.control
        onClicked: button.clicked()
    }
}
