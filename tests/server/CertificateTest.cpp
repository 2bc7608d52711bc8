#include "server/channel/Certificate.h"

#include <gtest/gtest.h>
#include <openssl/pem.h>
#include <openssl/x509.h>

#include <fstream>
#include <functional>

#include <unistd.h>

namespace fs = std::filesystem;

namespace {

template <class T>
T* Read(const fs::path& path, T* (*read)(std::FILE*, T**, pem_password_cb*, void*)) {
    std::FILE* const file = std::fopen(path.c_str(), "r");
    T* const object = read(file, nullptr, nullptr, nullptr);
    std::fclose(file);
    return object;
}

// As it would be had the clock been a year ahead.
void Postpone(const Certificate& pair) {
    constexpr long Year = 365 * 24 * 60 * 60;
    EVP_PKEY* const key = Read(pair.key, PEM_read_PrivateKey);
    X509* const certificate = Read(pair.certificate, PEM_read_X509);
    X509_gmtime_adj(X509_getm_notBefore(certificate), Year);
    X509_gmtime_adj(X509_getm_notAfter(certificate), 2 * Year);
    X509_sign(certificate, key, EVP_sha256());
    std::FILE* const file = std::fopen(pair.certificate.c_str(), "w");
    PEM_write_X509(file, certificate);
    std::fclose(file);
    X509_free(certificate);
    EVP_PKEY_free(key);
}

// Whatever became of it, the server starts and the game trusts it.
TEST(Certificate, IsMadeAnewWhenNobodyCanUseIt) {
    const fs::path folder = fs::temp_directory_path() / ("certificate-" + std::to_string(getpid()));
    const Certificate pair = Certificate::In(folder);
    const std::pair<const char*, std::function<void()>> damages[] = {
        {"of a date to come", [&] { Postpone(pair); }},
        {"an empty certificate", [&] { std::ofstream(pair.certificate).close(); }},
        {"an empty key", [&] { std::ofstream(pair.key).close(); }},
        {"another one's key", [&] { fs::copy_file(Certificate::In(folder / "other").key, pair.key, fs::copy_options::overwrite_existing); }}};
    for (const auto& [name, damage] : damages) {
        damage();
        Certificate::In(folder);
        X509* const certificate = Read(pair.certificate, PEM_read_X509);
        EVP_PKEY* const key = Read(pair.key, PEM_read_PrivateKey);
        ASSERT_TRUE(certificate && key) << name;
        EXPECT_EQ(X509_verify(certificate, key), 1) << name;
        EXPECT_LT(X509_cmp_current_time(X509_get0_notBefore(certificate)), 0) << name;
        X509_free(certificate);
        EVP_PKEY_free(key);
    }
    fs::remove_all(folder);
}

} // namespace
