import QtQuick
import "qrc:/ui"
import "qrc:/ui/backend/profile/parts"
import "qrc:/ui/controls"

// Popup with the player's result in last week's league, and the earned gems. After a promotion, it shows the
// old and the new badge.
DesignSpace {
    id: view

    readonly property bool isCollected: screen.isCollected
    readonly property bool isGood: screen.outcome !== "Down"
    readonly property bool isPromoted: screen.outcome === "Up"

    onIsCollectedChanged: if (isCollected) flight.fly(gems, "icons/gem.png", Purses.gems || gems)

    PopupFrame {
        titleControl: screen.control("congrats")
        closeControl: screen.control("closeBtn")
        undimmed: flight.running

        Column {
            width: parent.width
            spacing: 20

            UiText {
                width: parent.width
                height: 76
                horizontalAlignment: Text.AlignHCenter
                control: screen.control("levelIntro")
                size: Theme.heading
            }
            Item {
                width: parent.width
                height: 420

                IconButton {
                    anchors.left: parent.left
                    z: 1
                    width: 108
                    sign: "info"
                    control: screen.control("infoBtn")
                }
                Radiance {
                    x: badges.x + badge.x + (badge.width - width) / 2
                    y: badges.y + badge.y + (badge.height - height) / 2
                    width: 760
                    visible: view.isGood
                }
                Row {
                    id: badges
                    anchors.horizontalCenter: parent.horizontalCenter
                    anchors.bottom: parent.bottom
                    spacing: 16

                    Picture {
                        anchors.verticalCenter: parent.verticalCenter
                        visible: view.isPromoted
                        width: 230
                        height: width
                        name: "league/" + screen.tierBefore + ".png"
                    }
                    Picture { // an arrow from the old badge to the new one, after a promotion
                        anchors.verticalCenter: parent.verticalCenter
                        visible: view.isPromoted
                        width: 76
                        height: width
                        rotation: LayoutMirroring.enabled ? 90 : -90
                        name: "signs/down.png"
                    }
                    Picture {
                        id: badge
                        width: 400
                        height: width
                        name: "league/" + screen.tier + ".png"
                        scale: view.isPromoted ? 0 : 1
                    }
                }
                SequentialAnimation {
                    running: view.isPromoted
                    PauseAnimation { duration: 700 }
                    NumberAnimation { target: badge; property: "scale"; to: 1; duration: 480; easing.type: Theme.spring; easing.overshoot: 2 }
                }
            }
            UiText {
                width: parent.width
                height: 110
                horizontalAlignment: Text.AlignHCenter
                control: screen.control("LeagueText")
                size: Theme.huge - 16
                bold: true
                color: Theme.gold
            }
            UiText {
                width: parent.width
                height: 64
                horizontalAlignment: Text.AlignHCenter
                control: screen.control("rankText")
                size: Theme.body + 4
                color: Theme.secondaryText
            }
            Row {
                anchors.horizontalCenter: parent.horizontalCenter
                visible: screen.control("gemsText").shown
                spacing: 20

                Picture {
                    id: gems
                    width: 110
                    height: width
                    name: "icons/gem.png"
                }
                UiText {
                    height: 110
                    control: screen.control("gemsText")
                    size: Theme.title + 8
                    bold: true
                }
            }
            Row {
                anchors.horizontalCenter: parent.horizontalCenter
                visible: screen.control("progressBadge").shown
                spacing: 16

                Picture {
                    anchors.verticalCenter: parent.verticalCenter
                    width: 84
                    height: width
                    name: "league/6.png"
                }
                UiText {
                    height: 84
                    control: screen.control("progressBadge")
                    size: Theme.body + 4
                    bold: true
                }
            }
            Item {
                width: parent.width
                height: 160

                Row {
                    anchors.centerIn: parent
                    spacing: 24

                    UiButton {
                        width: 380
                        control: screen.control("shareBtn")
                        caption: screen.control("shareText")
                        sign: "share"
                    }
                    UiButton {
                        width: 380
                        style: Theme.secondary
                        control: screen.control("RateUsBtn")
                        caption: screen.control("rateText")
                        sign: "star"
                    }
                }
                UiButton {
                    anchors.centerIn: parent
                    width: 520
                    style: Theme.positive
                    control: screen.control("claimBtn")
                    caption: screen.control("btnText")

                    Glint { pause: 2000 }
                }
            }
        }
    }
    CoinFlight { id: flight }
}
