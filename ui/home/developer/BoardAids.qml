import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "parts"

// What moves tokens by hand, above the board. It is English, so it is never mirrored.
DesignSpace {
    id: view

    LayoutMirroring.enabled: false
    LayoutMirroring.childrenInherit: true

    Shortcut {
        sequence: "Space"
        onActivated: screen.control("direction").control("applyBtn").press()
    }
    Panel {
        anchors.horizontalCenter: parent.horizontalCenter
        y: 10
        width: Math.min(view.width / view.factor, 1080) - 20
        height: aids.height + 48

        MouseArea { anchors.fill: parent } // what lies below isn't meant
        Column {
            id: aids
            x: 30
            y: 24
            width: parent.width - 60
            spacing: 10

            Row {
                spacing: 16

                UiInput {
                    anchors.bottom: parent.bottom
                    width: 150
                    height: 92
                    control: screen.control("coin")
                }
                DebugEntry {
                    width: 420
                    node: screen.control("direction")
                    text: "Push it: x,z (space)"
                }
                UiText {
                    width: aids.width - 150 - 420 - 32
                    height: 132
                    wrapMode: Text.WordWrap
                    control: screen.control("TokenAnimEvent")
                    size: Theme.small
                }
            }
            DebugEntry {
                width: parent.width
                node: screen.control("posTimeList")
                text: "Its way: x,y,z,t x,y,z,t ..."
            }
            UiSlider {
                width: parent.width
                height: 70
                control: screen.control("turn")
                filled: false
            }
        }
    }
}
