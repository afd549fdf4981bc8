import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "parts"

// The screen of the hot wheel: the wheel with the countdown, the colours to bet on, and the stakes.
DesignSpace {
    id: view

    readonly property string localBidStatus: screen.localBidStatus
    readonly property bool isDrawing: localBidStatus === "Draw" || localBidStatus === "Land"
    readonly property var coinsNode: screen.control("live")
    readonly property var colors: screen.control("colorCards").rows
    readonly property var stakes: screen.control("BetCards").rows
    readonly property var callout: screen.control("callout")
    readonly property var colorNames: ["purple", "golden", "pink"]
    readonly property int winningCard: screen.winnerCardIndex
    readonly property int chosenStake: screen.LastSelected_BetId
    readonly property bool mirrored: LayoutMirroring.enabled

    Item {
        id: page
        anchors.fill: parent
        // How much higher the page is than the minimum of 1920 design pixels. Some parts grow with this
        // value.
        readonly property real extraHeight: Math.max(0, height - 1920)
        readonly property real rowGap: 26 + extraHeight * 0.05

        Backdrop { name: "wheel/room-hot.jpg" }

        Item {
            id: head
            x: Theme.margin
            y: Theme.margin
            width: parent.width - 2 * x
            height: 124

            IconButton {
                id: backButton
                anchors.left: parent.left
                width: 124
                sign: "back"
                control: screen.control("backBtn")
            }
            Counter {
                id: balance
                anchors.right: parent.right
                y: 16
                control: screen.control("coins")
            }
            Lettering {
                x: (view.mirrored ? balance.width : backButton.width) + 24 + (maximumWidth - width) / 2
                y: (parent.height - height) / 2
                text: screen.control("title").text
                size: 84
                maximumWidth: parent.width - backButton.width - balance.width - 48
            }
        }
        Item { // the area of the wheel
            id: wheelArea
            anchors.top: head.bottom
            anchors.topMargin: 28
            anchors.bottom: countdownLabel.bottom
            anchors.bottomMargin: 34
            anchors.horizontalCenter: parent.horizontalCenter
            width: betArea.width

            Beams {
                wheel: wheel
                angle: wheel.angle
                isBright: wheel.node.isFast
            }
            HotFace {
                id: wheel
                anchors.centerIn: parent
                width: Math.min(parent.height, page.width - 16, 1100)
                node: screen.control("wheel")
                countdown: screen.control("TimerTxt")
                isTimeShort: screen.isHurried
                isDrawing: view.isDrawing
                isSlowingDown: view.localBidStatus === "Land" && !isWon
                isWon: view.winningCard >= 0
                shownColor: isWon && ["Cards", "Center"].includes(view.coinsNode.place) ? view.colorNames[view.winningCard] : ""
                scale: node.isTouchon ? 1.1 : 1
                Behavior on scale { NumberAnimation { duration: 300; easing.type: Easing.OutQuad } }
            }
            Avatar {
                id: player
                anchors.left: parent.left
                anchors.bottom: parent.bottom
                anchors.bottomMargin: -30
                width: 150
                portrait: screen.profileImg
                frame: screen.profileFrame
            }
            Row { // the "LIVE" label and the crowd; the crowd's coins come from here
                anchors.left: parent.left
                y: -6
                spacing: -8
                Picture {
                    width: 96
                    height: width
                    name: "ui/round-red.png"
                    Picture {
                        anchors.centerIn: parent
                        width: 56
                        height: width
                        name: "signs/flame.png"
                    }
                }
                LiveNote {
                    id: crowdSize
                    readonly property string count: control.text
                    anchors.verticalCenter: parent.verticalCenter
                    control: view.coinsNode.control("TotalJoiner")
                    live: view.coinsNode.control("liveTag")
                    onCountChanged: pulse.restart()
                    SequentialAnimation {
                        id: pulse
                        NumberAnimation { target: crowdSize; property: "scale"; to: 1.2; duration: 100 }
                        NumberAnimation { target: crowdSize; property: "scale"; to: 1; duration: 100 }
                    }
                }
            }
            IconButton {
                anchors.right: parent.right
                y: -6
                width: 110
                sign: "help"
                control: screen.control("infoBtn")
            }
            IconButton {
                anchors.right: parent.right
                y: 110
                width: 110
                sign: "replay"
                control: view.coinsNode.control("replayBtn")
            }
        }
        Rectangle { // the name of the countdown that runs in the wheel's hub
            id: countdownLabel
            anchors.horizontalCenter: parent.horizontalCenter
            anchors.bottom: resultsBar.top
            anchors.bottomMargin: page.rowGap
            width: 460
            height: 76
            radius: height * 0.46 // at half the height, small screenshots show a line across it
            color: view.isDrawing ? "#5c0716" : Theme.night
            border.color: Theme.gold
            border.width: 4
            opacity: view.callout.shown ? 0 : 1

            UiText {
                anchors.fill: parent
                anchors.leftMargin: 28
                anchors.rightMargin: 28
                horizontalAlignment: Text.AlignHCenter
                control: screen.control("BetTimerTxt")
                size: Theme.heading
                bold: true
                color: view.isDrawing ? Theme.gold : Theme.text
            }
        }
        Rectangle { // the latest results
            id: resultsBar
            anchors.bottom: betArea.top
            anchors.bottomMargin: page.rowGap
            anchors.horizontalCenter: parent.horizontalCenter
            width: results.width + 44
            height: 74
            radius: height * 0.46
            color: "#900a1226"
            border.color: "#40fff0c0"
            border.width: 2

            Results {
                id: results
                anchors.centerIn: parent
                columns: 20
                size: Math.min(48, (betArea.width - 44) / 23.4)
                records: screen.TrendRecords
            }
            Touch {
                control: screen.control("trendBtn")
                minimumSize: 0
            }
        }
        Item { // the colours, and the stakes below them
            id: betArea
            anchors.bottom: parent.bottom
            anchors.bottomMargin: Theme.margin
            anchors.horizontalCenter: parent.horizontalCenter
            width: Math.min(parent.width - 2 * Theme.margin, 1240)
            height: cardHeight + page.rowGap + stakeHeight

            readonly property real gap: 20
            readonly property real cardWidth: (width - 2 * gap) / 3
            readonly property real cardHeight: 420 + Math.min(130, page.extraHeight * 0.3)
            readonly property real stakeHeight: 138 + Math.min(40, page.extraHeight * 0.1)
            // Returns the x position of a card. In right-to-left languages, the first card is on the right.
            function cardX(index) { return (view.mirrored ? 2 - index : index) * (cardWidth + gap) }

            Repeater {
                id: cards
                model: view.colors
                ColorCard {
                    required property var node
                    required property int index
                    x: betArea.cardX(index)
                    width: betArea.cardWidth
                    height: betArea.cardHeight
                    color: view.colorNames[index]
                    multiplier: node.control("Xvalue")
                    betText: node.control("value")
                    hasBet: node.isOwn
                    buttonText: node.control("ClickPlay")
                    portrait: screen.profileImg
                    frame: screen.profileFrame
                    isWinner: view.winningCard === index
                    isDimmed: view.winningCard >= 0 ? !isWinner : !hasBet && (view.isDrawing || !node.control("ClickPlay").shown)
                    control: node.control("joinBtn")
                }
            }
            Repeater {
                model: view.stakes
                StakeCard {
                    required property var node
                    required property int index
                    x: betArea.cardX(index)
                    y: betArea.cardHeight + page.rowGap
                    width: betArea.cardWidth
                    height: betArea.stakeHeight
                    amount: node.control("BetCardAmounts")
                    coinCount: 1 + 2 * index
                    chosen: index === view.chosenStake
                    control: node.control("betBtn")
                }
            }
        }
        Coins {
            id: coins
            node: view.coinsNode
            cards: view.colors
            winningCard: view.winningCard
            hasPlayerWon: view.callout.isWinner
            // The area for coins on each card, see `coinArea` in `ColorCard`. It ends above the label with the
            // player's bet.
            coinAreas: [0, 1, 2].map(i => Qt.rect(betArea.x + betArea.cardX(i) + 22, betArea.y + 136, betArea.cardWidth - 44, betArea.cardHeight - 310))
            crowdStart: Qt.point(wheelArea.x + (view.mirrored ? wheelArea.width - 48 : 48), wheelArea.y + 42)
            wheelCenter: Qt.point(wheelArea.x + wheelArea.width / 2, wheelArea.y + wheelArea.height / 2)
            playerCenter: Qt.point(wheelArea.x + (view.mirrored ? wheelArea.width - 75 : 75), wheelArea.y + wheelArea.height - 45)
            stakeCenter: Qt.point(betArea.x + betArea.cardX(view.chosenStake) + betArea.cardWidth * 0.25,
                                  betArea.y + betArea.height - betArea.stakeHeight / 2)
        }
        Swelling { // the coins added to the balance
            x: head.x + balance.x + (balance.width - width) / 2
            y: head.y + balance.y + balance.height
            control: screen.control("amountTxt")
            size: Theme.title
            maximumWidth: balance.width
        }
        Rectangle {
            anchors.fill: parent
            visible: result.visible
            color: Theme.screenDimming
        }
        Item { // the player's result
            id: result
            anchors.centerIn: wheelArea
            anchors.verticalCenterOffset: wheel.width * 0.27
            visible: view.callout.shown

            Picture {
                anchors.centerIn: parent
                width: 1100
                height: 560
                fillMode: Image.Stretch
                name: "ui/glow-gold.png"
                visible: view.callout.isWinner
            }
            Column {
                id: words
                anchors.centerIn: parent
                spacing: -10
                Lettering {
                    anchors.horizontalCenter: parent.horizontalCenter
                    text: view.callout.control("title").text
                    size: view.callout.isWinner ? 130 : 100
                    maximumWidth: betArea.width
                    textColor: view.callout.isWinner ? Theme.gold : "#cfd8f0"
                }
                Row {
                    anchors.horizontalCenter: parent.horizontalCenter
                    visible: view.callout.isWinner
                    spacing: 16
                    Picture {
                        anchors.verticalCenter: parent.verticalCenter
                        width: 130
                        height: width
                        name: "icons/coin.png"
                    }
                    Lettering {
                        anchors.verticalCenter: parent.verticalCenter
                        text: view.callout.control("amount").text
                        size: 130
                        maximumWidth: betArea.width - 160
                        textColor: "#ffffff"
                    }
                }
                NumberAnimation on scale {
                    running: result.visible
                    from: 0.3
                    to: 1
                    duration: 420
                    easing.type: Theme.spring
                }
            }
        }
        Confetti {
            anchors.fill: parent
            style: Confetti.Cannons
            seconds: 3.5
            readonly property bool celebrates: view.callout.shown && view.callout.isWinner
            onCelebratesChanged: if (celebrates) start()
        }
    }
}
