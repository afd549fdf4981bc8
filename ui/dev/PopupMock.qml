import QtQuick
import ".."
import "../controls"

// How a popup should look, over a match.
DesignSpace {
    MatchMock { anchors.fill: parent; width: 1080; height: 1920 }
    PopupFrame {
        title: "Leave the match?"
        closable: true

        Column {
            width: parent.width
            spacing: 44
            UiText {
                width: parent.width
                height: 130
                horizontalAlignment: Text.AlignHCenter
                wrapMode: Text.WordWrap
                text: "Your opponent wins when you leave now. The entry fee is lost."
                color: Theme.quiet
            }
            Row {
                anchors.horizontalCenter: parent.horizontalCenter
                spacing: 36
                UiButton { width: 360; text: "Leave"; style: Theme.danger }
                UiButton { width: 360; text: "Play on"; style: Theme.positive }
            }
        }
    }
}
