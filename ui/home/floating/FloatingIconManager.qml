import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// An icon that floats above the home screen. The remote configuration defines what a tap on it opens, such as
// a sale. The player can drag the icon.
DesignSpace {
    Item { // the area in which the icon can be dragged, between the top bar and the tabs
        id: frame

        x: -12
        y: 216
        width: parent.width + 24
        height: parent.height - y - 176

        Item {
            id: icon
            objectName: "floatingIcon"

            readonly property var control: screen.control("FloatingIcon")
            readonly property real sideMargin: Math.max(12, (frame.width - 1360) / 2)
            // The icon's initial position, which doesn't cover other icons, the cards or the Play button.
            readonly property point start: Qt.point(LayoutMirroring.enabled ? frame.width - sideMargin - width : sideMargin,
                                                    frame.parent.height / 2 - frame.y - 10)
            property point dragOffset

            // Moves the icon, unless it would leave the frame.
            function moveBy(dx, dy) {
                const newX = x + dx, newY = y + dy
                const isInFrame = newX >= 0 && newX <= frame.width - width && newY >= 0 && newY <= frame.height - height
                if (isInFrame) dragOffset = Qt.point(newX - start.x, newY - start.y)
            }

            // Keeps the icon inside the frame, because the window might have shrunk since the icon was
            // dragged.
            x: Math.max(0, Math.min(frame.width - width, start.x + dragOffset.x))
            y: Math.max(0, Math.min(frame.height - height, start.y + dragOffset.y))
            width: 160
            height: medal.y + medal.height
            visible: control.shown && picture.status !== Image.Error
            opacity: !visible ? 0 : control.interactable ? 1 : 0.5
            Behavior on opacity { NumberAnimation { duration: Theme.longDuration } }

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
                    sourceSize: Qt.size(Theme.devicePixels(width), Theme.devicePixels(width))
                    source: icon.control.control("image").source
                    fillMode: Image.PreserveAspectFit
                    cache: false // each new image has the same URL
                }
            }
            Rectangle { // a dark plate behind the text, so that it is readable at any position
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
                text: phrased(Theme.toCapitals(control.text))
                font.letterSpacing: -0.5
                fontSizeMode: Text.FixedSize
                horizontalAlignment: Text.AlignHCenter
                wrapMode: Text.Wrap
                maximumLineCount: 2
            }
            Touch {
                shrinks: medal
                control: icon.control
            }
            // Drags the icon. No other item can take over the drag. Otherwise the home screen would use it as
            // a swipe.
            DragHandler {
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
