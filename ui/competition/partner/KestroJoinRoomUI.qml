import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/competition/parts"
import "parts"

// The lobby for tournaments that a partner company runs: the player's name and balance, and below them one of
// four pages.
DesignSpace {
    id: view

    readonly property real rowWidth: Math.min(width / factor - 2 * Theme.gap, 1120)

    Backdrop { name: "back/lamp.jpg" }
    Band {
        width: parent.width
        height: head.y + head.height + 20
    }
    Item {
        id: head
        anchors.horizontalCenter: parent.horizontalCenter
        y: 24
        width: view.rowWidth
        height: 128

        IconButton {
            id: back
            anchors.left: parent.left
            anchors.verticalCenter: parent.verticalCenter
            width: 124
            sign: "back"
            control: screen.control("backBtn")
        }
        Avatar {
            id: avatar
            anchors.left: back.right
            anchors.leftMargin: 24
            anchors.verticalCenter: parent.verticalCenter
            width: 128
            portrait: screen.control("_profileImg").source
            frame: screen.control("frameImg").source || "brass"
        }
        UiText {
            anchors.left: avatar.right
            anchors.leftMargin: 22
            anchors.right: wallet.left
            anchors.rightMargin: 16
            height: parent.height
            horizontalAlignment: Text.AlignLeft
            control: screen.control("_name")
            size: Theme.heading
            bold: true
        }
        NinePatch {
            id: wallet
            anchors.right: parent.right
            anchors.verticalCenter: parent.verticalCenter
            width: 330
            height: 104
            name: "well"
            slice: 58
            sourceHeight: 120

            PartnerAmount {
                anchors.left: parent.left
                anchors.leftMargin: 20
                anchors.verticalCenter: parent.verticalCenter
                control: screen.control("_walletAmount")
                size: Theme.heading
                maximumWidth: 170
            }
            Spinner {
                anchors.right: parent.right
                anchors.rightMargin: 16
                anchors.verticalCenter: parent.verticalCenter
                width: 56
                visible: screen.control("_walletLoading").shown
            }
        }
    }
    Item {
        id: page
        anchors.top: head.bottom
        anchors.topMargin: 36
        anchors.bottom: tabs.top
        anchors.bottomMargin: 16
        anchors.horizontalCenter: parent.horizontalCenter
        width: view.rowWidth

        Item { // heading: the current tournament, or the list of open tournaments
            id: heading
            width: parent.width
            height: rank.visible ? 152 : 112
            visible: screen.tab === "Leaderboard"

            Picture {
                id: cup
                anchors.left: parent.left
                anchors.verticalCenter: parent.verticalCenter
                width: 96
                height: width
                name: "icons/cup.png"
            }
            UiText {
                anchors.left: cup.right
                anchors.leftMargin: 20
                anchors.right: lastResultButton.left
                anchors.rightMargin: 20
                height: parent.height
                visible: !timer.visible
                control: screen.control("leaderBoardText")
                size: Theme.title
                bold: true
                color: Theme.gold
            }
            Column {
                id: timer
                anchors.left: cup.right
                anchors.leftMargin: 20
                anchors.verticalCenter: parent.verticalCenter
                visible: screen.isInTournament

                UiText {
                    width: 380
                    height: 54
                    control: screen.control("leaderBoard").control("timeFormat")
                    size: Theme.small + 2
                    color: Theme.secondaryText
                }
                UiText {
                    width: 380
                    height: 66
                    horizontalAlignment: Text.AlignLeft
                    control: screen.control("leaderBoard").control("_timerText")
                    size: Theme.heading + 6
                    bold: true
                    color: Theme.gold
                }
            }
            UiButton {
                id: lastResultButton
                anchors.right: parent.right
                width: 400
                height: 104
                size: Theme.body
                style: Theme.secondary
                control: screen.control("lastBtn")
                caption: screen.control("lastText")
            }
            UiText { // the player's rank in the last tournament
                id: rank
                anchors.left: lastResultButton.left
                anchors.top: lastResultButton.bottom
                width: lastResultButton.width
                height: 48
                horizontalAlignment: Text.AlignHCenter
                control: screen.control("leaderBoard").control("_lastWeekRank")
                visible: control.shown && screen.isInTournament
                size: Theme.small
                color: Theme.secondaryText
            }
        }
        Scroller {
            anchors.top: heading.bottom
            anchors.topMargin: 20
            anchors.bottom: parent.bottom
            width: parent.width
            visible: screen.control("cards").shown

            Column {
                width: parent.width
                spacing: 22

                Repeater {
                    model: screen.control("cards").rows
                    TournamentFace {
                        required property var node
                        offer: node
                        width: parent.width
                    }
                }
            }
        }
        NoteView {
            anchors.fill: parent
            node: screen.control("note")
        }
        Item {
            id: board

            readonly property var node: screen.control("leaderBoard")

            anchors.top: heading.bottom
            anchors.topMargin: 20
            anchors.bottom: parent.bottom
            width: parent.width
            visible: node.shown

            RankView {
                anchors.top: parent.top
                anchors.bottom: parent.bottom
                anchors.horizontalCenter: parent.horizontalCenter
                width: view.width / view.factor
                rowWidth: view.rowWidth
                node: board.node.control("leaders")
                icons: ["icons/star-gold.png", "icons/coin-silver.png"]
                showsNumbers: true
            }
            NoteView {
                anchors.fill: parent
                node: board.node.control("note")
            }
        }
        StatsView {
            anchors.fill: parent
            node: screen.control("profile")
        }
        Panel {
            anchors.centerIn: parent
            width: Math.min(parent.width, 980)
            height: rules.height + 120
            visible: screen.control("classes").shown

            Classes {
                id: rules
                anchors.centerIn: parent
                width: parent.width - 100
                node: screen.control("classes")
            }
        }
        WalletView {
            anchors.fill: parent
            node: screen.control("wallet")
        }
    }
    TabBar {
        id: tabs
        anchors.horizontalCenter: parent.horizontalCenter
        anchors.bottom: parent.bottom
        anchors.bottomMargin: 16
        width: view.rowWidth
        current: ["Leaderboard", "Profile", "Info", "Wallet"].indexOf(screen.tab)
        tabs: [
            { sign: "trophy", text: screen.control("leaderBoardText").text, control: screen.control("_leaderBoardBtn") },
            { sign: "ranking", text: screen.control("profileText").text, control: screen.control("_profileToggle") },
            { sign: "info", text: screen.control("infoText").text, control: screen.control("_infoToggle") },
            { sign: "shop", text: screen.control("walletText").text, control: screen.control("_walletToggle") }
        ]
    }
}
