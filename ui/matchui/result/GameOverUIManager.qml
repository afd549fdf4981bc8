import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "parts"

// The result of an offline match. Its parts come in with the beats of `entrance`.
DesignSpace {
    id: view

    readonly property int beat: screen.entrance
    readonly property var sharing: screen.control("sharing")
    readonly property real slide: 3 * page.width

    Item {
        id: page
        anchors.fill: parent

        Backdrop {
            NumberAnimation on opacity { from: 0; to: 1; duration: 200 }
        }
        Confetti {
            id: confetti
            anchors.fill: parent
            seconds: 5

            property int variant: screen.confetti
            onVariantChanged: if (variant >= 0) {
                style = variant
                start()
            }
        }
        SequentialAnimation { // the blow between the two shakes everything
            running: view.beat >= 2
            NumberAnimation { target: shaken; property: "x"; to: -20; duration: 70 }
            NumberAnimation { target: shaken; property: "y"; to: -20; duration: 70 }
            NumberAnimation { target: shaken; property: "x"; to: 20; duration: 70 }
            NumberAnimation { target: shaken; property: "y"; to: 20; duration: 70 }
            ParallelAnimation {
                NumberAnimation { target: shaken; property: "x"; to: 0; duration: 50 }
                NumberAnimation { target: shaken; property: "y"; to: 0; duration: 50 }
            }
        }
        Item {
            id: shaken
            width: parent.width
            height: parent.height

            UiText {
                id: title
                anchors.horizontalCenter: parent.horizontalCenter
                y: parent.height / 2 - 750
                width: parent.width - 120
                height: 170
                horizontalAlignment: Text.AlignHCenter
                control: screen.control("WinnerTxt")
                size: 124
                strong: true
                color: screen.isCheerful ? Theme.gold : Theme.text
                style: Text.Raised
                styleColor: "#c0000000"
                opacity: view.beat >= 2 ? 1 : 0
                scale: view.beat >= 2 ? 1 : 2
                Behavior on opacity { NumberAnimation { duration: Theme.swift } }
                Behavior on scale { NumberAnimation { duration: 400; easing.type: Theme.spring } }
            }
            Item {
                id: sides
                anchors.horizontalCenter: parent.horizontalCenter
                y: parent.height / 2 - 470
                width: 1000
                height: 700

                ResultSide {
                    x: view.beat >= 1 ? 20 : -view.slide
                    node: screen.control("golProfileI")
                    winner: screen.hasWinner
                    crowned: screen.hasWinner && view.beat >= 3
                    named: view.beat >= 3
                    Behavior on x { NumberAnimation { duration: 200; easing.type: Easing.OutQuad } }
                }
                ResultSide {
                    x: view.beat >= 1 ? 530 : view.slide
                    node: screen.control("golProfileJ")
                    named: view.beat >= 3
                    Behavior on x { NumberAnimation { duration: 200; easing.type: Easing.OutQuad } }
                }
                Picture { // VS
                    x: 512 - width / 2
                    y: 240 - height / 2
                    width: 150
                    height: width
                    name: "ui/round-red.png"
                    visible: view.beat >= 2
                    SequentialAnimation on scale {
                        running: view.beat >= 2
                        NumberAnimation { from: 2; to: 0.8; duration: 400; easing.type: Easing.OutQuad }
                        NumberAnimation { to: 1; duration: 150; easing.type: Easing.OutQuad }
                    }
                    UiText {
                        anchors.centerIn: parent
                        anchors.verticalCenterOffset: -4
                        text: "VS"
                        size: Theme.title
                        strong: true
                    }
                }
            }
            Column {
                id: buttons
                anchors.horizontalCenter: parent.horizontalCenter
                y: parent.height / 2 + 380 + (view.beat >= 1 ? 0 : parent.height)
                spacing: 40
                Behavior on y { NumberAnimation { duration: 450; easing.type: Easing.OutCubic } }

                UiButton {
                    width: 640
                    height: 180
                    size: Theme.title
                    caption: screen.control("ReplayText")
                    sign: "replay"
                    control: screen.control("ReplayBtn")
                }
                Row {
                    anchors.horizontalCenter: parent.horizontalCenter
                    spacing: 30

                    UiButton {
                        width: view.sharing.shown ? 460 : 640
                        sign: "home"
                        style: Theme.secondary
                        caption: screen.control("HomeText")
                        control: screen.control("HomeBtn")
                    }
                    Repeater {
                        model: view.sharing.shown ? [["FacebookBtn", "person"], ["FbShareBtn", "add-friend"], ["ShareBtn", "share"]] : []
                        IconButton {
                            required property var modelData
                            control: view.sharing.control(modelData[0])
                            sign: modelData[1]
                            face: "green"
                        }
                    }
                }
            }
        }
    }
}
