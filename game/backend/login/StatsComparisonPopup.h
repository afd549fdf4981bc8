#pragma once

#include "shared/CardButton.h"
#include "shell/popups/PopupAnimation.h"

struct UserStats_Node;

enum class AccountType { Guest, Facebook, APPLE };

/// Lets the player choose between two accounts, when a login belongs to another account than the current one.
/// It shows what the player has reached in each account. Only the Continue button closes it.
class StatsComparisonPopup : public PopupAnimation {
public:
    struct OtherAccount {
        AccountType type;
        std::string name, avatarId, userId;
    };
    /// `onChoice` gets 1 if the player chooses the other account, 0 for the current one.
    StatsComparisonPopup(const OtherAccount& other, Reply<int> onChoice);

    /// A card with one of the two accounts between which the player chooses.
    struct Accounts : Node {
        Accounts(Node& popup, const char* name) : Node(popup, name) {}
        void fill(AccountType kind, const std::string& name, const std::string& avatarId);
        void showStats(const UserStats_Node& stats);

        AccountType type = AccountType::Guest;
        Text AccountName{*this, "AccountName"}, ProfileName{*this, "ProfileName"};
        Picture ProfileImage{*this, "ProfileImage"};
        Prop<bool> Selected{*this, "Selected", false};
        Button ProfileBtn{*this, "ProfileBtn"};
        CardButton CardBtn{*this, "CardBtn"};
        /// Empty until the account's statistics are loaded.
        Text level{*this, "level"}, coins{*this, "coins"}, gems{*this, "gems"}, matches{*this, "matches"},
            campaign{*this, "campaign"};
    };

    Text title{*this, "title", "choose_account"}, message{*this, "message", "choose_account_message"};
    Accounts otherAccount{*this, "otherAccount"}, ownAccount{*this, "ownAccount"};
    Text levelLabel{*this, "levelLabel", "account_level"}, coinsLabel{*this, "coinsLabel", "account_coins"},
        gemsLabel{*this, "gemsLabel", "account_gems"}, matchesLabel{*this, "matchesLabel", "account_matches"},
        campaignLabel{*this, "campaignLabel", "account_campaign"};
    Text warningText{*this, "warningText", "guest_left_behind"};
    Text ContinueText{*this, "ContinueText", "Continue"};
    Button ContinueBtn{*this, "ContinueBtn"};

    void ClosePopup() override {}

private:
    void ProfileBtn_OnClick(Accounts& picked);
};
