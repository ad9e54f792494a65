#pragma once

#include "engine/base/Log.h"
#include "ui/tasks/ContextTask.h"

namespace RedoDoror::Tasks::Actions {

// Changes an element that is an image.
template <class Form>
class ImageTask : public Form {
protected:
    virtual void Change(IContextImage& image) = 0;
    bool Run() override {
        auto* const image = this->template Expect<IContextImage>();
        if (image) Change(*image);
        return image;
    }
};

// The log calls its element by the name that was searched.
class NamedImageTask : public ImageTask<NamedElementTask> {
protected:
    std::string ElementName() const override { return elementName; }
    bool Run() override {
        if (FindElement()) return ImageTask::Run();
        Fault("missing element", "[Context] {} is not found", ElementName());
        return false;
    }
};

}
