#pragma once

#include "shell/popups/PopupAnimation.h"
#include "store/purchases/TestStore.h"

/// The page on which the player confirms a purchase in the test store. It covers the whole app, and shows the
/// product's contents and price.
class TestStorePage : public PopupAnimation {
public:
    enum class Choice { Cancel, Buy, Fail };
    TestStorePage(const TestStore::Article& article, Reply<Choice> onChoice);

    struct Good : Row {
        Text nameTxt{*this, "nameTxt"}, amountTxt{*this, "amountTxt"};
    };

    Text title{*this, "title", "test_store_title"}, message{*this, "message", "test_store_message"};
    List<Good> goods{*this, "goods"};
    Text priceTxt{*this, "priceTxt"};
    Button buyBtn{*this, "buyBtn"}, cancelBtn{*this, "cancelBtn"}, failBtn{*this, "failBtn"};
    Text buyTxt{*this, "buyTxt", "test_store_buy"}, cancelTxt{*this, "cancelTxt", "test_store_cancel"},
        failTxt{*this, "failTxt", "test_store_fail"};

private:
    void choose(Choice newChoice);
    void destroyed() override;

    Reply<Choice> onChoice;
    Choice choice = Choice::Cancel;
};
