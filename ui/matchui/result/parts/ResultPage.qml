import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/match/board/parts"

// The layout of the result screens of all matches between players: the winner, both teams and the buttons.
//   `footer`: an area below the teams. Set it as the `parent` of a card.
//   `hasFooter`: true if `footer` contains a card.
//   `footerGap`: the free height above `footer`, for items that extend below the teams.
//   `showsRays`: true to draw rays behind the winner.
//   `winnerExtraHeight`: how much taller the winner's card is than the loser's. Gifts can be shown in this
//     space.
//   `winner`, `loser`: the `ResultSide` items.
//   `replay`: the large button, usually for another match.
//   `shares`: the row of buttons for sharing the result.
//   `table`: the table behind everything.
//   `ledge`: the height of the wooden edge at the top of the table.
DesignSpace {
    id: view

    property bool hasFooter: false
    property real footerGap: 0
    property real winnerExtraHeight: 0
    property bool showsRays: true
    readonly property alias footer: footer
    readonly property alias winner: first
    readonly property alias loser: second
    property alias ledge: table.farEdge
    readonly property alias table: table
    readonly property alias replay: replay
    readonly property alias shares: shares
    // Steps of the opening animation: first the two sides appear, then the title and the "VS", then the
    // names.
    readonly property bool areSidesShown: screen.reached("entrance", "Sides")
    readonly property bool isTitleShown: screen.reached("entrance", "Flash")
    readonly property bool areNamesShown: screen.reached("entrance", "Names")
    readonly property var sharing: screen.control("sharing")
    readonly property real slideDistance: 3 * page.width
    // Height of the page beyond the minimum layout. Portraits, trays and gaps share this height.
    readonly property real extraHeight: Math.min(900, page.height - 1920 + (hasFooter ? 0 : 300))

    Item {
        id: page
        anchors.fill: parent

        Table {
            id: table
            look: Places.look
            city: screen.city
            nearEdge: page.height - buttons.finalY + 50
            NumberAnimation on opacity { from: 0; to: 1; duration: 200 }
        }
        Confetti {
            anchors.fill: parent
            z: 1
            seconds: 5

            property string confetti: screen.confetti
            onConfettiChanged: if (confetti !== "None") {
                style = ({ Rain: Confetti.Rain, Cannons: Confetti.Cannons, Burst: Confetti.Burst, Fountain: Confetti.Fountain })[confetti]
                start()
            }
        }
        IconButton {
            x: 24
            y: 24
            z: 1
            width: 110
            sign: "star"
            control: screen.control("confettiBtn")
        }
        SequentialAnimation { // shakes the page when the effect flashes between the two sides
            running: view.isTitleShown
            NumberAnimation { target: shaken; property: "x"; to: -20; duration: 70 }
            NumberAnimation { target: shaken; property: "y"; to: -20; duration: 70 }
            NumberAnimation { target: shaken; property: "x"; to: 20; duration: 70 }
            NumberAnimation { target: shaken; property: "y"; to: 20; duration: 70 }
            ParallelAnimation {
                NumberAnimation { target: shaken; property: "x"; to: 0; duration: 50 }
                NumberAnimation { target: shaken; property: "y"; to: 0; duration: 50 }
            }
        }
        Item {
            id: shaken
            width: parent.width
            height: parent.height

            Ribbon {
                id: title
                anchors.horizontalCenter: parent.horizontalCenter
                y: 176 + view.extraHeight * 0.17
                tint: screen.isCheerful ? "red" : "blue"
                caption: screen.control("WinnerTxt")
                opacity: view.isTitleShown ? 1 : 0
                scale: view.isTitleShown ? 1 : 2
                Behavior on opacity { NumberAnimation { duration: Theme.mediumDuration } }
                Behavior on scale { NumberAnimation { duration: 400; easing.type: Theme.spring } }
            }
            Item {
                id: sides
                anchors.horizontalCenter: parent.horizontalCenter
                y: title.y + 300 + view.extraHeight * 0.14
                width: Math.min(parent.width - 56, 1200)
                height: 850 + view.extraHeight * 0.36

                readonly property real sideWidth: (width - 28) / 2
                // The winner is on the left, or on the right in right-to-left languages.
                readonly property bool mirrored: LayoutMirroring.enabled
                readonly property real winnerX: mirrored ? width - sideWidth : 0
                readonly property real loserX: mirrored ? 0 : width - sideWidth

                ResultSide {
                    id: first
                    x: view.areSidesShown ? sides.winnerX : sides.mirrored ? view.slideDistance : -view.slideDistance
                    width: sides.sideWidth
                    height: sides.height
                    footerHeight: view.winnerExtraHeight
                    hasQueen: screen.hasQueen
                    node: screen.control("golProfileI")
                    isWinner: screen.hasWinner
                    showsRays: view.showsRays
                    isCrowned: screen.hasWinner && screen.isCrowned
                    showsNames: view.areNamesShown
                    hasGlint: screen.isShining
                    Behavior on x { NumberAnimation { duration: 200; easing.type: Easing.OutQuad } }
                }
                ResultSide {
                    id: second
                    x: view.areSidesShown ? sides.loserX : sides.mirrored ? -view.slideDistance : view.slideDistance
                    y: view.winnerExtraHeight
                    width: sides.sideWidth
                    height: sides.height - y
                    hasQueen: screen.hasQueen
                    node: screen.control("golProfileJ")
                    showsNames: view.areNamesShown
                    Behavior on x { NumberAnimation { duration: 200; easing.type: Easing.OutQuad } }
                }
                Picture { // "VS" between the two sides
                    x: (sides.width - width) / 2
                    y: first.cardY - height / 2 + 40
                    width: 140
                    height: width
                    name: "ui/round-red.png"
                    visible: view.isTitleShown
                    SequentialAnimation on scale {
                        running: view.isTitleShown
                        NumberAnimation { from: 2; to: 0.8; duration: 400; easing.type: Easing.OutQuad }
                        NumberAnimation { to: 1; duration: 150; easing.type: Easing.OutQuad }
                    }
                    UiText {
                        anchors.centerIn: parent
                        anchors.verticalCenterOffset: -4
                        text: "VS"
                        size: Theme.title
                        bold: true
                    }
                }
            }
            Item {
                id: footer
                anchors.horizontalCenter: parent.horizontalCenter
                y: sides.y + sides.height + 24 + view.extraHeight * 0.04 + view.footerGap
                width: sides.width
                height: 244 + view.extraHeight * 0.06 - view.footerGap
                opacity: view.areNamesShown ? 1 : 0
                Behavior on opacity { NumberAnimation { duration: Theme.longDuration } }
            }
            Item { // the row of buttons, on the table's near edge
                id: buttons

                readonly property real finalY: page.height - Theme.railHeight(page.height) - 20

                anchors.horizontalCenter: parent.horizontalCenter
                y: finalY + (view.areSidesShown ? 0 : parent.height)
                width: sides.width
                height: page.height - finalY - 10
                Behavior on y { NumberAnimation { duration: 450; easing.type: Easing.OutCubic } }

                UiButton {
                    id: home
                    // True to show only the icon of the home button, because the other buttons need the
                    // space.
                    readonly property bool showsOnlyIcon: shares.width > 200
                    anchors.left: parent.left
                    anchors.verticalCenter: parent.verticalCenter
                    width: showsOnlyIcon ? 190 : 310
                    size: Theme.body + 4
                    sign: "home"
                    style: Theme.secondary
                    caption: showsOnlyIcon ? null : screen.control("HomeText")
                    control: screen.control("HomeBtn")
                }
                UiButton {
                    id: replay
                    // True to show the replay button without an icon, because many other buttons leave little
                    // space for its text.
                    readonly property bool hidesIcon: shares.width > 400
                    anchors.left: home.right
                    anchors.right: shares.left
                    anchors.margins: 10
                    anchors.verticalCenter: parent.verticalCenter
                    height: 176
                    size: hidesIcon ? Theme.heading : Theme.title - 6
                    caption: screen.control("ReplayText")
                    sign: hidesIcon ? "" : view.sharing.replacesReplay ? "share" : "replay"
                    control: screen.control("ReplayBtn")
                    chargesFee: true
                }
                Row {
                    id: shares
                    anchors.right: parent.right
                    anchors.verticalCenter: parent.verticalCenter

                    Repeater {
                        model: [["FacebookBtn", "person"], ["FbShareBtn", "friends"], ["ShareBtn", "share"], ["InviteBtn", "add-friend"]]
                        IconButton {
                            required property var modelData
                            control: view.sharing.control(modelData[0])
                            sign: modelData[1]
                            face: "green"
                        }
                    }
                }
            }
        }
    }
}
