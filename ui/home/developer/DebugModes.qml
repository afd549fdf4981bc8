import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "parts"

// The scene with tools for developers: three pages below a heading. The texts are English, so the scene is
// never mirrored.
DesignSpace {
    id: scene

    readonly property var modePage: screen.control("prev")
    readonly property var toolsPage: screen.control("next")
    readonly property var olderPage: screen.control("older")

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
            visible: scene.toolsPage.shown
            sign: "home"
            control: scene.toolsPage.control("closeBtn")
        }
        Item {
            y: 180
            width: parent.width

            DebugFirstPage { node: scene.modePage }
            DebugSecondPage {
                node: scene.toolsPage.control("tools")
                visible: scene.toolsPage.shown && node.shown
            }
            DebugPing {
                node: scene.toolsPage.control("OpenInternetPanel")
                visible: scene.toolsPage.shown && node.shown
            }
            DebugSection {
                id: olderScreens
                visible: scene.olderPage.shown
                title: "Older screens"

                Repeater {
                    model: scene.olderPage.rows
                    DebugButton {
                        required property var node
                        width: olderScreens.half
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
            current: [scene.modePage, scene.toolsPage, scene.olderPage].findIndex(page => page.shown)
            tabs: [{ sign: "info", text: "Mode", control: screen.control("prevBtn") },
                   { sign: "settings", text: "Tools", control: screen.control("nextBtn") },
                   { sign: "clock", text: "Older", control: screen.control("olderBtn") }]
        }
    }
}
