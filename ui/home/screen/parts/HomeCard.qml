import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A way to play, as a picture of it.
//   control: a HomeEntry's state
Photo {
    id: card

    property var control
    readonly property bool small: width < 420

    name: control.picture
    decoded: 700
    shade: 0.95

    Picture {
        id: sign
        anchors.left: parent.left
        anchors.leftMargin: 32
        anchors.verticalCenter: caption.verticalCenter
        visible: !card.small && name !== ""
        width: 56
        height: width
        name: card.control.sign ? "signs/" + card.control.sign + ".png" : ""
    }
    Picture { // without room beside the caption it stands above it
        anchors.horizontalCenter: parent.horizontalCenter
        anchors.bottom: caption.top
        anchors.bottomMargin: -6
        visible: card.small && card.height > 320 && name !== ""
        width: 56
        height: width
        name: sign.name
    }
    UiText {
        id: caption
        anchors.left: sign.visible ? sign.right : parent.left
        anchors.right: parent.right
        anchors.bottom: parent.bottom
        anchors.leftMargin: sign.visible ? 14 : 22
        anchors.rightMargin: 22
        anchors.bottomMargin: card.small ? 14 : 22
        height: 76
        horizontalAlignment: sign.visible ? Text.AlignLeft : Text.AlignHCenter
        control: card.control.control("caption")
        size: card.small ? Theme.body : Theme.heading - 2
        strong: true
        style: Text.Raised
        styleColor: "#c0000000"
    }
    Column {
        anchors.right: parent.right
        anchors.top: parent.top
        anchors.margins: 22
        spacing: 6

        Repeater {
            model: ["players", "note"]
            HomeNote {
                required property string modelData
                anchors.right: parent.right
                dot: modelData === "players"
                control: card.control.control(modelData)
            }
        }
    }
    Glint {
        visible: card.control.glint
        pause: 3000
    }
    Touch {
        moves: card
        control: card.control
    }
}
