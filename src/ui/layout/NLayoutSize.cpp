/*
 * Changes, hashes and reads lengths that are either absolute or a fraction of some room.
 */
#include "ui/layout/NLayoutSize.h"

void NLayoutSize::Set(SizeType newType, float value) {
    if (newType == SizeType::NotInitialized && Type == newType)
        return;
    Type = newType;
    if (newType == SizeType::Relative)
        RelativeSizeValue = value;
    else
        Dimension::Assign(AbsoluteSizeValue, value);
}

void NLayoutSize::SetInactive() {
    *this = {};
}

// All unset sizes hash alike, because operator== ignores the values left in them.
std::size_t NLayoutSize::GetHashCode() const {
    if (!IsInitialized())
        return std::hash<bool>()(false);
    return std::hash<float>()(Value()) ^ std::size_t(Type);
}

bool NLayoutSize::ParseShortForm(std::string_view word, void* size) {
    Dimension length;
    const bool isRelative = word.ends_with('%');
    if (isRelative)
        word.remove_suffix(1);
    // A word that is no length leaves the target as it was.
    if (!Dimension::ParseShortForm(word, &length))
        return false;
    NLayoutSize& target = *static_cast<NLayoutSize*>(size);
    // 50% arrives here as 50 and is stored as 0.5.
    if (isRelative)
        target.Set(SizeType::Relative, length.NominalInSp / 100);
    else
        target.SetAbsoluteDimension(length);
    return true;
}
