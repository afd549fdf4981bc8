import QtQuick
import "qrc:/ui/controls"
import "qrc:/ui/match/board/parts"

// A small button at a player's portrait. It shows the last gift that the player has received. A tap on the
// button or on the player's panel opens the choice of gifts.
//   `node`: a C++ `MatchTalk::GiftSlot`.
Item {
    id: slot

    property var node
    readonly property string gift: node.control("gift").source
    readonly property Item panel: Places.panelOf[node.panel] || null
    readonly property Item avatar: panel ? panel.avatar : null

    parent: panel
    anchors.fill: parent
    visible: node.shown && avatar !== null

    Item {
        id: badge
        readonly property var control: slot.node.control("button")
        width: slot.avatar ? slot.avatar.width * 0.4 : 0
        height: width
        x: slot.avatar ? slot.avatar.x + (slot.panel.mirrored ? -8 : slot.avatar.width - width + 8) : 0
        y: slot.avatar ? slot.avatar.y + slot.avatar.height - height : 0

        Picture {
            anchors.fill: parent
            visible: slot.gift === ""
            name: "ui/round-gold.png"

            Picture {
                anchors.centerIn: parent
                width: parent.width * 0.5
                height: width
                name: "signs/dark/gift.png"
            }
        }
        Picture {
            id: giftPicture
            anchors.centerIn: parent
            width: parent.width * 1.25
            height: width
            name: slot.gift
            onNameChanged: bounce.restart()
            NumberAnimation { id: bounce; target: giftPicture; property: "scale"; from: 0.5; to: 1; duration: 700; easing.type: Easing.OutBounce }
        }
    }
    Touch {
        control: badge.control
        shrinks: badge
    }
    // The touch area of the button itself. It isn't larger than the button, because the portrait behind the
    // button has its own touch area.
    Touch {
        anchors.centerIn: undefined
        shrinks: null
        control: badge.control
        parent: slot.panel
        z: 2
        visible: slot.visible
        x: badge.x - 8
        y: badge.y - 8
        width: badge.width + 16
        height: width
    }
}
