// Draws the portraits that every player can choose as an avatar. They are modelled with `Portrait`, in a
// square of 100 x 100. y points down, and shapes are added from back to front.
#include "Art.h"
#include "Portrait.h"

namespace {

// Turns every row of the two `Person` tables and every animal function into a picture that can be
// rendered on request. People share one path: `makePerson` sends a single `Portrait` through the
// functions for hair, body, face and accessories, which pick their shapes by hair style and by the
// bits in `extras`. Each animal has its own function, and some share `animalHead` and `addSnout`.
// The `Portrait` is the only state passed along, and the order of the calls decides what covers
// what. `avatarPictures` pairs each function with a file path and draws nothing itself.
constexpr uint32_t white = 0xffffff;

// --- People

enum class Hair { Short, Long, Bun, Curly, Turban, Scarf, Cap, Bob, Bald, Braid };
// Each value is a separate bit, so that a person can have several extras: Bindi | Earrings is 8 +
// 16 = 24. A new extra needs the next free power of two. `addFace` handles Beard and Moustache,
// which must lie under the eyes and hair, and `addAccessories` handles the rest.
enum Extra { Glasses = 1, Beard = 2, Moustache = 4, Bindi = 8, Earrings = 16, Headset = 32 };

// The tables fill these fields by position, so a new or moved field means a change in every row.
struct Person {
    const char* file;
    // The hair colour matters even if a turban, cap or scarf hides the hair, because the eyebrows,
    // beard and moustache use it too.
    uint32_t background, skin, hair, shirt;
    Hair style;
    int extras;
    // Only the styles Turban, Scarf, Cap and Braid read this colour. The rows with other styles
    // leave it 0.
    uint32_t accent; // colour of the turban, scarf, cap or hair tie
};

// `addFace` compares the hair colour with exactly this value to choose darker eyebrows. A person
// with a slightly different white would get eyebrows in the colour of the hair.
constexpr uint32_t whiteHair = 0xe9e4da;

// The array must outlive the pictures: `avatarPictures` returns functions that keep references to
// its elements. The name in each row becomes the file name, so it must be unique.
const Person people[] = {
    {"arjun", 0x2f8fd0, 0xc98a5a, 0x20140f, 0xf2b33d, Hair::Short, Moustache, 0},
    {"meera", 0xe7695e, 0xd49a6a, 0x1d1210, 0x2aa68a, Hair::Long, Bindi | Earrings, 0},
    {"kabir", 0x3aa777, 0xb87848, 0x1a1210, 0xf5efe2, Hair::Turban, Beard, 0xf08a24},
    {"aisha", 0x7d6bd6, 0xdba679, 0x2a1a14, 0xf0d9b0, Hair::Scarf, 0, 0x1d8f96},
    {"leo", 0xf2a33c, 0xf3c9a4, 0x9a4f22, 0x2f63b8, Hair::Curly, Glasses, 0},
    {"sofia", 0x26a0a8, 0xf5cfae, 0x6d3a1e, 0xe0485a, Hair::Bun, Earrings, 0},
    {"omar", 0xd8584a, 0x8a5534, 0x140e0c, 0x32b07a, Hair::Cap, Headset, 0x24489a},
    {"mei", 0x5b7fe0, 0xf6d2ae, 0x17120f, 0xf7c548, Hair::Bob, 0, 0},
    {"dada", 0x9b7a54, 0xd6a077, whiteHair, 0x365a86, Hair::Bald, Glasses | Moustache, 0},
    {"zuri", 0xe58fb0, 0x7a4a2e, 0x17100d, 0xf4f0ea, Hair::Braid, Earrings, 0xf0b63c},
};

/// Portraits of the server's test accounts. Players can't choose them as avatars.
const Person testAccounts[] = {
    {"asha", 0xf0a030, 0xc98a5a, 0x1d1210, 0xb0306a, Hair::Braid, Bindi | Earrings, 0xe0485a},
    {"ravi", 0x2aa6a0, 0xb87848, 0x17100d, 0xf5efe2, Hair::Curly, Beard, 0},
    {"lena", 0x8a6be0, 0xf5cfae, 0xc98a3a, 0x2aa68a, Hair::Bob, Glasses, 0},
    {"tomas", 0x4a9a4a, 0xe8b48a, 0x4a2a16, 0xf2b33d, Hair::Cap, 0, 0xc8322e},
    {"noor", 0x3f7fd8, 0xd49a6a, 0x2a1a14, 0xf4f0ea, Hair::Scarf, Glasses, 0xe58fb0},
};

// Scales the colour in linear light and then converts it back to sRGB, so the bytes don't shrink
// in proportion to the factor. For example, a channel of 255 with factor 0.45 becomes about 178,
// not 115.
uint32_t withBrightness(uint32_t rgb, float factor) {
    const Vec3 linear = colour(rgb) * factor;
    // The conversion to an integer drops the fraction, so a channel is rounded down.
    auto byte = [](float v) { return uint32_t(linearToSrgb(v) * 255); };
    return byte(linear.x) << 16 | byte(linear.y) << 8 | byte(linear.z);
}

// Must run before the body and the head are added, because they have to cover the middle of these
// shapes. What remains visible is the hair or cloth that sticks out at the sides and the top.
void addHairBehindHead(Portrait& portrait, const Person& person) {
    switch (person.style) {
    case Hair::Long:
        portrait.addShape(
            smoothShape(
                {{50, 12}, {74, 20}, {80, 46}, {80, 80}, {70, 94}, {30, 94}, {20, 80}, {20, 46}, {26, 20}}),
            person.hair, {.dome = 6});
        break;
    case Hair::Bob:
        portrait.addShape(
            smoothShape({{50, 12}, {76, 22}, {81, 48}, {78, 70}, {50, 76}, {22, 70}, {19, 48}, {24, 22}}),
            person.hair, {.dome = 6});
        break;
    case Hair::Bun:
        // The middle of the bun is at the top edge of the hair that `addHairOnHead` adds later, at
        // y = 12, so that hair covers the lower half and the upper half sticks out.
        portrait.addShape(circle(50, 12, 12), person.hair, {.dome = 8});
        break;
    case Hair::Curly:
        // Only the first entry names `std::tuple`. The type of the list is deduced from it, which
        // lets the others be plain braces. These four curls frame the sides, and `addHairOnHead`
        // adds seven more on top.
        for (auto [x, y, radius] : {std::tuple{27, 42, 10}, {73, 42, 10}, {27, 27, 11}, {73, 27, 11}})
            portrait.addShape(circle(x, y, radius), person.hair, {.dome = 6});
        break;
    case Hair::Scarf:
        // A scarf consists of three layers: this one behind the head, one over the shoulders from
        // `addScarfOrBraid`, and one round the face from `addHairOnHead`. All use the accent
        // colour, and they must change together to keep looking like one cloth.
        portrait.addShape(
            smoothShape(
                {{50, 8}, {76, 20}, {82, 50}, {78, 78}, {92, 104}, {8, 104}, {22, 78}, {18, 50}, {24, 20}}),
            person.accent, {.dome = 8});
        break;
    default:
        break; // other hair is only visible on top of the head
    }
}

// Adds the part of a scarf or braid that lies on the upper body.
void addScarfOrBraid(Portrait& portrait, const Person& person) {
    // Comes after the upper body, so that the cloth lies on the shirt, and before the face, so
    // that the head covers its upper edge.
    if (person.style == Hair::Scarf) {
        const Path scarfOnShoulders =
            smoothShape({{26, 66}, {50, 82}, {74, 66}, {84, 98}, {50, 104}, {16, 98}});
        portrait.addShape(scarfOnShoulders, person.accent, {.dome = 7});
    }
    if (person.style == Hair::Braid)
        for (int i = 0; i < 5; ++i) { // the last part of the braid is the hair tie
            // The parts are 10 apart but 12.4 high, so they overlap and leave no gaps. They run
            // from (76, 52) to (79.2, 92), drifting a little outwards, and each lies on top of the
            // one above it.
            const Path partOfBraid = ellipse(76 + i * 0.8f, 52 + i * 10, 6.2f, 6.2f);
            portrait.addShape(partOfBraid, i == 4 ? person.accent : person.hair, {.dome = 5});
        }
}

// Works from the skin outwards: head, beard, nose, mouth, moustache, eyes. The beard comes before
// the nose and mouth because its outline would otherwise cover them.
void addFace(Portrait& portrait, const Person& person) {
    // The scarf covers the sides of the head, so ears would only make bumps beside it.
    addHead(portrait, {.skin = person.skin, .hasEars = person.style != Hair::Scarf});
    if (person.extras & Beard) {
        // The upper edge runs from ear to ear below the nose, and the lower edge goes round the
        // chin to y = 84.
        const Path beard = smoothShape({{29.5f, 50},
                                        {34, 58},
                                        {42, 60},
                                        {50, 58},
                                        {58, 60},
                                        {66, 58},
                                        {70.5f, 50},
                                        {69, 68},
                                        {60, 80},
                                        {50, 84},
                                        {40, 80},
                                        {31, 68}});
        portrait.addDetail(beard, person.hair, {.dome = 3});
    }
    addNose(portrait, person.skin);
    // A smile line would be lost on the dark beard, so bearded people show a crescent of teeth at
    // the same height, y = 64.
    if (person.extras & Beard) {
        const Path teeth = smoothShape({{42, 64}, {50, 66}, {58, 64}, {50, 71}});
        portrait.paint(teeth, 0xf7efe6);
    } else
        portrait.addSmile({.y = 64, .halfWidth = 7.5f, .depth = 3.2f});
    if (person.extras & Moustache) {
        // Only one half is described. It reaches x = 50, the middle of the face, so the two halves
        // of the pair meet without a gap.
        const Path half = smoothShape({{50, 59}, {42, 58}, {35, 61.5f}, {41, 64}, {50, 62.5f}});
        portrait.addDetailPair(half, person.hair, {.dome = 1.6f});
    }

    // The eyes are at x = 40.5 and 59.5. The lenses in `addAccessories` are centred on 40 and 60
    // to fit them, so move both together.
    portrait.addEyes({.fromMiddle = 9.5f, .y = 47, .radius = 3.5f});
    // The curve is centred above the left eye, from x = 35 to 45.5, and is widened to a stroke
    // before it is painted as a pair.
    Path eyebrow(QPointF(35, 40.5f));
    eyebrow.quadTo(40, 37, 45.5f, 39.8f);
    // White eyebrows are a little darker than the hair, so that they are visible on the skin.
    portrait.paintPair(stroked(eyebrow, 2.2f), person.hair == whiteHair ? 0xd8d0c4 : person.hair);
}

// Adds the hair on top of the head, or the turban, scarf or cap.
void addHairOnHead(Portrait& portrait, const Person& person) {
    // Every hair style has a case here, and there is no default, so a new style without one would
    // leave the top of the head bare. Most outlines go over the top of the head from one temple to
    // the other, and then return along the hairline across the forehead.
    switch (person.style) {
    case Hair::Short:
        portrait.addShape(smoothShape({{27, 44},
                                       {24, 28},
                                       {34, 14},
                                       {52, 10},
                                       {70, 16},
                                       {77, 30},
                                       {73, 44},
                                       {69, 33},
                                       {56, 28},
                                       {42, 31},
                                       {32, 33}}),
                          person.hair, {.dome = 7});
        break;
    case Hair::Long:
    // A braid has the same top as long hair. The difference is that it has no shape behind the
    // head, and gets its braid from `addScarfOrBraid`.
    case Hair::Braid:
        portrait.addShape(smoothShape({{26, 50},
                                       {24, 28},
                                       {36, 13},
                                       {50, 10},
                                       {66, 14},
                                       {77, 30},
                                       {74, 52},
                                       {69, 36},
                                       {50, 22},
                                       {33, 36}}),
                          person.hair, {.dome = 6});
        break;
    case Hair::Bun:
        portrait.addShape(smoothShape({{27, 46},
                                       {24, 28},
                                       {36, 15},
                                       {50, 12},
                                       {64, 15},
                                       {76, 28},
                                       {73, 46},
                                       {66, 31},
                                       {44, 27},
                                       {33, 34}}),
                          person.hair, {.dome = 7});
        break;
    case Hair::Bob:
        portrait.addShape(smoothShape({{25, 50},
                                       {24, 26},
                                       {38, 13},
                                       {62, 13},
                                       {76, 26},
                                       {75, 50},
                                       {70, 36},
                                       {60, 34},
                                       {40, 34},
                                       {30, 36}}),
                          person.hair, {.dome = 7});
        break;
    case Hair::Curly:
        // The curls overlap to form one mass. The smaller ones at the end of the list lie on top
        // and form the hairline.
        for (auto [x, y, radius] : {std::tuple{32, 22, 10},
                                    {68, 22, 10},
                                    {44, 16, 11},
                                    {57, 15, 11},
                                    {50, 24, 8},
                                    {38, 27, 7},
                                    {62, 27, 7}})
            portrait.addShape(circle(x, y, radius), person.hair, {.dome = 8});
        break;
    case Hair::Turban: {
        const Path turban =
            smoothShape({{25, 40}, {22, 24}, {36, 8}, {54, 5}, {72, 12}, {79, 28}, {74, 41}, {50, 27}});
        const Path jewel = ellipse(50, 25, 3.6f, 4.6f);
        portrait.addShape(turban, person.accent, {.dome = 11});
        // Each fold starts higher on the left and ends lower on the right than the one before: the
        // first goes from (26, 38) to (75, 20), the last from (35, 23) to (66, 35). They therefore
        // cross, like wound cloth.
        for (int i = 0; i < 4; ++i) {
            Path fold(QPointF(26 + i * 3, 38 - i * 5));
            fold.quadTo(46 + i * 4, 18 - i * 4, 75 - i * 3, 20 + i * 5);
            portrait.paint(stroked(fold, 1.1f), 0xa34e0a, 0.7f);
        }
        // Added after the folds, because the first fold passes through the middle near (48, 23.5)
        // and would otherwise run across the jewel.
        portrait.addDetail(jewel, 0xd9263a, {.dome = 3, .gloss = 0.95f});
        break;
    }
    case Hair::Scarf: {
        const Path outline =
            smoothShape({{50, 10}, {74, 20}, {78, 48}, {72, 70}, {50, 82}, {28, 70}, {22, 48}, {26, 20}});
        // The opening spans x = 32.5 to 67.5 and y = 28 to 72.5, which leaves room for the
        // eyebrows, eyes and mouth that `addFace` has already drawn.
        const Path openingForFace = smoothShape(
            {{50, 28}, {65, 35}, {67.5f, 50}, {62, 66}, {50, 72.5f}, {38, 66}, {32.5f, 50}, {35, 35}});
        // Uniting the outline with the head makes sure that no skin shows outside the opening,
        // even where the head is wider than the outline. The opening must be subtracted last, or
        // the head would fill it again.
        portrait.addShape(personHead.united(outline).subtracted(openingForFace), person.accent, {.dome = 6});
        break;
    }
    case Hair::Cap: {
        const Path cap = smoothShape({{26, 38}, {26, 22}, {38, 11}, {62, 11}, {74, 22}, {74, 38}, {50, 31}});
        const Path peak = smoothShape({{24, 37}, {50, 26}, {76, 37}, {66, 41}, {50, 37}, {34, 41}});
        portrait.addShape(cap, person.accent, {.dome = 9});
        // The peak overlaps the lower edge of the cap, so it has to come second. Its colour is the
        // same for everyone; only the cap uses the accent.
        portrait.addShape(peak, 0xf2f4f8, {.dome = 4});
        break;
    }
    case Hair::Bald: {
        // The top of the head stays bare. Only this patch and its counterpart at the other temple
        // use the hair colour.
        const Path hairAtTemple = smoothShape({{27, 52}, {24, 40}, {28, 29}, {33, 33}, {31, 44}});
        portrait.addShapePair(hairAtTemple, person.hair, {.dome = 5});
        break;
    }
    }
}

// Runs last, so that glasses, earrings and headset lie on top of the hair and of a cap or scarf.
// The extras are independent, and any combination of bits works.
void addAccessories(Portrait& portrait, int extras) {
    if (extras & Bindi) portrait.addDetail(circle(50, 36, 1.9f), 0xd01f3c, {.dome = 1, .gloss = 0.9f});
    if (extras & Earrings) portrait.addShapePair(circle(27.5f, 61, 2.8f), 0xf6c344, {.dome = 3});
    if (extras & Glasses) {
        const Path leftLens = circle(40, 47.5f, 7.6f), rightLens = circle(60, 47.5f, 7.6f);
        // Rims and bridge are united into one shape, so that the frame is raised as a whole and
        // shows no seams. The bridge is slightly longer than the gap between the lenses, 47.6 to
        // 52.4, and so reaches into both rims.
        const Path rims = stroked(leftLens, 1.9f).united(stroked(rightLens, 1.9f));
        const Path bridge = line({47, 46}, {53, 46}, 1.8f);
        // A faint white tint for the glass. It is painted before the frame, which then covers its
        // edge.
        portrait.paint(leftLens.united(rightLens), white, 0.14f);
        portrait.addDetail(rims.united(bridge), 0x2a1c18, {.dome = 0.6f, .gloss = 0.9f});
    }
    if (extras & Headset) {
        const Path earpiece = roundedRect(22, 43, 9, 17, 4), microphone = ellipse(42, 70, 3, 2.2f);
        // The arm starts inside the left earpiece and ends inside the microphone. The microphone
        // is added after the arm to hide its end. Unlike the earpieces, both exist on one side
        // only.
        Path microphoneArm(QPointF(27, 58));
        microphoneArm.quadTo(30, 70, 41, 70);
        portrait.addShapePair(earpiece, 0x262b3a, {.dome = 6});
        portrait.addDetail(stroked(microphoneArm, 1.8f), 0x262b3a, {.dome = 1});
        portrait.addDetail(microphone, 0xe8523e, {.dome = 1.5f});
    }
}

// The order of these calls is the depth of the picture, from the hair behind the head to the
// accessories in front. Both background colours come from the single one in the table: a lighter
// one for the middle, and a darker one for the outside.
QImage makePerson(const Person& person) {
    const uint32_t innerBackground = withBrightness(person.background, 1.35f);
    const uint32_t outerBackground = withBrightness(person.background, 0.45f);
    Portrait portrait(innerBackground, outerBackground);
    addHairBehindHead(portrait, person);
    addUpperBody(portrait, {.skin = person.skin, .shirt = person.shirt});
    addScarfOrBraid(portrait, person);
    addFace(portrait, person);
    addHairOnHead(portrait, person);
    addAccessories(portrait, person.extras);
    return portrait.render();
}

// --- Animals

struct HeadSize {
    float halfWidth, halfHeight;
    // The default suits heads in the middle of the picture. Animals with long ears, a trunk or a
    // mane set their own value.
    float y = 54; // of the middle
};
// Places eight points round the middle, clockwise from the top, and smooths them. The left half
// mirrors the right at x = 50, as the pairs of eyes and ears require. With half width 31, half
// height 28 and y = 54, the head spans x = 19 to 81 and y = 26 to 82, and its upper right point is
// about (73.3, 33.8).
Path animalHead(const HeadSize& size) {
    const float x = 50, y = size.y, halfWidth = size.halfWidth, halfHeight = size.halfHeight;
    return smoothShape({{x, y - halfHeight},
                        {x + halfWidth * 0.75f, y - halfHeight * 0.72f},
                        {x + halfWidth, y},
                        {x + halfWidth * 0.72f, y + halfHeight * 0.76f},
                        {x, y + halfHeight},
                        {x - halfWidth * 0.72f, y + halfHeight * 0.76f},
                        {x - halfWidth, y},
                        {x - halfWidth * 0.75f, y - halfHeight * 0.72f}});
}

struct Snout {
    // The height from which all parts are measured. With y = 61, the cheeks are centred on 64, the
    // nose goes from 56 to 62.5, and the smile is at 66.5.
    float y;
    uint32_t cheeks, nose;
};
void addSnout(Portrait& portrait, const Snout& snout) {
    const float y = snout.y;
    // Reaches x = 52.5, past the middle, so that the two cheeks overlap and no fur shows between
    // them below the nose.
    const Path cheek = ellipse(43, y + 3, 9.5f, 8);
    const Path nose = smoothShape({{44, y - 5}, {56, y - 5}, {50, y + 1.5f}});
    portrait.addDetailPair(cheek, snout.cheeks, {.dome = 4});
    portrait.addDetail(nose, snout.nose, {.dome = 2.4f, .gloss = 0.9f});
    portrait.addSmile({.y = y + 5.5f, .halfWidth = 6, .depth = 2.2f});
}

QImage makeTiger() {
    const uint32_t stripes = 0x2c1610;
    Portrait portrait(0x4cc3a0, 0x0d4a4a);
    // The ears are added before the head, which hides their lower part, so they seem to grow from
    // behind it. The other animals with ears do the same.
    const Path ear = circle(27, 28, 11), innerEar = circle(28, 30, 6);
    const Path paleCheek = smoothShape({{22, 62}, {34, 56}, {44, 66}, {44, 80}, {30, 78}});
    portrait.addShapePair(ear, 0xf08a24);
    portrait.addDetailPair(innerEar, 0xffe3c2);
    portrait.addShape(animalHead({.halfWidth = 31, .halfHeight = 28}), 0xf5952c, {.dome = 14});
    portrait.addDetailPair(paleCheek, 0xfff1dc, {.dome = 2});

    // The stripes start near the edge of the head and point inwards. The lower one starts a little
    // further in, because the head is narrower there.
    const Path upperCheekStripe = petal(0, 15, 2.6f).translated(19.5f, 50);
    const Path lowerCheekStripe = petal(0, 15, 2.6f).translated(20.3f, 58);
    portrait.paintPair(upperCheekStripe, stripes);
    portrait.paintPair(lowerCheekStripe, stripes);
    // An angle of 90 degrees points down, because y does. The outer stripes use 74 and 106
    // degrees, so they lean towards the middle, and they start 9 * 0.15 = 1.35 lower to follow the
    // curve of the head.
    for (auto [x, degrees] : {std::pair{50, 90}, {41, 74}, {59, 106}}) { // stripes on the forehead
        const float y = 27 + std::abs(x - 50) * 0.15f;
        // The petal is rotated about its starting point first and moved to its place afterwards,
        // although the calls are written the other way round.
        portrait.paint(QTransform().translate(x, y).rotate(degrees).map(petal(0, 14, 2.8f)), stripes);
    }
    addSnout(portrait, {.y = 61, .cheeks = 0xfff4e4, .nose = 0xd8525c});
    portrait.addEyes({.fromMiddle = 13, .y = 50, .radius = 4.6f});
    return portrait.render();
}

QImage makePanda() {
    const uint32_t black = 0x211d22;
    Portrait portrait(0xffb7a0, 0xb23a4e);
    const Path ear = circle(25, 27, 11), eyePatch = ellipse(36, 51, 8, 10, {.degrees = 24});
    const Path cheek = ellipse(44, 66, 9, 7), nose = ellipse(50, 61, 4.4f, 3.2f);
    portrait.addShapePair(ear, black);
    portrait.addShape(animalHead({.halfWidth = 32, .halfHeight = 28}), 0xfbf7f0, {.dome = 14});
    portrait.addDetailPair(eyePatch, black, {.dome = 1.5f});
    portrait.addDetailPair(cheek, white, {.dome = 3});
    portrait.addDetail(nose, black, {.dome = 2.4f, .gloss = 0.9f});
    portrait.addSmile({.y = 67, .halfWidth = 6, .depth = 2.4f});
    // The eyes are darker than the patches round them, so that they still stand out. They lie
    // fully inside the patches, whose middle is only 1 further out.
    portrait.addEyes({.fromMiddle = 13, .y = 51, .radius = 4.0f, .rgb = 0x050406});
    return portrait.render();
}

QImage makeFox() {
    Portrait portrait(0x7db4ff, 0x223f92);
    const Path ear = smoothShape({{22, 14}, {42, 32}, {24, 46}, {17, 32}});
    const Path innerEar = smoothShape({{24, 22}, {35, 33}, {26, 40}});
    // The fox has its own outline instead of `animalHead`, for wide cheeks at y = 56 and a narrow
    // chin at y = 84. The nose sits just above the chin, and there is no mouth.
    const Path head =
        smoothShape({{50, 26}, {72, 32}, {84, 56}, {66, 70}, {50, 84}, {34, 70}, {16, 56}, {28, 32}});
    const Path paleCheek = smoothShape({{18, 57}, {32, 56}, {45, 66}, {49, 81}, {35, 71}});
    const Path nose = ellipse(50, 75, 5, 4);
    portrait.addShapePair(ear, 0xe8642a);
    portrait.addDetailPair(innerEar, 0x3a1d18);
    portrait.addShape(head, 0xf0702e, {.dome = 13});
    portrait.addDetailPair(paleCheek, 0xfff4e6, {.dome = 2.5f});
    portrait.addDetail(nose, 0x241416, {.dome = 3, .gloss = 0.9f});
    portrait.addEyes({.fromMiddle = 13, .y = 53, .radius = 4.4f});
    return portrait.render();
}

QImage makeElephant() {
    Portrait portrait(0xffd27a, 0xb5651c);
    const Path ear = smoothShape({{30, 28}, {14, 26}, {4, 46}, {12, 68}, {30, 66}});
    const Path innerEar = smoothShape({{27, 36}, {16, 35}, {11, 48}, {17, 60}, {28, 58}});
    const Path tusk = smoothShape({{38, 68}, {33, 84}, {39, 86}, {43, 70}});
    const Path trunk = smoothShape({{41, 54}, {59, 54}, {58, 72}, {60, 88}, {50, 95}, {42, 90}, {43, 72}});
    portrait.addShapePair(ear, 0x8fa3bd, {.dome = 7});
    portrait.addDetailPair(innerEar, 0xf0b0b0, {.dome = 2});
    portrait.addShape(animalHead({.halfWidth = 24, .halfHeight = 27, .y = 48}), 0x9db1ca, {.dome = 14});
    portrait.addShapePair(tusk, 0xfff6e4, {.dome = 4});
    // The trunk follows the head and the tusks, so that it covers the inner edge of the tusks and
    // its upper end lies on the face. The wrinkles must come after it.
    portrait.addShape(trunk, 0xa7bbd3, {.dome = 15});
    for (float y : {70.0f, 77.0f, 84.0f}) // wrinkles of the trunk
        portrait.paint(line({46, y}, {55, y}, 1.0f), 0x71859f);

    const Path headOrnament = smoothShape({{50, 20}, {57, 29}, {50, 40}, {43, 29}}), bead = circle(50, 29, 3);
    portrait.addDetail(headOrnament, 0xd6304a, {.dome = 2, .gloss = 0.9f});
    portrait.addDetail(bead, 0xf6c344, {.dome = 2, .gloss = 0.9f});
    portrait.addEyes({.fromMiddle = 14, .y = 49, .radius = 3.8f});
    return portrait.render();
}

QImage makeOwl() {
    Portrait portrait(0x6f6bd0, 0x191746);
    const Path body = smoothShape(
        {{50, 96}, {20, 90}, {18, 48}, {17, 18}, {34, 26}, {50, 25}, {66, 26}, {83, 18}, {82, 48}, {80, 90}});
    const Path belly = smoothShape({{50, 98}, {34, 88}, {34, 70}, {50, 64}, {66, 70}, {66, 88}});
    portrait.addShape(body, 0x8a5a3a, {.dome = 12});
    portrait.addDetail(belly, 0xe6c69a, {.dome = 3});
    for (int row = 0; row < 3; ++row) // feathers of the belly
        for (int column = -1; column <= 1; ++column) {
            // The middle row is shifted by half a column. The rows are at x = 39, 48, 57 and at
            // 43.5, 52.5, 61.5; subtracting 2 keeps them together roughly centred on the belly.
            const float x = 50 + column * 9 + (row % 2) * 4.5f - 2;
            portrait.paint(ellipse(x, 76 + row * 7, 2.6f, 2.0f), 0x9a6a42);
        }

    // Feathers, iris and eye are centred on 36.5, 37.5 and 38, so each layer is a little nearer to
    // the beak than the one below. The radii 14, 9 and 6 leave a ring of each visible.
    const Path feathersRoundEye = circle(36.5f, 46, 14), iris = circle(37.5f, 46, 9);
    const Path beak = smoothShape({{45, 53}, {55, 53}, {50, 65}});
    portrait.addDetailPair(feathersRoundEye, 0xf3dfbe, {.dome = 3});
    portrait.addDetailPair(iris, 0xf7b52e, {.dome = 2});
    portrait.addEyes({.fromMiddle = 12, .y = 46, .radius = 6});
    // The beak comes after the eyes because it overlaps the circles of feathers.
    portrait.addDetail(beak, 0xf08a2c, {.dome = 5, .gloss = 0.8f});
    return portrait.render();
}

QImage makeLion() {
    Portrait portrait(0xff9d7a, 0x8a2430);
    for (int i = 0; i < 14; ++i) { // tufts of the mane
        // The angle starts at the top and runs clockwise: tuft 0 is at (50, 21), tuft 7 at (50,
        // 85). Neighbours are about 14 apart and 23 wide, so they overlap. The number of tufts
        // must be even, or two neighbours would have the same colour where the ring closes.
        const float angle = i * 2 * float(M_PI) / 14;
        portrait.addShape(circle(50 + 32 * std::sin(angle), 53 - 32 * std::cos(angle), 11.5f),
                          i % 2 ? 0xa3501c : 0xb85f22, {.dome = 7});
    }
    const Path ear = circle(30, 31, 7.5f);
    portrait.addShapePair(ear, 0xf2b04c);
    // The head has to reach further than the inner edge of the mane, 32 - 11.5 = 20.5 from its
    // middle, or the background would show between them.
    portrait.addShape(animalHead({.halfWidth = 25, .halfHeight = 25, .y = 55}), 0xf7ba55, {.dome = 13});
    addSnout(portrait, {.y = 62, .cheeks = 0xfff0d2, .nose = 0x6b2e20});
    portrait.addEyes({.fromMiddle = 11, .y = 51, .radius = 4.2f});
    return portrait.render();
}

QImage makeRabbit() {
    Portrait portrait(0xa5e0b4, 0x2a7a63);
    const Path ear = ellipse(37, 22, 8, 21, {.degrees = -8}),
               innerEar = ellipse(37, 23, 4, 14, {.degrees = -8});
    portrait.addShapePair(ear, 0xf7f0ea, {.dome = 6});
    portrait.addDetailPair(innerEar, 0xf4a9b4, {.dome = 1.5f});
    portrait.addShape(animalHead({.halfWidth = 27, .halfHeight = 24, .y = 60}), 0xfcf6f0, {.dome = 14});

    const Path cheek = ellipse(44, 70, 8, 6), nose = ellipse(50, 65, 3.4f, 2.6f);
    // The gap is a thin line painted over a single shape, which must therefore be added first.
    const Path teeth = roundedRect(46, 74, 8, 7, 2), gapBetweenTeeth = line({50, 75}, {50, 80}, 0.7f);
    portrait.addDetailPair(cheek, white, {.dome = 3});
    portrait.addDetail(nose, 0xec7f92, {.dome = 2, .gloss = 0.9f});
    portrait.addDetail(teeth, white, {.dome = 1.5f, .gloss = 0.9f});
    portrait.paint(gapBetweenTeeth, 0xb8b0a8);
    // Blush is added one side at a time, so the two positions must stay at equal distances from x
    // = 50.
    portrait.addBlush(32, 67, 5, 0xf2798a);
    portrait.addBlush(68, 67, 5, 0xf2798a);
    portrait.addEyes({.fromMiddle = 12, .y = 58, .radius = 4.4f});
    return portrait.render();
}

QImage makeCat() {
    Portrait portrait(0xf7a6c8, 0x7a2a78);
    const Path ear = smoothShape({{21, 16}, {42, 30}, {24, 46}, {18, 32}});
    const Path innerEar = smoothShape({{25, 24}, {35, 31}, {26, 38}});
    const Path blaze = smoothShape({{50, 29}, {56, 44}, {50, 58}, {44, 44}}); // white mark on the forehead
    // Has the same middle as the eye, 50 - 14 = 36, so a green ring about 3 wide remains round it.
    // Move both together.
    const Path iris = ellipse(36, 51, 7.5f, 7);
    portrait.addShapePair(ear, 0x59607a);
    portrait.addDetailPair(innerEar, 0xf0a0a8);
    portrait.addShape(animalHead({.halfWidth = 31, .halfHeight = 26, .y = 55}), 0x666e8a, {.dome = 14});
    portrait.addDetail(blaze, 0xf4f0ec, {.dome = 1});
    // Comes after the blaze, so that the nose covers its lower tip.
    addSnout(portrait, {.y = 62, .cheeks = 0xf8f4f0, .nose = 0xf0808e});
    portrait.addDetailPair(iris, 0x9be06a, {.dome = 1.5f});
    portrait.addEyes({.fromMiddle = 14, .y = 51, .radius = 4.4f});
    // The whiskers start at x = 14, outside the head, so they cross its edge and are painted after
    // everything else.
    for (float y : {62.0f, 67.0f}) // whiskers
        portrait.paintPair(line({14, y}, {29, y + 1}, 0.9f), 0xf4f0ec, 0.9f);
    return portrait.render();
}

QImage makeMonkey() {
    const uint32_t fur = 0x85492a;
    Portrait portrait(0xffe08a, 0xc77a1a);
    const Path ear = circle(19, 50, 11), innerEar = circle(20, 50, 6.5f);
    // Two circles round the eyes and an ellipse for the mouth, united so that the face is raised
    // as one surface without edges between them.
    const Path face = circle(40, 47, 12).united(circle(60, 47, 12)).united(ellipse(50, 64, 19, 13));
    const Path nose = ellipse(50, 58, 4, 2.4f);
    const Path tuftOfHair = smoothShape({{50, 14}, {56, 20}, {50, 27}, {44, 20}});
    portrait.addShapePair(ear, 0x7a4528);
    portrait.addDetailPair(innerEar, 0xf0c096);
    portrait.addShape(animalHead({.halfWidth = 29, .halfHeight = 29, .y = 50}), fur, {.dome = 13});
    portrait.addDetail(face, 0xf4c79e, {.dome = 4});
    portrait.addDetail(nose, 0x6b3420, {.dome = 1.4f});
    portrait.addSmile({.y = 66, .halfWidth = 10, .depth = 4, .rgb = 0x6b2a1c, .lineWidth = 2});
    portrait.addEyes({.fromMiddle = 9.5f, .y = 48, .radius = 4.2f});
    // Uses the same colour as the head, so it is visible only by its relief.
    portrait.addShape(tuftOfHair, fur, {.dome = 4});
    return portrait.render();
}

QImage makePenguin() {
    Portrait portrait(0x9fe3ff, 0x1c6fa8);
    // The body continues to y = 106, below the picture, so that its lower edge is cut off and
    // never visible. The parrot does the same.
    const Path body = smoothShape({{50, 14}, {74, 24}, {82, 54}, {80, 106}, {20, 106}, {18, 54}, {26, 24}});
    const Path faceAndBelly = smoothShape(
        {{50, 38}, {62, 30}, {72, 42}, {70, 62}, {74, 106}, {26, 106}, {30, 62}, {28, 42}, {38, 30}});
    const Path beak = smoothShape({{41, 56}, {59, 56}, {50, 67}});
    const Path scarf = smoothShape({{28, 80}, {50, 87}, {72, 80}, {73, 89}, {50, 96}, {27, 89}});
    portrait.addShape(body, 0x27304a, {.dome = 13});
    portrait.addDetail(faceAndBelly, 0xfdfaf4, {.dome = 4});
    portrait.addDetail(beak, 0xf79a2a, {.dome = 6, .gloss = 0.8f});
    portrait.addBlush(33, 60, 5, 0xff8a70);
    portrait.addBlush(67, 60, 5, 0xff8a70);
    portrait.addEyes({.fromMiddle = 11, .y = 48, .radius = 4.4f});
    // Added last, so that it lies round the body and over the white belly.
    portrait.addDetail(scarf, 0xe23c48, {.dome = 5});
    return portrait.render();
}

QImage makeBear() {
    Portrait portrait(0xc8e07a, 0x2c6a3c);
    const Path ear = circle(25, 30, 11), innerEar = circle(26, 31, 6);
    // The muzzle spans y = 55.5 to 78.5 and has to contain both the nose and the smile at y = 69.
    const Path muzzle = ellipse(50, 67, 15, 11.5f), nose = ellipse(50, 61, 5.2f, 3.8f);
    portrait.addShapePair(ear, 0x7c4c2c);
    portrait.addDetailPair(innerEar, 0xd8a47c);
    portrait.addShape(animalHead({.halfWidth = 31, .halfHeight = 27, .y = 55}), 0x8c5834, {.dome = 14});
    portrait.addDetail(muzzle, 0xecc9a2, {.dome = 5});
    portrait.addDetail(nose, 0x2a1a18, {.dome = 2.6f, .gloss = 0.9f});
    portrait.addSmile({.y = 69, .halfWidth = 6, .depth = 2.4f});
    portrait.addEyes({.fromMiddle = 13.5f, .y = 50, .radius = 4.4f});
    return portrait.render();
}

QImage makeParrot() {
    Portrait portrait(0xffd27a, 0xc2502a);
    // Negative angles point up. The outer feathers lean away from the middle: the one at x = 41
    // ends near (31, 6). All start at y = 30, below the top of the body, which is added afterwards
    // and hides their roots.
    for (auto [x, degrees] : {std::pair{41, -112}, {50, -90}, {59, -68}}) { // crest
        const Path feather = QTransform().translate(x, 30).rotate(degrees).map(petal(0, 26, 7));
        portrait.addShape(feather, 0xf2c230, {.dome = 6});
    }
    const Path body = smoothShape({{50, 20}, {73, 28}, {82, 54}, {80, 106}, {20, 106}, {18, 54}, {27, 28}});
    const Path breast = smoothShape({{50, 82}, {68, 88}, {74, 106}, {26, 106}, {32, 88}});
    const Path skinRoundEye = circle(35, 50, 12);
    const Path beak = smoothShape({{50, 42}, {61, 50}, {61, 63}, {50, 80}, {39, 63}, {39, 50}});
    const Path gapInBeak = line({43, 68}, {57, 68}, 1.1f);
    portrait.addShape(body, 0x27a45a, {.dome = 13});
    portrait.addDetail(breast, 0x2f7fd8, {.dome = 4});
    portrait.addDetailPair(skinRoundEye, 0xfbf6ea, {.dome = 2.5f});
    portrait.addEyes({.fromMiddle = 14, .y = 49, .radius = 4.8f});
    // The beak overlaps the pale skin round both eyes, so it follows them, and the line of its gap
    // follows the beak.
    portrait.addShape(beak, 0xe8452e, {.dome = 9, .gloss = 0.8f});
    portrait.paint(gapInBeak, 0x8a1c14);
    return portrait.render();
}

} // namespace

// The result holds functions, so a picture is only drawn when its function is called. A new animal
// appears only once it is listed here.
Pictures avatarPictures() {
    Pictures all{
        {"avatars/tiger.png", makeTiger},   {"avatars/panda.png", makePanda},
        {"avatars/fox.png", makeFox},       {"avatars/elephant.png", makeElephant},
        {"avatars/owl.png", makeOwl},       {"avatars/lion.png", makeLion},
        {"avatars/rabbit.png", makeRabbit}, {"avatars/cat.png", makeCat},
        {"avatars/monkey.png", makeMonkey}, {"avatars/penguin.png", makePenguin},
        {"avatars/bear.png", makeBear},     {"avatars/parrot.png", makeParrot},
    };
    // The loop variable must be a reference. The function captures it by reference, and so refers
    // to the element of the static array, which still exists after this function returns. A copy
    // would be gone by then.
    for (const Person& person : people)
        all.push_back({QString("avatars/%1.png").arg(person.file), [&person] { return makePerson(person); }});
    // These are drawn in the same way, but are saved with the server's data instead of in the
    // folder of avatars, which keeps them apart from those that players can choose.
    for (const Person& person : testAccounts)
        all.push_back({QString("server/data/social/%1.png").arg(person.file),
                       [&person] { return makePerson(person); }});
    return all;
}
