import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "parts"

// The result screen of a level: the level's name, a headline, the stars, and the shots or tokens left. After
// a loss, it can offer extra shots.
DesignSpace {
    id: view

    // True once all items of this screen are created. Property changes before that wouldn't be animated.
    property bool isCreated: false
    Component.onCompleted: isCreated = true
    readonly property bool areTextsShown: isCreated && screen.reached("entrance", "Words")

    readonly property bool isWon: screen.starsEarned > 0
    readonly property var win: screen.control("gocWin")
    readonly property var loss: screen.control("gocLose")
    readonly property bool hasOffer: loss.shown && loss.control("offer").shown

    Item {
        id: page
        anchors.fill: parent
        visible: view.isCreated && screen.reached("entrance", "Cloth")
        opacity: visible ? 1 : 0
        Behavior on opacity { NumberAnimation { duration: 200 } }

        readonly property real edgeHeight: Theme.railHeight(height) + 70
        // How much higher the page is than the minimum of 1920 design pixels. Some parts grow with this
        // value.
        readonly property real extraHeight: Math.min(600, height - 1920)
        readonly property real contentWidth: Math.min(width - 56, 1100)

        Table {
            id: table
            nearEdge: page.edgeHeight
            royal: screen.isBoss
        }
        Rectangle { // darkens the table after a loss
            y: table.farEdge
            width: parent.width
            height: parent.height - y - page.edgeHeight
            visible: !view.isWon
            color: "#50060b1a"
        }
        MultiPointTouchArea { anchors.fill: parent } // blocks touches on the board below
        Item {
            id: cloth

            readonly property real topY: table.farEdge + (!screen.isBoss ? 0 : view.isWon ? 130 : 50)
            // The vertical space between the parts of this screen, and above and below them.
            readonly property real gap: (page.height - page.edgeHeight - topY - ribbon.height - headline.height - stars.height
                                         - leftover.height - (offer.visible ? offer.height : 0))
                                        / (view.hasOffer ? 4.6 : 4)
            property real shakeOffset: 0

            y: shakeOffset
            width: parent.width
            height: parent.height

            Radiance {
                anchors.centerIn: stars
                width: (screen.isBoss ? 1250 : 1100) + 100 * screen.starsEarned
                visible: view.isWon
                hasRays: view.win.starsShown > 0
                opacity: 0.4 + 0.2 * view.win.starsShown
                largestScale: 1.5
                pulseDuration: 3000
                Behavior on opacity { NumberAnimation { duration: Theme.longDuration } }
            }
            Ribbon {
                id: ribbon
                x: (parent.width - width) / 2 + (view.areTextsShown ? 0 : parent.width)
                y: cloth.topY + cloth.gap * 0.9
                tint: screen.isBoss ? "gold" : view.isWon ? "red" : "blue"
                caption: screen.control("LevelNumber")
                Behavior on x { enabled: view.areTextsShown; NumberAnimation { duration: 400; easing.type: Theme.spring } }

                Picture { // falls onto the name of a boss level that the player has won
                    id: crown

                    readonly property bool isFalling: view.isWon && screen.isBoss && view.isCreated && screen.reached("entrance", "Crown")
                    property real fallDistance: view.isWon ? 900 : 0

                    anchors.horizontalCenter: parent.horizontalCenter
                    y: 10 - height * 0.76 - fallDistance
                    width: view.isWon ? 290 + page.extraHeight * 0.1 : 170
                    height: width
                    visible: screen.isBoss && (isFalling || !view.isWon)
                    name: screen.isBoss ? "result/crown.png" : ""

                    SequentialAnimation {
                        running: crown.isFalling
                        PropertyAction { target: crown; property: "rotation"; value: -12 }
                        NumberAnimation { target: crown; property: "fallDistance"; to: 0; duration: 400; easing.type: Easing.InQuad }
                        ScriptAction { script: { shake.restart(); crownSparks.start(); crownConfetti.start() } }
                        NumberAnimation { target: crown; property: "rotation"; to: 6; duration: 90 }
                        NumberAnimation { target: crown; property: "rotation"; to: 0; duration: 260; easing.type: Theme.spring }
                    }
                    Sparks {
                        id: crownSparks
                        anchors.centerIn: parent
                        radius: 420
                    }
                }
            }
            Lettering {
                id: headline
                x: (parent.width - width) / 2 - (view.areTextsShown ? 0 : parent.width)
                y: ribbon.y + ribbon.height - 24 + cloth.gap * 0.3
                height: size * 1.15
                text: screen.control("headline").text
                size: view.hasOffer ? 92 : 116
                maximumWidth: 980
                textColor: view.isWon ? "#ffcf4a" : "#fff0d0"
                Behavior on x { enabled: view.areTextsShown; NumberAnimation { duration: 400; easing.type: Theme.spring } }
            }
            Item {
                id: stars

                readonly property real size: view.hasOffer ? 170 + page.extraHeight * 0.25 : view.isWon ? 470 : 400

                anchors.horizontalCenter: parent.horizontalCenter
                y: headline.y + headline.height + 24 + cloth.gap * 0.5
                width: size * 2.2
                height: size * (view.hasOffer ? 1 : 1.1)
                z: 1

                Repeater {
                    model: 3
                    LandingStar {
                        required property int index
                        // Position of the star: -1 left, 0 middle, 1 right. In right-to-left languages, the
                        // first star is on the right.
                        readonly property int side: (index - 1) * (stars.LayoutMirroring.enabled ? -1 : 1)

                        x: (stars.width - width) / 2 + side * stars.size * 0.745
                        y: side ? stars.height - height : 0
                        z: isFalling ? 2 : side ? 0 : 1
                        width: stars.size * (side ? 0.74 : 1)
                        rotation: side * 14
                        isEarned: view.win.starsShown > index
                        sparkleDelay: index * 500
                        onLanded: shake.restart()
                    }
                }
            }
            Leftover {
                id: leftover
                anchors.horizontalCenter: parent.horizontalCenter
                y: stars.y + stars.height + cloth.gap * (view.hasOffer ? 0.8 : 1.1)
                width: page.contentWidth - 80
                height: view.hasOffer ? 250 + page.extraHeight * 0.1 : 320 + page.extraHeight * 0.12
                node: screen.control("leftover")
                strikerLook: screen.strikerLook
                showsDiscs: view.areTextsShown
                chosen: view.isWon
                opacity: view.areTextsShown ? 1 : 0
                Behavior on opacity { NumberAnimation { duration: Theme.longDuration } }
            }
            ShotsOffer {
                id: offer
                anchors.horizontalCenter: parent.horizontalCenter
                y: leftover.y + leftover.height + cloth.gap
                width: leftover.width
                height: 540 + page.extraHeight * 0.12
                visible: view.hasOffer
                node: view.loss.control("offer")
                strikerLook: screen.strikerLook
                scale: view.areTextsShown ? 1 : 0.6
                Behavior on scale { NumberAnimation { duration: 400; easing.type: Theme.spring } }
            }
            SequentialAnimation { // shakes the screen when a star or the crown has landed
                id: shake
                NumberAnimation { target: cloth; property: "shakeOffset"; to: screen.isBoss ? 26 : 16; duration: 50; easing.type: Easing.OutQuad }
                NumberAnimation { target: cloth; property: "shakeOffset"; to: 0; duration: 240; easing.type: Theme.spring; easing.overshoot: 4 }
            }
        }
        Confetti {
            anchors.fill: parent
            seconds: 5
            style: screen.starsEarned === 3 && !screen.isBoss ? Confetti.Cannons : Confetti.Rain

            property bool isDue: view.win.confetti && page.visible
            onIsDueChanged: if (isDue) start()
        }
        Loader { // confetti for the crown
            id: crownConfetti

            function start() { active = view.win.confetti }

            anchors.fill: parent
            active: false
            sourceComponent: Confetti {
                seconds: 5
                style: Confetti.Cannons
                Component.onCompleted: start()
            }
        }
        Item { // the buttons on the edge of the table
            id: buttons

            property real hiddenOffset: view.isCreated && screen.reached("entrance", "Ways") ? 0 : page.edgeHeight
            Behavior on hiddenOffset { NumberAnimation { duration: 450; easing.type: Theme.spring } }

            anchors.horizontalCenter: parent.horizontalCenter
            y: page.height - page.edgeHeight + 50 + hiddenOffset
            width: page.contentWidth
            height: page.edgeHeight - 60

            UiButton {
                id: toMap
                anchors.left: parent.left
                anchors.verticalCenter: parent.verticalCenter
                width: 370
                size: Theme.body + 4
                sign: "back"
                style: Theme.secondary
                caption: screen.control("endGameText")
                control: screen.control("endGameBtn")
            }
            Repeater {
                model: [[view.win, "Next"], [view.loss, "Retry"]]
                UiButton {
                    required property var modelData
                    anchors.left: toMap.right
                    anchors.leftMargin: 10
                    anchors.right: parent.right
                    anchors.verticalCenter: parent.verticalCenter
                    height: 176
                    visible: modelData[0].shown && control.shown
                    size: Theme.title - 6
                    sign: !view.isWon ? "replay" : view.win.isLast ? "home" : "forward"
                    caption: modelData[0].control(modelData[1] + "Text")
                    control: modelData[0].control(modelData[1] + "Btn")

                    Glint {
                        visible: !view.hasOffer
                        delay: 900
                        pause: 1800
                    }
                }
            }
        }
        Touch {
            control: view.win.control("skipBtn")
            visible: control.shown
            shrinks: null
        }
    }
}
