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

        readonly property real room: place.playersEnd

        anchors.horizontalCenter: parent.horizontalCenter
        y: Math.round((room - height) / 2)
        width: Math.max(1040, place.width - 16)
        height: Math.round(room < 400 ? room - 24 : Math.min(490, room - 48))
        node: screen
        transform: Translate {
            NumberAnimation on y { from: -panel.room; to: 0; duration: 500; easing.type: Theme.easeIn }
        }
    }
    Item { // above the board's frame and the panel, because boosters fly across them
        id: air
        x: place.x
        y: place.y
        width: place.width
        height: place.height
        LayoutMirroring.enabled: false
        LayoutMirroring.childrenInherit: true

        GloveItem {
            node: screen.control("glove")
            away: air.width + air.x + 300
        }
        ExtraStrickerItem {
            node: screen.control("extraStricker")
            look: screen.strikerLook
            goal: () => panel.shots.nextPlace(air)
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
