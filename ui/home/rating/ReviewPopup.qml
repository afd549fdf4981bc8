import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// Popup to rate the game with one to five stars. A face reacts to the number of stars. The popup covers only
// the top of the page, so the buttons below can still be tapped.
DesignSpace {
    Card {
        id: card

        readonly property int rating: screen.selectedRating
        property bool hasAppeared: false

        anchors.horizontalCenter: parent.horizontalCenter
        y: hasAppeared ? 166 : -height - 60
        width: 1000
        height: 330
        chosen: true
        scale: screen.leaving ? 0 : 1
        Component.onCompleted: hasAppeared = true
        onRatingChanged: if (rating > 0) bounce.restart()
        Behavior on y { NumberAnimation { duration: 500; easing.type: Theme.spring; easing.overshoot: 0.8 } }
        Behavior on scale { NumberAnimation { duration: 125; easing.type: Theme.easeOut } }

        MultiPointTouchArea { anchors.fill: parent }
        Picture {
            id: face
            anchors.left: parent.left
            anchors.leftMargin: 28
            anchors.verticalCenter: parent.verticalCenter
            width: 210
            height: width
            name: "faces/" + (card.rating < 0 ? 4 : card.rating) + ".png"
            NumberAnimation on scale {
                id: bounce
                running: false
                from: 0.75; to: 1; duration: Theme.longDuration; easing.type: Theme.spring; easing.overshoot: 3
            }
        }
        UiText {
            id: title
            anchors.left: face.right
            anchors.leftMargin: 30
            anchors.right: parent.right
            anchors.rightMargin: 110
            y: 20
            height: 70
            control: screen.control("title")
            size: Theme.heading + 4
            bold: true
            color: Theme.gold
        }
        UiText {
            anchors.left: title.left
            anchors.right: title.right
            y: 90
            height: 72
            control: screen.control("SelectedFeedbackText")
            wrapMode: Text.WordWrap
            size: Theme.body - 4
        }
        Item {
            anchors.left: title.left
            anchors.right: parent.right
            anchors.rightMargin: 28
            anchors.bottom: parent.bottom
            anchors.bottomMargin: 22
            height: 144

            NinePatch {
                anchors.fill: parent
                name: "well"
                slice: 58
                sourceHeight: 120
            }
            Row {
                anchors.centerIn: parent

                Repeater {
                    model: screen.control("stars").rows

                    Item {
                        id: star

                        required property var node
                        required property int index
                        readonly property var control: node.control("pickBtn")
                        readonly property bool isLit: index < card.rating

                        width: 134
                        height: width

                        Picture {
                            anchors.fill: parent
                            anchors.margins: 6
                            name: "icons/star-grey.png"
                        }
                        Picture { // the stars light up one after another
                            anchors.fill: parent
                            anchors.margins: 6
                            name: "icons/star-gold.png"
                            scale: star.isLit ? 1 : 0
                            Behavior on scale {
                                SequentialAnimation {
                                    PauseAnimation { duration: star.index * 35 }
                                    NumberAnimation { duration: Theme.mediumDuration; easing.type: Theme.spring; easing.overshoot: 2 }
                                }
                            }
                        }
                        // Limits the touch area to this star, because the next star is close.
                        Touch {
                            minimumSize: 0
                            shrinks: null
                            control: star.control
                        }
                    }
                }
            }
            Glint {
                visible: card.rating < 0
                delay: 500
                duration: 900
                pause: 1200
            }
        }
        IconButton {
            anchors.right: parent.right
            anchors.top: parent.top
            anchors.margins: -26
            width: 112
            face: "red"
            sign: "close"
            control: screen.control("CloseBtn")
        }
    }
}
