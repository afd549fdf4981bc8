import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/match/board/parts"

// A friend request during a match, shown as a strip between the striker's slider and the buttons. The strip
// stays until the player answers, so it must not cover anything.
//   `node`: a C++ `BuddyRequestPopup`.
Item {
    id: strip

    property var node
    property bool hasAppeared: false

    anchors.horizontalCenter: parent.horizontalCenter
    width: place.fullWidth - 16
    height: 88
    y: hasAppeared && !node.leaving ? place.buttonsY - 68 - height : parent.height + 20
    Component.onCompleted: hasAppeared = true
    Behavior on y { NumberAnimation { duration: 500; easing.type: strip.node.leaving ? Theme.easeOut : Theme.easeIn } }

    BoardPlace {
        id: place
        parent: strip.parent
    }
    Rectangle {
        anchors.left: parent.left
        anchors.leftMargin: 108
        width: 610
        height: parent.height
        radius: height / 2
        color: Theme.deep
        border.width: 3
        border.color: Theme.gold

        MultiPointTouchArea { anchors.fill: parent }
        Avatar {
            id: avatar
            anchors.left: parent.left
            anchors.leftMargin: 4
            anchors.verticalCenter: parent.verticalCenter
            width: 80
            portrait: strip.node.control("ProfilePic").source
            frame: strip.node.control("frameImg").source
        }
        Column {
            anchors.left: avatar.right
            anchors.leftMargin: 14
            anchors.right: declineButton.left
            anchors.rightMargin: 14
            anchors.verticalCenter: parent.verticalCenter
            spacing: -8

            Repeater {
                model: ["Name", "message"]
                UiText {
                    required property string modelData
                    required property int index
                    width: parent.width
                    height: index ? 48 : 46 // high enough for scripts with tall letters
                    // By default, an Arabic name would be right-aligned.
                    horizontalAlignment: Text.AlignLeft
                    control: strip.node.control(modelData)
                    size: index ? Theme.small : Theme.body
                    bold: !index
                    color: index ? Theme.secondaryText : Theme.gold
                }
            }
        }
        IconButton {
            id: declineButton
            anchors.right: acceptButton.left
            anchors.rightMargin: 14
            anchors.verticalCenter: parent.verticalCenter
            width: 80
            minimumSize: width
            face: "red"
            sign: "close"
            control: strip.node.control("Decline")
        }
        IconButton {
            id: acceptButton
            anchors.right: parent.right
            anchors.rightMargin: 4
            anchors.verticalCenter: parent.verticalCenter
            width: 80
            minimumSize: width
            face: "green"
            sign: "check"
            control: strip.node.control("Accept")
        }
    }
}
