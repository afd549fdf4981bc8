import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The button on an item's card in the store. The player buys the item, watches a video for it, or uses it.
//   `control`: a C++ `Button`.
//   `caption`: a C++ `Text`.
//   `face`: "gold", "blue" or "green".
//   `icon`: the name of an image.
Loader {
    id: button

    property var control
    property var caption
    property string face: "gold"
    property string icon: ""

    active: control.shown
    sourceComponent: Item {
        Picture {
            anchors.fill: parent
            name: "store/button-" + button.face + ".png"
        }
        Row {
            anchors.centerIn: parent
            anchors.verticalCenterOffset: -4
            spacing: 8

            Picture {
                id: mark
                anchors.verticalCenter: parent.verticalCenter
                visible: name !== ""
                width: 50
                height: width
                name: button.icon
            }
            UiText {
                width: Math.min(implicitWidth, button.width - 48 - (mark.visible ? mark.width + 8 : 0))
                height: 64
                horizontalAlignment: Text.AlignHCenter
                control: button.caption
                size: Theme.body + 2
                bold: true
                color: button.face === "gold" ? Theme.textOnGold : Theme.text
                style: Text.Raised
                styleColor: button.face === "gold" ? "#60fff4d0" : "#70000000"
            }
        }
        Touch { control: button.control }
    }
}
