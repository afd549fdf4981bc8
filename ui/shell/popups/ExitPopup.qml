import "qrc:/ui"

// Popup that asks whether to leave a match. The button to stay is green, and the button to leave is red.
PopupUi {
    yesStyle: Theme.danger
    noStyle: Theme.positive
    emblem: "exit"
    distanceFromBottom: screen.isLow ? 220 : -1
}
