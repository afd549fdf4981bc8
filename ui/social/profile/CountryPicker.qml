import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// Popup in which the player chooses a country from a list. Only visible rows are created. A scroll bar at the
// right edge quickly scrolls through the whole list.
DesignSpace {
    id: view

    readonly property real rowHeight: 124

    PopupFrame {
        titleControl: screen.control("title")
        closeControl: screen.control("closeBtn")
        emblem: "globe"
        panelWidth: 900
        panelHeight: height < 2200 ? 1530 : 1830

        Scroller {
            id: list
            readonly property var control: screen.control("choice")
            anchors.fill: parent
            anchors.topMargin: -36
            anchors.rightMargin: -38

            Component.onCompleted: Qt.callLater(() => {
                for (let i = 0; i < countries.count; ++i)
                    if (countries.itemAt(i).node.tick) list.scrollTo((i + 0.5) * view.rowHeight - list.height / 2)
            })

            Item {
                width: list.width
                height: countries.count * view.rowHeight

                Repeater {
                    id: countries
                    model: screen.control("countryHandlers").rows

                    Loader {
                        id: row
                        required property int index
                        required property var node
                        x: LayoutMirroring.enabled ? list.width - width : 0
                        y: index * view.rowHeight
                        width: list.width - 38
                        active: y + view.rowHeight > list.scrollPosition - 200 && y < list.scrollPosition + list.height + 200
                        sourceComponent: Card {
                            width: row.width
                            height: view.rowHeight - 12
                            chosen: row.node.tick

                            UiText {
                                id: flag
                                anchors.left: parent.left
                                anchors.leftMargin: 34
                                width: 70
                                height: parent.height
                                control: row.node.control("flag")
                                size: Theme.heading
                            }
                            UiText {
                                anchors.left: flag.right
                                anchors.right: parent.right
                                anchors.margins: 24
                                height: parent.height
                                horizontalAlignment: Text.AlignLeft
                                control: row.node.control("name")
                                size: Theme.body + 2
                                color: parent.chosen ? Theme.gold : Theme.text
                            }
                            Touch { onClicked: list.control.type(row.node.code) }
                        }
                    }
                }
            }
        }
        MultiPointTouchArea { // scroll bar that a finger can drag
            id: scrollBar

            readonly property real fraction: Math.max(0, Math.min(1, finger.y / height))
            readonly property int countryIndex: Math.round(fraction * (countries.count - 1))

            anchors.right: parent.right
            anchors.rightMargin: -44
            anchors.top: list.top
            anchors.bottom: list.bottom
            width: 80
            maximumTouchPoints: 1
            touchPoints: TouchPoint { id: finger }
            onUpdated: list.scrollTo(fraction * list.scrollRange)
            onPressed: list.scrollTo(fraction * list.scrollRange)

            Rectangle {
                anchors.right: parent.right
                anchors.rightMargin: 6
                y: (parent.height - height) * Math.min(1, list.scrollPosition / Math.max(1, list.scrollRange))
                width: 18
                height: 130
                radius: width / 2
                color: Theme.gold
                opacity: finger.pressed ? 1 : 0.8
            }
            Rectangle {
                anchors.right: parent.left
                anchors.rightMargin: 30
                y: Math.max(0, Math.min(scrollBar.height - height, finger.y - height / 2))
                visible: finger.pressed
                width: 150
                height: width
                radius: width / 2
                color: Theme.surface
                border { color: Theme.gold; width: 5 }

                UiText {
                    anchors.centerIn: parent
                    text: finger.pressed && countries.count ? Array.from(countries.itemAt(scrollBar.countryIndex).node.control("name").text)[0] : ""
                    size: Theme.title + 12
                    bold: true
                }
            }
        }
    }
}
