import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "parts"

// The scene with tools for developers: three pages below a heading. The texts are English, so the scene is
// never mirrored.
DesignSpace {
    id: scene

    readonly property var first: screen.control("prev")
    readonly property var second: screen.control("next")
    readonly property var third: screen.control("older")

    LayoutMirroring.enabled: false
    LayoutMirroring.childrenInherit: true

    Backdrop {}
    Item {
        anchors.horizontalCenter: parent.horizontalCenter
        width: Math.min(parent.width - 2 * Theme.gap, 1240)
        height: parent.height

        IconButton {
            y: 24
            width: 132
            sign: "back"
            control: screen.control("backBtn")
        }
        Lettering {
            anchors.horizontalCenter: parent.horizontalCenter
            y: 36
            text: "Developer"
        }
        UiText {
            anchors.horizontalCenter: parent.horizontalCenter
            y: 122
            width: parent.width - 300
            height: 44
            horizontalAlignment: Text.AlignHCenter
            control: screen.control("status")
            size: Theme.small
        }
        IconButton {
            anchors.right: parent.right
            y: 24
            width: 132
            visible: scene.second.shown
            sign: "home"
            control: scene.second.control("closeBtn")
        }
        Item {
            y: 180
            width: parent.width

            DebugFirstPage { node: scene.first }
            DebugSecondPage {
                node: scene.second.control("tools")
                visible: scene.second.shown && node.shown
            }
            DebugPing {
                node: scene.second.control("OpenInternetPanel")
                visible: scene.second.shown && node.shown
            }
            DebugSection {
                id: older
                visible: scene.third.shown
                title: "Older screens"

                Repeater {
                    model: scene.third.rows
                    DebugButton {
                        required property var node
                        width: older.half
                        control: node
                        text: node.name()
                    }
                }
            }
        }
        TabBar {
            anchors.bottom: parent.bottom
            anchors.bottomMargin: 16
            width: parent.width
            current: [scene.first, scene.second, scene.third].findIndex(page => page.shown)
            tabs: [{ sign: "info", text: "Mode", control: screen.control("prevBtn") },
                   { sign: "settings", text: "Tools", control: screen.control("nextBtn") },
                   { sign: "clock", text: "Older", control: screen.control("olderBtn") }]
        }
    }
}
