import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/match/board/parts"
import "parts"

// What moves tokens by hand, above the board. It is English, so it is never mirrored.
DesignSpace {
    id: view

    readonly property var camera: screen.control("camera")

    LayoutMirroring.enabled: false
    LayoutMirroring.childrenInherit: true

    Component.onCompleted: Places.lens = [nearer, beside]
    Component.onDestruction: Places.lens = []

    Scale {
        id: nearer
        origin.x: Places.spot(0, 0).x
        origin.y: Places.spot(0, 0).y
        xScale: view.camera.zoom
        yScale: xScale * Math.cos(view.camera.tilt * Math.PI / 180)
    }
    Translate {
        id: beside
        x: -view.camera.x * Places.unit
        y: view.camera.z * Places.unit
    }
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
            Row {
                spacing: 16

                UiSlider {
                    width: aids.width - 2 * 190 - 330 - 48
                    height: 108
                    control: screen.control("turn")
                    filled: false
                }
                DebugSwitch {
                    width: 330
                    node: screen.control("Camera3D")
                    text: "3D"
                }
                DebugButton {
                    width: 190
                    text: "Intro"
                    control: screen.control("introBtn")
                }
                DebugButton {
                    width: 190
                    text: "Replay"
                    control: screen.control("replayBtn")
                }
            }
        }
    }
}
