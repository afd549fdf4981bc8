import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/match/board/parts"
import "qrc:/ui/matchui/hud/parts"
import "parts"

// The screen of a level, around and over the board: the panel with shots, tokens and stars, the boosters, and
// the common controls of a match.
DesignSpace {
    BoardPlace { id: place }

    LevelPanel {
        id: panel

        readonly property real availableHeight: place.playersEnd

        anchors.horizontalCenter: parent.horizontalCenter
        y: Math.round((availableHeight - height) / 2)
        width: Math.max(1040, place.width - 16)
        height: Math.round(availableHeight < 400 ? availableHeight - 24 : Math.min(490, availableHeight - 48))
        node: screen
        transform: Translate {
            NumberAnimation on y { from: -panel.availableHeight; to: 0; duration: 500; easing.type: Theme.easeIn }
        }
    }
    Item { // above the board's frame and the panel, because boosters fly across them
        id: boosterLayer
        x: place.x
        y: place.y
        width: place.width
        height: place.height
        LayoutMirroring.enabled: false
        LayoutMirroring.childrenInherit: true

        GloveItem {
            node: screen.control("glove")
            offscreenX: boosterLayer.width + boosterLayer.x + 300
        }
        ExtraStrickerItem {
            node: screen.control("extraStricker")
            look: screen.strikerLook
            goal: () => panel.shotRack.nextHollowPosition(boosterLayer)
        }
    }
    BossBanner {
        anchors.horizontalCenter: parent.horizontalCenter
        y: place.y + place.height * 0.3
        node: screen.control("banner")
        text: screen.control("levelNumber").text
    }
    MatchFrame {
        node: screen
        place: place
    }
}
