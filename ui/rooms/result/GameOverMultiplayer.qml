import QtQuick
import "qrc:/ui"
import "qrc:/ui/backend/profile/parts"
import "qrc:/ui/controls"
import "qrc:/ui/matchui/result/parts"
import "parts"

// The result screen of an online match. If the player has won, the coins and the experience fly from the
// winner's card to the player's balance and level.
ResultPage {
    id: view

    readonly property var gains: screen.control("gains")
    readonly property var talk: screen.control("talk")

    // Height of the wooden edge at the top of the table, where the player's level and balance are.
    ledge: Theme.railHeight(table.height) - 54
    hasFooter: true
    footerGap: 84
    winnerExtraHeight: gifts.node.isForWinner && gifts.filled ? gifts.height + 32 : 0
    Behavior on winnerExtraHeight { NumberAnimation { duration: Theme.longDuration } }

    EmojiRow {
        parent: view.footer
        anchors.fill: parent
        node: view.talk.control("emojiContainer")
        isOpen: view.talk.isOpen
    }
    Prize {
        id: prize
        parent: view.winner
        anchors.horizontalCenter: parent.horizontalCenter
        y: parent.height - 36
        open: view.areNamesShown
        amount: screen.control("WinAmount")
        noCoinsText: screen.control("noPrize")
        experience: screen.control("Win_XP")
        boosted: screen.isBoosted
    }
    MatchGifts {
        id: gifts
        parent: node.isForWinner ? view.winner : view.loser
        anchors.horizontalCenter: parent.horizontalCenter
        y: parent.height - (node.isForWinner ? height + 38 : 4)
        width: parent.width
        node: screen.control("gifts")
        hasChestArrived: wonChest.progress === 1
    }
    Row {
        id: own
        anchors.horizontalCenter: parent.horizontalCenter
        y: (view.ledge - height) / 2 - 8
        spacing: 30

        OwnProfile {
            id: head
            width: 430
            player: screen.control("player")
            flag: screen.control(screen.isCheerful ? "golProfileI" : "golProfileJ").control("flag")
            gains: view.gains
            boosted: screen.isBoosted
        }
        Counter {
            id: purse
            anchors.verticalCenter: parent.verticalCenter
            width: 280
            height: 80
            control: view.gains.control("coins")
            showsPlus: true
            plusControl: screen.control("CoinShopBtn")
        }
        Counter {
            Component.onCompleted: Purses.gems = this
            anchors.verticalCenter: parent.verticalCenter
            width: 244
            height: 80
            control: view.gains.control("gems")
            icon: "icons/gem.png"
            showsPlus: true
            plusControl: screen.control("GemShopBtn")
        }
    }
    CoinFlight {
        from: prize.coin
        to: purse
        running: view.gains.coinsFly
    }
    ExperienceFlight {
        control: screen.control("Win_XP")
        from: prize.xp
        to: head.badge
        running: view.gains.experienceFlies
    }
    WonChest {
        id: wonChest
        y: view.ledge
        width: parent.width
        height: parent.height - view.ledge - view.table.nearEdge
        node: screen.control("gifts")
        target: gifts.chestTarget
    }
    UiText { // title above the buttons that share the win
        parent: view.shares.parent
        x: view.shares.x
        y: view.shares.y - height + 6
        width: view.shares.width
        height: 54
        horizontalAlignment: Text.AlignHCenter
        visible: view.sharing.control("FbShareBtn").shown
        control: screen.control("flauntText")
        size: Theme.small
        bold: true
    }
    Glint {
        parent: view.replay
        visible: view.talk.isRematchWanted
        pause: 700
    }
    Touch { // a tap beside the buttons skips the animation
        parent: view.table
        control: screen.control("skipBtn")
        visible: control.shown
        shrinks: null
    }
}
