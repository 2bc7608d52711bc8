#include "TestWidget.h"

DESCRIBE(Widget) {
    type.Base<Component>()
        .Field("text", &Widget::text)
        .Field("size", &Widget::size)
        .Field("color", &Widget::color)
        .Field("style", &Widget::style)
        .Field("counts", &Widget::counts)
        .Field("label", &Widget::label)
        .Field("owner", &Widget::owner)
        .Field("prefab", &Widget::prefab)
        .Field("targets", &Widget::targets)
        .Property<&Widget::Text, &Widget::SetText>("Text");
}

DESCRIBE(SpecialWidget) {
    type.Base<Widget>();
}

DESCRIBE(Marker) {
    type.Base<Component>().Field("kind", &Marker::kind);
}

DESCRIBE(PriceList) {
    type.Base<DataAsset>()
        .Field("names", &PriceList::names)
        .Field("prices", &PriceList::prices)
        .Field("button", &PriceList::button);
}
