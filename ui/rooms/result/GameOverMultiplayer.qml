import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/matchui/hud/parts"
import "qrc:/ui/matchui/result/parts"
import "parts"

// The result of an online match. The prize hangs from the winner's card; won, it flies to the player's own coins, which
// stand on the table's far edge with the gems.
ResultPage {
    id: view

    withFooter: true
    hem: 84

    LevelCard {
        parent: view.footer
        anchors.fill: parent
        node: screen.control("level")
    }
    Prize {
        id: prize
        parent: view.winner
        anchors.horizontalCenter: parent.horizontalCenter
        y: parent.height - 36
        amount: screen.control("WinAmount")
    }
    SpeechBubble {
        parent: screen.isCheerful ? view.loser : view.winner
        node: screen.control("replayCallout")
        anchors.horizontalCenter: parent.horizontalCenter
        tip: width / 2
        y: parent.cardY + 150
    }
    Row {
        anchors.horizontalCenter: parent.horizontalCenter
        y: (view.ledge - height) / 2 - 6
        spacing: 60

        Counter {
            id: purse
            height: 80
            control: screen.control("coins")
        }
        Counter {
            height: 80
            control: screen.control("gems")
            icon: "icons/gem.png"
        }
    }
    CoinFlight {
        from: prize.coin
        to: purse
        running: screen.coinsFly
    }
}
