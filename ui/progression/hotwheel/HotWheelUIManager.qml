import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "parts"

// The screen of the hot wheel: the wheel with the countdown, the colours to bet on, and the stakes.
DesignSpace {
    id: view

    readonly property string localBidStatus: screen.localBidStatus
    readonly property bool drawn: localBidStatus === "Draw" || localBidStatus === "Land"
    readonly property var live: screen.control("live")
    readonly property var colors: screen.control("colorCards").rows
    readonly property var stakes: screen.control("BetCards").rows
    readonly property var callout: screen.control("callout")
    readonly property var names: ["purple", "golden", "pink"]
    readonly property int winner: screen.winnerCardIndex
    readonly property int chosen: screen.LastSelected_BetId
    readonly property bool mirrored: LayoutMirroring.enabled

    Item {
        id: page
        anchors.fill: parent
        // How much higher the page is than the minimum of 1920 design pixels. Some parts grow with this
        // value.
        readonly property real spare: Math.max(0, height - 1920)
        readonly property real space: 26 + spare * 0.05

        Backdrop { name: "wheel/room-hot.jpg" }

        Item {
            id: head
            x: Theme.margin
            y: Theme.margin
            width: parent.width - 2 * x
            height: 124

            IconButton {
                id: out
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
                x: (view.mirrored ? balance.width : out.width) + 24 + (maximumWidth - width) / 2
                y: (parent.height - height) / 2
                text: screen.control("title").text
                size: 84
                maximumWidth: parent.width - out.width - balance.width - 48
            }
        }
        Item { // the area of the wheel
            id: room
            anchors.top: head.bottom
            anchors.topMargin: 28
            anchors.bottom: plate.bottom
            anchors.bottomMargin: 34
            anchors.horizontalCenter: parent.horizontalCenter
            width: table.width

            Beams {
                wheel: wheel
                angle: wheel.angle
                bright: wheel.node.isFast
            }
            HotFace {
                id: wheel
                anchors.centerIn: parent
                width: Math.min(parent.height, page.width - 16, 1100)
                node: screen.control("wheel")
                time: screen.control("TimerTxt")
                hurried: screen.isHurried
                drawn: view.drawn
                lands: view.localBidStatus === "Land" && !isWon
                isWon: view.winner >= 0
                result: isWon && ["Cards", "Center"].includes(view.live.place) ? view.names[view.winner] : ""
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
                    id: heat
                    readonly property string count: control.text
                    anchors.verticalCenter: parent.verticalCenter
                    control: view.live.control("TotalJoiner")
                    live: view.live.control("liveTag")
                    onCountChanged: pulse.restart()
                    SequentialAnimation {
                        id: pulse
                        NumberAnimation { target: heat; property: "scale"; to: 1.2; duration: 100 }
                        NumberAnimation { target: heat; property: "scale"; to: 1; duration: 100 }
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
                control: view.live.control("replayBtn")
            }
        }
        Rectangle { // the name of the countdown that runs in the wheel's hub
            id: plate
            anchors.horizontalCenter: parent.horizontalCenter
            anchors.bottom: strip.top
            anchors.bottomMargin: page.space
            width: 460
            height: 76
            radius: height * 0.46 // at half the height, small screenshots show a line across it
            color: view.drawn ? "#5c0716" : Theme.night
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
                color: view.drawn ? Theme.gold : Theme.text
            }
        }
        Rectangle { // the latest results
            id: strip
            anchors.bottom: table.top
            anchors.bottomMargin: page.space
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
                size: Math.min(48, (table.width - 44) / 23.4)
                records: screen.TrendRecords
            }
            Touch {
                control: screen.control("trendBtn")
                minimumSize: 0
            }
        }
        Item { // the colours, and the stakes below them
            id: table
            anchors.bottom: parent.bottom
            anchors.bottomMargin: Theme.margin
            anchors.horizontalCenter: parent.horizontalCenter
            width: Math.min(parent.width - 2 * Theme.margin, 1240)
            height: cardHeight + page.space + stakeHeight

            readonly property real gap: 20
            readonly property real cardWidth: (width - 2 * gap) / 3
            readonly property real cardHeight: 420 + Math.min(130, page.spare * 0.3)
            readonly property real stakeHeight: 138 + Math.min(40, page.spare * 0.1)
            // Returns the x position of a card. In right-to-left languages, the first card is on the right.
            function at(index) { return (view.mirrored ? 2 - index : index) * (cardWidth + gap) }

            Repeater {
                id: cards
                model: view.colors
                ColorCard {
                    required property var node
                    required property int index
                    x: table.at(index)
                    width: table.cardWidth
                    height: table.cardHeight
                    color: view.names[index]
                    pays: node.control("Xvalue")
                    stake: node.control("value")
                    own: node.isOwn
                    prompt: node.control("ClickPlay")
                    portrait: screen.profileImg
                    frame: screen.profileFrame
                    won: view.winner === index
                    quiet: view.winner >= 0 ? !won : !own && (view.drawn || !node.control("ClickPlay").shown)
                    control: node.control("joinBtn")
                }
            }
            Repeater {
                model: view.stakes
                StakeCard {
                    required property var node
                    required property int index
                    x: table.at(index)
                    y: table.cardHeight + page.space
                    width: table.cardWidth
                    height: table.stakeHeight
                    amount: node.control("BetCardAmounts")
                    heap: 1 + 2 * index
                    chosen: index === view.chosen
                    control: node.control("betBtn")
                }
            }
        }
        Coins {
            id: coins
            live: view.live
            cards: view.colors
            winner: view.winner
            won: view.callout.isWinner
            // The area for coins on each card. It ends above the label with the player's bet.
            trays: [0, 1, 2].map(i => Qt.rect(table.x + table.at(i) + 22, table.y + 136, table.cardWidth - 44, table.cardHeight - 310))
            source: Qt.point(room.x + (view.mirrored ? room.width - 48 : 48), room.y + 42)
            middle: Qt.point(room.x + room.width / 2, room.y + room.height / 2)
            player: Qt.point(room.x + (view.mirrored ? room.width - 75 : 75), room.y + room.height - 45)
            stake: Qt.point(table.x + table.at(view.chosen) + table.cardWidth * 0.25,
                            table.y + table.height - table.stakeHeight / 2)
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
            anchors.centerIn: room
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
                    maximumWidth: table.width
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
                        maximumWidth: table.width - 160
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
