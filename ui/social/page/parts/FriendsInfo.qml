import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// Shown instead of an empty list of friends. It explains how to add players to the list.
//   `node`: a C++ `Friends::InfoPanel`.
//   `availableHeight`: the available height. If it is large enough, a picture is shown, too.
Panel {
    id: info

    property var node
    property real availableHeight
    readonly property var control: node

    visible: node.shown
    height: content.height + 104

    Column {
        id: content
        anchors.horizontalCenter: parent.horizontalCenter
        y: 52
        width: parent.width - 104
        spacing: 32

        Photo {
            visible: info.availableHeight > 900
            width: parent.width
            height: width * 0.56
            name: "home/friends.jpg"
            keepsTop: true
            shadeOpacity: 0
        }
        UiText {
            width: parent.width
            height: 104
            horizontalAlignment: Text.AlignHCenter
            wrapMode: Text.WordWrap
            control: info.node.control("message")
            size: Theme.body + 4
        }
        Row {
            anchors.horizontalCenter: parent.horizontalCenter
            spacing: 28

            UiButton {
                width: 360
                style: Theme.secondary
                sign: "share"
                control: info.node.control("inviteFriends")
                caption: info.node.control("inviteText")
            }
            UiButton {
                width: 360
                sign: "play"
                control: info.node.control("Start_LiveMatch")
                caption: info.node.control("playText")
            }
            UiButton {
                width: 620
                control: info.node.control("faceboolLogin")
                caption: info.node.control("loginText")
            }
        }
    }
}
