import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The tour's pages side by side, turned by arrows or by a swipe, and a dot for each.
DesignSpace {
    PopupFrame {
        titleControl: screen.control("title")
        closeControl: screen.control("CloseBtn")
        emblem: "star"
        leaving: screen.leaving

        Column {
            width: parent.width
            spacing: 8

            MouseArea {
                id: pager

                readonly property real way: LayoutMirroring.enabled ? -1 : 1
                readonly property real pitch: width + 2 * Theme.margin
                readonly property var back: screen.control("BackArrow")
                readonly property var forward: screen.control("ForwardArrow")
                property real pressedAt
                // In pages, forwards. Beyond the ends they follow the finger only a little.
                property real pull: 0
                property real place: screen.page + pull * ((pull > 0 ? forward : back).shown ? 1 : 0.2)

                width: parent.width
                height: 790
                onPressed: mouse => pressedAt = mouse.x
                onPositionChanged: mouse => pull = Math.max(-1, Math.min(1, way * (pressedAt - mouse.x) / pitch))
                onCanceled: pull = 0
                onReleased: {
                    if (Math.abs(pull) > 0.12) (pull > 0 ? forward : back).press()
                    pull = 0
                }
                Behavior on place {
                    enabled: !pager.pressed || pager.pull === 0
                    NumberAnimation { duration: Theme.calm; easing.type: Theme.easeIn }
                }

                Item { // as wide as the panel is inside its frame
                    anchors.fill: parent
                    anchors.margins: -24
                    clip: true

                    Repeater {
                        id: pages
                        model: screen.control("pages").rows

                        Column {
                            id: page

                            required property var node
                            required property int index

                            x: 24 + pager.way * (index - pager.place) * pager.pitch
                            y: 24
                            width: pager.width
                            visible: Math.abs(index - pager.place) < 0.99

                            Photo {
                                width: parent.width
                                height: 520
                                name: page.node.control("photo").source
                                shade: 0.3
                            }
                            Item { width: 1; height: 28 }
                            UiText {
                                width: parent.width
                                height: 92
                                control: page.node.control("heading")
                                horizontalAlignment: Text.AlignHCenter
                                size: Theme.heading + 6
                                strong: true
                            }
                            UiText {
                                width: parent.width
                                height: 150
                                control: page.node.control("message")
                                horizontalAlignment: Text.AlignHCenter
                                verticalAlignment: Text.AlignTop
                                wrapMode: Text.WordWrap
                                color: Theme.quiet
                            }
                        }
                    }
                }
            }
            Row {
                anchors.horizontalCenter: parent.horizontalCenter
                height: 56
                spacing: 20

                Repeater {
                    model: pages.count

                    Rectangle {
                        required property int index

                        width: 24
                        height: width
                        radius: width / 2
                        color: index === screen.page ? "white" : "#99000000"
                        border.width: index === screen.page ? 0 : 2
                        border.color: Theme.edge
                        Behavior on color { ColorAnimation { duration: Theme.swift } }
                    }
                }
            }
            Item {
                width: parent.width
                height: Theme.touch

                IconButton {
                    anchors.left: parent.left
                    anchors.verticalCenter: parent.verticalCenter
                    width: 132
                    sign: "back"
                    control: pager.back
                }
                UiButton {
                    anchors.centerIn: parent
                    width: 480
                    control: screen.control("ExploreBtn")
                    caption: screen.control("ExploreText")
                }
                IconButton {
                    anchors.right: parent.right
                    anchors.verticalCenter: parent.verticalCenter
                    width: 132
                    sign: "forward"
                    control: pager.forward
                }
            }
        }
    }
}
