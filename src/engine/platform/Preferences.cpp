#include "engine/core/World.h"
#include "engine/platform/Files.h"
#include "engine/util/Json.h"

namespace {

struct Stored {
    Json values = Json::Object();
    bool isLoaded = false, isChanged = false;
};
Stored stored;

std::string FilePath() { return Files::PersistentFolder() + "/preferences.json"; }

/// Keeps a broken file for inspection, without overwriting one set aside earlier.
void SetAside(const std::string& path, const std::string& reason) {
    std::string aside;
    for (int i = 1; aside.empty() || Files::Exists(aside); ++i) aside = path + ".broken" + std::to_string(i);
    Files::Move(path, aside);
    EngineLog::Error(path + " can't be read and is kept as " + aside + ": " + reason);
}

Json& Values() {
    if (stored.isLoaded) return stored.values;
    stored.isLoaded = true;
    const std::string path = FilePath();
    if (const auto text = Files::Read(path)) {
        Json read;
        std::string error = "no JSON object";
        if (Json::Parse(*text, read, &error) && read.IsObject())
            stored.values = std::move(read);
        else
            SetAside(path, error);
    } else if (Files::Exists(path)) {
        SetAside(path, "no access");
    }
    return stored.values;
}

void Change(std::string_view key, Json value) {
    if (const Json* old = Values().Find(key); old && *old == value && old->GetKind() == value.GetKind()) return;
    stored.values.Set(key, std::move(value));
    stored.isChanged = true;
}

const EngineReset saveAndForget([] {
    Preferences::Save();
    stored = {};
});

}  // namespace

std::string Preferences::GetText(std::string_view key, std::string_view fallback) {
    const Json* value = Values().Find(key);
    return value && value->IsText() ? value->Text() : std::string(fallback);
}
int Preferences::GetInt(std::string_view key, int fallback) {
    const Json* value = Values().Find(key);
    return value && value->IsInteger() ? int(value->Integer()) : fallback;
}
void Preferences::SetText(std::string_view key, std::string_view value) { Change(key, value); }
void Preferences::SetInt(std::string_view key, int value) { Change(key, value); }
bool Preferences::Has(std::string_view key) { return Values().Has(key); }

void Preferences::Delete(std::string_view key) {
    if (!Has(key)) return;
    stored.values.Remove(key);
    stored.isChanged = true;
}

void Preferences::Save() {
    if (!stored.isChanged) return;
    if (Files::Write(FilePath(), stored.values.Dump(2)))
        stored.isChanged = false;
    else
        EngineLog::Error("the preferences can't be written to " + FilePath());
}

void Preferences::Restore() {
    if (!stored.isLoaded || Files::Exists(FilePath())) return;
    stored.isChanged = true;
    Save();
}
