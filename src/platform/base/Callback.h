#pragma once

#include "platform/base/Lifetime.h"
#include "platform/base/Ptr.h"
#include "platform/base/Ref.h"

#include <cstddef>
#include <functional>
#include <memory>
#include <type_traits>
#include <utility>

// A callable that can be compared. Two callbacks are equal when they call the same method on the same object, also
// when they were made separately:
//
//     button->Clicked().Subscribe(Bind<&Popup::OnClick>(this));
//     button->Clicked().Unsubscribe(Bind<&Popup::OnClick>(this));
//
// A lambda that captures anything is bound to the object it works for, Bind(this, [this] { ... }), and equals only
// copies of itself; a captureless one converts by itself. A callback bound to an engine object does nothing once that
// object is gone; one bound to a Ptr keeps its object alive; anything else must live as long as the process.
template <class Signature>
class Callback;

namespace CallbackDetail {

// The address of this variable names a method or a lambda type. Code addresses don't: linkers fold equal functions.
template <auto Method>
inline char methodIdentity = 0;
template <class Functor>
inline char functorIdentity = 0;

template <class Member>
struct MemberTraits;
template <class R, class C, class... A>
struct MemberTraits<R (C::*)(A...)> {
    using Class = C;
    using Signature = R(A...);
};
template <class R, class C, class... A>
struct MemberTraits<R (C::*)(A...) const> : MemberTraits<R (C::*)(A...)> {};
template <class R, class C, class... A>
struct MemberTraits<R (C::*)(A...) noexcept> : MemberTraits<R (C::*)(A...)> {};
template <class R, class C, class... A>
struct MemberTraits<R (C::*)(A...) const noexcept> : MemberTraits<R (C::*)(A...)> {};

template <class Function>
struct FunctionTraits;
template <class R, class... A>
struct FunctionTraits<R (*)(A...)> {
    using Signature = R(A...);
};

template <class Functor>
using FunctorSignature = typename MemberTraits<decltype(&Functor::operator())>::Signature;

template <class T>
Link TargetLink(T* target) {
    if constexpr (requires { target->GetLifetime(); })
        return target->GetLifetime().GetLink();
    else
        return {};
}

} // namespace CallbackDetail

template <class R, class... A>
class Callback<R(A...)> {
public:
    using Invoker = R (*)(const Callback&, A...);

    Callback() = default;
    Callback(std::nullptr_t) {}

    // A captureless lambda. Needs no start-up code, so constants may hold one.
    template <class Functor>
        requires(std::is_empty_v<Functor> && std::is_default_constructible_v<Functor> &&
                 std::is_convertible_v<Functor, R (*)(A...)>)
    constexpr Callback(Functor)
        : invoker([](const Callback&, A... arguments) -> R { return Functor{}(std::forward<A>(arguments)...); }),
          method(&CallbackDetail::functorIdentity<Functor>) {}

    // What is owned is kept alive; without a life the callback always runs.
    Callback(Invoker invoker, const void* method, void* target, const Link& life, std::shared_ptr<void> owned = nullptr)
        : invoker(invoker), method(method), target(target), life(life), owned(std::move(owned)) {}

    R operator()(A... arguments) const {
        if (!invoker) [[unlikely]]
            ThrowNoneReference();
        if (life.IsDead()) [[unlikely]] {
            if constexpr (std::is_void_v<R>)
                return;
            else if constexpr (std::is_default_constructible_v<R>)
                return R{};
            else
                ThrowMissingReference();
        }
        return invoker(*this, std::forward<A>(arguments)...);
    }

    explicit operator bool() const { return invoker != nullptr; }
    // Whether it was bound to an engine object that has been destroyed since.
    bool IsTargetGone() const { return life.IsDead(); }

    void* Target() const { return target; }
    const std::shared_ptr<void>& Owned() const { return owned; }
    std::size_t Hash() const { return std::hash<const void*>()(method) * 31 + std::hash<const void*>()(target); }

    friend bool operator==(const Callback& left, const Callback& right) {
        // A new object may stand where one was destroyed.
        return left.method == right.method && left.target == right.target &&
               left.life.Identity() == right.life.Identity();
    }
    friend bool operator==(const Callback& left, std::nullptr_t) { return !left; }

private:
    Invoker invoker = nullptr;
    const void* method = nullptr;
    void* target = nullptr;
    Link life;
    std::shared_ptr<void> owned;
};

template <class Signature>
struct std::hash<Callback<Signature>> {
    std::size_t operator()(const Callback<Signature>& callback) const { return callback.Hash(); }
};

namespace CallbackDetail {

template <auto Method, class C, class Signature>
struct MethodBinder;
template <auto Method, class C, class R, class... A>
struct MethodBinder<Method, C, R(A...)> {
    static Callback<R(A...)> Make(C* target, const Link& life, std::shared_ptr<void> owned = nullptr) {
        return {[](const Callback<R(A...)>& callback, A... arguments) -> R {
                    return (static_cast<C*>(callback.Target())->*Method)(std::forward<A>(arguments)...);
                },
                &methodIdentity<Method>, target, life, std::move(owned)};
    }
};

template <class Functor, class Signature>
struct FunctorBinder;
template <class Functor, class R, class... A>
struct FunctorBinder<Functor, R(A...)> {
    static Callback<R(A...)> Make(Functor functor, const Link& life) {
        auto owned = std::make_shared<Functor>(std::move(functor));
        return {[](const Callback<R(A...)>& callback, A... arguments) -> R {
                    // The functor may go while it runs, when the handler unsubscribes itself.
                    const std::shared_ptr<void> keep = callback.Owned();
                    return (*static_cast<Functor*>(keep.get()))(std::forward<A>(arguments)...);
                },
                &functorIdentity<Functor>, owned.get(), life, owned};
    }
};

template <auto Function, class Signature>
struct FunctionBinder;
template <auto Function, class R, class... A>
struct FunctionBinder<Function, R(A...)> {
    static Callback<R(A...)> Make() {
        return {[](const Callback<R(A...)>&, A... arguments) -> R { return Function(std::forward<A>(arguments)...); },
                &methodIdentity<Function>, nullptr, Link()};
    }
};

} // namespace CallbackDetail

// A method of an object.
template <auto Method, class T>
auto Bind(T* target) {
    using Traits = CallbackDetail::MemberTraits<decltype(Method)>;
    using Class = typename Traits::Class;
    if (!target)
        ThrowNoneReference();
    return CallbackDetail::MethodBinder<Method, Class, typename Traits::Signature>::Make(
        const_cast<Class*>(static_cast<const Class*>(target)), CallbackDetail::TargetLink(target));
}

template <auto Method, class T>
auto Bind(const Ref<T>& target) {
    return Bind<Method>(&*target);
}

// A method of shared data, which the callback keeps alive.
template <auto Method, class T>
auto Bind(const Ptr<T>& target) {
    using Traits = CallbackDetail::MemberTraits<decltype(Method)>;
    using Class = typename Traits::Class;
    return CallbackDetail::MethodBinder<Method, Class, typename Traits::Signature>::Make(
        const_cast<Class*>(static_cast<const Class*>(&*target)), Link(),
        std::const_pointer_cast<std::remove_const_t<T>>(target.Shared()));
}

// A free or static function.
template <auto Function>
    requires std::is_pointer_v<decltype(Function)>
auto Bind() {
    return CallbackDetail::FunctionBinder<
        Function, typename CallbackDetail::FunctionTraits<decltype(Function)>::Signature>::Make();
}

// A lambda that works for an object and does nothing once that is gone.
template <class T, class Functor>
auto Bind(T* target, Functor functor) {
    if (!target)
        ThrowNoneReference();
    return CallbackDetail::FunctorBinder<Functor, CallbackDetail::FunctorSignature<Functor>>::Make(
        std::move(functor), CallbackDetail::TargetLink(target));
}

// A lambda that needs no object, only what it holds itself.
template <class Functor>
    requires std::is_class_v<Functor>
auto Bind(Functor functor) {
    return CallbackDetail::FunctorBinder<Functor, CallbackDetail::FunctorSignature<Functor>>::Make(std::move(functor),
                                                                                                 Link());
}
