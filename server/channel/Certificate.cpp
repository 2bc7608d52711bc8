#include "server/channel/Certificate.h"

#include <openssl/ec.h>
#include <openssl/evp.h>
#include <openssl/pem.h>
#include <openssl/rand.h>
#include <openssl/x509v3.h>

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <memory>
#include <stdexcept>

namespace fs = std::filesystem;

namespace {

constexpr long Day = 24 * 60 * 60;

template <auto Free>
struct Release {
    template <class T>
    void operator()(T* object) const {
        Free(object);
    }
};
using File = std::unique_ptr<std::FILE, Release<std::fclose>>;
using Key = std::unique_ptr<EVP_PKEY, Release<EVP_PKEY_free>>;
using X509Certificate = std::unique_ptr<X509, Release<X509_free>>;

void Check(bool succeeded) {
    if (!succeeded)
        throw std::runtime_error("The certificate of the local services can't be made");
}

// Whole, signed with that key, and valid from now on for so long: it may have been made while the clock ran ahead.
bool IsValidFor(const Certificate& pair, long seconds) {
    const File file(std::fopen(pair.certificate.c_str(), "r"));
    const File keyFile(std::fopen(pair.key.c_str(), "r"));
    const X509Certificate certificate(file ? PEM_read_X509(file.get(), nullptr, nullptr, nullptr) : nullptr);
    const Key key(keyFile ? PEM_read_PrivateKey(keyFile.get(), nullptr, nullptr, nullptr) : nullptr);
    time_t then = time(nullptr) + seconds;
    return certificate && key && X509_verify(certificate.get(), key.get()) == 1 &&
           X509_cmp_current_time(X509_get0_notBefore(certificate.get())) < 0 &&
           X509_cmp_time(X509_get0_notAfter(certificate.get()), &then) > 0;
}

void AddExtension(X509* certificate, int kind, const char* value) {
    X509V3_CTX context;
    X509V3_set_ctx_nodb(&context);
    X509V3_set_ctx(&context, certificate, certificate, nullptr, nullptr, 0);
    X509_EXTENSION* const extension = X509V3_EXT_conf_nid(nullptr, &context, kind, value);
    Check(extension && X509_add_ext(certificate, extension, -1));
    X509_EXTENSION_free(extension);
}

void Make(const fs::path& keyPath, const fs::path& certificatePath) {
    const Key key(EVP_EC_gen("P-256"));
    const X509Certificate certificate(X509_new());
    Check(key && certificate);
    std::uint64_t serial = 0;
    Check(RAND_bytes(reinterpret_cast<unsigned char*>(&serial), sizeof serial) == 1);
    X509_set_version(certificate.get(), 2);
    ASN1_INTEGER_set_uint64(X509_get_serialNumber(certificate.get()), serial >> 1);
    X509_gmtime_adj(X509_getm_notBefore(certificate.get()), -Day);
    X509_gmtime_adj(X509_getm_notAfter(certificate.get()), 365 * Day);
    X509_set_pubkey(certificate.get(), key.get());
    X509_NAME* const name = X509_get_subject_name(certificate.get());
    X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char*>("localhost"), -1, -1, 0);
    X509_set_issuer_name(certificate.get(), name);
    AddExtension(certificate.get(), NID_basic_constraints, "critical,CA:TRUE");
    AddExtension(certificate.get(), NID_subject_alt_name, "DNS:localhost,IP:127.0.0.1");
    Check(X509_sign(certificate.get(), key.get(), EVP_sha256()) > 0);

    const int descriptor = open(keyPath.c_str(), O_WRONLY | O_CREAT | O_TRUNC, 0600);
    const File keyFile(descriptor < 0 ? nullptr : fdopen(descriptor, "w"));
    Check(keyFile && PEM_write_PrivateKey(keyFile.get(), key.get(), nullptr, nullptr, 0, nullptr, nullptr));
    const File file(std::fopen(certificatePath.c_str(), "w"));
    Check(file && PEM_write_X509(file.get(), certificate.get()));
}

} // namespace

Certificate Certificate::In(const fs::path& folder) {
    fs::create_directories(folder);
    fs::permissions(folder, fs::perms::owner_all);
    const Certificate result{.certificate = folder / "certificate.pem", .key = folder / "key.pem"};
    const int lock = open((folder / "lock").c_str(), O_WRONLY | O_CREAT | O_CLOEXEC, 0600);
    Check(lock >= 0 && flock(lock, LOCK_EX) == 0);
    try {
        if (!IsValidFor(result, 7 * Day)) {
            const fs::path newKey = folder / "key.new";
            const fs::path newCertificate = folder / "certificate.new";
            Make(newKey, newCertificate);
            fs::rename(newKey, result.key);
            fs::rename(newCertificate, result.certificate);
        }
    } catch (...) {
        close(lock);
        throw;
    }
    close(lock);
    return result;
}
