import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "parts"

// Popup with the gifts for seven days. Today's gift is large, with all seven days below it. Claiming a gift
// plays an animation that unwraps it.
DesignSpace {
    id: view

    readonly property var days: screen.control("dayRewards").rows
    readonly property bool isUnwrapping: screen.feast !== "None"

    PopupFrame {
        titleControl: screen.control("title")
        closeControl: screen.control("closeBtn")
        emblem: "gift"
        visible: !view.isUnwrapping
        panelWidth: 960

        Column {
            width: parent.width
            spacing: 22

            Repeater {
                model: view.days
                DayGift {
                    required property var node
                    required property int index
                    width: parent.width
                    // Shows only today's gift, or the first gift if the seven days begin tomorrow.
                    visible: node.isToday || (index === 0 && node.isTomorrow)
                    day: node
                }
            }
            UiButton {
                anchors.horizontalCenter: parent.horizontalCenter
                width: 560
                height: 156
                size: screen.control("claimButton").interactable ? Theme.title : Theme.body
                control: screen.control("claimButton")
                caption: screen.control("claimBtnText")
                style: Theme.positive

                Glint { visible: screen.control("claimButton").interactable; pause: 2000 }
            }
            UiText {
                width: parent.width
                height: 50
                horizontalAlignment: Text.AlignHCenter
                control: screen.control("comeBack")
                color: Theme.secondaryText
                leftPadding: 100
                rightPadding: 100

                IconButton {
                    anchors.right: parent.right
                    anchors.verticalCenter: parent.verticalCenter
                    width: 88
                    sign: "bell"
                    control: screen.control("notify")
                }
            }
            WeekDays {
                width: parent.width
                days: view.days
            }
        }
    }
    Repeater {
        model: view.days
        Loader {
            required property var node
            anchors.fill: parent
            active: node.isToday && view.isUnwrapping
            sourceComponent: GiftUnwrapping { day: node }
        }
    }
    Touch {
        visible: view.isUnwrapping
        shrinks: null
        control: screen.control("goOn")
    }
}
