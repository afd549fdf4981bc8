import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/match/board/parts"
import "parts"

// Developer tools for moving tokens by hand, shown above the board of a match. The texts are English, so the
// page is never mirrored.
DesignSpace {
    id: view

    readonly property var camera: screen.control("camera")
    readonly property var look: screen.control("freeLook")

    LayoutMirroring.enabled: false
    LayoutMirroring.childrenInherit: true

    readonly property var transforms: [zooming, shifting] // see `Places.camera`
    Component.onCompleted: Places.camera = view

    Scale {
        id: zooming
        origin.x: Places.toPixels(0, 0).x
        origin.y: Places.toPixels(0, 0).y
        xScale: view.camera.zoom
        yScale: xScale * Math.cos(view.camera.tilt * Math.PI / 180)
    }
    Translate {
        id: shifting
        x: -view.camera.x * Places.unit
        y: view.camera.z * Places.unit
    }
    Shortcut {
        sequence: "Space"
        onActivated: screen.control("direction").control("applyBtn").press()
    }
    HoverHandler {
        enabled: view.look.isOn
        onPointChanged: view.look.control("mouse").touch("press", point.position.x / view.width * 2 - 1,
                                                         1 - point.position.y / view.height * 2)
    }
    WheelHandler {
        enabled: view.look.isOn
        onWheel: event => view.look.control("ScrollWheel").touch("press", 0, event.angleDelta.y / 1200)
    }
    Repeater {
        model: [["Left", -1, 0], ["Right", 1, 0], ["Down", 0, -1], ["Up", 0, 1]]
        Item {
            required property var modelData
            Shortcut {
                enabled: view.look.isOn
                sequence: modelData[0]
                onActivated: view.look.control("axes").touch("press", modelData[1], modelData[2])
            }
        }
    }
    CalloutBanner {
        anchors.centerIn: parent
        width: parent.width / view.factor
        node: screen.control("banner")
    }
    Panel {
        anchors.horizontalCenter: parent.horizontalCenter
        y: 10
        width: Math.min(view.width / view.factor, 1080) - 20
        height: aids.height + 48

        MultiPointTouchArea { anchors.fill: parent } // blocks touches on the board below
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

                DebugEntry {
                    width: aids.width - 330 - 16
                    node: screen.control("callout")
                    text: "A banner that says"
                }
                DebugSwitch {
                    width: 330
                    node: view.look
                    text: "Free look"
                }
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
