#pragma once

#include "platform/base/Callback.h"
#include "platform/base/Format.h"

#include <string>
#include <vector>

// The web page that the game runs in. Here there is none, so it knows nothing and does nothing.
class NJSBridge {
public:
    struct ClanPackage {
        double price = 0;
        std::string currency;
        int memberTokens = 0;
        int tokens = 0;
        std::string url;

        REFLECT(ClanPackage, price, currency, memberTokens, tokens, url);
    };

    // What the page tells the game.
    struct ClientVarsSchema {
        std::vector<ClanPackage> clanPackages;
        std::string path;
        int platformId = 0;
        std::string weaverUrl;
        int weaverPort = 0;
        std::string dererozaUrl;
        int dererozaPort = 0;
        int localizationVersion = 0;
        std::string preferredLang;
        std::string userId;
        std::string validationData;
        std::string userLocation;
        std::string dummyFacebookId;
        std::string dummyFacebookTPId;
        bool disableSSL = false;
        bool useDummyLogin = false;
        std::vector<std::string> dummyFriendsList;

        REFLECT(ClientVarsSchema, clanPackages, path, platformId, weaverUrl, weaverPort, dererozaUrl, dererozaPort,
                localizationVersion, preferredLang, userId, validationData, userLocation, dummyFacebookId,
                dummyFacebookTPId, disableSSL, useDummyLogin, dummyFriendsList);
    };

    using VideoWatchedCallback = Callback<void(int currencyType, bool success)>;

    class NJSApi {
    public:
        virtual ~NJSApi() = default;

        virtual std::string ClientVarsJson() const = 0;
        virtual const ClientVarsSchema& ClientVars() const = 0;
        virtual void InitializeClientVars() = 0;
        // Calls a function of the page.
        virtual void SafeExternalCall(const std::string& funcName, const std::vector<FormatArgument>& args) = 0;
        virtual void ReceiveClanPackages(const std::string& packages) = 0;
        virtual bool HasAvailableVideoAdOffers() const = 0;
        virtual void AddVideoWatchedCallback(VideoWatchedCallback callback) = 0;
        virtual void RemoveVideoWatchedCallback(const VideoWatchedCallback& callback) = 0;
    };

    class DummyNJSApiImpl;

    static NJSApi& Instance();
};
