import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A card for a daily reward. The card is gold if the reward costs nothing now, and pale if the player has
// already used it.
//   `control`: a C++ `FreeReward`.
//   `paid(from)`: signal to let the coins fly from the item `from` to the player's balance.
Item {
    id: card

    property var control
    readonly property bool isFree: control.glint
    readonly property bool isUsed: control.used
    readonly property bool isNarrow: width <= 230
    readonly property int earned: control.earned
    signal paid(Item from)

    onEarnedChanged: if (earned > 0) paid(picture)
    visible: control.shown

    Card {
        anchors.fill: parent
        chosen: card.isFree
    }
    Image {
        anchors.centerIn: picture
        visible: card.isFree
        width: 300
        height: width
        source: Theme.imageUrl("ui/glow-gold.png")
        opacity: 0.55
    }
    Picture {
        id: picture
        anchors.horizontalCenter: parent.horizontalCenter
        y: 16
        width: 156
        height: width
        name: card.control.picture
        opacity: card.isUsed ? 0.55 : 1
    }
    // Shows a check mark if the reward was used. On a narrow card, the video icon is shown here, too.
    Rectangle {
        readonly property string sign: card.isUsed ? "check" : card.isNarrow && card.control.sign === "video" ? "video" : ""
        anchors.right: picture.right
        anchors.bottom: picture.bottom
        visible: sign !== ""
        width: 56
        height: width
        radius: width / 2
        color: card.isUsed ? Theme.green : Theme.blue
        border { color: Theme.deep; width: 3 }

        Picture {
            anchors.centerIn: parent
            width: 32
            height: width
            name: parent.sign === "" ? "" : "signs/" + parent.sign + ".png"
        }
    }
    Spinner {
        anchors.centerIn: picture
        visible: card.control.control("loading").shown
    }
    UiText {
        anchors.horizontalCenter: parent.horizontalCenter
        y: 168
        width: parent.width - 8
        height: 68
        horizontalAlignment: Text.AlignHCenter
        wrapMode: Text.WordWrap
        lineHeight: 0.85
        control: card.control.control("caption")
        size: Theme.small
        bold: true
        color: card.isUsed ? Theme.secondaryText : Theme.text
    }
    Rectangle { // the current price, or the time until the reward is available
        anchors.horizontalCenter: parent.horizontalCenter
        y: 240
        width: parent.width - 16
        height: 58
        radius: height / 2
        color: card.isFree ? Theme.green : card.isUsed ? "#80060b1a" : Theme.blue

        Row {
            anchors.centerIn: parent
            height: parent.height
            spacing: 8

            Picture {
                id: signIcon
                anchors.verticalCenter: parent.verticalCenter
                visible: name !== "" && !card.isNarrow
                width: 34
                height: width
                name: card.control.sign === "" ? "" : "signs/" + card.control.sign + ".png"
            }
            UiText {
                id: price
                width: Math.min(implicitWidth, card.width - (signIcon.visible ? 102 : 34))
                height: parent.height
                horizontalAlignment: Text.AlignHCenter
                control: card.control.control("note")
                size: Theme.small
                bold: true
            }
        }
    }
    Badge {
        anchors.right: parent.right
        y: -10
        count: card.control.count
    }
    Touch { control: card.control }
    IconButton { // button to set a reminder
        anchors.right: parent.right
        anchors.rightMargin: -8
        y: -12
        width: 88
        sign: "bell"
        control: card.control.control("notify")
    }
}
