import "qrc:/ui"

// Popup for a friend's invitation to a match. The button to accept is green.
PopupUi {
    yesStyle: Theme.positive
    emblem: "friends"
}
