import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/store/page/parts"

// A day of the week: what it has brought, or as much as one may know before.
//   day: a DayReward's state    promised: its gift is shown from the beginning
Card {
    id: card

    property var day
    property bool promised: false
    readonly property var unlock: day.control("unlockButton")
    readonly property bool missed: day.gift === "Missed"
    readonly property bool had: day.gift === "Given" && !day.isWrapped

    chosen: day.isToday

    UiText {
        readonly property real from: card.promised ? 200 : 10
        x: LayoutMirroring.enabled ? 10 : from
        y: card.promised ? 42 : 6
        width: parent.width - 10 - from
        height: 56
        horizontalAlignment: Text.AlignHCenter
        control: card.day.control("dayHeadingTxt")
        size: Theme.small
        strong: true
        color: card.day.isToday ? Theme.gold : card.day.isTomorrow ? Theme.text : Theme.quiet
    }
    Loader {
        id: look
        readonly property real place: card.promised ? 24 : (card.width - width) / 2
        x: LayoutMirroring.enabled ? card.width - place - width : place
        y: card.promised ? 30 : 62
        width: card.promised ? 170 : 146
        height: width
        opacity: card.missed ? 0.4 : 1
        sourceComponent: card.had || card.missed || (card.promised && !card.day.isWrapped) ? asset
                         : card.day.isTomorrow ? riddle : wrapped
    }
    Component {
        id: asset
        AssetLook { offer: card.day }
    }
    Component { // tomorrow's shows through its paper
        id: riddle
        Item {
            AssetLook {
                width: parent.width
                offer: card.day
                opacity: 0.2
            }
            Lettering {
                anchors.centerIn: parent
                text: "?"
                size: 110
                SequentialAnimation on scale {
                    loops: Animation.Infinite
                    running: card.visible
                    NumberAnimation { to: 1.12; duration: 800; easing.type: Easing.InOutSine }
                    NumberAnimation { to: 1; duration: 800; easing.type: Easing.InOutSine }
                }
            }
        }
    }
    Component {
        id: wrapped
        Picture {
            name: "week/gift.png"
            opacity: card.day.isWrapped ? 1 : 0.6
        }
    }
    Lettering {
        visible: card.promised
        x: (LayoutMirroring.enabled ? 10 : 200) + (card.width - 210 - width) / 2
        y: 100
        text: visible ? card.day.control("rewardNameTxt").text : ""
        size: 50
        widest: 200
    }
    Picture {
        anchors.right: parent.right
        anchors.bottom: parent.bottom
        anchors.margins: 10
        visible: card.had
        width: 56
        height: width
        name: "signs/check.png"
    }
    Picture {
        anchors.centerIn: look
        visible: card.unlock.shown
        width: 96
        height: width
        name: "ui/round-blue.png"

        Picture {
            anchors.centerIn: parent
            width: 54
            height: width
            name: "signs/video.png"
        }
    }
    Glint {
        visible: card.promised && !card.had && !card.missed
        pause: 2600
    }
    Touch {
        visible: card.unlock.shown
        moves: card
        control: card.unlock
    }
}
