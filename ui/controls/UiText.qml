import QtQuick
import "qrc:/ui"

// A text that shrinks to fit its width, so that long translations fit, too. Set a width. If the text can
// wrap, also set a height.
//   `control`: a C++ `Text`.
//   `size`: a font size of `Theme`, from `title` to `small`.
//   `bold`: bold.
Text {
    property var control: null
    property int size: Theme.body
    property bool bold: false

    /// Inserts non-breaking characters into a text. They prevent a line break inside a word, or before a
    /// short last word.
    function phrased(words) {
        const joined = "$1\u2060"
        if (/[\u3040-\u30ff\u4e00-\u9fff]/.test(words)) {
            // Allows line breaks in Japanese only after punctuation marks and particles, because there are no
            // spaces.
            if (/[\u3040-\u30ff]/.test(words))
                words = words.replace(/([0-9\u3040-\u30ff\u4e00-\u9fff])(?=[0-9\u3040-\u30ff\u4e00-\u9fff])/g, joined)
                             .replace(/([はをにがでとものへやかてたるばらなく])\u2060(?![\u3040-\u309f])/g, "$1")
            // Prevents a line break before a single last character, such as the unit of a number.
            words = words.replace(/ (?=[\u3040-\u30ff\u4e00-\u9fff]$)/gm, "\u00a0")
            // Keeps the last three characters and their punctuation on one line.
            return words.replace(/([\u3040-\u30ff\u4e00-\u9fff])\u2060?(?=[\u3040-\u30ff\u4e00-\u9fff]\u2060?[\u3040-\u30ff\u4e00-\u9fff]?[^\s\u3040-\u30ff\u4e00-\u9fff]{0,2}$)/gm, joined)
        }
        if (words.length < 8) return words
        words = words.replace(/([\uac00-\ud7a3])(?=[\uac00-\ud7a3])/g, joined)
        return words.length > 20 ? words.replace(/ (\S{1,8})$/, "\u00a0$1") : words
    }

    text: control ? phrased(control.text) : ""
    visible: control ? control.shown : true
    color: Theme.text
    font.family: Theme.font
    font.pixelSize: size
    font.weight: bold ? Font.Bold : Font.DemiBold
    fontSizeMode: Text.Fit
    minimumPixelSize: Math.min(size, 18)
    elide: Text.ElideRight
    verticalAlignment: Text.AlignVCenter
    textFormat: Text.PlainText
}
