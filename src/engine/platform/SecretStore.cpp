#include <sodium.h>

#include "engine/core/World.h"
#include "engine/platform/Files.h"
#include "engine/util/Encoding.h"
#include "engine/util/Json.h"

// Two files that only their owner can read: a key made on first use, and the values, encrypted and signed with it.

namespace {

struct Secrets {
    std::string key;
    Json values = Json::Object();
    bool isLoaded = false;
};
Secrets secrets;
const EngineReset forget([] { secrets = {}; });

std::string KeyPath() { return Files::PersistentFolder() + "/secrets.key"; }
std::string FilePath() { return Files::PersistentFolder() + "/secrets.dat"; }

const uint8_t* Bytes(const std::string& text) { return reinterpret_cast<const uint8_t*>(text.data()); }

std::string Encrypt(const std::string& text) {
    std::string sealed = RandomBytes(crypto_secretbox_NONCEBYTES);
    sealed.resize(crypto_secretbox_NONCEBYTES + crypto_secretbox_MACBYTES + text.size());
    uint8_t* const begin = reinterpret_cast<uint8_t*>(sealed.data());
    crypto_secretbox_easy(begin + crypto_secretbox_NONCEBYTES, Bytes(text), text.size(), begin, Bytes(secrets.key));
    return sealed;
}

std::optional<std::string> Decrypt(const std::string& sealed) {
    constexpr size_t around = crypto_secretbox_NONCEBYTES + crypto_secretbox_MACBYTES;
    if (sealed.size() < around) return {};
    std::string text(sealed.size() - around, '\0');
    const bool isGenuine =
        crypto_secretbox_open_easy(reinterpret_cast<uint8_t*>(text.data()), Bytes(sealed) + crypto_secretbox_NONCEBYTES,
                                   sealed.size() - crypto_secretbox_NONCEBYTES, Bytes(sealed), Bytes(secrets.key)) == 0;
    return isGenuine ? std::optional(std::move(text)) : std::nullopt;
}

void WriteKey() {
    if (!Files::WriteOwnerOnly(KeyPath(), secrets.key))
        EngineLog::Error("no key for secrets can be written to " + KeyPath());
}

void WriteValues() {
    if (!Files::WriteOwnerOnly(FilePath(), Encrypt(secrets.values.Dump())))
        EngineLog::Error("the secrets can't be written to " + FilePath());
}

Json& Values() {
    if (secrets.isLoaded) return secrets.values;
    secrets.isLoaded = true;
    secrets.key = Files::Read(KeyPath()).value_or("");
    const bool hasKey = secrets.key.size() == crypto_secretbox_KEYBYTES;
    if (const auto sealed = Files::Read(FilePath())) {
        const auto text = hasKey ? Decrypt(*sealed) : std::nullopt;
        Json read;
        if (text && Json::Parse(*text, read) && read.IsObject())
            secrets.values = std::move(read);
        else
            EngineLog::Error("the stored secrets can't be read: changed from outside, or their key is lost");
    }
    if (!hasKey) {
        secrets.key = RandomBytes(crypto_secretbox_KEYBYTES);
        WriteKey();
    }
    return secrets.values;
}

}  // namespace

std::string SecretStore::Get(std::string_view key) { return Values()[key].Text(); }

void SecretStore::Set(std::string_view key, std::string_view value) {
    if (Values()[key].Text() == value) return;
    if (value.empty())
        secrets.values.Remove(key);
    else
        secrets.values.Set(key, value);
    WriteValues();
}

void SecretStore::Restore() {
    if (!secrets.isLoaded || (Files::Exists(KeyPath()) && Files::Exists(FilePath()))) return;
    WriteKey();
    WriteValues();
}
