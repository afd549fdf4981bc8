/*
 * Checks that enumerators convert to their names and back, also with gaps, negative values and an
 * enum inside a struct.
 */
#include "platform/EnumNames.h"

#include <gmock/gmock.h>

#include <string>

namespace {

enum class Lamp { Off, Low, High = 4 };
struct Machine {
    enum Way : int { Back = -1, Rest, Forth };
};

template <class E> std::string members() {
    std::string all;
    for (E member : membersOf<E>()) {
        all += std::string(nameOf(member)) + " ";
        // The way back from the name must give the same enumerator.
        EXPECT_EQ(valueOf<E>(nameOf(member)), member);
    }
    return all;
}

TEST(EnumNames, AreThoseOfTheDeclaration) {
    EXPECT_EQ(members<Lamp>(), "Off Low High ");
    EXPECT_EQ(members<Machine::Way>(), "Back Rest Forth ");
}

// Values from outside the program may match no enumerator.
TEST(EnumNames, AreEmptyForInvalidValues) {
    // 2 lies in the gap between Low, which is 1, and High, which is 4.
    for (int value : {-100, -1, 2, 5, 100}) EXPECT_EQ(nameOf(Lamp(value)), "") << value;
    for (auto* name : {"", "low", "Lamp", "2"}) EXPECT_EQ(valueOf<Lamp>(name), std::nullopt) << name;
}

} // namespace
