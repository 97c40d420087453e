#include "home/profile/TypedName.h"

#include "app/log/LogManager.h"
#include "app/text/RegexUtil.h"
#include "engine/util/Unicode.h"
#include "home/FloatingMessage.h"

std::string TypedName::Clean(const std::string& text, const char* kind, Vec3 messagePosition) {
    const std::string plain = RegexUtil::TrimTags(text);
    const std::string supported = RegexUtil::TrimUnavailableCharacters(plain);
    if (supported != plain) {
        LogManager::LogWarning(LogTag::Social, Format("Unavailable character used in {0}!", kind));
        ShowFloatingMessage("Character not supported.", messagePosition);
    }
    return std::string(CutToUtf16Length(supported, MaxLength));
}

Vec3 TypedName::MessagePositionFor(const Component& field) { return {0, field.Object()->Position().y + 1, 0}; }

bool TypedName::IsTooShort(const std::string& name) { return Utf16Length(name) < MinLength; }
