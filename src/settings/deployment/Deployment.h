#pragma once

#include "platform/base/Reflect.h"

#include <string>

// Where the remote services are, and what belongs to whoever runs the game: assets/deployment.json.
struct Deployment {
    // Where ./play starts the local stand-in for the services on this machine, unless something else has that port. It then
    // takes the place of the next three addresses and of the support desk. 0 once there are real ones.
    int localPort = 0;
    std::string settingsUrl;
    std::string cdnAddress; // ends in "/"
    std::string serverAddress;
    // A file of certificates that the game server's may come from, beside those of the system.
    std::string serverCertificates;

    std::string analyticsServerAddress; // a host
    std::string storePackageId;
    std::string storePageUrl;
    std::string inviteUrl; // "{0}" stands for what tells the players apart
    std::string privacyPolicyUrl;
    std::string termsOfServiceUrl;
    std::string supportUrl;
    std::string supportMail;
    // The support desk, whose address ends in "/". Without one players write mails. Whoever has the key reads and writes all
    // tickets of the desk, and the game carries it: leave it blank where a relay behind the address adds it.
    std::string supportDeskUrl;
    std::string supportDeskKey;
    std::string supportTicketSubject;
    std::string supportTicketTag;
    std::string installAttributionKey; // of whoever tells which campaign brought a player

    // Of logins that the game itself doesn't offer. The login server knows them, too.
    std::string guestValidationPrefix;
    std::string developerLoginSecret;

    REFLECT(Deployment, localPort, settingsUrl, cdnAddress, serverAddress, serverCertificates, analyticsServerAddress,
            storePackageId, storePageUrl, inviteUrl, privacyPolicyUrl, termsOfServiceUrl, supportUrl, supportMail,
            supportDeskUrl, supportDeskKey, supportTicketSubject, supportTicketTag, installAttributionKey,
            guestValidationPrefix, developerLoginSecret);

    static const Deployment& Get();
    // For tests, before any settings are made.
    static void Set(Deployment deployment);
};
