import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/competition/parts"

// The player's league: the badge of the tier, the time left in this week, and the ranking of the player's
// group.
//   `node`: a C++ `LeagueLeaderBoard`.
//   `rowWidth`: the width of the rows.
Item {
    id: view

    property var node
    property real rowWidth

    visible: node.shown

    Item {
        id: tier
        anchors.horizontalCenter: parent.horizontalCenter
        width: view.rowWidth
        height: view.height > 2000 ? 330 : 300

        // Rays of light behind the league's badge. They don't turn, because an animation would make scrolling
        // the list slower.
        Picture {
            anchors.centerIn: badge
            width: badge.width * 1.9
            height: width
            visible: view.node.tier > 0 && !view.node.isLastWeek
            opacity: 0.75
            name: "ui/rays.png"
        }
        Picture {
            id: badge
            anchors.left: parent.left
            anchors.leftMargin: 20
            anchors.verticalCenter: parent.verticalCenter
            width: parent.height - 20
            height: width
            name: view.node.tier > 0 ? "league/" + view.node.tier + ".png" : "icons/cup.png"
        }
        Column {
            id: words
            anchors.left: badge.right
            anchors.leftMargin: 34
            anchors.right: buttons.left
            anchors.rightMargin: 20
            anchors.verticalCenter: parent.verticalCenter
            spacing: 6

            UiText {
                width: parent.width
                height: 100
                control: view.node.control("currentLeagueName")
                size: Theme.title + 12
                bold: true
                color: Theme.gold
            }
            UiText {
                width: parent.width
                height: 64
                visible: view.node.isLastWeek
                text: view.node.control("LastRankText").text
                size: Theme.body + 2
            }
            Row {
                spacing: 14
                visible: view.node.control("EndTimeText").shown

                Picture {
                    anchors.verticalCenter: parent.verticalCenter
                    width: 48
                    height: width
                    name: "signs/clock.png"
                }
                UiText {
                    width: Math.min(implicitWidth, words.width - 62)
                    height: 64
                    control: view.node.control("EndTimeText")
                    size: Theme.body + 2
                }
            }
        }
        Column {
            id: buttons
            anchors.right: parent.right
            anchors.verticalCenter: parent.verticalCenter
            spacing: 22

            IconButton {
                anchors.right: parent.right
                width: 108
                sign: "info"
                control: view.node.control("infoBtn")
            }
            Item {
                width: 300
                height: rank.visible ? 154 : 104

                UiButton {
                    width: parent.width
                    height: 104
                    size: Theme.body
                    style: Theme.secondary
                    control: view.node.control("lastWeekBtn")
                    caption: view.node.control("lastWeekText")
                }
                UiText { // the player's rank last week
                    id: rank
                    y: 104
                    width: parent.width
                    height: 50
                    visible: view.node.control("LastRankText").shown && !view.node.isLastWeek
                    horizontalAlignment: Text.AlignHCenter
                    text: view.node.control("LastRankText").text
                    size: Theme.small
                    color: Theme.secondaryText
                }
            }
        }
    }
    RankView {
        anchors.top: tier.bottom
        anchors.topMargin: 12
        anchors.bottom: parent.bottom
        anchors.bottomMargin: 16
        width: parent.width
        rowWidth: view.rowWidth
        node: view.node.control("list")
    }
    NoList {
        anchors.centerIn: parent
        anchors.verticalCenterOffset: 100
        message: view.node.control("ErrorMsgs")
        caption: view.node.control("ErrorMsgsText")
        action: view.node.control("ErrorBtn")
    }
    Spinner {
        anchors.centerIn: parent
        visible: view.node.control("loading").shown
    }
}
