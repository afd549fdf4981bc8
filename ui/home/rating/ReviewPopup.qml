import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// Five stars on a card that drops in below the page's head, and a face that takes each number of them differently. What
// lies below stays open.
DesignSpace {
    Card {
        id: card

        readonly property int rating: screen.selectedRating
        property bool here: false

        anchors.horizontalCenter: parent.horizontalCenter
        y: here ? 166 : -height - 60
        width: 1000
        height: 330
        chosen: true
        scale: screen.leaving ? 0 : 1
        Component.onCompleted: here = true
        onRatingChanged: if (rating > 0) nod.restart()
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
                id: nod
                running: false
                from: 0.75; to: 1; duration: Theme.calm; easing.type: Theme.spring; easing.overshoot: 3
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
            strong: true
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
                tall: 120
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
                        readonly property bool lit: index < card.rating

                        width: 134
                        height: width

                        Picture {
                            anchors.fill: parent
                            anchors.margins: 6
                            name: "icons/star-grey.png"
                        }
                        Picture { // they light up one after the other
                            anchors.fill: parent
                            anchors.margins: 6
                            name: "icons/star-gold.png"
                            scale: star.lit ? 1 : 0
                            Behavior on scale {
                                SequentialAnimation {
                                    PauseAnimation { duration: star.index * 35 }
                                    NumberAnimation { duration: Theme.swift; easing.type: Theme.spring; easing.overshoot: 2 }
                                }
                            }
                        }
                        Touch { // all of it, and no more: the next one lies close by
                            reach: 0
                            moves: null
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
