import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The makers' icon over the home screen. A finger taps it, or drags it out of its way.
DesignSpace {
    Item { // where it may be: clear of the player's bar and of the tabs
        id: frame

        x: -12
        y: 216
        width: parent.width + 24
        height: parent.height - y - 176

        Item {
            id: icon
            objectName: "floatingIcon"

            readonly property var control: screen.control("FloatingIcon")
            // At the edge, half way down: below the other icons, above the cards, and too narrow to reach
            // the Play button.
            readonly property real edge: Math.max(12, (frame.width - 1360) / 2)
            readonly property point start: Qt.point(LayoutMirroring.enabled ? frame.width - edge - width : edge,
                                                    frame.parent.height / 2 - frame.y - 10)
            property point dragged

            // A move that would leave the frame is not made.
            function moveBy(dx, dy) {
                if (x + dx >= 0 && x + dx <= frame.width - width && y + dy >= 0 && y + dy <= frame.height - height)
                    dragged = Qt.point(x + dx - start.x, y + dy - start.y)
            }

            // The window may have shrunk since it was dragged.
            x: Math.max(0, Math.min(frame.width - width, start.x + dragged.x))
            y: Math.max(0, Math.min(frame.height - height, start.y + dragged.y))
            width: 160
            height: medal.y + medal.height
            visible: control.shown && picture.status !== Image.Error
            opacity: !visible ? 0 : control.interactable ? 1 : 0.5
            Behavior on opacity { NumberAnimation { duration: Theme.calm } }

            Picture {
                id: medal
                anchors.horizontalCenter: parent.horizontalCenter
                y: caption.visible ? plate.height - 8 : 0
                width: 140
                height: width
                name: "ui/round-blue.png"

                Image {
                    id: picture
                    anchors.centerIn: parent
                    anchors.verticalCenterOffset: -2
                    width: 92
                    height: width
                    sourceSize: Qt.size(Theme.sharp(width), Theme.sharp(width))
                    source: icon.control.control("image").source
                    fillMode: Image.PreserveAspectFit
                    cache: false // each new picture has the same address
                }
            }
            Rectangle { // it is read over whatever it has been dragged to
                id: plate
                anchors.horizontalCenter: parent.horizontalCenter
                width: Math.min(parent.width, caption.contentWidth + 24)
                height: caption.height + 4
                visible: caption.visible
                radius: 16
                color: Qt.alpha(Theme.night, 0.85)
            }
            UiText {
                id: caption
                x: 2
                y: 2
                width: parent.width - 4
                control: icon.control.control("FloatingTitleText")
                size: 24
                text: phrased(Theme.capitals(control.text))
                font.letterSpacing: -0.5
                fontSizeMode: Text.FixedSize
                horizontalAlignment: Text.AlignHCenter
                wrapMode: Text.Wrap
                maximumLineCount: 2
            }
            Touch {
                moves: medal
                control: icon.control
            }
            DragHandler { // takes the finger from the button, and gives it to nobody: the pages would like it
                property point lastMousePosition

                function follow() {
                    const now = frame.mapFromItem(null, centroid.scenePosition)
                    icon.moveBy(now.x - lastMousePosition.x, now.y - lastMousePosition.y)
                    lastMousePosition = now
                }

                target: null
                enabled: icon.control.interactable
                grabPermissions: PointerHandler.CanTakeOverFromAnything | PointerHandler.ApprovesCancellation
                onCentroidChanged: if (active) follow()
                onActiveChanged: if (active) {
                    lastMousePosition = frame.mapFromItem(null, centroid.scenePressPosition)
                    follow()
                }
            }
        }
    }
}
