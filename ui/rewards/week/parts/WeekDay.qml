import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/store/page/parts"

// A card for one of the seven days, with the day's gift.
//   `day`: a C++ `DayReward`.
//   `isLast`: true for the last day, whose card is twice as wide.
Card {
    id: card

    property var day
    property bool isLast: false
    readonly property var unlock: day.control("unlockButton")
    readonly property bool isMissed: day.gift === "Missed"
    readonly property bool isReceived: day.gift === "Given" && !day.isWrapped

    chosen: day.isToday

    UiText {
        readonly property real textX: card.isLast ? 200 : 10
        x: LayoutMirroring.enabled ? 10 : textX
        y: card.isLast ? 42 : 6
        width: parent.width - 10 - textX
        height: 56
        horizontalAlignment: Text.AlignHCenter
        control: card.day.control("dayHeadingTxt")
        size: Theme.small
        bold: true
        color: card.day.isToday ? Theme.gold : card.day.isTomorrow ? Theme.text : Theme.secondaryText
    }
    AssetLook {
        id: look
        readonly property real lookX: card.isLast ? 24 : (card.width - width) / 2
        x: LayoutMirroring.enabled ? card.width - lookX - width : lookX
        y: card.isLast ? 30 : 58
        width: card.isLast ? 170 : 122
        opacity: card.isMissed || card.isReceived ? 0.4 : 1
        offer: card.day
    }
    UiText {
        x: 10
        y: 182
        width: parent.width - 20
        height: 42
        horizontalAlignment: Text.AlignHCenter
        visible: !card.isLast
        text: card.day.control("rewardNameTxt").text
        size: Theme.small
        color: card.isMissed || card.isReceived ? Theme.secondaryText : Theme.text
    }
    Lettering {
        visible: card.isLast
        x: (LayoutMirroring.enabled ? 10 : 200) + (card.width - 210 - width) / 2
        y: 100
        text: visible ? card.day.control("rewardNameTxt").text : ""
        size: 50
        maximumWidth: 200
    }
    Picture {
        anchors.centerIn: look
        visible: card.isReceived
        width: 76
        height: width
        name: "signs/check.png"
    }
    Picture {
        anchors { right: look.right; bottom: look.bottom }
        visible: card.unlock.shown
        width: 60
        height: width
        name: "ui/round-blue.png"

        Picture {
            anchors.centerIn: parent
            width: 34
            height: width
            name: "signs/video.png"
        }
    }
    Glint {
        visible: card.isLast && !card.isReceived && !card.isMissed
        pause: 2600
    }
    Touch {
        visible: card.unlock.shown
        shrinks: card
        control: card.unlock
    }
}
