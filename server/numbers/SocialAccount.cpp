#include "server/numbers/SocialAccount.h"

#include "server/numbers/Check.h"
#include "server/numbers/ServerData.h"

#include <fstream>
#include <set>

void readSocial(ServerData& data, const Json& file) {
    data.social = readOrRefuse<std::vector<SocialAccount>>(Tree::member(file, "accounts"));
    std::set<std::string> ids;
    // Some fields contain either a social id or the number of an avatar, which has up to six digits. So a
    // social id must be longer.
    for (auto& [id, name, picture, friends] : data.social)
        require(ids.insert(id).second && id.size() > 6 && id.find_first_not_of("0123456789") == id.npos &&
                    !name.empty(),
                "account " + id + " is there twice, has no name, or no id of more than 6 digits");
    for (auto& account : data.social)
        for (auto& id : account.friends) require(ids.contains(id), "friend " + id + " has no account");
}

void readSocialPictures(ServerData& data, const std::filesystem::path& folder) {
    for (auto& account : data.social) {
        std::ifstream file(folder / account.picture, std::ios::binary);
        if (!file) throw std::runtime_error((folder / account.picture).string() + ": it can't be opened");
        account.picture.assign(std::istreambuf_iterator<char>(file), {});
    }
}
