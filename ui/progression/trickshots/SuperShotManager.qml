import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/match/board/parts"
import "parts"

// The screen of a trick shot. The player wins a prize if the golden token stops in one of three circles.
DesignSpace {
    id: view

    readonly property bool isBumper: screen.isBumper
    readonly property var offer: screen.control("offer")
    readonly property var prize: screen.control("prize")
    readonly property var takenPanel: screen.control("taken")
    readonly property bool isAiming: screen.stage === "Aim"
    readonly property var circles: screen.control("circles")

    BoardPlace { id: place }
    BoardEntrance {
        place: place
        boardPlace: screen.boardPlace
        areCirclesApart: screen.areApart
        previousLook: screen.pushesBoard ? screen.lastBoard : null
    }

    Repeater {
        model: view.circles.rows
        Item {
            id: circle
            required property var node
            required property int index
            Target {
                node: circle.node
                kind: ["large", "middle", "small"][circle.index]
                largeCircle: view.circles.control("[0]")
                isOpen: screen.areOpen
                isApart: screen.areApart
                isHit: screen.hitCircle === circle.index
                isDimmed: screen.hitCircle >= 0 && screen.hitCircle !== circle.index
            }
        }
    }
    Item { // rings that draw attention to the golden token
        parent: Places.board ? Places.board.boardLayer : null
        readonly property point tokenPosition: Places.toPixels(screen.tokenX, screen.tokenZ)
        x: tokenPosition.x
        y: tokenPosition.y
        visible: screen.areApart && (view.isAiming || view.offer.shown)

        Repeater {
            model: 2
            Rectangle {
                id: ring
                required property int index
                property real progress: 0
                anchors.centerIn: parent
                width: Places.unit * 0.9
                height: width
                radius: width / 2
                color: "transparent"
                border.color: "#fff2c0"
                border.width: 11
                scale: 0.35 + 0.65 * progress
                opacity: 1 - progress
                SequentialAnimation on progress {
                    running: ring.visible
                    PauseAnimation { duration: ring.index * 700 }
                    NumberAnimation { from: 0; to: 1; duration: 1400; easing.type: Easing.OutQuad; loops: Animation.Infinite }
                }
            }
        }
    }

    Item { // the area above the board
        id: head
        anchors.horizontalCenter: parent.horizontalCenter
        width: Math.min(parent.width - 48, Math.max(place.width, 1032))
        height: place.playersEnd

        Counter {
            id: coins
            anchors.left: parent.left
            y: 20
            width: 264
            height: 78
            control: screen.control("coins")
        }
        Counter {
            id: gems
            anchors.right: parent.right
            y: 20
            width: 264
            height: 78
            icon: "icons/gem.png"
            control: screen.control("gems")
        }
        Lettering {
            anchors.horizontalCenter: parent.horizontalCenter
            y: 20
            height: 78
            text: screen.control("title").text
            size: Theme.title
            maximumWidth: head.width - coins.width - gems.width - 60
            textColor: view.isBumper ? "#ff9ad0" : Theme.gold
        }
        PrizeList { // slides in from above, behind the balances
            id: prizes
            readonly property real restingY: 112 + Math.max(0, (head.height - 112 - height - 12) / 2)
            property real hiddenProgress: screen.isPanelIn ? 0 : 1
            Behavior on hiddenProgress {
                NumberAnimation {
                    duration: screen.isPanelIn ? 200 : 500
                    easing.type: screen.isPanelIn ? Easing.OutBack : Easing.InQuad
                }
            }
            z: -1
            y: restingY - hiddenProgress * (restingY + height + 40)
            width: parent.width
            height: parent.height > 480 ? 220 : Math.min(136, parent.height - 120)
            circles: view.circles
            hitIndex: screen.hitCircle
            isCollected: view.takenPanel.shown
        }
    }

    Rectangle { // explains the shot; shown before the shot, where the slider will be
        anchors.horizontalCenter: parent.horizontalCenter
        y: place.y + place.height + (place.sliderHeight - height) / 2 + 8
        width: lines.width + 80
        height: lines.height
        radius: 40
        visible: view.offer.shown && screen.control("hint").shown
        color: "#d80a1226"
        border.color: view.isBumper ? "#ff9ad0" : Theme.gold
        border.width: 3

        Column {
            id: lines
            anchors.centerIn: parent
            spacing: -18 // lines may overlap, because only Arabic text uses their full height
            Repeater {
                model: [view.offer.control("betterPrizeTxt"), view.offer.control("betterPrizeTxt2"), screen.control("hint")]
                UiText {
                    required property var modelData
                    required property int index
                    anchors.horizontalCenter: parent.horizontalCenter
                    width: Math.min(implicitWidth, place.width - 120)
                    height: index === 0 ? 88 : 70
                    horizontalAlignment: Text.AlignHCenter
                    control: modelData
                    size: index === 0 ? Theme.heading : Theme.body
                    bold: true
                    color: index === 0 ? "#ff9ad0" : index === 1 ? Theme.text : Theme.gold
                }
            }
        }
    }

    // The controls below the board. They are in front of the prize's overlay, so that the player can still
    // tap them.
    Item {
        z: 1
        x: place.x + 24
        y: place.buttonsY - height / 2
        width: place.width - 48
        height: Theme.touchSize

        IconButton {
            id: exitButton
            anchors.left: parent.left
            sign: "exit"
            control: screen.control("backBtn")
        }
        Item {
            anchors.left: exitButton.right
            anchors.leftMargin: 24
            anchors.right: parent.right
            height: parent.height

            UiText { // what the player has to do
                anchors.fill: parent
                horizontalAlignment: Text.AlignHCenter
                wrapMode: Text.WordWrap
                control: screen.control("hint")
                visible: view.isAiming
                size: Theme.heading
                bold: true
                color: Theme.gold
            }
            Spinner {
                anchors.centerIn: parent
                visible: screen.control("judging").shown
            }
            Item {
                id: choice
                anchors.fill: parent
                visible: view.offer.shown
                readonly property var play: view.offer.control("playBtn")
                readonly property var buy: view.offer.control("shotBtn")

                UiText {
                    anchors.left: parent.left
                    anchors.right: button.left
                    anchors.rightMargin: 20
                    height: parent.height
                    horizontalAlignment: Text.AlignRight
                    wrapMode: Text.WordWrap
                    control: view.offer.control("note")
                    size: Theme.body
                    bold: true
                    color: view.isBumper ? Theme.text : Theme.gold
                }
                Item {
                    id: button
                    anchors.right: parent.right
                    width: Math.min(460, parent.width * 0.58)
                    height: parent.height

                    UiButton {
                        anchors.fill: parent
                        style: Theme.positive
                        sign: "play"
                        caption: view.offer.control("playText")
                        control: choice.play
                        SequentialAnimation on scale {
                            running: view.offer.shown && choice.play.shown
                            loops: Animation.Infinite
                            NumberAnimation { to: 1.04; duration: 600; easing.type: Easing.InOutSine }
                            NumberAnimation { to: 1; duration: 600; easing.type: Easing.InOutSine }
                        }
                    }
                    Badge {
                        anchors.right: parent.right
                        y: -14
                        count: choice.play.shown ? view.offer.owned : 0
                    }
                    UiButton {
                        anchors.fill: parent
                        caption: view.offer.control("shotText")
                        control: choice.buy
                    }
                }
            }
            Item {
                anchors.fill: parent
                visible: view.takenPanel.shown

                UiText {
                    anchors.left: parent.left
                    anchors.right: nextButton.left
                    anchors.rightMargin: 20
                    height: parent.height
                    horizontalAlignment: Text.AlignRight
                    wrapMode: Text.WordWrap
                    control: view.takenPanel.control("note")
                    size: Theme.body
                    bold: true
                }
                UiButton {
                    id: nextButton
                    anchors.right: parent.right
                    width: button.width
                    height: parent.height
                    caption: view.takenPanel.control("nextText")
                    control: view.takenPanel.control("nextBtn")
                }
            }
        }
    }

    SequentialAnimation { // confetti when a bought shot is offered
        running: view.isBumper && view.offer.shown
        PauseAnimation { duration: 500 }
        ScriptAction { script: burst.start() }
    }
    Confetti {
        id: burst
        anchors.fill: parent
        style: Confetti.Burst
        seconds: 2.5
    }

    Item { // the prize
        id: prizeOverlay
        anchors.fill: parent
        visible: view.prize.shown
        readonly property var collect: view.prize.control("collectBtn")
        readonly property bool isCollected: visible && !collect.shown

        Rectangle {
            anchors.fill: parent
            color: Theme.screenDimming
            opacity: prizeOverlay.isCollected ? 0 : 1
            Behavior on opacity { NumberAnimation { duration: Theme.mediumDuration } }
            MultiPointTouchArea { anchors.fill: parent }
        }
        Lettering {
            anchors.horizontalCenter: parent.horizontalCenter
            y: wonPrize.y - 380
            visible: view.prize.control("congratulationsTxt").shown
            opacity: wonPrize.opacity
            text: view.prize.control("congratulationsTxt").text
            size: Theme.huge
            maximumWidth: 1000
        }
        Item {
            id: wonPrize
            anchors.horizontalCenter: parent.horizontalCenter
            y: place.y + place.height * 0.42
            opacity: prizeOverlay.isCollected ? 0 : 1
            Behavior on opacity { NumberAnimation { duration: Theme.mediumDuration } }

            Radiance { anchors.centerIn: parent }
            Picture {
                anchors.centerIn: parent
                width: 380
                height: width
                name: "tricks/" + ["large", "middle", "small"][Math.max(0, screen.hitCircle)] + ".png"
            }
            Picture {
                id: prizePicture
                anchors.centerIn: parent
                width: 230
                height: width
                control: view.prize.control("picture")
            }
            Lettering {
                anchors.horizontalCenter: parent.horizontalCenter
                y: 200
                text: view.prize.control("amount").text
                size: Theme.huge * 1.3
                maximumWidth: view.width
            }
            UiText {
                anchors.horizontalCenter: parent.horizontalCenter
                y: 380
                width: view.width - 2 * Theme.gap
                height: 70
                horizontalAlignment: Text.AlignHCenter
                control: view.prize.control("called")
                size: Theme.title
                bold: true
            }
            NumberAnimation on scale {
                running: prizeOverlay.visible && !prizeOverlay.isCollected
                from: 0.3
                to: 1
                duration: 420
                easing.type: Theme.spring
            }
        }
        UiButton {
            anchors.horizontalCenter: parent.horizontalCenter
            y: place.y + place.height * 0.9
            width: 460
            style: Theme.positive
            caption: view.prize.control("collectText")
            control: prizeOverlay.collect
        }
    }
    CoinFlight {
        id: flight
        readonly property bool isCollected: prizeOverlay.isCollected
        readonly property var counter: ({ "icons/coin.png": coins, "icons/gem.png": gems })[prizePicture.name]
        onIsCollectedChanged: if (isCollected && counter) fly(prizePicture, prizePicture.name, counter)
    }
    Confetti {
        anchors.fill: parent
        style: Confetti.Cannons
        seconds: 3.5
        readonly property bool hasHitSmallCircle: screen.hitCircle === 2
        onHasHitSmallCircleChanged: if (hasHitSmallCircle) start()
    }
}
