/*
 * Computes SHA-256, MD5 and HMAC digests with OpenSSL and writes bytes as hex digits. Digests are
 * strings of raw bytes that may contain zeros, so their size counts and not a terminator. Data in
 * memory is digested in one call, a file piece by piece.
 */
#include "engine/text/Digest.h"

#include <openssl/evp.h>
#include <openssl/hmac.h>

#include <fstream>
#include <memory>
#include <stdexcept>
#include <vector>

namespace Engine {

namespace {

using DigestContext = std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)>;

unsigned char* Bytes(std::string& text) { return reinterpret_cast<unsigned char*>(text.data()); }

std::string Digest(const EVP_MD* kind, std::string_view data) {
    // Sized beforehand, as OpenSSL writes straight into it: 32 bytes for SHA-256, 16 for MD5.
    std::string digest(EVP_MD_get_size(kind), '\0');
    if (!EVP_Digest(data.data(), data.size(), Bytes(digest), nullptr, kind, nullptr))
        throw std::runtime_error("the digest is not available");
    return digest;
}

}

std::string Sha256(std::string_view data) { return Digest(EVP_sha256(), data); }

std::string Md5(std::string_view data) { return Digest(EVP_md5(), data); }

std::string HmacSha256(std::string_view key, std::string_view data) {
    std::string digest(EVP_MD_get_size(EVP_sha256()), '\0');
    HMAC(EVP_sha256(), key.data(), static_cast<int>(key.size()), reinterpret_cast<const unsigned char*>(data.data()),
         data.size(), Bytes(digest), nullptr);
    return digest;
}

std::string Sha256OfFile(const std::filesystem::path& file) {
    std::ifstream in(file, std::ios::binary);
    if (!in) throw std::runtime_error("can't read " + file.string());
    const DigestContext context(EVP_MD_CTX_new(), EVP_MD_CTX_free);
    EVP_DigestInit_ex(context.get(), EVP_sha256(), nullptr);
    std::vector<char> part(1 << 18);
    do {
        in.read(part.data(), static_cast<std::streamsize>(part.size()));
        // The last read falls short and fails the stream, yet its bytes count, so they are added
        // before the loop tests it. A file of 300000 bytes comes as 262144 and 37856.
        EVP_DigestUpdate(context.get(), part.data(), in.gcount());
    } while (in);
    // The loop ends at the end of the file as well as on an error; this tells them apart.
    if (in.bad()) throw std::runtime_error("can't read " + file.string());
    std::string digest(EVP_MD_get_size(EVP_sha256()), '\0');
    EVP_DigestFinal_ex(context.get(), Bytes(digest), nullptr);
    return digest;
}

std::string Hex(std::string_view bytes) {
    static constexpr char DIGITS[] = "0123456789abcdef";
    std::string text;
    text.reserve(2 * bytes.size());
    // Taken as unsigned, so that high bytes index the digits from 0 to 15: byte AF gives 10 and
    // 15, thus "af".
    for (const unsigned char byte : bytes) text.append({DIGITS[byte >> 4], DIGITS[byte & 15]});
    return text;
}

}
