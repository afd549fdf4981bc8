import QtQuick
import "qrc:/ui"

// A bar of tabs to choose a page.
//   `tabs`: [{ sign: "home", text: "Home", count: 0, control: a C++ `Button` }, ...].
//     `count` is the number in the tab's badge.
//   `chosen(index)`: this signal reports that the player has chosen a tab.
Item {
    id: bar

    property var tabs: []
    property int current: 0
    signal chosen(int index)

    implicitWidth: 1080
    implicitHeight: 180

    NinePatch {
        anchors.fill: parent
        name: "card"
        slice: 66
        margin: 20
    }
    Row {
        anchors.fill: parent

        Repeater {
            model: bar.tabs

            Item {
                id: tab
                required property int index
                required property var modelData
                readonly property bool current: index === bar.current

                width: bar.width / bar.tabs.length
                height: bar.height

                Image {
                    anchors.centerIn: parent
                    width: parent.width * 1.15
                    height: parent.height * 1.1
                    source: Theme.imageUrl("ui/glow-gold.png")
                    opacity: tab.current ? 0.35 : 0
                    Behavior on opacity { NumberAnimation { duration: Theme.mediumDuration } }
                }
                Picture {
                    id: mark
                    anchors.horizontalCenter: parent.horizontalCenter
                    y: tab.current ? 18 : 30
                    width: 84
                    height: width
                    name: "signs/" + tab.modelData.sign + ".png"
                    opacity: tab.current ? 1 : 0.6
                    Behavior on y { NumberAnimation { duration: Theme.mediumDuration; easing.type: Theme.spring } }
                }
                UiText {
                    anchors.horizontalCenter: parent.horizontalCenter
                    y: 104
                    width: parent.width - 16
                    height: 54
                    horizontalAlignment: Text.AlignHCenter
                    text: tab.modelData.text
                    size: Theme.small
                    color: tab.current ? Theme.gold : Theme.secondaryText
                }
                Rectangle {
                    anchors.horizontalCenter: parent.horizontalCenter
                    anchors.bottom: parent.bottom
                    anchors.bottomMargin: 8
                    width: tab.current ? 72 : 0
                    height: 6
                    radius: 3
                    color: Theme.gold
                    Behavior on width { NumberAnimation { duration: Theme.mediumDuration; easing.type: Theme.easeIn } }
                }
                Badge {
                    x: parent.width / 2 + 22
                    y: 14
                    count: tab.modelData.count || 0
                }
                Touch {
                    shrinks: mark
                    control: tab.modelData.control || null
                    onClicked: bar.chosen(tab.index)
                }
            }
        }
    }
}
