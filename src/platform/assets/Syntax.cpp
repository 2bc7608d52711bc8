/*
 * Turns the indented text of scenes, templates and data records into a tree of SyntaxObject. One
 * cursor runs over the text once, line by line. The indentation of a line is held against a stack
 * of owners, which tells what object or component the line belongs to. Values are read by
 * recursive descent and may run over several lines inside brackets. The first mistake ends the
 * parse with a FormatException whose message starts with the line number.
 */
#include "platform/assets/Syntax.h"

#include "platform/base/Exception.h"

namespace {

// Deeper files are attacks: walking them would use up the stack.
constexpr std::size_t MostLevels = 256;

class Parser {
public:
    explicit Parser(std::string_view text) : text(text) {}

    SyntaxObject Parse() {
        SyntaxObject file;
        // The file lies at -1, below any real indentation, so ParseLine never pops it and
        // owners.back() stays valid.
        owners.push_back({.indentation = -1, .object = &file});
        while (GoToNextLine())
            ParseLine();
        return file;
    }

private:
    // What the lines below a line belong to.
    struct Owner {
        int indentation = 0;
        // Points into a vector of children that may grow. That is harmless because a sibling is
        // added only after the owners of the earlier siblings were popped.
        SyntaxObject* object = nullptr;
        int component = -1; // of the object; -1: the object itself
    };

    // Past empty lines and comments. False at the end.
    bool GoToNextLine() {
        for (;;) {
            const std::size_t start = position;
            SkipSpaces();
            // A line with nothing but a comment ends up at its newline and is skipped, so its
            // indentation never closes an object.
            indentation = int(position - start);
            if (IsAtEnd())
                return false;
            if (text[position] != '\n')
                return true;
            NextLine();
        }
    }

    void ParseLine() {
        // Equal indentation closes too. With A at 0 and B at 2, a C at 2 pops B and becomes a
        // child of A.
        while (owners.back().indentation >= indentation)
            owners.pop_back();
        if (owners.size() > MostLevels)
            Fail("objects nest too deeply");
        Owner owner = owners.back();
        owner.indentation = indentation;

        // The space behind the marker is part of it, so a word like "-x" doesn't start an object.
        if (const bool isNew = StartsMarker('-'); isNew || StartsMarker('>')) {
            ++position;
            SkipSpaces();
            owner.object = &owner.object->children.emplace_back();
            owner.component = -1;
            owner.object->name = ParseName("the object's name");
            owner.object->isPartOfTemplate = !isNew;
            owner.object->line = line;
        }
        // A name followed by "=" is a field, any other name begins a component. Fields go to the
        // last component named, or to the object before there is one. The owner pushed at the end
        // remembers that component, so deeper lines can go on with its fields.
        for (SkipSpaces(); !IsAtEndOfLine(); SkipSpaces()) {
            const int start = line;
            std::string name = ParseName("a component or a field");
            SkipSpaces();
            if (!Take('=')) {
                // An index and not a pointer, as the next push_back may move the components.
                owner.component = int(owner.object->components.size());
                owner.object->components.push_back({.type = std::move(name), .line = start});
                continue;
            }
            auto& fields = owner.component < 0 ? owner.object->fields
                                               : owner.object->components[std::size_t(owner.component)].fields;
            SkipSpaces();
            // ParseValue may pass several lines inside brackets, hence the line remembered before
            // it.
            fields.push_back({.name = std::move(name), .value = ParseValue(), .line = start});
        }
        owners.push_back(owner);
    }

    SyntaxValue ParseValue() {
        if (++openValues > MostLevels)
            Fail("brackets nest too deeply");
        SyntaxValue value = ParseOpenValue();
        --openValues;
        return value;
    }

    // A value's first character decides its kind. The name behind "@" may be quoted, which allows
    // spaces in it: @"Main Panel".
    SyntaxValue ParseOpenValue() {
        if (Take('('))
            return ParseItems(SyntaxValue::Kind::Tuple, ')');
        if (Take('['))
            return ParseItems(SyntaxValue::Kind::List, ']');
        if (Take('{'))
            return ParseRecord();
        if (Take('@'))
            return {.kind = SyntaxValue::Kind::Object, .text = ParseName("the name of an object")};
        const bool isQuoted = !IsAtEnd() && text[position] == '"';
        return {.kind = isQuoted ? SyntaxValue::Kind::Text : SyntaxValue::Kind::Word, .text = ParseName("a value")};
    }

    // Commas count as spaces, so (1, 2, 3) and (1 2 3) give the same three items.
    SyntaxValue ParseItems(SyntaxValue::Kind kind, char end) {
        SyntaxValue value{.kind = kind};
        while (!TakeInside(end))
            value.items.push_back(ParseValue());
        return value;
    }

    SyntaxValue ParseRecord() {
        SyntaxValue value{.kind = SyntaxValue::Kind::Record};
        while (!TakeInside('}')) {
            const int start = line;
            std::string name = ParseName("a field");
            SkipSpaces();
            if (!Take('='))
                Fail("a field's value follows behind \"=\"");
            SkipSpaces();
            value.fields.push_back({.name = std::move(name), .value = ParseValue(), .line = start});
        }
        return value;
    }

    // Inside brackets lines end where they like.
    bool TakeInside(char end) {
        // Lines are counted here but their indentation isn't measured, so a closing bracket may
        // stand anywhere. At the end of the text this fails, which also ends the loops of the
        // callers.
        for (SkipSpaces(); !IsAtEnd() && text[position] == '\n'; SkipSpaces())
            NextLine();
        if (IsAtEnd())
            Fail(std::string("a \"") + end + "\" is missing");
        return Take(end);
    }

    std::string ParseName(const char* wanted) {
        if (Take('"'))
            return ParseQuoted();
        const std::size_t start = position;
        // A slash doesn't end a word: "a//b" stays whole, as comments are only looked for between
        // words.
        while (!IsAtEnd() && std::string_view(" \t\r\n,()[]{}\"=").find(text[position]) == std::string_view::npos)
            ++position;
        if (start == position)
            Fail(std::string(wanted) + " is expected" +
                 (IsAtEndOfLine() ? " before the line ends" : std::string(", not \"") + text[position] + '"'));
        return std::string(text.substr(start, position - start));
    }

    // Called with the first quote already taken. An escaped quote is consumed below and never
    // reaches Take, so only a bare one ends the text.
    std::string ParseQuoted() {
        std::string result;
        while (!Take('"')) {
            if (IsAtEnd() || text[position] == '\n')
                Fail("a text isn't closed: its second quote is missing");
            char next = text[position++];
            if (next == '\\' && !IsAtEnd()) {
                next = text[position++];
                if (next == 'n')
                    next = '\n';
                else if (next == 't')
                    next = '\t';
                else if (next != '"' && next != '\\')
                    Fail(std::string("\"\\") + next + "\" means nothing; there are \\n, \\t, \\\" and \\\\");
            }
            result += next;
        }
        return result;
    }

    // Spaces, commas and comments.
    void SkipSpaces() {
        while (!IsAtEnd()) {
            if (text[position] == '\t')
                Fail("a tab; lines are indented and words are parted with spaces");
            // Stops in front of the newline and leaves it to NextLine, which counts it.
            if (text.substr(position, 2) == "//")
                position = std::min(text.find('\n', position), text.size());
            else if (text[position] == ' ' || text[position] == ',' || text[position] == '\r')
                ++position;
            else
                return;
        }
    }

    // Needs a position inside the text, which GoToNextLine has made sure of.
    bool StartsMarker(char marker) const {
        return text[position] == marker && position + 1 < text.size() && text[position + 1] == ' ';
    }

    bool Take(char wanted) {
        if (IsAtEnd() || text[position] != wanted)
            return false;
        ++position;
        return true;
    }

    // The cursor must stand on a newline. Nothing else counts lines, which works because a quoted
    // text can't contain a line break.
    void NextLine() {
        ++position;
        ++line;
    }

    bool IsAtEnd() const { return position >= text.size(); }
    bool IsAtEndOfLine() const { return IsAtEnd() || text[position] == '\n'; }

    [[noreturn]] void Fail(const std::string& what) const {
        throw FormatException(std::to_string(line) + ": " + what);
    }

    std::string_view text;
    std::size_t position = 0;
    int line = 1;
    int indentation = 0;
    std::size_t openValues = 0;
    std::vector<Owner> owners;
};

} // namespace

SyntaxObject ParseSyntax(std::string_view text) {
    return Parser(text).Parse();
}
