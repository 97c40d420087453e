#pragma once

#include <memory>
#include <optional>

#include "app/log/LogTag.h"
#include "data/database/DatabaseValue.h"
#include "engine/util/Json.h"

namespace detail {
/// Logs one error and returns false unless the text is a JSON object.
bool ParseEventText(const std::string& text, LogTag tag, const char* kind, Json& result);
}  // namespace detail

/// The JSON text that configures one event, as a column. `->` gives the parsed form; the text is written back
/// unchanged. It is parsed once, on first use, and copies share the result. A text that can't be read gives an empty
/// `Data`.
///
/// `Data` has a constructor from `Json` and the constants `Tag` and `Kind`, for the log.
template <class Data> class EventText {
public:
    /// With `Data::IsOptional`, an empty text is valid and is stored as NULL.
    static constexpr bool IsOptional = requires { Data::IsOptional; };

    EventText(std::string text = {}) : _shared(std::make_shared<Shared>(std::move(text))) {}

    const std::string& Text() const { return _shared->text; }
    bool IsReadable() const { return Parsed().isReadable; }
    const Data& operator*() const { return *Parsed().data; }
    const Data* operator->() const { return &**this; }
    bool operator==(const EventText& other) const { return Text() == other.Text(); }

    DatabaseValue ToColumn() const { return IsOptional && Text().empty() ? DatabaseValue() : DatabaseValue(Text()); }
    void FromColumn(const DatabaseValue& value) { *this = EventText(value.Text()); }

private:
    struct Shared {
        explicit Shared(std::string source) : text(std::move(source)) {}
        std::string text;
        std::optional<Data> data;
        bool isReadable = false;
    };

    const Shared& Parsed() const {
        if (!_shared->data) {
            Json json;
            _shared->isReadable =
                (IsOptional && Text().empty()) || detail::ParseEventText(Text(), Data::Tag, Data::Kind, json);
            _shared->data.emplace(_shared->isReadable ? json : Json());
        }
        return *_shared;
    }

    std::shared_ptr<Shared> _shared;
};
