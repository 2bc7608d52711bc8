#pragma once

#include <string>
#include <string_view>
#include <vector>

// How scenes, templates and data records are written, without regard to what the words mean. docs/scenes.md tells it.

struct SyntaxField;

struct SyntaxValue {
    enum class Kind {
        Word,   // 12.5  Center  ui/button  #FF8800
        Text,   // "in quotes"
        Object, // @Panel/Title
        Tuple,  // (1 2 3)
        List,   // [a b c]
        Record, // {width=3 height=4}
    };

    Kind kind = Kind::Word;
    std::string text;
    std::vector<SyntaxValue> items;  // Tuple and List
    std::vector<SyntaxField> fields; // Record
};

struct SyntaxField {
    std::string name;
    SyntaxValue value;
    int line = 0;
};

// A component of an object, or a data record.
struct SyntaxComponent {
    std::string type;
    std::vector<SyntaxField> fields;
    int line = 0;
};

struct SyntaxObject {
    std::string name;
    bool isPartOfTemplate = false; // changes an object that a placed template brought along
    std::vector<SyntaxField> fields;
    std::vector<SyntaxComponent> components;
    std::vector<SyntaxObject> children;
    int line = 0;
};

// The file's objects are the children of the result, its records the components. Throws FormatException, which names
// the line.
SyntaxObject ParseSyntax(std::string_view text);
