import "qrc:/ui"

// A challenge is worth a yes.
PopupUi {
    yesStyle: Theme.positive
    emblem: "friends"
}
