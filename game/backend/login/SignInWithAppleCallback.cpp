#include "backend/login/SignInWithAppleCallback.h"

#include "backend/hub/FirebaseHelper.h"
#include "backend/hub/Linking.h"
#include "backend/social/FacebookHandler.h"
#include "platform/Crypto.h"
#include "records/AuthUser.h"
#include "shared/prefs/AccountPrefs.h"
#include "wire/Protocol.h"

#include <stdexcept>

std::string SignInWithAppleCallback::GenerateRandomString(int length) {
    constexpr std::string_view alphabet = "0123456789ABCDEFGHIJKLMNOPQRSTUVXYZabcdefghijklmnopqrstuvwxyz-._";
    if (length < 1) throw std::invalid_argument("###### Expected nonce to have positive length");
    std::string text;
    // Skips bytes beyond the alphabet, so that all characters are equally likely.
    while (std::ssize(text) < length)
        for (unsigned char byte : strongRandomBytes(16))
            if (byte < alphabet.size() && std::ssize(text) < length) text += alphabet[byte];
    return text;
}

std::string SignInWithAppleCallback::GenerateSHA256NonceFromRawNonce(const std::string& rawNonce) {
    return sha256Text(rawNonce);
}

void SignInWithAppleCallback::login(Reply<AppleLogin> done) {
    auto* apple = find<AppleSignIn>();
    if (!apple) return done({.error = "this device has no Apple login"});
    rawNonce = GenerateRandomString(32);
    apple->login(GenerateSHA256NonceFromRawNonce(rawNonce), done);
}

void SignInWithAppleCallback::LoginOnFirebase(const AppleLogin& login, Reply<std::string> success) {
    Prefs::AppleMapUser = "1"; // the server doesn't have the id of this login yet
    // The server checks the login with the random text `rawNonce`. Each login gets a new one.
    Credential credential{AuthUser::Apple, login.idToken, std::exchange(rawNonce, {})};
    if (hub().isUserLoggedIn()) return linking().linkApple(success, credential, login);
    facebook().logout();
    // Deletes the previous account's data from this device if that account used another provider. If there
    // was no account, the player keeps their offline results.
    if (Prefs::PlayerInfo != "") Prefs::deleteData(AuthUser::Apple);
    linking().doSignInApple(credential, success, login);
}
