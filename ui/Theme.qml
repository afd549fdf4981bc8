pragma Singleton
import QtQuick

// The look of the game in one place. Lengths are design pixels: a page is at least 1080 x 1920 of them, and
// DesignSpace fits it to the window. What a finger must hit is at least `touch` wide and high.
QtObject {
    id: theme

    // Device pixels to a design pixel. Kept by the window, so that pictures are decoded as large as they're seen.
    property real scale: 1

    // --- Colours

    readonly property color night: "#0a1226"       // behind everything
    readonly property color deep: "#101c3a"        // wells, fields to type in
    readonly property color surface: "#1a2a52"     // panels
    readonly property color raised: "#26396b"      // what lies on a panel
    readonly property color edge: "#3d5591"        // fine lines
    readonly property color text: "#fff6e4"
    readonly property color quiet: "#aab7d6"       // second-rank text
    readonly property color dark: "#2a1604"        // text on gold and on pale wood
    readonly property color faded: "#7a5124"       // second-rank text on pale wood
    readonly property color gold: "#f4c566"
    readonly property color brass: "#b98236"
    readonly property color green: "#35c07c"
    readonly property color red: "#ea4a43"
    readonly property color blue: "#4c8df5"
    readonly property color veil: "#b8060b1a"      // over a screen, under a popup

    // --- Text: sizes by rank

    // The names for Chinese, Japanese and Korean are defined by `chooseOtherFonts` in app/GameWindow.cpp.
    readonly property string font: medium.name === "" ? "Noto Sans"
                                   : ["ja", "ko", "zh"].includes(game?.language) ? medium.name + " []" + game.language
                                   : medium.name
    readonly property int huge: 96
    readonly property int title: 60
    readonly property int heading: 46
    readonly property int body: 36
    readonly property int small: 28

    // In the player's language. Turkish has an i with a dot among its capitals too.
    function capitals(words) { return (game.language === "tr" ? words.replace(/i/g, "İ") : words).toUpperCase() }

    // --- Space

    readonly property int touch: 150
    readonly property int margin: 40
    readonly property int gap: 24
    readonly property int radius: 28
    // How deep the table's near edge is on a page of that height: a row of buttons lies on it.
    function ledge(height) { return Math.min(320, 208 + Math.round((height - 1920) * 0.12)) }

    // --- Movement, in milliseconds

    readonly property int quick: 120
    readonly property int swift: 220
    readonly property int calm: 380
    readonly property int easeIn: Easing.OutCubic   // arriving
    readonly property int easeOut: Easing.InCubic   // leaving
    readonly property int spring: Easing.OutBack

    // --- Styles of buttons

    readonly property var primary: ({ picture: "gold", ink: dark })
    readonly property var secondary: ({ picture: "blue", ink: text })
    readonly property var positive: ({ picture: "green", ink: text })
    readonly property var danger: ({ picture: "red", ink: text })

    // --- Pictures

    // Signs that point where reading goes, and turn round with it.
    readonly property var directed: ["back", "forward", "exit", "send"]

    // The address of a picture by its name in assets/art. One that was downloaded is named by its address.
    function art(name) { return name.includes(":") ? name : folder + "art/" + name }
    // Window pixels to a design pixel: at least 1080 x 1920 of those fit in.
    function fit(width, height) { return Math.min(width / 1080, height / 1920) }
    // Device pixels to `length` design pixels: how wide to decode a picture.
    function sharp(length) { return Math.ceil(Math.max(1, length) * scale) }

    // The program says where its assets are; a page opened from its file finds them beside `ui`.
    readonly property string folder: typeof assets === "string" ? assets : Qt.resolvedUrl("../assets/")
    readonly property FontLoader medium: FontLoader { source: theme.folder + "fonts/Poppins-Medium.ttf" }
    readonly property FontLoader semiBold: FontLoader { source: theme.folder + "fonts/Poppins-SemiBold.ttf" }
    readonly property FontLoader bold: FontLoader { source: theme.folder + "fonts/Poppins-Bold.ttf" }
}
