#include "platform/base/Exception.h"
#include "platform/scene/SceneObject.h"

#include <gtest/gtest.h>

namespace {

Transform& Make(const char* name, Transform* parent = nullptr) {
    return SceneObject::Create(name, parent)->GetTransform();
}

TEST(Transform, ANewParentKeepsThePlaceInTheWorldUnlessAskedOtherwise) {
    Transform& parent = Make("Parent");
    parent.SetLocalPosition({10, 0, 0});
    parent.SetLocalEulerAngles({0, 90, 0});
    parent.SetLocalScale({2, 2, 2});
    Transform& child = Make("Child");
    child.SetLocalPosition({1, 2, 3});
    child.SetLocalEulerAngles({30, 0, 0});

    child.SetParent(&parent);
    EXPECT_EQ(child.Position(), Vector3(1, 2, 3));
    EXPECT_EQ(child.Rotation(), Quaternion::Euler(30, 0, 0));
    EXPECT_EQ(child.WorldScale(), Vector3::One);
    EXPECT_EQ(child.LocalScale(), Vector3::One * 0.5f);
    child.SetParent(nullptr);
    EXPECT_EQ(child.LocalPosition(), Vector3(1, 2, 3));

    child.SetParent(&parent, false);
    EXPECT_EQ(child.LocalPosition(), Vector3(1, 2, 3));
    EXPECT_EQ(child.Position(), parent.TransformPoint({1, 2, 3}));
    EXPECT_THROW(parent.SetParent(&child), ArgumentException);
}

TEST(Transform, MovesWithWhatIsAbove) {
    Transform& top = Make("Top");
    Transform& middle = Make("Middle", &top);
    Transform& bottom = Make("Bottom", &middle);
    bottom.SetLocalPosition({0, 0, 1});
    const unsigned before = bottom.Version();
    EXPECT_EQ(bottom.Version(), before);
    top.SetLocalEulerAngles({0, 90, 0});
    EXPECT_NE(bottom.Version(), before);
    EXPECT_EQ(bottom.Position(), Vector3(1, 0, 0));
    bottom.SetPosition({5, 5, 5});
    EXPECT_EQ(bottom.Position(), Vector3(5, 5, 5));
    bottom.LookAt({5, 5, 9});
    EXPECT_EQ(bottom.Forward(), Vector3::Forward);
    bottom.RotateAround({5, 5, 4}, Vector3::Up, 90);
    EXPECT_EQ(bottom.Position(), Vector3(6, 5, 4));
}

TEST(Transform, SiblingsKeepTheirOrder) {
    Transform& parent = Make("Parent");
    Transform& a = Make("A", &parent);
    Transform& b = Make("B", &parent);
    Transform& c = Make("C", &parent);
    c.SetSiblingIndex(0);
    EXPECT_EQ(parent.Children(), (std::vector<Transform*>{&c, &a, &b}));
    a.SetSiblingIndex(99);
    EXPECT_EQ(a.SiblingIndex(), 2);
    Make("Deep", &b);
    EXPECT_EQ(parent.Find("B/Deep")->Name(), "Deep");
    EXPECT_FALSE(parent.Find("Deep"));
}

} // namespace
