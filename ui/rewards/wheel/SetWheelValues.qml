import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "parts"

// Screen with a prize wheel. Below the wheel are the prizes and the button to spin it. After a spin, the
// reward is shown there.
DesignSpace {
    id: view

    readonly property string stage: screen.stage
    readonly property var gains: screen.control("rewardPanal")
    readonly property var look: ({
        Daily: { name: "daily", sign: "icons/star-gold.png", dark: "#fff1dc", light: "#5c0716" },
        Lucky: { name: "lucky", sign: "wheel/clover.png", dark: "#f4ffe8", light: "#f4ffe8" },
        Bumper: { name: "bumper", sign: "icons/crown.png", dark: "#fff1dc", light: "#fff1dc" } })[screen.wheelType]

    // True three seconds after the reward has appeared. The rows with the bonuses then disappear.
    property bool haveBonusesEnded: false
    readonly property bool isRewardAlone: gains.shown && (haveBonusesEnded || stage !== "Shower")
    SequentialAnimation {
        running: view.stage === "Shower"
        PauseAnimation { duration: 3000 }
        PropertyAction { target: view; property: "haveBonusesEnded"; value: true }
    }
    onStageChanged: {
        if (stage === "Offer") haveBonusesEnded = false
        if (stage === "Shower" && wheel.isMedal(screen.highlighter)) confetti.start()
        if (stage === "Next" && screen.highlighter >= 0) flight.fly(wheel, "icons/coin.png", balance)
    }

    Item {
        id: page
        anchors.fill: parent
        opacity: screen.leaving ? 0 : 1
        Behavior on opacity { NumberAnimation { duration: 125 } }
        NumberAnimation on scale { from: 1.08; to: 1; duration: Theme.mediumDuration; easing.type: Theme.easeIn }
        NumberAnimation on opacity { from: 0; to: 1; duration: Theme.mediumDuration }

        MultiPointTouchArea { anchors.fill: parent }
        Backdrop { name: "wheel/room-" + view.look.name + ".jpg" }

        Item {
            id: head
            y: Theme.margin
            width: parent.width
            height: 300

            IconButton {
                x: view.LayoutMirroring.enabled ? parent.width - width - Theme.margin : Theme.margin
                width: 124
                sign: screen.isOverHome ? "close" : "back"
                face: screen.isOverHome ? "red" : "blue"
                control: screen.control("backBtn")
                z: 1
            }
            Counter {
                id: balance
                x: view.LayoutMirroring.enabled ? Theme.margin : parent.width - width - Theme.margin
                y: 16
                control: screen.control("cointext")
            }
            Lettering {
                anchors.horizontalCenter: parent.horizontalCenter
                y: 188 - height / 2
                text: screen.control("DailyHeader").text
                size: 96
                maximumWidth: parent.width - 2 * Theme.margin
            }
            // The three highest prizes of the daily wheel. For the other wheels, see `Medals`.
            Row {
                anchors.horizontalCenter: parent.horizontalCenter
                y: 264
                visible: screen.wheelType === "Daily"
                spacing: 42

                Repeater {
                    model: ["Prize1", "Prize2", "Prize3"]
                    Row {
                        required property string modelData
                        spacing: 8

                        Picture {
                            anchors.verticalCenter: parent.verticalCenter
                            width: 50
                            height: width
                            name: "icons/coin.png"
                        }
                        UiText {
                            height: 56
                            control: screen.control(parent.modelData)
                            size: Theme.heading
                            bold: true
                        }
                    }
                }
            }
        }
        Item { // the area between the title and the lower part of the page
            id: wheelArea
            anchors.top: head.bottom
            anchors.bottom: foot.top
            anchors.topMargin: 36
            anchors.bottomMargin: 20
            width: parent.width

            Wheel {
                id: wheel
                anchors.centerIn: parent
                width: Math.min(parent.height, parent.width - 20, 1120)
                appearance: view.look
                stage: view.stage
            }
        }
        CoinRain {
            anchors.fill: parent
            running: view.stage === "Shower"
        }
        Touch { // a tap anywhere continues
            visible: screen.control("skip").shown
            anchors.centerIn: undefined
            y: head.y + 130
            width: parent.width
            height: parent.height - y
            shrinks: null
            control: screen.control("skip")
        }
        Item {
            id: foot
            anchors.bottom: parent.bottom
            anchors.bottomMargin: Theme.margin
            anchors.horizontalCenter: parent.horizontalCenter
            width: Math.min(parent.width - 2 * Theme.margin, 1100)
            height: 500

            Column {
                id: rows
                visible: screen.wheelType === "Daily" && opacity > 0
                width: parent.width
                spacing: 14
                opacity: view.isRewardAlone ? 0 : 1
                Behavior on opacity { NumberAnimation { duration: Theme.longDuration } }

                BonusRow { control: screen.control("pinkoutlinetop"); sign: "calendar" }
                BonusRow { control: screen.control("pinkoutlinebottom"); sign: "friends" }
            }
            Medals {
                visible: screen.wheelType !== "Daily" && !view.gains.shown
                width: parent.width
                height: 220
            }
            SpinOffer {
                anchors.bottom: parent.bottom
                width: parent.width
                height: 240
                control: screen.control("offer")
            }
            Spinner {
                anchors.horizontalCenter: parent.horizontalCenter
                anchors.bottom: parent.bottom
                anchors.bottomMargin: 60
                visible: view.stage === "Wait"
            }
            Gains {
                readonly property bool isBelowBonuses: rows.visible && !view.isRewardAlone
                y: isBelowBonuses ? rows.height : 0
                scale: isBelowBonuses ? 0.8 : 1
                transformOrigin: Item.Top
                width: parent.width
                height: parent.height
                control: view.gains
                Behavior on y { enabled: view.isRewardAlone; NumberAnimation { duration: Theme.longDuration } }
            }
        }
        Confetti {
            id: confetti
            anchors.fill: parent
        }
        CoinFlight { id: flight }
    }
}
